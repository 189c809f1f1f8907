using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>One tutorial stage: its start requirements, its steps, and the game state that it has changed and restores at its end.</summary>
public sealed class TutorialStage(TutorialStageType type, string subType = "")
{
    readonly StateMachineController<string, TutorialStateBase> states = new();

    /// <summary>The actions that undo changes to the game state when the stage ends, by what was changed.</summary>
    readonly OrderedDictionary<object, Action> undoActions = [];
    double startedAt;
    int inputLocks;
    bool isBuilt;

    public TutorialId tutorialId = TutorialId.Create(type, subType);
    public TutorialVersionType version = TutorialVersionType.V1;

    public bool isActive = true;

    /// <summary>
    /// The page route that opens the place of this tutorial, for screenshots and tests. Null for the first stages, which start by themselves.
    /// </summary>
    public PageRoute? pageRoute;

    /// <summary>The requirements that must be met before the stage starts.</summary>
    public WaitRequirements waitRequirements = new();
    public List<TutorialStateBase> tutorialStates = [];

    /// <summary>True if the stage returns to its first open step when the player has gone elsewhere.</summary>
    public bool returnsToOpenStep;

    /// <summary>True if later groups may start before this stage has been played.</summary>
    public bool canStartLater;

    /// <summary>Checked in every frame while the stage is playing. The stage completes when it returns false.</summary>
    public Func<bool>? canContinue;

    /// <summary>
    /// Returns whether the player is where the stage takes place. If he leaves, or <see cref="maxSeconds"/> are over, the stage stops without being
    /// completed.
    /// </summary>
    public Func<bool>? isPlayerAtPlace;
    public float maxSeconds;

    public event Action<TutorialStage>? OnStageStart, OnStageComplete, OnStageAborted;

    /// <summary>The stage that contains this one as a step, or null.</summary>
    public TutorialStage? ParentStage { get; set; }
    public TutorialController tutorialController { get; private set; } = null!;
    public bool isCompleted { get; private set; }
    public bool IsRunning { get; private set; }

    /// <summary>The number of steps in this stage. Analytics number the steps across all stages.</summary>
    public int totalStatesCount { get; private set; }
    public int startStageStatesCount { get; private set; }
    public int startPosition { get; private set; }
    public string? currentSate => states.currentStateKey;

    public void Fill(TutorialController controller, int startPosition)
    {
        (tutorialController, this.startPosition) = (controller, startPosition);
        InitializeStateMachine();
        waitRequirements.Initialize();
        totalStatesCount = tutorialStates.Sum(static state => state.tutorialStateCount);
        startStageStatesCount = controller.GetTotalStepsTutorialStage(tutorialId.tutorialStageType);
    }

    /// <summary>Registers the steps once. Steps that the settings disable, or whose condition isn't met, are left out for good.</summary>
    void InitializeStateMachine()
    {
        if (isBuilt)
            return;
        isBuilt = true;
        foreach (var state in tutorialStates)
        {
            if (!state.CheckCondition()
                || !DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.IsStepEnabled(tutorialId.tutorialStageType, state.tutorialName))
                continue;
            if (!state.CanEnd)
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
        (isCompleted, IsRunning, startedAt) = (false, true, World.Current.Time.Now);
        foreach (var state in states.GetDictionary().Values)
            state.InitilizeTutorial(this);
        OnStageStart?.Invoke(this);
        if (states.GetDictionary().Count > 0)
            states.Start(setFirstState: true);
        else
            Complete();
    }

    /// <summary>Starts the next step. Completes the stage and returns false after the last one.</summary>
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

    /// <summary>Completes the stage at any step, and tells the server, because the step that reports the completion may not have run.</summary>
    public void Complete()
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

    /// <summary>Skips steps whose <see cref="TutorialStateBase.isDone"/> is already true, and ends the stage when it can't continue.</summary>
    public void UpdateSteps()
    {
        while (IsRunning && states.currentStateValue?.isDone?.Invoke() == true)
            NextState();
        if (IsRunning && canContinue?.Invoke() == false)
            Complete();
        if (IsRunning && (isPlayerAtPlace?.Invoke() == false || maxSeconds > 0 && World.Current.Time.Now - startedAt > maxSeconds))
        {
            tutorialController.StopTutorial();
            OnStageAborted?.Invoke(this);
        }
    }

    /// <summary>Returns to the first step that isn't done, after the player has gone elsewhere. Returns false if that step is already running.</summary>
    public bool ReturnToOpenStep()
    {
        if (!returnsToOpenStep || states.GetDictionary().Values.First(static state => state.isDone?.Invoke() != true) is var next && IsCurrent(next))
            return false;
        foreach (var state in states.GetDictionary().Values)
            if (state != states.currentStateValue)
                state.InitilizeTutorial(this);
        SetState(next.tutorialName);
        return true;
    }

    // --- restoring the game state

    /// <summary>Stores how to undo a change when the stage ends. If the same thing was changed before, the first undo action is kept.</summary>
    public void AddUndoAction(object changed, Action undo)
    {
        if (ParentStage is { } outer)
            outer.AddUndoAction(changed, undo);
        else
            undoActions.TryAdd(changed, undo);
    }

    /// <summary>Drops the undo action of a change that a step has undone itself.</summary>
    public void RemoveUndoAction(object changed)
    {
        if (ParentStage is { } outer)
            outer.RemoveUndoAction(changed);
        else
            undoActions.Remove(changed);
    }

    /// <summary>Counts how often the stage has locked all inputs. Locks that are left over are released when the stage ends.</summary>
    public void CountInputLock(bool isLock)
    {
        if (ParentStage is { } outer)
        {
            outer.CountInputLock(isLock);
            return;
        }
        inputLocks += isLock ? 1 : -1;
        AddUndoAction(nameof(inputLocks), () =>
        {
            for (; inputLocks != 0; inputLocks -= Math.Sign(inputLocks))
                HelperCore.SetLockAllInputs(inputLocks < 0);
        });
    }

    public void AddZoomUndoAction() =>
        AddUndoAction(nameof(TriggerCameraFocusZoom),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerCameraFocusZoom(returnOriginalZoom: true)));

    void RunUndoActions()
    {
        Action[] ways = [.. undoActions.Values.Reverse()];
        undoActions.Clear();
        foreach (var undo in ways)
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

    bool Find(string stepName, out TutorialStateBase? state) => states.TryGetValueState(stepName, out state);

    IEnumerable<TutorialStage> Nested => states.GetDictionary().Values.OfType<GroupTutorialState>().Select(static group => group.tutorialStageTarget);

    /// <summary>Returns the steps with this name, also those of nested stages.</summary>
    public List<TutorialStateBase> GetTutorialState(string stepName)
    {
        InitializeStateMachine();
        return [.. Find(stepName, out var own) ? (TutorialStateBase[])[own!] : [], .. Nested.SelectMany(stage => stage.GetTutorialState(stepName))];
    }

    /// <summary>Returns true while a step with this name is running or still to come.</summary>
    public bool IsRunningOrAhead(string stepName) => IsRunning
        && (states.GetStateIndex(stepName) is >= 0 and var index && index >= states.GetCurrentStateIndex()
            && Find(stepName, out var own) && own!.tutorialStateExecution != TutorialStateExecution.End
            || Nested.Any(stage => stage.IsRunningOrAhead(stepName)));

    public bool IsCurrent(TutorialStateBase state) => IsRunning && states.currentStateValue == state;

    /// <summary>Passes target objects to the steps with the reference's name. Returns true if one of them accepts targets.</summary>
    public bool SetTarget(TargetReferenceTutorial reference)
    {
        var isTaken = false;
        foreach (var state in GetTutorialState(reference.tutorialName))
        {
            (state as ISetTargetReference)?.SetTargetReference(reference);
            (state as ISetTargets)?.SetTargets(reference.targets);
            isTaken |= state is ISetTargetReference or ISetTargets;
        }
        return isTaken;
    }

    /// <summary>Returns the number of steps before this one, including those that are left out.</summary>
    public int GetStatePosition(TutorialStateBase state) =>
        startPosition + tutorialStates.TakeWhile(one => one != state).Sum(static one => one.tutorialStateCount);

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
