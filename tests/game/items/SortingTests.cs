namespace Tests.Game.Items;

public sealed class SortingTests : WorldTest
{
    static RuntimeItemData CreateItem(string id,
        Rarity rarity = Rarity.COMMON, int price = 0, ItemState state = ItemState.NORMAL, CollectionType? collection = null)
    {
        var kind = new SettingsItemScriptable(id);
        kind.Data.rarity = rarity;
        kind.Data.category = "toys";
        if (collection is { } type)
            kind.SetReferences([new CollectionData { collectionId = "c", collectionType = type }]);
        return new RuntimeItemData
        {
            playerItemId = id,
            itemConfigId = id,
            itemConfig = kind,
            price = price,
            state = state,
            appraisalStatus = AppraisalStatus.UNAPPRAISABLE,
        };
    }

    static readonly List<RuntimeItemData> allItems =
    [
        CreateItem("a", Rarity.RARE, 30), CreateItem("b", Rarity.COMMON, 20, ItemState.BROKEN),
        CreateItem("c", Rarity.RARE, 10, collection: CollectionType.NONE),
        CreateItem("d", Rarity.EPIC, 10, ItemState.DIRTY), CreateItem("e", Rarity.RARE, 10),
        CreateItem("f", Rarity.COMMON, 20, collection: CollectionType.BIG_5),
    ];

    static string JoinIds(IEnumerable<RuntimeItemData> items) => string.Concat(items.Select(static item => item.playerItemId));

    public static TheoryData<string, SorterItemsSettings, string, string> ListCases => new()
    {
        { "nothing set", new(), "abcdef", "" },
        { "two rarities", new() { possibleItemRarities = ItemRarityFlag.RARE | ItemRarityFlag.EPIC }, "acde", "bf" },
        { "two criteria", new() { possibleItemRarities = ItemRarityFlag.COMMON, possibleItemStates = ItemStateFlag.NORMAL }, "f", "abcde" },
        { "collections that are off", new() { possibleCollectionTypes = CollectionTypeFlag.NONE }, "c", "abdef" },
        { "what its collection needs", new() { collectionBigFiveItems = true }, "abcde", "f" },
        { "a category that no item has", new() { possibleCategories = ["nature"] }, "", "abcdef" },
        { "rarest first, then cheapest, then as they come",
            new() { sorterDictionary = { [ItemSorter.PRICE] = new(false, 2), [ItemSorter.RARITY] = new(true, 1) } }, "dceabf", "" },
        { "the rejected are sorted too",
            new() { possibleItemStates = ItemStateFlag.DIRTY, sorterDictionary = { [ItemSorter.PRICE] = new(true, 0) } }, "d", "abfce" },
    };

    [Theory]
    [MemberData(nameof(ListCases))]
    public void Item_list_is_filtered_and_sorted_by_its_settings(string caseName,
        SorterItemsSettings settings, string expectedAccepted, string expectedRejected)
    {
        var (accepted, refused) = HelperItemsSorter.SorterItems(settings, allItems);
        Assert.True(JoinIds(accepted) == expectedAccepted, $"{caseName}: {JoinIds(accepted)} instead of {expectedAccepted}");
        Assert.True(JoinIds(refused) == expectedRejected, $"{caseName}: {JoinIds(refused)} rejected instead of {expectedRejected}");
    }

    [Fact]
    public void Changing_the_direction_of_a_sorter_keeps_its_priority()
    {
        var chain = new RuntimeSortFilterData().SetSorter(ItemSorter.RARITY, false).SetSorter(ItemSorter.PRICE, false).SetSorter(ItemSorter.RARITY, true);
        Assert.Equal([ItemSorter.RARITY, ItemSorter.PRICE], chain.sorters.Keys);
        Assert.Equal("dceabf", JoinIds(chain.FilterAndSortItems(allItems)));
    }

    [Fact]
    public void Item_filter_accepts_value_names_and_ignores_unknown_values()
    {
        var filter = new RuntimeSortFilterData().SetFilter(ItemFilter.RARITY, "EPIC").SetFilter(ItemFilter.RARITY, "PURPLE").SetFilter(ItemFilter.RARITY, 7.5);
        Assert.Equal("d", JoinIds(filter.FilterAndSortItems(allItems)));
        Assert.False(filter.FilterItem(allItems[0], ItemFilter.RARITY));
        Assert.True(filter.FilterItem(allItems[0], ItemFilter.STATE));
        Assert.True(filter.FilterItem(allItems[0], ItemFilter.RARITY, true));
        Assert.Equal([ItemFilter.RARITY], filter.GetFiltersItem(allItems[0], invertFilter: true));
    }

    [Fact]
    public void Enum_flags_are_converted_to_the_values_with_the_same_names()
    {
        Assert.Equal([ItemState.BROKEN, ItemState.DIRTY], HelperItemsSorter.ConvertFlagItemStateToList(ItemStateFlag.BROKEN | ItemStateFlag.DIRTY));
        Assert.Equal([CollectionType.NONE, CollectionType.SPECIAL],
            HelperItemsSorter.ConvertEnumFlagToList(CollectionTypeFlag.NONE | CollectionTypeFlag.SPECIAL, HelperItemsSorter.ConvertCollectionTypeFlag));
        Assert.Equal("Rarity not found!",
            Assert.Throws<ArgumentException>(static () => HelperItemsSorter.ConvertRarityFlag(ItemRarityFlag.COMMON | ItemRarityFlag.RARE)).Message);
    }
}
