namespace Vantor.Tutorial;

/// <summary>Base class for the steps of a tutorial stage.</summary>
public abstract class TutorialStateBase : IState
{
    /// <summary>The maximum time in seconds to wait for an object that the step needs.</summary>
    public const float MaxWaitSeconds = 5;

    readonly List<Routine> routines = [];
    readonly List<IDisposable> eventChecks = [];
    string? _tutorialName;

    /// <summary>The name of the step that must follow this one. Empty if none was set.</summary>
    string forceNextStep = "";
    bool hasSentAnalytics, hasSentCompleted;

    public bool CanTransitionTheSameState { get; set; }

    /// <summary>The name of the step, which must be unique within its stage. By default, it is the name of the step's class.</summary>
    public string tutorialName
    {
        get => _tutorialName ?? GetType().Name;
        set => _tutorialName = value;
    }

    /// <summary>True to mark <see cref="tutorialStagesType"/> as completed on the server when the step ends.</summary>
    public bool setHasCompletedTutorial;
    public List<TutorialStageType> tutorialStagesType = [];

    /// <summary>The kinds of events that can end the step. Most of them need one of the following fields, which says for which event the step waits.</summary>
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

    /// <summary>Called when the step starts, and when it ends.</summary>
    public CallbackList enterStateEvent = new(), exitStateEvent = new();

    /// <summary>Only reported in analytics events, as "optional".</summary>
    public bool canSkip;

    /// <summary>Decides whether the step is part of its stage. Null if it always is.</summary>
    public TutorialCondition? condition;

    /// <summary>Returns whether the player has done what the step asks for. If this is already true before the step, the step is skipped.</summary>
    public Func<bool>? isDone;

    /// <summary>True if the player has done what the step asks for. Always false if the step has no function <see cref="isDone"/>.</summary>
    public bool HasPlayerDoneTask => isDone?.Invoke() == true;

    public TutorialStage tutorialStage { get; private set; } = null!;
    public TutorialStateExecution tutorialStateExecution { get; private set; }
    public TutorialController tutorialController => tutorialStage.tutorialController;

    /// <summary>The number of steps that this one counts as. A nested stage counts as all its steps.</summary>
    public virtual int tutorialStateCount => 1;

    /// <summary>True to send an analytics event when the step has ended.</summary>
    public virtual bool sendAnalytics => true;

    public bool CheckCondition() => condition?.CheckCondition() ?? true;

    /// <summary>False if the step waits for an event class that doesn't exist.</summary>
    public bool HasValidEndEvent => !CanEndBy(TriggerNextStateType.GameEvent) || GameEventTypes.IsKnownEventType(typeGameEventName);

    /// <summary>Called each time before the stage starts, so that the step can be played again.</summary>
    public virtual void InitilizeTutorial(TutorialStage stage)
    {
        tutorialStage = stage;
        tutorialStateExecution = TutorialStateExecution.Idle;
    }

    /// <summary>Lets the step be played as a part of this stage, also if it has been played before.</summary>
    public void PrepareForPlaying(TutorialStage stage) => InitilizeTutorial(stage);

    /// <summary>
    /// Called when the step starts. Overrides call this method first, and then begin what the step does. When they are finished, they call <see cref="End"/>.
    /// </summary>
    public virtual void Enter()
    {
        tutorialStateExecution = TutorialStateExecution.Started;
        enterStateEvent.Invoke();
        WaitForEndEvents();
        if (disableComponents)
            InteractionManager.Instance.SetEnableComponents(false);
    }

    /// <summary>Starts to wait for the events that can end the step. <see cref="triggerNextStateType"/> contains their kinds.</summary>
    void WaitForEndEvents()
    {
        if (CanEndBy(TriggerNextStateType.GameEvent))
        {
            var gameEvent = GameEventTypes.CreateEventWait(typeGameEventName);
            StartRoutine(WaitAndEnd(gameEvent, TriggerNextStateType.GameEvent));
        }

        WaitForEventIfChosen(changePageTriggerEvent, TriggerNextStateType.PageEvent);
        WaitForEventIfChosen(openPopupTriggerEvent, TriggerNextStateType.OpenPopupEvent);

        if (CanEndBy(TriggerNextStateType.Click))
            StartRoutine(HelperCore.CheckAnyClick(() => End(TriggerNextStateType.Click), triggerAudio: true));

        WaitForEventIfChosen(auctionItemCellClickTriggerEvent, TriggerNextStateType.AuctionItemClick);
        WaitForEventIfChosen(changePageLoadTriggerEvent, TriggerNextStateType.PageLoadEvent);
        WaitForEventIfChosen(webRequestCompletedTriggerEvent, TriggerNextStateType.WebRequestCompletedEvent);
        WaitForEventIfChosen(changeSubPageTriggerEvent, TriggerNextStateType.SubPageEvent);
    }

    bool CanEndBy(TriggerNextStateType trigger) => (triggerNextStateType & trigger) != 0;

    /// <summary>Ends the step when a certain event is sent. Does nothing if events of this kind can't end the step.</summary>
    void WaitForEventIfChosen(TutorialStepEndCheck check, TriggerNextStateType trigger)
    {
        if (!CanEndBy(trigger))
            return;

        eventChecks.Add(check);
        check.Initialize(this, trigger);
    }

    /// <summary>Waits for a game event, and then ends the step.</summary>
    IEnumerator WaitAndEnd(IEventWait wait, TriggerNextStateType trigger)
    {
        try
        {
            yield return wait;
        }
        finally
        {
            // the step can also end before the event is sent
            wait.Cancel();
        }

        End(trigger);
    }

    /// <summary>Ends this step and starts the next one. Does nothing if this step isn't running, or if the trigger can't end it.</summary>
    /// <param name="trigger">The kind of event that has occurred. Automatic if the step ends by itself.</param>
    /// <param name="nextStepName">The step that follows. Empty for the next one in the stage.</param>
    public virtual void End(TriggerNextStateType trigger, string nextStepName = "")
    {
        var isRunning = tutorialStateExecution == TutorialStateExecution.Started && tutorialStage.IsCurrentStep(this);
        if (!isRunning || !CanEndBy(trigger))
            return;

        // a step that was set with ForceNextStep replaces the one that the caller has chosen
        var chosenStepName = forceNextStep.Length > 0 ? forceNextStep : nextStepName;
        if (chosenStepName.Length > 0)
            tutorialStage.SetState(chosenStepName);
        else
            tutorialStage.NextState();
    }

    /// <summary>Starts the step again.</summary>
    public virtual void Reset() => SetStep(tutorialName);

    /// <summary>Sets the step that follows this one. Replaces the next step that the settings or a requirement would choose.</summary>
    public virtual void ForceNextStep(string stepName) => forceNextStep = stepName;

    /// <summary>Ends the current step of the stage, and starts the one with this name.</summary>
    public void SetStep(string stepName) => tutorialStage.SetState(stepName);

    /// <summary>Ends the current step of the stage, and starts the next one. If there is none, it completes the stage and returns false.</summary>
    public bool NextStep() => tutorialStage.NextState();

    /// <summary>Called when the step ends, also if the whole stage is stopped. Overrides call this method, and remove what the step has shown.</summary>
    public virtual void Exit()
    {
        if (tutorialStateExecution != TutorialStateExecution.Started)
            return;

        tutorialStateExecution = TutorialStateExecution.End;
        exitStateEvent.Invoke();

        foreach (var routine in routines)
            routine.Stop();
        routines.Clear();

        var completesStages = setHasCompletedTutorial;
        if (completesStages)
            ReportCompleted(tutorialStagesType);

        foreach (var check in eventChecks)
            check.Dispose();
        eventChecks.Clear();

        // Enter has blocked the input to all other objects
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
            var stepId = $"{tutorialStage.tutorialId.tutorialStageType}-{tutorialName}";
            VtrLogger.LogException($"The function that marks the tutorial as completed has already been called before in the {stepId}");
            return;
        }

        hasSentCompleted = true;
        tutorialController.SetTutorialHasCompleted(stages).Forget();
    }

    /// <summary>Sends the analytics event of this step. A step that is played several times sends it only once.</summary>
    void SendAnalytics()
    {
        if (!sendAnalytics || hasSentAnalytics)
            return;

        hasSentAnalytics = true;
        var positionInStage = tutorialStage.GetStatePosition(this);
        var positionInTutorial = tutorialStage.GetGlobalStatePosition(positionInStage);
        var version = GameData.TutorialSettings.onboardingVersion;
        EventManager.InstanceOrNull?.DispatchEvent(
            new OnCompletedTutorialStep(tutorialStage.tutorialId, tutorialName, positionInStage, positionInTutorial, version, canSkip));
    }

    /// <summary>Waits until a condition is met. If this takes too long, completes the tutorial stage. The time begins again after a loading screen.</summary>
    protected IEnumerator WaitForCondition(Func<bool> isMet)
    {
        var time = tutorialController.World.Time;
        var startTime = time.ScaledSeconds;
        while (!isMet())
        {
            if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                startTime = time.ScaledSeconds;

            // completing the stage also stops this routine
            var secondsWaited = time.ScaledSeconds - startTime;
            if (secondsWaited > MaxWaitSeconds)
                tutorialStage.CompleteStage();
            yield return null;
        }
    }

    /// <summary>Runs a routine that stops when the step ends.</summary>
    public void StartRoutine(IEnumerator routine) => routines.Add(tutorialController.StartRoutine(routine));
}
