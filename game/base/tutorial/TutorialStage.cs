using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>One lesson: when it may begin, its steps, and what it has taken of the game, which its end gives back.</summary>
public sealed class TutorialStage(TutorialStageType type, string subType = "")
{
    readonly StateMachineController<string, TutorialStateBase> states = new();

    /// <summary>How to undo what lasts beyond a step.</summary>
    readonly OrderedDictionary<object, Action> borrowed = [];
    double startedAt;
    int locks;
    bool isBuilt;

    public TutorialId tutorialId = TutorialId.Create(type, subType);
    public TutorialVersionType version = TutorialVersionType.V1;

    public bool isActive = true;

    /// <summary>To where it is heard, for somebody who hasn't been there. Those of the first steps play by themselves.</summary>
    public PageWay? way;

    /// <summary>What must hold before it starts.</summary>
    public WaitRequirements waitRequirements = new();
    public List<TutorialStateBase> tutorialStates = [];

    /// <summary>Whoever leaves the way is led back to it.</summary>
    public bool findsItsWay;

    /// <summary>Its moment may come late: until then others go on without it.</summary>
    public bool isPatient;

    /// <summary>Asked all the time while it plays: where this doesn't hold, the stage ends.</summary>
    public Func<bool>? canGoOn;

    /// <summary>Where it plays. Whoever goes elsewhere, or stays longer than it lasts, leaves it without having learnt it.</summary>
    public Func<bool>? isHere;
    public float secondsToStay;

    public event Action<TutorialStage>? OnStageStart, OnStageComplete, OnStageLeft;

    /// <summary>The stage of which this one is a step.</summary>
    public TutorialStage? Outer { get; set; }
    public TutorialController tutorialController { get; private set; } = null!;
    public bool isCompleted { get; private set; }
    public bool IsRunning { get; private set; }

    /// <summary>For counting steps over all stages.</summary>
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

    /// <summary>Steps that the settings or their own conditions leave out are left out for good.</summary>
    void InitializeStateMachine()
    {
        if (isBuilt)
            return;
        isBuilt = true;
        foreach (var state in tutorialStates)
        {
            if (!state.CheckCondition() || !Containers.Get<SettingsTutorialsConfigScriptable>().Data.IsStepEnabled(tutorialId.tutorialStageType, state.tutorialName))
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

    // --- its course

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

    /// <summary>Goes to the next step, or ends the stage behind the last one.</summary>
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

    /// <summary>Counts as complete from here on, whichever step runs. The server hears of it, as the step that would have told it may not have come.</summary>
    public void Complete()
    {
        if (IsRunning && Outer is null)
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
        GiveBack();
    }

    /// <summary>Goes on over deeds that are done. Ends a stage that can't go on.</summary>
    public void Watch()
    {
        while (IsRunning && states.currentStateValue?.isDone?.Invoke() == true)
            NextState();
        if (IsRunning && canGoOn?.Invoke() == false)
            Complete();
        if (IsRunning && (isHere?.Invoke() == false || secondsToStay > 0 && World.Current.Time.Now - startedAt > secondsToStay))
        {
            tutorialController.StopTutorial();
            OnStageLeft?.Invoke(this);
        }
    }

    /// <summary>The player has gone another way: the first deed that is still open comes next. False when this is the first.</summary>
    public bool Restart()
    {
        if (!findsItsWay || states.GetDictionary().Values.First(static state => state.isDone?.Invoke() != true) is var next && IsCurrent(next))
            return false;
        foreach (var state in states.GetDictionary().Values)
            if (state != states.currentStateValue)
                state.InitilizeTutorial(this);
        SetState(next.tutorialName);
        return true;
    }

    // --- what it takes

    /// <summary>Says how to undo a change that lasts beyond its step. What was changed before keeps its first way back.</summary>
    public void Borrow(object what, Action giveBack)
    {
        if (Outer is { } outer)
            outer.Borrow(what, giveBack);
        else
            borrowed.TryAdd(what, giveBack);
    }

    /// <summary>A step has undone it already.</summary>
    public void Return(object what)
    {
        if (Outer is { } outer)
            outer.Return(what);
        else
            borrowed.Remove(what);
    }

    /// <summary>Counts the locks of all touches: those that are left over are undone in the end.</summary>
    public void CountLock(bool isLock)
    {
        if (Outer is { } outer)
        {
            outer.CountLock(isLock);
            return;
        }
        locks += isLock ? 1 : -1;
        Borrow(nameof(locks), () =>
        {
            for (; locks != 0; locks -= Math.Sign(locks))
                HelperCore.SetLockAllInputs(locks < 0);
        });
    }

    public void BorrowZoom() =>
        Borrow(nameof(TriggerCameraFocusZoom), static () => EventManager.InstanceOrNone?.DispatchEvent(new TriggerCameraFocusZoom(returnOriginalZoom: true)));

    void GiveBack()
    {
        Action[] ways = [.. borrowed.Values.Reverse()];
        borrowed.Clear();
        foreach (var giveBack in ways)
            try
            {
                giveBack();
            }
            catch (Exception failure)
            {
                VtrLogger.LogException(failure.Message, failure);
            }
    }

    // --- questions

    bool Find(string stepName, out TutorialStateBase? state) => states.TryGetValueState(stepName, out state);

    IEnumerable<TutorialStage> Nested => states.GetDictionary().Values.OfType<GroupTutorialState>().Select(static group => group.tutorialStageTarget);

    /// <summary>The steps of this name, those of nested stages included.</summary>
    public List<TutorialStateBase> GetTutorialState(string stepName)
    {
        InitializeStateMachine();
        return [.. Find(stepName, out var own) ? (TutorialStateBase[])[own!] : [], .. Nested.SelectMany(stage => stage.GetTutorialState(stepName))];
    }

    /// <summary>Whether a step of this name runs or may still come.</summary>
    public bool IsStillAhead(string stepName) => IsRunning
        && (states.GetStateIndex(stepName) is >= 0 and var index && index >= states.GetCurrentStateIndex() && Find(stepName, out var own) && own!.tutorialStateExecution != TutorialStateExecution.End
            || Nested.Any(stage => stage.IsStillAhead(stepName)));

    public bool IsCurrent(TutorialStateBase state) => IsRunning && states.currentStateValue == state;

    /// <summary>Hands objects to the steps that want them.</summary>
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

    /// <summary>Counts the steps before this one, also those that are left out.</summary>
    public int GetStatePosition(TutorialStateBase state) => startPosition + tutorialStates.TakeWhile(one => one != state).Sum(static one => one.tutorialStateCount);

    public int GetGlobalStatePosition(int position) => position + startStageStatesCount;

    /// <summary>For authors: whether its steps unlock all touches as often as they lock them.</summary>
    public bool ValidateTutorial()
    {
        var isValid = GetCountLockInputs(tutorialStates) == 0;
        if (!isValid)
            Log.Error($"There is a difference between the number of lock and unlock inputs:{tutorialId.tutorialStageType} {version}");
        return isValid;
    }

    /// <summary>How many more locks than unlocks its steps ask for.</summary>
    static int GetCountLockInputs(List<TutorialStateBase> states) => states.Sum(static state => state switch
    {
        InputTutorialState { setLockAllInputs: true } input => input.lockAllInputs ? 1 : -1,
        GroupTutorialState group => GetCountLockInputs(group.tutorialStageTarget.tutorialStates),
        _ => 0,
    });
}
