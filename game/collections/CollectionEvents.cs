namespace Vantor.Events;

public record OnCollectionItemAdded(
    CollectionSaveData collectionAddedItem, string itemConfigId, int addItemSlotNumber, int numberSlotsAvailable) : GameEvent;

public record OnCollectionCompleted(CollectionSaveData collectionCompleted) : GameEvent;

public record OnCollectionRevealed(
    CollectionSaveData collectionSaveData, CollectionData collectionData, CostData costData) : GameEvent;

/// <summary>Sent when the player has closed the presentation of a newly unlocked collection.</summary>
public record OnCloseGlobalCollectionUnlocked : GameEvent;

public record OnCatalogExit(int clicksOnItems) : GameEvent;

public record OnCollectCatalogReward(CatalogMilestoneData milestoneData) : GameEvent;
