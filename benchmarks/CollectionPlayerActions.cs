namespace Bench;

/// <summary>The actions by which a simulated player fills collections and collects their rewards.</summary>
static class CollectionPlayerActions
{
    const double MinutesPerItem = 0.05, MinutesPerReward = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(35, FillCollections) { HandlesNewItems = true }];

    static bool FillCollections(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.COLLECTION) is not { } playerBuildingId)
            return false;

        var hasPlaced = false;
        var record = simulation.Player.Get<CollectionsRecord>();
        foreach (var collection in simulation.Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            foreach (var slot in collection.slotsData)
                if (record.FindCollection(collection.collectionId)?.SlotItemHasPlaced(slot.slotNumber) != true
                    && simulation.Player.Inventory.GetByItemConfigId(slot.itemConfigId, ItemState.NORMAL) is not null)
                    hasPlaced |= simulation.TryRequest(EndpointType.PostCollectionAddItem, new AddCollectionItemRequest
                    {
                        playerBuildingId = playerBuildingId,
                        collectionId = collection.collectionId,
                        slotNumber = slot.slotNumber,
                    }, MinutesPerItem);
            if (record.FindCollection(collection.collectionId) is { } save && save.placedItemsSlot.Length == collection.slotsData.Length)
                hasPlaced |= simulation.TryRequest(EndpointType.PostCollectionCollectReward,
                    new RequestWithCollectionId { playerBuildingId = playerBuildingId, collectionId = collection.collectionId },
                    MinutesPerReward, $"completes {collection.collectionId}");
        }

        return hasPlaced;
    }
}
