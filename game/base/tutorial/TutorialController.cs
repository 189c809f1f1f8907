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
            var areGroupsBuilt = tutorialGroupList.Count > 0;
            if (!areGroupsBuilt)
                BuildGroups();
        });
    }

    /// <summary>Creates the stages of all features, and sorts them into the groups that the settings list.</summary>
    void BuildGroups()
    {
        // tests set their own list
        if (tutorialList.Count == 0)
            tutorialList.AddRange(ImplementationFinder.CreateAll<TutorialScript>().SelectMany(static script => script.TutorialStages));

        var groupedTypes = new HashSet<TutorialStageType>();
        foreach (var groupSettings in GameData.TutorialSettings.tutorialsOrder)
        {
            var group = new TutorialGroupData();
            tutorialGroupList.Add(group);
            foreach (var type in groupSettings.tutorialOrderList)
            {
                var isAlreadyGrouped = !groupedTypes.Add(type);
                if (isAlreadyGrouped)
                    VtrLogger.LogException($"This tutorial {type} is duplicated in the sort configuration");
                else
                    group.tutorialList.AddRange(FindStages(type));
            }
        }

        foreach (var stage in tutorialGroupList.SelectMany(static group => group.tutorialList))
            AddStage(stage);

        // scenes send this event when they open. If they have opened earlier, it has waited for this listener
        listeners.Add<TriggerTargetReferencesTutorial>(SetTargets);
    }

    /// <summary>Returns the stages of a type. If there are several versions of them, the settings choose one.</summary>
    List<TutorialStage> FindStages(TutorialStageType type)
    {
        var version = GameData.TutorialSettings.GetTutorialVersion(type);
        return tutorialList.FindAll(stage => stage.tutorialId.tutorialStageType == type && stage.version == version);
    }

    /// <summary>Prepares a stage, so that it can be started.</summary>
    void AddStage(TutorialStage stage)
    {
        if (!stages.TryAdd(stage.tutorialId, stage))
        {
            VtrLogger.LogException($"{stage.tutorialId} is there twice");
            return;
        }

        stage.Prepare(this);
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
        if (currentStage is not null)
            currentStage.UpdateSteps();
        else if (FindNextStage() is { } nextStage)
            StartTutorial(nextStage.tutorialId);
    }

    // --- choosing the next stage

    /// <summary>Returns the first group that isn't completed, or null if all are.</summary>
    TutorialGroupData? GetCurrentGroup()
    {
        MarkCompletedGroups();
        return tutorialGroupList.Find(static group => !group.hasCompletedGroup);
    }

    /// <summary>Marks all groups before the current one as completed, so that their stages needn't be checked again.</summary>
    void MarkCompletedGroups()
    {
        foreach (var group in tutorialGroupList)
        {
            if (group.hasCompletedGroup)
                continue;

            // stages with canStartLater can also start during the next groups, so they don't keep this group open
            var hasStageToCompleteFirst = group.tutorialList.Exists(static stage => !stage.canStartLater && IsStageOpen(stage));
            if (hasStageToCompleteFirst)
                return;

            group.hasCompletedGroup = true;
        }
    }

    /// <summary>Returns whether a stage is enabled, and the player hasn't completed it yet.</summary>
    static bool IsStageOpen(TutorialStage stage)
    {
        var type = stage.tutorialId.tutorialStageType;
        return stage.isActive && GameData.TutorialSettings.IsTutorialEnabled(type) && !PlayerTutorials.Data.CheckTutorialHasCompleted(type);
    }

    /// <summary>Returns whether a stage is open, and all conditions for its start are met now.</summary>
    static bool CanStartNow(TutorialStage stage) =>
        IsStageOpen(stage) && stage.waitRequirements.AreAllMet() && stage.CanPlayNow;

    /// <summary>Returns the first stage that can start now, or null. Stages of later groups must wait until the current group is completed.</summary>
    TutorialStage? FindNextStage()
    {
        var currentGroup = GetCurrentGroup();
        foreach (var group in tutorialGroupList)
        {
            var isCurrentGroup = group == currentGroup;
            foreach (var stage in group.tutorialList)
            {
                // in earlier groups, only stages with canStartLater can be left
                var isItsTurn = isCurrentGroup || stage.canStartLater;
                if (isItsTurn && CanStartNow(stage))
                    return stage;
            }

            if (isCurrentGroup)
                break;
        }

        return null;
    }

    /// <summary>Returns the same as <see cref="FindNextStage"/>: a stage, not a group.</summary>
    TutorialStage? TryGetNextTutorialGroup() => FindNextStage();

    public bool HasNextTutorial() => TryGetNextTutorialGroup() is not null;

    // --- starting and stopping

    /// <summary>Starts a stage instead of the current one. Returns false if the stage doesn't exist, or if the settings disable it.</summary>
    public bool StartTutorial(TutorialId id)
    {
        if (id == TutorialId.None || !GameData.TutorialSettings.IsTutorialEnabled(id.tutorialStageType))
            return false;

        var stage = GetTutorial(id);
        if (stage is null)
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

    /// <summary>Stops the stage that is playing, without completing it. Does nothing if none is playing.</summary>
    void StopCurrentStage()
    {
        if (currentStage is null)
            return;

        // its steps can send events when they end; by then, it is no longer the current stage
        var stoppedStage = currentStage;
        currentStage = null;
        stoppedStage.StopStage();
        SetCurrentStageId(TutorialId.None);
    }

    /// <summary>Stores which stage is playing, and informs the game. <see cref="TutorialId.None"/> means that none is playing.</summary>
    void SetCurrentStageId(TutorialId id)
    {
        currentStagePlaying = id;
        PlayerTutorials.Data.currentTutorial = id.tutorialStageType;
        EventManager.InstanceOrNull?.DispatchEvent(new OnTutorialChange(id));
    }

    /// <summary>Called when any stage starts.</summary>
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

        var nextStage = FindNextStage();
        var hasStartedNextStage = nextStage is not null && StartTutorial(nextStage.tutorialId);
        if (!hasStartedNextStage)
            SetCurrentStageId(TutorialId.None);
    }

    // --- queries

    public TutorialStage? GetTutorial(TutorialId id) => stages.GetValueOrDefault(id);

    public List<TutorialStage> GetAllTutorialsStage(TutorialStageType type) => [.. stages.Values.Where(stage => stage.tutorialId.tutorialStageType == type)];

    /// <summary>Returns the steps with this name in the stage that is playing. Throws an exception if another stage is playing.</summary>
    public List<TutorialStateBase> GetTutorialState(TutorialStageType type, string stepName)
    {
        if (currentStage?.tutorialId.tutorialStageType != type)
            throw new InvalidOperationException("Get this tutorial is not possible");

        return currentStage.GetTutorialState(stepName);
    }

    /// <summary>Returns whether this stage is playing, and its step with this name is running or still to come.</summary>
    public bool IsStepRunningOrAhead(TutorialStageType type, string stepName) =>
        currentStage?.tutorialId.tutorialStageType == type && currentStage.IsStepRunningOrAhead(stepName);

    /// <summary>Checks that every stage unlocks the inputs that it locks. Meant for developers who write tutorials.</summary>
    public bool ValidateTutorials() => tutorialList.TrueForAll(static stage => stage.ValidateTutorial());

    /// <summary>Marks tutorial stages as completed, in the game and on the server.</summary>
    public Task SetTutorialHasCompleted(List<TutorialStageType> types) => PlayerTutorials.Data.SetTutorialHasCompleted(types);

    /// <summary>Returns the number of steps in all stages before this one.</summary>
    public int GetTotalStepsTutorialStage(TutorialStageType type)
    {
        var allStages = tutorialGroupList.SelectMany(static group => group.tutorialList);
        var stagesBefore = allStages.TakeWhile(stage => stage.tutorialId.tutorialStageType != type);
        return stagesBefore.Sum(static stage => stage.totalStatesCount);
    }

    /// <summary>Gives tutorial steps the objects at which they point, also in stages that haven't started.</summary>
    void SetTargets(TriggerTargetReferencesTutorial references)
    {
        foreach (var stageReferences in references.referencesStage)
        {
            // a completed stage needs no objects, unless it is still playing
            var type = stageReferences.tutorialStageType;
            var isCompleted = PlayerTutorials.Data.CheckTutorialHasCompleted(type);
            var isPlaying = type == currentStagePlaying.tutorialStageType;
            if (isCompleted && !isPlaying)
                continue;

            var stagesOfThisType = GetAllTutorialsStage(type);
            foreach (var stage in stagesOfThisType)
                foreach (var stepTargets in stageReferences.listTargets)
                    stage.SetTarget(stepTargets);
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
