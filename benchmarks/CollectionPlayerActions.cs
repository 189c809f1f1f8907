namespace Bench;

/// <summary>How a simulated player fills collections and collects the rewards of complete ones.</summary>
static class CollectionPlayerActions
{
    const double Piece = 0.05, Reward = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(35, Place) { HandlesNewItems = true }];

    static bool Place(SimulatedPlayer life)
    {
        if (life.FindWorkingBuildingId(BuildingType.COLLECTION) is not { } playerBuildingId)
            return false;
        var (hasPlaced, own) = (false, life.Player.Get<CollectionsRecord>());
        foreach (var set in life.Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            foreach (var slot in set.slotsData)
                if (own.Find(set.collectionId)?.SlotItemHasPlaced(slot.slotNumber) != true
                    && life.Player.Inventory.GetByItemConfigId(slot.itemConfigId, ItemState.NORMAL) is not null)
                    hasPlaced |= life.TryRequest(EndpointType.PostCollectionAddItem, new AddCollectionItemRequest
                    {
                        playerBuildingId = playerBuildingId,
                        collectionId = set.collectionId,
                        slotNumber = slot.slotNumber,
                    }, Piece);
            if (own.Find(set.collectionId) is { } save && save.placedItemsSlot.Length == set.slotsData.Length)
                hasPlaced |= life.TryRequest(EndpointType.PostCollectionCollectReward,
                    new CollectionRequest { playerBuildingId = playerBuildingId, collectionId = set.collectionId }, Reward, $"completes {set.collectionId}");
        }
        return hasPlaced;
    }
}
