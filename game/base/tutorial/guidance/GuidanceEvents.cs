namespace Vantor.Events;

/// <summary>
/// Shows effects that point the player at objects. The sender can keep this event, and read <see cref="effectIsEnded"/> to find out whether the effects have
/// ended.
/// </summary>
/// <param name="callbackEndEffect">Called when the effects have ended.</param>
public record TriggerObjectEffect(TargetObjectsSettings targetObjectsSettings, Action? callbackEndEffect = null) : GameEvent
{
    public TriggerObjectEffect(TargetObjectSettingsData targetObjectSettingsData, Action? callbackEndEffect = null)
        : this(new TargetObjectsSettings { targetSettingsData = [targetObjectSettingsData] }, callbackEndEffect) { }

    /// <summary>True when the effects have ended, for example because the player has tapped the object.</summary>
    public bool effectIsEnded { get; set; }

    /// <summary>True once the effects are shown. Before that, the objects at which they point must be found.</summary>
    public bool isShown { get; set; }

    /// <summary>Sends this event, which shows the effects.</summary>
    public void DispatchEvent() => EventManager.Instance.DispatchEvent(this);

    /// <summary>Called by the <see cref="ObjectEffectsController"/> when the effects have ended.</summary>
    public void OnEndEffect()
    {
        effectIsEnded = true;
        callbackEndEffect?.Invoke();
    }

    /// <summary>Removes the effects that this event has shown.</summary>
    public void ReleaseEffect() => EventManager.Instance.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings));

    /// <summary>Removes the effects, unless they have already ended. Does nothing while the game closes.</summary>
    public void ReleaseIfRunning()
    {
        if (!effectIsEnded && EventManager.InstanceOrNull is not null)
            ReleaseEffect();
    }

    public IEnumerator WaitEndEffect()
    {
        while (!effectIsEnded)
            yield return null;
    }
}

/// <summary>Removes the effects of an earlier <see cref="TriggerObjectEffect"/>.</summary>
public record TriggerRemoveObjectEffect(TargetObjectsSettings targetObjectsSettings) : GameEvent
{
    public TriggerRemoveObjectEffect(TargetObjectSettingsData[] targetSettingsData)
        : this(new TargetObjectsSettings { targetSettingsData = targetSettingsData }) { }
}

/// <summary>Gives tutorial steps the objects at which they point.</summary>
public record TriggerTargetReferencesTutorial(List<StageReferencesTutorial> referencesStage) : GameEvent
{
    public TriggerTargetReferencesTutorial(StageReferencesTutorial referenceStage) : this([referenceStage]) { }

    /// <summary>Makes the named steps of a tutorial stage point at an object.</summary>
    public TriggerTargetReferencesTutorial(SceneObject target, TutorialStageType tutorialStageType, params IEnumerable<string> stepNames)
        : this(target, dialogueId: "", tutorialStageType, stepNames) { }

    public TriggerTargetReferencesTutorial(
        TargetReferencesSettings target, string dialogueId, TutorialStageType tutorialStageType, IEnumerable<string> tutorialNames)
        : this([StageReferencesTutorial.Create([target], dialogueId, tutorialStageType, tutorialNames)]) { }

    public TriggerTargetReferencesTutorial(
        SceneObject target, string dialogueId, TutorialStageType tutorialStageType, IEnumerable<string> tutorialNames)
        : this(new TargetReferencesSettings(target), dialogueId, tutorialStageType, tutorialNames) { }

    public TriggerTargetReferencesTutorial(
        List<SceneObject> targets, string dialogueId, TutorialStageType tutorialStageType, IEnumerable<string> tutorialNames)
        : this([StageReferencesTutorial.Create(
            [.. targets.Select(target => new TargetReferencesSettings(target))], dialogueId, tutorialStageType, tutorialNames)])
    { }
}

/// <summary>The objects at which the steps of one tutorial stage point.</summary>
public record StageReferencesTutorial(TutorialStageType tutorialStageType, List<TargetReferenceTutorial> listTargets)
{
    /// <summary>Creates the data for an event that makes each of the named tutorial steps point at the same objects.</summary>
    public static StageReferencesTutorial Create(
        List<TargetReferencesSettings> targets,
        string dialogueId,
        TutorialStageType tutorialStageType,
        IEnumerable<string> tutorialNames) =>
        new(tutorialStageType, [.. tutorialNames.Select(name => new TargetReferenceTutorial(name, dialogueId, targets))]);
}

/// <summary>
/// The objects at which one tutorial step points. If the step is a conversation, <paramref name="dialogueId"/> is the id of the line that points at them.
/// </summary>
public record TargetReferenceTutorial(string tutorialName, string dialogueId, List<TargetReferencesSettings> targets);

/// <summary>An object at which tutorials can point, as a scene sends it to them.</summary>
public record TargetReferencesSettings(SceneObject target);

/// <summary>Allows taps only on these items of the auction. An empty list allows all.</summary>
public record TriggerOnlyAuctionItemClick(List<string> onlyClickItemsConfigId) : GameEvent;

/// <summary>Allows only this building or object of the city to be opened.</summary>
public record TriggerOnlyOpenTypeBuilding(OnlyOpenBuildingData onlyOpenBuildingData) : GameEvent
{
    public TriggerOnlyOpenTypeBuilding(
        BuildingType onlyOpenTypeBuilding,
        BuildingStatus buildingStatus = BuildingStatus.NONE,
        string? buildingConfigId = null,
        CityInteractableObjectType onlyOpenTypeInteractable = CityInteractableObjectType.NONE)
        : this(new OnlyOpenBuildingData(onlyOpenTypeBuilding, buildingStatus, buildingConfigId, onlyOpenTypeInteractable)) { }
}

public record OnlyOpenBuildingData(
    BuildingType onlyOpenTypeBuilding,
    BuildingStatus buildingStatus,
    string? buildingConfigId,
    CityInteractableObjectType onlyOpenTypeInteractable);

/// <summary>Sent when the player ends the guided first part of the tutorial early.</summary>
public record OnGuidedTutorialAborted : GameEvent;

/// <summary>Sent when a step of the tutorial has ended, so that it can be reported in analytics events.</summary>
/// <param name="indexStepName">The name of the step.</param>
/// <param name="indexStep">The number of steps before it in its stage.</param>
/// <param name="globalIndexStep">The number of steps before it in all stages.</param>
public record OnCompletedTutorialStep(
    TutorialId tutorialId, string indexStepName, int indexStep, int globalIndexStep, string onboardingVersion, bool canSkip) : GameEvent;

/// <summary>Allows the net-worth level-up to be shown while a tutorial stage is playing.</summary>
public record TriggerNetworthIgnoreTutorial : GameEvent;
