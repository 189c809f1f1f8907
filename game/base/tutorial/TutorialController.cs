namespace Vantor.Tutorial;

/// <summary>Chooses the lesson that comes next, starts it, and keeps the player's record of it, wherever he is.</summary>
public class TutorialController : Component
{
    /// <summary>Stages that are played one group after another, and within a group as soon as they can.</summary>
    public sealed class TutorialGroupData
    {
        public readonly List<TutorialStage> tutorialList = [];

        /// <summary>Nothing in it is left to play.</summary>
        public bool hasCompletedGroup;
    }

    readonly Listeners listeners = new();
    readonly Dictionary<TutorialId, TutorialStage> stages = [];
    TutorialStage? playing;

    /// <summary>All stages that there are, in all versions.</summary>
    public List<TutorialStage> tutorialList = [];

    public readonly List<TutorialGroupData> tutorialGroupList = [];

    static RuntimePlayerTutorialScriptable Progress => Containers.Get<RuntimePlayerTutorialScriptable>();
    static TutorialsConfigData Settings => Containers.Get<SettingsTutorialsConfigScriptable>().Data;

    /// <summary>None when no stage plays.</summary>
    public TutorialId currentStagePlaying { get; private set; } = TutorialId.None;

    protected override void OnCreated()
    {
        Progress.currentTutorialController = this;
        // only then settings and player are known
        listeners.Add<OnSceneLoaded>(_ =>
        {
            if (tutorialGroupList.Count == 0)
                BuildGroups();
        });
    }

    void BuildGroups()
    {
        if (tutorialList.Count == 0)
            tutorialList.AddRange(Kinds.Make<TutorialScript>().SelectMany(static script => script.Stages));
        var seen = new HashSet<TutorialStageType>();
        foreach (var order in Settings.tutorialsOrder)
        {
            var group = new TutorialGroupData();
            tutorialGroupList.Add(group);
            foreach (var type in order.tutorialOrderList)
                if (seen.Add(type))
                    group.tutorialList.AddRange(tutorialList.FindAll(stage => stage.tutorialId.tutorialStageType == type && stage.version == Settings.GetTutorialVersion(type)));
                else
                    VtrLogger.LogException($"This tutorial {type} is duplicated in the sort configuration");
        }
        foreach (var stage in tutorialGroupList.SelectMany(static group => group.tutorialList))
            Add(stage);
        listeners.Add<TriggerTargetReferencesTutorial>(SetTargets);
    }

    void Add(TutorialStage stage)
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
        Leave();
        if (Progress.currentTutorialController == this)
            Progress.currentTutorialController = null;
    }

    protected override void OnStep()
    {
        if (playing is { } stage)
            stage.Watch();
        else if (TryGetNextTutorialGroup() is { } next)
            StartTutorial(next.tutorialId);
    }

    // --- choosing

    TutorialGroupData? GetCurrentGroup()
    {
        foreach (var group in tutorialGroupList)
        {
            if (group.hasCompletedGroup)
                continue;
            foreach (var stage in group.tutorialList)
                if (IsOpen(stage) && !stage.isPatient)
                    return group;
            group.hasCompletedGroup = true;
        }
        return null;
    }

    static bool IsOpen(TutorialStage stage) =>
        stage.isActive && Settings.IsTutorialEnabled(stage.tutorialId.tutorialStageType) && !Progress.Data.CheckTutorialHasCompleted(stage.tutorialId.tutorialStageType);

    /// <summary>The first stage that could start now: of the current group, or left over from one before it.</summary>
    TutorialStage? TryGetNextTutorialGroup()
    {
        var current = GetCurrentGroup();
        foreach (var group in tutorialGroupList)
        {
            foreach (var stage in group.tutorialList)
                if ((group == current || stage.isPatient) && IsOpen(stage) && stage.waitRequirements.CheckAllRequrementsIsComplete() && stage.isHere?.Invoke() != false)
                    return stage;
            if (group == current)
                break;
        }
        return null;
    }

    public bool HasNextTutorial() => TryGetNextTutorialGroup() is not null;

    // --- playing

    public bool StartTutorial(TutorialId id)
    {
        if (id == TutorialId.None || !Settings.IsTutorialEnabled(id.tutorialStageType) || GetTutorial(id) is not { } stage)
            return false;
        Leave();
        stage.StartStage();
        return true;
    }

    /// <summary>Plays a stage that is in no order, to try it.</summary>
    public void Try(TutorialStage stage)
    {
        Leave();
        if (!stages.ContainsKey(stage.tutorialId))
            Add(stage);
        stage.StartStage();
    }

    /// <summary>Breaks the stage off that plays. It may begin again later.</summary>
    public bool StopTutorial()
    {
        if (playing is null)
            return false;
        Leave();
        return true;
    }

    void Leave()
    {
        if (playing is not { } stage)
            return;
        playing = null;
        stage.StopStage();
        Announce(TutorialId.None);
    }

    void Announce(TutorialId id)
    {
        currentStagePlaying = id;
        Progress.Data.currentTutorial = id.tutorialStageType;
        EventManager.InstanceOrNone?.DispatchEvent(new OnTutorialChange(id));
    }

    void OnStageStart(TutorialStage stage)
    {
        playing = stage;
        Announce(stage.tutorialId);
    }

    /// <summary>When another stage is ready it follows at once, and nobody hears of a pause between them.</summary>
    void OnStageComplete(TutorialStage stage)
    {
        playing = null;
        Progress.Data.SetTutorialStageHasComplete(stage.tutorialId.tutorialStageType);
        LedPart.Praise(stage.tutorialId.tutorialStageType);
        if (TryGetNextTutorialGroup() is not { } next || !StartTutorial(next.tutorialId))
            Announce(TutorialId.None);
    }

    // --- questions

    public TutorialStage? GetTutorial(TutorialId id) => stages.GetValueOrDefault(id);

    public List<TutorialStage> GetAllTutorialsStage(TutorialStageType type) => [.. stages.Values.Where(stage => stage.tutorialId.tutorialStageType == type)];

    /// <summary>The steps of this name in the stage that plays.</summary>
    public List<TutorialStateBase> GetTutorialState(TutorialStageType type, string stepName) => playing is { } stage && stage.tutorialId.tutorialStageType == type
        ? stage.GetTutorialState(stepName)
        : throw new InvalidOperationException("Get this tutorial is not possible");

    /// <summary>Whether this step is still to come or not yet over. Never, when the stage has no such step.</summary>
    public bool IsPlaying(TutorialStageType type, string stepName) => playing is { } stage && stage.tutorialId.tutorialStageType == type && stage.IsStillAhead(stepName);

    /// <summary>For authors: whether every script is sound.</summary>
    public bool ValidateTutorials() => tutorialList.TrueForAll(static stage => stage.ValidateTutorial());

    public Task SetTutorialHasCompleted(List<TutorialStageType> types) => Progress.Data.SetTutorialHasCompleted(types);

    /// <summary>The steps of all stages that come before this one.</summary>
    public int GetTotalStepsTutorialStage(TutorialStageType type) => tutorialGroupList.SelectMany(static group => group.tutorialList)
        .TakeWhile(stage => stage.tutorialId.tutorialStageType != type).Sum(static stage => stage.totalStatesCount);

    /// <summary>Hands objects over to the steps that point at them, also to those of a stage that has yet to come.</summary>
    void SetTargets(TriggerTargetReferencesTutorial references)
    {
        foreach (var of in references.referencesStage)
        {
            if (of.tutorialStageType != currentStagePlaying.tutorialStageType && Progress.Data.CheckTutorialHasCompleted(of.tutorialStageType))
                continue;
            foreach (var stage in GetAllTutorialsStage(of.tutorialStageType))
                foreach (var target in of.listTargets)
                    stage.SetTarget(target);
        }
    }
}
