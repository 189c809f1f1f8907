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

        var record = simulation.Player.Get<CollectionsRecord>();
        var hasChanged = false;
        foreach (var collection in simulation.Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            hasChanged |= PlaceItems(simulation, record, collection, playerBuildingId);
            hasChanged |= CollectReward(simulation, record, collection, playerBuildingId);
        }

        return hasChanged;
    }

    /// <summary>Puts items from the inventory into the empty slots of a collection. Returns whether there was at least one.</summary>
    static bool PlaceItems(SimulatedPlayer simulation, CollectionsRecord record, CollectionData collection, string playerBuildingId)
    {
        var hasPlaced = false;
        foreach (var slot in collection.slotsData)
        {
            var isFilled = record.FindCollection(collection.collectionId)?.SlotItemHasPlaced(slot.slotNumber) == true;
            var ownsItem = simulation.Player.Inventory.GetByItemConfigId(slot.itemConfigId, ItemState.NORMAL) is not null;
            if (isFilled || !ownsItem)
                continue;

            var request = new AddCollectionItemRequest
            {
                playerBuildingId = playerBuildingId,
                collectionId = collection.collectionId,
                slotNumber = slot.slotNumber,
            };
            hasPlaced |= simulation.TryRequest(EndpointType.PostCollectionAddItem, request, MinutesPerItem);
        }

        return hasPlaced;
    }

    /// <summary>Collects the reward of a collection if all its slots are filled.</summary>
    static bool CollectReward(SimulatedPlayer simulation, CollectionsRecord record, CollectionData collection, string playerBuildingId)
    {
        var savedCollection = record.FindCollection(collection.collectionId);
        var isComplete = savedCollection?.placedItemsSlot.Length == collection.slotsData.Length;
        if (!isComplete)
            return false;

        var request = new RequestWithCollectionId { playerBuildingId = playerBuildingId, collectionId = collection.collectionId };
        return simulation.TryRequest(EndpointType.PostCollectionCollectReward, request, MinutesPerReward, $"completes {collection.collectionId}");
    }
}
