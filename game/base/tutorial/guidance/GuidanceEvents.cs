namespace Vantor.Events;

/// <summary>Points the player at objects, and knows when that has ended.</summary>
/// <param name="callbackEndEffect">Called when it has ended.</param>
public record TriggerObjectEffect(TargetObjectsSettings targetObjectsSettings, Action? callbackEndEffect = null) : GameEvent
{
    public TriggerObjectEffect(TargetObjectSettingsData targetObjectSettingsData, Action? callbackEndEffect = null)
        : this(new TargetObjectsSettings { targetSettingsData = [targetObjectSettingsData] }, callbackEndEffect) { }

    public bool effectIsEnded { get; set; }

    /// <summary>Its targets were there, and are pointed at.</summary>
    public bool isShown { get; set; }

    public void DispatchEvent() => EventManager.Instance.DispatchEvent(this);

    /// <summary>Called by the one who shows the effects, when they have run their course.</summary>
    public void OnEndEffect()
    {
        effectIsEnded = true;
        callbackEndEffect?.Invoke();
    }

    /// <summary>Takes the effects away.</summary>
    public void ReleaseEffect() => EventManager.Instance.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings));

    public IEnumerator WaitEndEffect()
    {
        while (!effectIsEnded)
            yield return null;
    }
}

/// <summary>Takes the effects of a request away.</summary>
public record TriggerRemoveObjectEffect(TargetObjectsSettings targetObjectsSettings) : GameEvent
{
    public TriggerRemoveObjectEffect(TargetObjectSettingsData[] targetSettingsData)
        : this(new TargetObjectsSettings { targetSettingsData = targetSettingsData }) { }
}

/// <summary>Hands over the objects at which named steps of the tutorial point.</summary>
public record TriggerTargetReferencesTutorial(List<StageReferencesTutorial> referencesStage) : GameEvent
{
    public TriggerTargetReferencesTutorial(StageReferencesTutorial referenceStage) : this([referenceStage]) { }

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

/// <summary>The targets of one stage's steps.</summary>
public record StageReferencesTutorial(TutorialStageType tutorialStageType, List<TargetReferenceTutorial> listTargets)
{
    /// <summary>The same targets for each of the named steps.</summary>
    public static StageReferencesTutorial Create(
        List<TargetReferencesSettings> targets,
        string dialogueId,
        TutorialStageType tutorialStageType,
        IEnumerable<string> tutorialNames) =>
        new(tutorialStageType, [.. tutorialNames.Select(name => new TargetReferenceTutorial(name, dialogueId, targets))]);
}

/// <summary>The targets of one step, and the dialog that belongs to it.</summary>
public record TargetReferenceTutorial(string tutorialName, string dialogueId, List<TargetReferencesSettings> targets);

public record TargetReferencesSettings(SceneObject target);

/// <summary>Only these items of the auction can be tapped.</summary>
public record TriggerOnlyAuctionItemClick(List<string> onlyClickItemsConfigId) : GameEvent;

/// <summary>Only this building or object of the city can be opened.</summary>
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

/// <summary>A newcomer knows his way, and goes on alone.</summary>
public record OnLedPartLeft : GameEvent;

public record OnCompletedTutorialStep(
    TutorialId tutorialId, string indexStepName, int indexStep, int globalIndexStep, string onboardingVersion, bool canSkip) : GameEvent;

/// <summary>The net-worth level-up may show while a stage of the tutorial runs.</summary>
public record TriggerNetworthIgnoreTutorial : GameEvent;
