namespace Vantor.Tutorial;

/// <summary>Base class for the steps of a tutorial stage.</summary>
public abstract class TutorialStateBase : IState
{
    /// <summary>The maximum time in seconds to wait for an object that the step needs.</summary>
    public const float MaxWaitSeconds = 5;

    readonly List<Routine> routines = [];
    readonly List<IDisposable> eventChecks = [];
    string? _tutorialName;
    string forceNextStep = "";
    bool hasSentAnalytics, hasSentCompleted;

    public bool CanTransitionTheSameState { get; set; }

    /// <summary>The name of the step, which must be unique within its stage.</summary>
    public string tutorialName
    {
        get => _tutorialName ?? GetType().Name;
        set => _tutorialName = value;
    }

    /// <summary>True to mark <see cref="tutorialStagesType"/> as completed on the server when the step ends.</summary>
    public bool setHasCompletedTutorial;
    public List<TutorialStageType> tutorialStagesType = [];

    public TriggerNextStateType triggerNextStateType = TriggerNextStateType.Automatic;

    /// <summary>The full name of the event class that ends the step. <see cref="GameEventTypes"/> finds the class.</summary>
    public string typeGameEventName = "";
    public ChangePageTriggerEventCheck changePageTriggerEvent = new();
    public OpenPopupTriggerEventCheck openPopupTriggerEvent = new();
    public OnAuctionItemClickedEventCheck auctionItemCellClickTriggerEvent = new();
    public ChangePageLoadTriggerEventCheck changePageLoadTriggerEvent = new();
    public WebRequestCompletedTriggerEventCheck webRequestCompletedTriggerEvent = new();
    public ChangeSubPageTriggerEventCheck changeSubPageTriggerEvent = new();

    /// <summary>True to block input to all objects except those that are explicitly allowed, while the step is running.</summary>
    public bool disableComponents;
    public CallbackList enterStateEvent = new(), exitStateEvent = new();
    public bool canSkip;
    public TutorialCondition? condition;

    /// <summary>Returns whether the player has done what the step asks for. If this is already true before the step, the step is skipped.</summary>
    public Func<bool>? isDone;

    public TutorialStage tutorialStage { get; private set; } = null!;
    public TutorialStateExecution tutorialStateExecution { get; private set; }
    public TutorialController tutorialController => tutorialStage.tutorialController;

    /// <summary>The number of steps that this one counts as. A nested stage counts as all its steps.</summary>
    public virtual int tutorialStateCount => 1;
    public virtual bool sendAnalytics => true;

    public bool CheckCondition() => condition?.CheckCondition() ?? true;

    /// <summary>False if the step waits for an event class that doesn't exist.</summary>
    public bool HasValidEndEvent => !CanEndBy(TriggerNextStateType.GameEvent) || GameEventTypes.IsKnownEventType(typeGameEventName);

    public virtual void InitilizeTutorial(TutorialStage stage) => (tutorialStage, tutorialStateExecution) = (stage, TutorialStateExecution.Idle);

    public virtual void Enter()
    {
        tutorialStateExecution = TutorialStateExecution.Started;
        enterStateEvent.Invoke();
        if (CanEndBy(TriggerNextStateType.GameEvent))
            StartRoutine(WaitAndEnd(GameEventTypes.CreateEventWait(typeGameEventName), TriggerNextStateType.GameEvent));
        StartEventCheck(changePageTriggerEvent, TriggerNextStateType.PageEvent);
        StartEventCheck(openPopupTriggerEvent, TriggerNextStateType.OpenPopupEvent);
        if (CanEndBy(TriggerNextStateType.Click))
            StartRoutine(HelperCore.CheckAnyClick(() => End(TriggerNextStateType.Click), triggerAudio: true));
        StartEventCheck(auctionItemCellClickTriggerEvent, TriggerNextStateType.AuctionItemClick);
        StartEventCheck(changePageLoadTriggerEvent, TriggerNextStateType.PageLoadEvent);
        StartEventCheck(webRequestCompletedTriggerEvent, TriggerNextStateType.WebRequestCompletedEvent);
        StartEventCheck(changeSubPageTriggerEvent, TriggerNextStateType.SubPageEvent);
        if (disableComponents)
            InteractionManager.Instance.SetEnableComponents(false);
    }

    bool CanEndBy(TriggerNextStateType trigger) => (triggerNextStateType & trigger) != 0;

    void StartEventCheck(TutorialStepEndCheck check, TriggerNextStateType trigger)
    {
        if (!CanEndBy(trigger))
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

    /// <summary>Ends this step and starts the next one. Does nothing if this step isn't running, or if the trigger can't end it.</summary>
    public virtual void End(TriggerNextStateType trigger, string nextStepName = "")
    {
        if (tutorialStateExecution != TutorialStateExecution.Started || !tutorialStage.IsCurrentStep(this) || !CanEndBy(trigger))
            return;

        if (forceNextStep.Length > 0 || nextStepName.Length > 0)
            tutorialStage.SetState(forceNextStep.Length > 0 ? forceNextStep : nextStepName);
        else
            tutorialStage.NextState();
    }

    /// <summary>Starts the step again.</summary>
    public virtual void Reset() => SetStep(tutorialName);

    /// <summary>Sets the step that follows this one. Replaces the next step that the settings or a requirement would choose.</summary>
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
            InteractionManager.InstanceOrNull?.SetEnableComponents(true);
        SendAnalytics();
    }

    /// <summary>
    /// Marks tutorial stages as completed on the server. Each step can do this only once. A second call does nothing and is logged as an error.
    /// </summary>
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

    void SendAnalytics()
    {
        if (hasSentAnalytics || !sendAnalytics)
            return;

        hasSentAnalytics = true;
        var position = tutorialStage.GetStatePosition(this);
        EventManager.InstanceOrNull?.DispatchEvent(new OnCompletedTutorialStep(tutorialStage.tutorialId,
            tutorialName, position, tutorialStage.GetGlobalStatePosition(position),
            GameData.TutorialSettings.onboardingVersion, canSkip));
    }

    /// <summary>Waits until a condition is met. If this takes longer than MaxWaitSeconds, the tutorial stage is completed.
    /// Time with a loading screen isn't counted.</summary>
    protected IEnumerator WaitForCondition(Func<bool> isMet)
    {
        var time = tutorialController.World.Time;
        for (var startTime = time.ScaledSeconds; !isMet();)
        {
            if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                startTime = time.ScaledSeconds;
            if (time.ScaledSeconds - startTime > MaxWaitSeconds)
                tutorialStage.CompleteStage();
            yield return null;
        }
    }

    /// <summary>Runs a routine that stops when the step ends.</summary>
    public void StartRoutine(IEnumerator routine) => routines.Add(tutorialController.StartRoutine(routine));
}
