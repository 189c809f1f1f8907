namespace Tests.Game.Items;

public sealed class NeededItemTests : WorldTest
{
    const string ItemId = "vase", CollectionId = "shelf";

    /// <param name="timesCompleted">How often the player has completed the item's collection. -1 means that it hasn't been started.</param>
    [Theory]
    [InlineData("not begun: all three rounds are open", -1, false, 2, 0, true)]
    [InlineData("not begun, and one for each round is there", -1, false, 3, 0, false)]
    [InlineData("what lies on the car is the player's too", -1, false, 1, 2, false)]
    [InlineData("the round has its own, the last one doesn't", 1, true, 0, 0, true)]
    [InlineData("the storage holds what the last round takes", 1, true, 1, 0, false)]
    [InlineData("the last round is open", 2, false, 0, 0, true)]
    [InlineData("the last round has its own", 2, true, 0, 0, false)]
    [InlineData("completed for good", 3, false, 0, 0, false)]
    [InlineData("a set that is switched off", -1, false, 0, 0, false, CollectionType.NONE)]
    public void Item_is_needed_until_the_player_owns_enough_for_its_collection(
        string caseName, int timesCompleted, bool isPlaced, int storedCount, int loadedCount, bool isNeeded, CollectionType type = CollectionType.NORMAL)
    {
        var kind = new SettingsItemScriptable(ItemId);
        kind.SetReferences([new CollectionData { collectionId = CollectionId, collectionType = type }]);
        var collections = new RuntimeCollectionScriptableData();
        if (timesCompleted >= 0)
            collections.collectionsSaveData.Add(new()
            {
                collectionId = CollectionId, timesCompleted = timesCompleted, placedItemsSlot = isPlaced ? [4] : [],
                slotsData = [new() { itemConfigId = "other", slotNumber = 1 }, new() { itemConfigId = ItemId, slotNumber = 4 }],
            });
        var item = Make("it");

        // the storage also contains the item itself and an item of another kind, which must not count; the others are equal, although broken
        GameData.Inventory.itemsData =
            [item, new() { playerItemId = "else", itemConfigId = "other" }, .. Others("stored", storedCount)];
        GameData.Haul.carItems = [.. Others("loaded", loadedCount)];
        Assert.True(collections.NeedsItem(item) == isNeeded, caseName);

        RuntimeItemData Make(string id) => new() { playerItemId = id, itemConfigId = ItemId, itemConfig = kind, state = ItemState.BROKEN };

        IEnumerable<RuntimeItemData> Others(string idPrefix, int count) => Enumerable.Range(0, count).Select(number => Make($"{idPrefix} {number}"));
    }
}
