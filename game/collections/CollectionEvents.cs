namespace Vantor.Events;

public record OnCollectionItemAdded(
    CollectionSaveData collectionAddedItem, string itemConfigId, int addItemSlotNumber, int numberSlotsAvailable) : GameEvent;

public record OnCollectionCompleted(CollectionSaveData collectionCompleted) : GameEvent;

public record OnCollectionRevealed(
    CollectionSaveData collectionSaveData, CollectionData collectionData, CostData costData) : GameEvent;

/// <summary>The player has seen one collection that new items unlocked.</summary>
public record OnCloseGlobalCollectionUnlocked : GameEvent;

public record OnCatalogExit(int clicksOnItems) : GameEvent;

public record OnCollectCatalogReward(CatalogMilestoneData milestoneData) : GameEvent;
