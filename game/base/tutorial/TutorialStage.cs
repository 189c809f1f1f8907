using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>One stage of the tutorial, with its start requirements and its steps.
/// When the stage ends, it undoes its changes to the state of the game.</summary>
public sealed class TutorialStage(TutorialStageType type, string subType = "")
{
    readonly StateMachineController<string, TutorialStateBase> states = new();

    /// <summary>The actions that undo the stage's changes to the game when the stage ends. The key identifies the changed object or setting.</summary>
    readonly OrderedDictionary<object, Action> undoActions = [];
    double startTime;
    int inputLockCount;
    bool hasRegisteredSteps;

    public TutorialId tutorialId = TutorialId.Create(type, subType);
    public TutorialVersionType version = TutorialVersionType.V1;

    public bool isActive = true;

    /// <summary>Opens the page on which this tutorial stage takes place. Only used for tests and screenshots; null if they don't show this stage.</summary>
    public PageRoute? previewRoute;

    /// <summary>The requirements that must be met before this tutorial stage starts.</summary>
    public WaitRequirements waitRequirements = new();
    public List<TutorialStateBase> tutorialStates = [];

    /// <summary>True if the stage returns to its first unfinished step when the player has left the page of the current step.</summary>
    public bool returnsToUnfinishedStep;

    /// <summary>True if this stage can be played later, so that the next groups of stages don't wait for it.</summary>
    public bool canStartLater;

    /// <summary>Returns false to end the stage early. The stage then counts as completed. Called in every frame while the stage is running.</summary>
    public Func<bool>? canContinue;

    /// <summary>Returns whether the player is on the page where the stage takes place. If the player leaves, the stage stops without being completed.</summary>
    public Func<bool>? isPlayerOnPage;

    /// <summary>The number of seconds after which the stage stops without being completed. 0 for no limit.</summary>
    public float maxSeconds;

    public event Action<TutorialStage>? OnStageStart, OnStageComplete, OnStageAborted;

    /// <summary>The stage that contains this one as a step, or null.</summary>
    public TutorialStage? ParentStage { get; set; }
    public TutorialController tutorialController { get; private set; } = null!;
    public bool isCompleted { get; private set; }
    public bool IsRunning { get; private set; }

    /// <summary>The number of steps in this stage.</summary>
    public int totalStatesCount { get; private set; }

    /// <summary>The number of steps in all stages before this one.</summary>
    public int startStageStatesCount { get; private set; }
    public int startPosition { get; private set; }
    public string? currentSate => states.currentStateKey;

    public void Fill(TutorialController controller, int startPosition)
    {
        tutorialController = controller;
        this.startPosition = startPosition;
        InitializeStateMachine();
        waitRequirements.Initialize();
        totalStatesCount = tutorialStates.Sum(static state => state.tutorialStateCount);
        startStageStatesCount = controller.GetTotalStepsTutorialStage(tutorialId.tutorialStageType);
    }

    /// <summary>Registers the stage's steps. Leaves out steps that the settings disable, and steps whose condition isn't met.</summary>
    void InitializeStateMachine()
    {
        if (hasRegisteredSteps)
            return;

        hasRegisteredSteps = true;
        foreach (var state in tutorialStates)
        {
            if (!state.CheckCondition()
                || !GameData.TutorialSettings.IsStepEnabled(tutorialId.tutorialStageType, state.tutorialName))
                continue;
            if (!state.HasValidEndEvent)
            {
                VtrLogger.LogException($"{tutorialId} waits for an event that doesn't exist: {state.typeGameEventName}");
                continue;
            }

            state.InitilizeTutorial(this);
            if (states.GetDictionary().ContainsKey(state.tutorialName))
                VtrLogger.LogException($"{tutorialId} has this key {state.tutorialName}");
            states.AddState(state.tutorialName, state);
        }
    }

    // --- running

    public void StartStage()
    {
        isCompleted = false;
        IsRunning = true;
        startTime = World.Current.Time.ScaledSeconds;
        foreach (var state in states.GetDictionary().Values)
            state.InitilizeTutorial(this);
        OnStageStart?.Invoke(this);
        if (states.GetDictionary().Count > 0)
            states.Start(setFirstState: true);
        else
            CompleteStage();
    }

    /// <summary>Starts the next step. If there is none, it completes the stage and returns false.</summary>
    public bool NextState()
    {
        if (!IsRunning)
            return false;
        if (states.NextState())
            return true;

        Finish();
        return false;
    }

    public void SetState(string stepName)
    {
        if (IsRunning)
            states.SetState(stepName, forceState: true);
    }

    /// <summary>Completes the stage, even if some steps haven't run yet, and reports this to the server.</summary>
    public void CompleteStage()
    {
        if (IsRunning && ParentStage is null)
            tutorialController.SetTutorialHasCompleted([tutorialId.tutorialStageType]).Forget();
        Finish();
    }

    void Finish()
    {
        if (!IsRunning)
            return;

        StopStage();
        isCompleted = true;
        OnStageComplete?.Invoke(this);
    }

    public void StopStage()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        states.Stop();
        RunUndoActions();
    }

    /// <summary>Skips steps that are already done, and ends the stage if it can't continue.</summary>
    public void UpdateSteps()
    {
        while (IsRunning && states.currentStateValue?.isDone?.Invoke() == true)
            NextState();
        if (IsRunning && canContinue?.Invoke() == false)
            CompleteStage();
        if (IsRunning && (isPlayerOnPage?.Invoke() == false || maxSeconds > 0 && World.Current.Time.ScaledSeconds - startTime > maxSeconds))
        {
            tutorialController.StopTutorial();
            OnStageAborted?.Invoke(this);
        }
    }

    /// <summary>
    /// Called when the player has left the page of the current step. Goes back to the first step that isn't done. Returns false if the current step doesn't
    /// change.
    /// </summary>
    public bool ReturnToUnfinishedStep()
    {
        if (!returnsToUnfinishedStep || states.GetDictionary().Values.First(static state => state.isDone?.Invoke() != true) is var next && IsCurrentStep(next))
            return false;

        foreach (var state in states.GetDictionary().Values)
            if (state != states.currentStateValue)
                state.InitilizeTutorial(this);
        SetState(next.tutorialName);
        return true;
    }

    // --- restoring the game state

    /// <summary>Adds an action that undoes a change when the tutorial stage ends. Does nothing if the changed thing already has an undo action.</summary>
    public void AddUndoAction(object changedThing, Action undo)
    {
        if (ParentStage is { } outer)
            outer.AddUndoAction(changedThing, undo);
        else
            undoActions.TryAdd(changedThing, undo);
    }

    /// <summary>Removes the undo action of a change that a step has already undone.</summary>
    public void RemoveUndoAction(object changedThing)
    {
        if (ParentStage is { } outer)
            outer.RemoveUndoAction(changedThing);
        else
            undoActions.Remove(changedThing);
    }

    /// <summary>Counts how often the stage has locked and unlocked all inputs. Inputs that are still locked when the stage ends are unlocked then.</summary>
    public void CountInputLock(bool isLock)
    {
        if (ParentStage is { } outer)
        {
            outer.CountInputLock(isLock);
            return;
        }

        inputLockCount += isLock ? 1 : -1;
        AddUndoAction(nameof(inputLockCount), () =>
        {
            for (; inputLockCount != 0; inputLockCount -= Math.Sign(inputLockCount))
                HelperCore.SetLockAllInputs(inputLockCount < 0);
        });
    }

    public void AddCameraZoomUndoAction() =>
        AddUndoAction(nameof(TriggerCameraFocusZoom),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerCameraFocusZoom(returnOriginalZoom: true)));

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

    bool FindStep(string stepName, out TutorialStateBase? state) => states.TryGetValueState(stepName, out state);

    IEnumerable<TutorialStage> NestedStages => states.GetDictionary().Values.OfType<GroupTutorialState>().Select(static group => group.tutorialStageTarget);

    /// <summary>Returns the steps with this name, also those of nested stages.</summary>
    public List<TutorialStateBase> GetTutorialState(string stepName)
    {
        InitializeStateMachine();
        return [.. FindStep(stepName, out var own) ? (TutorialStateBase[])[own!] : [], .. NestedStages.SelectMany(stage => stage.GetTutorialState(stepName))];
    }

    /// <summary>Returns whether a step with this name is running or still to come.</summary>
    public bool IsStepRunningOrAhead(string stepName) => IsRunning
        && (states.GetStateIndex(stepName) is >= 0 and var index && index >= states.GetCurrentStateIndex()
            && FindStep(stepName, out var own) && own!.tutorialStateExecution != TutorialStateExecution.End
            || NestedStages.Any(stage => stage.IsStepRunningOrAhead(stepName)));

    public bool IsCurrentStep(TutorialStateBase state) => IsRunning && states.currentStateValue == state;

    /// <summary>Gives the named tutorial steps the objects at which they point. Returns whether one of these steps can point at objects.</summary>
    public bool SetTarget(TargetReferenceTutorial reference)
    {
        var hasReceiver = false;
        foreach (var state in GetTutorialState(reference.tutorialName))
        {
            (state as ISetTargetReference)?.SetTargetReference(reference);
            (state as ISetTargets)?.SetTargets(reference.targets);
            hasReceiver |= state is ISetTargetReference or ISetTargets;
        }

        return hasReceiver;
    }

    /// <summary>Returns the number of steps before this one, including those that aren't played.</summary>
    public int GetStatePosition(TutorialStateBase state) =>
        startPosition + tutorialStates.TakeWhile(other => other != state).Sum(static other => other.tutorialStateCount);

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
    static int GetCountLockInputs(List<TutorialStateBase> states) => states.Sum(static state => state switch
    {
        InputTutorialState { setLockAllInputs: true } input => input.lockAllInputs ? 1 : -1,
        GroupTutorialState group => GetCountLockInputs(group.tutorialStageTarget.tutorialStates),
        _ => 0,
    });
}
