using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>One stage of the tutorial, with its start requirements and its steps.
/// When the stage ends, it undoes its changes to the state of the game.</summary>
public sealed class TutorialStage(TutorialStageType type, string subType = "")
{
    readonly StateMachineController<string, TutorialStateBase> states = new();

    /// <summary>The actions that undo the stage's changes to the game when the stage ends. The key identifies the changed object or setting.</summary>
    readonly OrderedDictionary<object, Action> undoActions = [];

    /// <summary>The game time in seconds at which the stage was last started.</summary>
    double startTime;

    /// <summary>How much more often the stage has locked all inputs than unlocked them.</summary>
    int inputLockCount;
    bool hasRegisteredSteps;

    public TutorialId tutorialId = TutorialId.Create(type, subType);

    /// <summary>The version of this stage. If a stage has several versions, the settings choose the one that is played.</summary>
    public TutorialVersionType version = TutorialVersionType.V1;

    /// <summary>False to never play this stage.</summary>
    public bool isActive = true;

    /// <summary>Opens the page on which this tutorial stage takes place. Only used for tests and screenshots; null if they don't show this stage.</summary>
    public PageRoute? previewRoute;

    /// <summary>The requirements that must be met before this tutorial stage starts.</summary>
    public WaitRequirements waitRequirements = new();

    /// <summary>The steps of the stage, in the order in which they are played.</summary>
    public List<TutorialStateBase> tutorialStates = [];

    /// <summary>True if the stage returns to its first unfinished step when the player has left the page of the current step.</summary>
    public bool returnsToUnfinishedStep;

    /// <summary>True if this stage can be played later, so that the next groups of stages don't wait for it.</summary>
    public bool canStartLater;

    /// <summary>
    /// Returns false if the player can't finish the running stage any more, for example because of too little money. The stage is then completed early.
    /// </summary>
    public Func<bool>? canBeFinished;

    /// <summary>
    /// Returns whether the stage suits what the player is doing, for example because the right page is open. If not, the stage doesn't start, or it stops
    /// without being completed.
    /// </summary>
    public Func<bool>? canPlay;

    /// <summary>The number of seconds after which the stage stops without being completed. 0 for no limit.</summary>
    public float maxSeconds;

    public event Action<TutorialStage>? OnStageStart, OnStageComplete;

    /// <summary>Raised if the stage has stopped without being completed, because it no longer suited the situation or the time limit was reached.</summary>
    public event Action<TutorialStage>? OnStageAborted;

    /// <summary>The stage that contains this one as a step, or null.</summary>
    public TutorialStage? OuterStage { get; set; }
    public TutorialController tutorialController { get; private set; } = null!;
    public bool isCompleted { get; private set; }
    public bool IsRunning { get; private set; }

    /// <summary>The number of steps in this stage.</summary>
    public int totalStatesCount { get; private set; }

    /// <summary>The number of steps in all stages before this one.</summary>
    public int startStageStatesCount { get; private set; }

    /// <summary>If this stage is a step of another stage: the number of steps before it in that stage. Otherwise 0.</summary>
    public int startPosition { get; private set; }

    /// <summary>The name of the current step. Null before the stage is started for the first time.</summary>
    public string? currentSate => states.currentStateKey;

    /// <summary>Prepares the stage, so that it can be started.</summary>
    /// <param name="startPosition">If this stage is a step of another stage, the number of steps before it in that stage. Otherwise 0.</param>
    public void Prepare(TutorialController controller, int startPosition = 0) => Fill(controller, startPosition);

    /// <summary>Does the same as <see cref="Prepare"/>.</summary>
    public void Fill(TutorialController controller, int startPosition)
    {
        tutorialController = controller;
        this.startPosition = startPosition;
        InitializeStateMachine();
        waitRequirements.Initialize();
        CountSteps();
    }

    /// <summary>Counts the steps of this stage, and those of all stages before it. Analytics events use these numbers.</summary>
    void CountSteps()
    {
        totalStatesCount = tutorialStates.Sum(static step => step.tutorialStateCount);
        startStageStatesCount = tutorialController.GetTotalStepsTutorialStage(tutorialId.tutorialStageType);
    }

    /// <summary>Registers the stage's steps. Leaves out steps that the settings disable, and steps whose condition isn't met.</summary>
    void InitializeStateMachine()
    {
        if (hasRegisteredSteps)
            return;

        hasRegisteredSteps = true;
        foreach (var step in tutorialStates)
        {
            var isPlayed = step.CheckCondition() && GameData.TutorialSettings.IsStepEnabled(tutorialId.tutorialStageType, step.tutorialName);
            if (isPlayed)
                RegisterStep(step);
        }
    }

    /// <summary>Adds a step to those that are played. Leaves it out if it could never end.</summary>
    void RegisterStep(TutorialStateBase step)
    {
        if (!step.HasValidEndEvent)
        {
            VtrLogger.LogException($"{tutorialId} waits for an event that doesn't exist: {step.typeGameEventName}");
            return;
        }

        step.PrepareForPlaying(this);

        // the step replaces an earlier one with the same name, which is a mistake in the tutorial
        var isNameAlreadyUsed = states.GetDictionary().ContainsKey(step.tutorialName);
        if (isNameAlreadyUsed)
            VtrLogger.LogException($"{tutorialId} has this key {step.tutorialName}");
        states.AddState(step.tutorialName, step);
    }

    // --- running

    /// <summary>Starts the stage with its first step. A stage without steps is completed immediately.</summary>
    public void StartStage()
    {
        isCompleted = false;
        IsRunning = true;
        startTime = World.Current.Time.ScaledSeconds;

        // the steps may already have been played, because a stopped stage can start again
        foreach (var step in states.GetDictionary().Values)
            step.PrepareForPlaying(this);

        // the controller now sets this stage as the current one
        OnStageStart?.Invoke(this);
        var hasSteps = states.GetDictionary().Count > 0;
        if (hasSteps)
            states.Start(setFirstState: true);
        else
            CompleteStage();
    }

    /// <summary>Starts the next step. If there is none, it completes the stage and returns false.</summary>
    public bool NextState()
    {
        if (!IsRunning)
            return false;

        var hasNextStep = states.NextState();
        if (!hasNextStep)
            CompleteWithoutReport();
        return hasNextStep;
    }

    /// <summary>Ends the current step, and starts the one with this name.</summary>
    public void SetState(string stepName)
    {
        if (IsRunning)
            states.SetState(stepName, forceState: true);
    }

    /// <summary>Completes the stage, even if some steps haven't run yet, and reports this to the server.</summary>
    public void CompleteStage()
    {
        var isNested = OuterStage is not null;
        if (IsRunning && !isNested)
            tutorialController.SetTutorialHasCompleted([tutorialId.tutorialStageType]).Forget();
        CompleteWithoutReport();
    }

    /// <summary>Completes the stage in the game. The server is informed by <see cref="CompleteStage"/>, or by a step of the stage.</summary>
    void CompleteWithoutReport()
    {
        if (!IsRunning)
            return;

        StopStage();
        isCompleted = true;
        OnStageComplete?.Invoke(this);
    }

    /// <summary>Stops the stage without completing it, and undoes its changes to the state of the game.</summary>
    public void StopStage()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        states.Stop();
        RunUndoActions();
    }

    /// <summary>Called in each frame while the stage is running. Skips steps whose task the player has done, and ends the stage if it can't go on.</summary>
    public void UpdateSteps()
    {
        while (IsRunning && IsTaskOfCurrentStepDone)
            NextState();

        // a stage that the player can't finish any more must not start again, so it counts as completed
        if (IsRunning && !CanStillBeFinished)
            CompleteStage();

        var mustStop = IsRunning && (!CanPlayNow || IsTimeLimitReached());
        if (mustStop)
        {
            // stops this stage without completing it, so that it can start again later
            tutorialController.StopTutorial();
            OnStageAborted?.Invoke(this);
        }
    }

    bool IsTaskOfCurrentStepDone => states.currentStateValue is { HasPlayerDoneTask: true };

    bool CanStillBeFinished => canBeFinished?.Invoke() != false;

    /// <summary>True if the stage can start now or, while it is running, if it can go on.</summary>
    public bool CanPlayNow => canPlay?.Invoke() != false;

    bool IsTimeLimitReached() => maxSeconds > 0 && World.Current.Time.ScaledSeconds - startTime > maxSeconds;

    /// <summary>
    /// Called when the player has left the page of the current step. Goes back to the first step whose task the player hasn't done yet. Returns false if this
    /// is already the current step, or if the stage never goes back.
    /// </summary>
    public bool ReturnToUnfinishedStep()
    {
        if (!returnsToUnfinishedStep)
            return false;

        var steps = states.GetDictionary().Values;
        var firstUnfinishedStep = steps.FirstOrDefault(static step => !step.HasPlayerDoneTask);
        if (firstUnfinishedStep is null || IsCurrentStep(firstUnfinishedStep))
            return false;

        // let all steps be played again, except for the current one, which hasn't ended yet
        foreach (var step in steps)
            if (!IsCurrentStep(step))
                step.PrepareForPlaying(this);

        SetState(firstUnfinishedStep.tutorialName);
        return true;
    }

    // --- restoring the game state

    /// <summary>The stage that isn't a step of another one: this stage, or the one that contains it. It undoes the changes of all stages in it.</summary>
    TutorialStage OutermostStage => OuterStage?.OutermostStage ?? this;

    /// <summary>
    /// Makes sure that a change is undone when the tutorial stage ends.
    /// If the same thing is changed again, its first undo action stays, because it restores the
    /// original state.
    /// </summary>
    public void EnsureUndoAction(object changedThing, Action undo) => OutermostStage.undoActions.TryAdd(changedThing, undo);

    /// <summary>Removes the undo action of a change that a step has already undone.</summary>
    public void RemoveUndoAction(object changedThing) => OutermostStage.undoActions.Remove(changedThing);

    /// <summary>Must be called when a step has locked or unlocked all inputs. Inputs that are still locked when the stage ends are unlocked then.</summary>
    public void AddInputLockUndoAction(bool isLock)
    {
        var stage = OutermostStage;
        stage.inputLockCount += isLock ? 1 : -1;
        stage.EnsureUndoAction(nameof(inputLockCount), stage.UndoInputLocks);
    }

    /// <summary>Unlocks all inputs as often as the stage has locked them. If it has unlocked them more often, locks them again.</summary>
    void UndoInputLocks()
    {
        for (; inputLockCount > 0; inputLockCount--)
            HelperCore.SetLockAllInputs(false);
        for (; inputLockCount < 0; inputLockCount++)
            HelperCore.SetLockAllInputs(true);
    }

    /// <summary>Makes the city's camera return to its original zoom when the stage ends.</summary>
    public void AddCameraZoomUndoAction() =>
        EnsureUndoAction(nameof(TriggerCameraFocusZoom),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerCameraFocusZoom(returnOriginalZoom: true)));

    /// <summary>Undoes the stage's changes, the latest one first. If one of the actions fails, the others still run.</summary>
    void RunUndoActions()
    {
        Action[] actions = [.. undoActions.Values.Reverse()];
        undoActions.Clear();
        foreach (var undo in actions)
            try
            {
                undo();
            }
            catch (Exception failure)
            {
                VtrLogger.LogException(failure.Message, failure);
            }
    }

    // --- queries

    /// <summary>The stages that are steps of this stage.</summary>
    IEnumerable<TutorialStage> NestedStages => states.GetDictionary().Values.OfType<GroupTutorialState>().Select(static group => group.tutorialStageTarget);

    /// <summary>Returns the steps with this name, also those of nested stages.</summary>
    public List<TutorialStateBase> GetTutorialState(string stepName)
    {
        // the steps of a nested stage aren't registered yet if it hasn't started
        InitializeStateMachine();

        var steps = new List<TutorialStateBase>();
        if (states.GetDictionary().TryGetValue(stepName, out var ownStep))
            steps.Add(ownStep);
        foreach (var stage in NestedStages)
            steps.AddRange(stage.GetTutorialState(stepName));
        return steps;
    }

    /// <summary>Returns whether a step with this name is running or still to come, in this stage or in a nested one.</summary>
    public bool IsStepRunningOrAhead(string stepName) =>
        IsRunning && (IsOwnStepRunningOrAhead(stepName) || NestedStages.Any(stage => stage.IsStepRunningOrAhead(stepName)));

    /// <summary>Returns whether this stage itself, and not a nested one, has a step with this name that is running or still to come.</summary>
    bool IsOwnStepRunningOrAhead(string stepName)
    {
        if (!states.GetDictionary().TryGetValue(stepName, out var step))
            return false;

        var isBeforeCurrentStep = states.GetStateIndex(stepName) < states.GetCurrentStateIndex();
        if (isBeforeCurrentStep)
            return false;

        // a step after the current one may already have ended, because the stage can go back to an earlier step
        return step.tutorialStateExecution != TutorialStateExecution.End;
    }

    public bool IsCurrentStep(TutorialStateBase state) => IsRunning && states.currentStateValue == state;

    /// <summary>Gives the named tutorial steps the objects at which they point. Returns whether one of these steps can point at objects.</summary>
    public bool SetTarget(TargetReferenceTutorial reference)
    {
        var stepsWithThisName = GetTutorialState(reference.tutorialName);
        var pointingSteps = stepsWithThisName.FindAll(static step => step is ISetTargetReference or ISetTargets);
        foreach (var step in pointingSteps)
        {
            // each step has only one of these two interfaces
            (step as ISetTargetReference)?.SetTargetReference(reference);
            (step as ISetTargets)?.SetTargets(reference.targets);
        }

        return pointingSteps.Count > 0;
    }

    /// <summary>Returns the number of steps before this one, including those that aren't played.</summary>
    public int GetStatePosition(TutorialStateBase state) =>
        startPosition + tutorialStates.TakeWhile(other => other != state).Sum(static other => other.tutorialStateCount);

    /// <summary>Converts the position of a step in this stage to its position among the steps of all stages.</summary>
    public int GetGlobalStatePosition(int position) => position + startStageStatesCount;

    /// <summary>Checks that the steps unlock all inputs as often as they lock them. Meant for developers who write tutorials.</summary>
    public bool ValidateTutorial()
    {
        var isValid = GetCountLockInputs(tutorialStates) == 0;
        if (!isValid)
            Log.Error($"There is a difference between the number of lock and unlock inputs:{tutorialId.tutorialStageType} {version}");
        return isValid;
    }

    /// <summary>Returns how many more input locks than unlocks these steps contain.</summary>
    static int GetCountLockInputs(List<TutorialStateBase> steps) => steps.Sum(static step => step switch
    {
        InputTutorialState { setLockAllInputs: true } input => input.lockAllInputs ? 1 : -1,
        GroupTutorialState group => GetCountLockInputs(group.tutorialStageTarget.tutorialStates),
        _ => 0,
    });
}
