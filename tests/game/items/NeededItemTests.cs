namespace Tests.Game.Items;

public sealed class NeededItemTests : WorldTest
{
    const string ItemId = "vase", CollectionId = "shelf";

    /// <summary>A collection can be completed three times. Each time, it needs one item of each kind.</summary>
    /// <param name="timesCompleted">How often the player has completed the item's collection. -1 means that it hasn't been started.</param>
    /// <param name="isPlaced">True if the collection already contains an item of this kind for its next completion.</param>
    /// <param name="storedCount">The number of other items of this kind in the player's storage.</param>
    /// <param name="loadedCount">The number of such items on the player's car.</param>
    [Theory]
    [InlineData("not started: three are needed, and the player has only two others", -1, false, 2, 0, true)]
    [InlineData("not started: the three others are enough", -1, false, 3, 0, false)]
    [InlineData("not started: items on the car count, too", -1, false, 1, 2, false)]
    [InlineData("the second completion has its item, the third one doesn't", 1, true, 0, 0, true)]
    [InlineData("the storage contains the item for the third completion", 1, true, 1, 0, false)]
    [InlineData("the third completion needs an item", 2, false, 0, 0, true)]
    [InlineData("the third completion has its item", 2, true, 0, 0, false)]
    [InlineData("the collection can't be completed again", 3, false, 0, 0, false)]
    [InlineData("the collection is switched off", -1, false, 0, 0, false, CollectionType.NONE)]
    public void Item_is_needed_until_the_player_owns_enough_for_its_collection(
        string caseName, int timesCompleted, bool isPlaced, int storedCount, int loadedCount, bool isNeeded, CollectionType type = CollectionType.NORMAL)
    {
        var kind = new SettingsItemScriptable(ItemId);
        kind.SetReferences([new CollectionData { collectionId = CollectionId, collectionType = type }]);
        var collections = new RuntimeCollectionScriptableData();
        if (timesCompleted >= 0)
            collections.collectionsSaveData.Add(CreateProgress(timesCompleted, isPlaced));

        // the storage also contains the item itself and an item of another kind, which must not count
        var item = CreateItem("it", kind);
        var itemOfOtherKind = new RuntimeItemData { playerItemId = "else", itemConfigId = "other" };
        GameData.Inventory.itemsData = [item, itemOfOtherKind, .. CreateItems("stored", storedCount, kind)];
        GameData.Haul.carItems = [.. CreateItems("loaded", loadedCount, kind)];

        Assert.True(collections.NeedsItem(item) == isNeeded, caseName);
    }

    /// <summary>Creates the player's progress in a collection with two slots: one for another kind of item, and one for the tested kind.</summary>
    /// <param name="isPlaced">True if an item of the tested kind lies in its slot.</param>
    static CollectionSaveData CreateProgress(int timesCompleted, bool isPlaced)
    {
        const int otherSlot = 1, testedSlot = 4;
        return new()
        {
            collectionId = CollectionId,
            timesCompleted = timesCompleted,
            slotsData = [new() { slotNumber = otherSlot, itemConfigId = "other" }, new() { slotNumber = testedSlot, itemConfigId = ItemId }],
            placedItemsSlot = isPlaced ? [testedSlot] : [],
        };
    }

    /// <summary>Creates a broken item, because the player can repair it and then use it for the collection.</summary>
    static RuntimeItemData CreateItem(string id, SettingsItemScriptable kind) =>
        new() { playerItemId = id, itemConfigId = ItemId, itemConfig = kind, state = ItemState.BROKEN };

    static IEnumerable<RuntimeItemData> CreateItems(string idPrefix, int count, SettingsItemScriptable kind) =>
        Enumerable.Range(0, count).Select(number => CreateItem($"{idPrefix} {number}", kind));
}
