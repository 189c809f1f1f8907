namespace Vantor.Tutorial;

/// <summary>One step of a lesson.</summary>
public abstract class TutorialStateBase : IState
{
    /// <summary>What isn't there after so many seconds doesn't come.</summary>
    public const float Patience = 5;

    readonly List<Routine> routines = [];
    readonly List<IDisposable> eventChecks = [];
    string? _tutorialName;
    string forceNextStep = "";
    bool hasReported, hasSentCompleted;

    public bool CanTransitionTheSameState { get; set; }

    /// <summary>Each step of a stage has a name of its own.</summary>
    public string tutorialName
    {
        get => _tutorialName ?? GetType().Name;
        set => _tutorialName = value;
    }

    /// <summary>When the step ends, the server hears that these stages are learnt.</summary>
    public bool setHasCompletedTutorial;
    public List<TutorialStageType> tutorialStagesType = [];

    public TriggerNextStateType triggerNextStateType = TriggerNextStateType.Automatic;

    /// <summary>The class of the event that ends it, as <see cref="GameEvents"/> knows it.</summary>
    public string typeGameEventName = "";
    public ChangePageTriggerEventCheck changePageTriggerEvent = new();
    public OpenPopupTriggerEventCheck openPopupTriggerEvent = new();
    public OnAuctionItemClickedEventCheck auctionItemCellClickTriggerEvent = new();
    public ChangePageLoadTriggerEventCheck changePageLoadTriggerEvent = new();
    public WebRequestCompletedTriggerEventCheck webRequestCompletedTriggerEvent = new();
    public ChangeSubPageTriggerEventCheck changeSubPageTriggerEvent = new();

    /// <summary>Nothing but what is allowed can be touched while it runs.</summary>
    public bool disableComponents;
    public CallbackList enterStateEvent = new(), exitStateEvent = new();
    public bool canSkip;
    public TutorialCondition? condition;

    /// <summary>The deed that ends it, in whatever way it came about. What is done already is never asked for.</summary>
    public Func<bool>? isDone;

    public TutorialStage tutorialStage { get; private set; } = null!;
    public TutorialStateExecution tutorialStateExecution { get; private set; }
    public TutorialController tutorialController => tutorialStage.tutorialController;

    /// <summary>How many places it takes in the count of steps.</summary>
    public virtual int tutorialStateCount => 1;
    public virtual bool sendAnalytics => true;

    public bool CheckCondition() => condition?.CheckCondition() ?? true;

    /// <summary>It may wait for an event that there isn't.</summary>
    public bool CanEnd => !Ends(TriggerNextStateType.GameEvent) || GameEvents.Exists(typeGameEventName);

    public virtual void InitilizeTutorial(TutorialStage stage) => (tutorialStage, tutorialStateExecution) = (stage, TutorialStateExecution.Idle);

    public virtual void Enter()
    {
        tutorialStateExecution = TutorialStateExecution.Started;
        enterStateEvent.Invoke();
        if (Ends(TriggerNextStateType.GameEvent))
            StartRoutine(WaitAndEnd(GameEvents.WaitFor(typeGameEventName), TriggerNextStateType.GameEvent));
        Check(changePageTriggerEvent, TriggerNextStateType.PageEvent);
        Check(openPopupTriggerEvent, TriggerNextStateType.OpenPopupEvent);
        if (Ends(TriggerNextStateType.Click))
            StartRoutine(HelperCore.CheckAnyClick(() => End(TriggerNextStateType.Click), triggerAudio: true));
        Check(auctionItemCellClickTriggerEvent, TriggerNextStateType.AuctionItemClick);
        Check(changePageLoadTriggerEvent, TriggerNextStateType.PageLoadEvent);
        Check(webRequestCompletedTriggerEvent, TriggerNextStateType.WebRequestCompletedEvent);
        Check(changeSubPageTriggerEvent, TriggerNextStateType.SubPageEvent);
        if (disableComponents)
            InteractionManager.Instance.SetEnableComponents(false);
    }

    bool Ends(TriggerNextStateType trigger) => (triggerNextStateType & trigger) != 0;

    void Check(TriggerEventCheck check, TriggerNextStateType trigger)
    {
        if (!Ends(trigger))
            return;
        eventChecks.Add(check);
        check.Initialize(this, trigger);
    }

    IEnumerator WaitAndEnd(IEventWait wait, TriggerNextStateType trigger)
    {
        try
        {
            yield return wait;
        }
        finally
        {
            wait.Cancel();
        }
        End(trigger);
    }

    /// <summary>Leads on, if the step may end in this way and is still the one that runs.</summary>
    public virtual void End(TriggerNextStateType trigger, string nextStepName = "")
    {
        if (tutorialStateExecution != TutorialStateExecution.Started || !tutorialStage.IsCurrent(this) || !Ends(trigger))
            return;
        if (forceNextStep.Length > 0 || nextStepName.Length > 0)
            tutorialStage.SetState(forceNextStep.Length > 0 ? forceNextStep : nextStepName);
        else
            tutorialStage.NextState();
    }

    /// <summary>Begins it anew.</summary>
    public virtual void Reset() => SetStep(tutorialName);

    /// <summary>From now on this step comes next, whatever else is asked for.</summary>
    public virtual void ForceNextStep(string stepName) => forceNextStep = stepName;

    public void SetStep(string stepName) => tutorialStage.SetState(stepName);

    public bool NextStep() => tutorialStage.NextState();

    public virtual void Exit()
    {
        if (tutorialStateExecution != TutorialStateExecution.Started)
            return;
        tutorialStateExecution = TutorialStateExecution.End;
        exitStateEvent.Invoke();
        foreach (var routine in routines)
            routine.Stop();
        routines.Clear();
        if (setHasCompletedTutorial)
            ReportCompleted(tutorialStagesType);
        foreach (var check in eventChecks)
            check.Dispose();
        eventChecks.Clear();
        if (disableComponents)
            InteractionManager.InstanceOrNone?.SetEnableComponents(true);
        Report();
    }

    /// <summary>Each step says so once.</summary>
    protected void ReportCompleted(List<TutorialStageType> stages)
    {
        if (hasSentCompleted)
        {
            VtrLogger.LogException($"The function that marks the tutorial as completed has already been called before in the {tutorialStage.tutorialId.tutorialStageType}-{tutorialName}");
            return;
        }
        hasSentCompleted = true;
        tutorialController.SetTutorialHasCompleted(stages).Forget();
    }

    void Report()
    {
        if (hasReported || !sendAnalytics)
            return;
        hasReported = true;
        var position = tutorialStage.GetStatePosition(this);
        EventManager.InstanceOrNone?.DispatchEvent(new OnCompletedTutorialStep(tutorialStage.tutorialId, tutorialName, position, tutorialStage.GetGlobalStatePosition(position),
            Containers.Get<SettingsTutorialsConfigScriptable>().Data.onboardingVersion, canSkip));
    }

    /// <summary>Waits for what others bring. If nothing covers the game and it doesn't come all the same, the lesson is over.</summary>
    protected IEnumerator Await(Func<bool> isThere)
    {
        var time = tutorialController.World.Time;
        for (var since = time.Now; !isThere();)
        {
            if (WaitRequirementScreen.IsCovered)
                since = time.Now;
            if (time.Now - since > Patience)
                tutorialStage.Complete();
            yield return null;
        }
    }

    /// <summary>Runs for as long as the step does.</summary>
    public void StartRoutine(IEnumerator steps) => routines.Add(tutorialController.StartRoutine(steps));
}
