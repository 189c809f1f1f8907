namespace Vantor.Tutorial;

/// <summary>Chooses the next tutorial stage, starts it, and records it as completed when it ends. This component works in all scenes.</summary>
public class TutorialController : Component
{
    readonly Listeners listeners = new();
    readonly Dictionary<TutorialId, TutorialStage> stages = [];
    TutorialStage? currentStage;

    /// <summary>All stages of all tutorial versions.</summary>
    public List<TutorialStage> tutorialList = [];

    public readonly List<TutorialGroupData> tutorialGroupList = [];

    static RuntimePlayerTutorialScriptable PlayerTutorials => GameData.Get<RuntimePlayerTutorialScriptable>();

    /// <summary>The id of the stage that is playing, or <see cref="TutorialId.None"/>.</summary>
    public TutorialId currentStagePlaying { get; private set; } = TutorialId.None;

    protected override void OnCreated()
    {
        PlayerTutorials.currentTutorialController = this;
        // wait until a scene is loaded, because the settings and the player's data aren't available earlier
        listeners.Add<OnSceneLoaded>(_ =>
        {
            if (tutorialGroupList.Count == 0)
                BuildGroups();
        });
    }

    void BuildGroups()
    {
        if (tutorialList.Count == 0)
            tutorialList.AddRange(ImplementationFinder.CreateAll<TutorialScript>().SelectMany(static script => script.TutorialStages));
        var seen = new HashSet<TutorialStageType>();
        foreach (var order in GameData.TutorialSettings.tutorialsOrder)
        {
            var group = new TutorialGroupData();
            tutorialGroupList.Add(group);
            foreach (var type in order.tutorialOrderList)
                if (seen.Add(type))
                    group.tutorialList.AddRange(tutorialList.FindAll(stage => stage.tutorialId.tutorialStageType == type
                        && stage.version == GameData.TutorialSettings.GetTutorialVersion(type)));
                else
                    VtrLogger.LogException($"This tutorial {type} is duplicated in the sort configuration");
        }

        foreach (var stage in tutorialGroupList.SelectMany(static group => group.tutorialList))
            AddStage(stage);
        listeners.Add<TriggerTargetReferencesTutorial>(SetTargets);
    }

    void AddStage(TutorialStage stage)
    {
        if (!stages.TryAdd(stage.tutorialId, stage))
        {
            VtrLogger.LogException($"{stage.tutorialId} is there twice");
            return;
        }

        stage.Fill(this, 0);
        stage.OnStageStart += OnStageStart;
        stage.OnStageComplete += OnStageComplete;
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StopCurrentStage();
        if (PlayerTutorials.currentTutorialController == this)
            PlayerTutorials.currentTutorialController = null;
    }

    protected override void OnStep()
    {
        if (currentStage is { } stage)
            stage.UpdateSteps();
        else if (TryGetNextTutorialGroup() is { } next)
            StartTutorial(next.tutorialId);
    }

    // --- choosing the next stage

    TutorialGroupData? GetCurrentGroup()
    {
        foreach (var group in tutorialGroupList)
        {
            if (group.hasCompletedGroup)
                continue;
            foreach (var stage in group.tutorialList)
                if (IsStageOpen(stage) && !stage.canStartLater)
                    return group;
            group.hasCompletedGroup = true;
        }

        return null;
    }

    static bool IsStageOpen(TutorialStage stage) =>
        stage.isActive && GameData.TutorialSettings.IsTutorialEnabled(stage.tutorialId.tutorialStageType)
        && !PlayerTutorials.Data.CheckTutorialHasCompleted(stage.tutorialId.tutorialStageType);

    /// <summary>Returns the first tutorial stage that can start now, or null.
    /// Searches the current group of stages and, in earlier groups, only the stages with canStartLater.</summary>
    TutorialStage? TryGetNextTutorialGroup()
    {
        var current = GetCurrentGroup();
        foreach (var group in tutorialGroupList)
        {
            foreach (var stage in group.tutorialList)
                if ((group == current || stage.canStartLater) && IsStageOpen(stage)
                    && stage.waitRequirements.CheckAllRequrementsIsComplete() && stage.isPlayerOnPage?.Invoke() != false)
                    return stage;
            if (group == current)
                break;
        }

        return null;
    }

    public bool HasNextTutorial() => TryGetNextTutorialGroup() is not null;

    // --- starting and stopping

    public bool StartTutorial(TutorialId id)
    {
        if (id == TutorialId.None || !GameData.TutorialSettings.IsTutorialEnabled(id.tutorialStageType) || GetTutorial(id) is not { } stage)
            return false;

        StopCurrentStage();
        stage.StartStage();
        return true;
    }

    /// <summary>Plays a stage immediately, even if the settings don't contain it. Meant for testing.</summary>
    public void PlayStageForTesting(TutorialStage stage)
    {
        StopCurrentStage();
        if (!stages.ContainsKey(stage.tutorialId))
            AddStage(stage);
        stage.StartStage();
    }

    /// <summary>Stops the current stage without completing it, so that it can start again later. Returns false when none is playing.</summary>
    public bool StopTutorial()
    {
        if (currentStage is null)
            return false;
        StopCurrentStage();
        return true;
    }

    void StopCurrentStage()
    {
        if (currentStage is not { } stage)
            return;

        currentStage = null;
        stage.StopStage();
        SetCurrentStageId(TutorialId.None);
    }

    void SetCurrentStageId(TutorialId id)
    {
        currentStagePlaying = id;
        PlayerTutorials.Data.currentTutorial = id.tutorialStageType;
        EventManager.InstanceOrNull?.DispatchEvent(new OnTutorialChange(id));
    }

    void OnStageStart(TutorialStage stage)
    {
        currentStage = stage;
        SetCurrentStageId(stage.tutorialId);
    }

    /// <summary>Records the stage as completed, and immediately starts the next one if its requirements are met.</summary>
    void OnStageComplete(TutorialStage stage)
    {
        currentStage = null;
        PlayerTutorials.Data.SetTutorialStageHasComplete(stage.tutorialId.tutorialStageType);
        GuidedTutorial.PlayStageMelody(stage.tutorialId.tutorialStageType);
        if (TryGetNextTutorialGroup() is not { } next || !StartTutorial(next.tutorialId))
            SetCurrentStageId(TutorialId.None);
    }

    // --- queries

    public TutorialStage? GetTutorial(TutorialId id) => stages.GetValueOrDefault(id);

    public List<TutorialStage> GetAllTutorialsStage(TutorialStageType type) => [.. stages.Values.Where(stage => stage.tutorialId.tutorialStageType == type)];

    /// <summary>Returns the steps with this name in the stage that is playing. Throws an exception if another stage is playing.</summary>
    public List<TutorialStateBase> GetTutorialState(TutorialStageType type, string stepName) =>
        currentStage is { } stage && stage.tutorialId.tutorialStageType == type
            ? stage.GetTutorialState(stepName)
        : throw new InvalidOperationException("Get this tutorial is not possible");

    /// <summary>Returns whether this stage is playing, and its step with this name is running or still to come.</summary>
    public bool IsStepRunningOrAhead(TutorialStageType type, string stepName) =>
        currentStage is { } stage && stage.tutorialId.tutorialStageType == type && stage.IsStepRunningOrAhead(stepName);

    /// <summary>Checks that every stage unlocks the inputs that it locks. Meant for developers who write tutorials.</summary>
    public bool ValidateTutorials() => tutorialList.TrueForAll(static stage => stage.ValidateTutorial());

    public Task SetTutorialHasCompleted(List<TutorialStageType> types) => PlayerTutorials.Data.SetTutorialHasCompleted(types);

    /// <summary>Returns the number of steps in all stages before this one.</summary>
    public int GetTotalStepsTutorialStage(TutorialStageType type) => tutorialGroupList.SelectMany(static group => group.tutorialList)
        .TakeWhile(stage => stage.tutorialId.tutorialStageType != type).Sum(static stage => stage.totalStatesCount);

    /// <summary>Gives tutorial steps the objects at which they point, also in stages that haven't started.</summary>
    void SetTargets(TriggerTargetReferencesTutorial references)
    {
        foreach (var stageReferences in references.referencesStage)
        {
            if (stageReferences.tutorialStageType != currentStagePlaying.tutorialStageType
                && PlayerTutorials.Data.CheckTutorialHasCompleted(stageReferences.tutorialStageType))
                continue;
            foreach (var stage in GetAllTutorialsStage(stageReferences.tutorialStageType))
                foreach (var target in stageReferences.listTargets)
                    stage.SetTarget(target);
        }
    }

    /// <summary>A group of tutorial stages. The groups are played in order. Within a group, each stage starts as soon as its requirements are met.</summary>
    public sealed class TutorialGroupData
    {
        public readonly List<TutorialStage> tutorialList = [];

        /// <summary>True when no stage of this group is left to play.</summary>
        public bool hasCompletedGroup;
    }
}
