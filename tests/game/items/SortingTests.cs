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
        CreateItem("a", Rarity.RARE, price: 30),
        CreateItem("b", Rarity.COMMON, price: 20, ItemState.BROKEN),
        CreateItem("c", Rarity.RARE, price: 10, collection: CollectionType.NONE),
        CreateItem("d", Rarity.EPIC, price: 10, ItemState.DIRTY),
        CreateItem("e", Rarity.RARE, price: 10),
        CreateItem("f", Rarity.COMMON, price: 20, collection: CollectionType.BIG_5),
    ];

    static string JoinIds(IEnumerable<RuntimeItemData> items) => string.Concat(items.Select(static item => item.playerItemId));

    /// <summary>The settings of a list, the ids of the items that it accepts, and those of the items that it rejects.</summary>
    public static TheoryData<string, SorterItemsSettings, string, string> ListCases => new()
    {
        { "nothing set", new(), "abcdef", "" },
        { "two rarities", new() { possibleItemRarities = ItemRarityFlag.RARE | ItemRarityFlag.EPIC }, "acde", "bf" },
        { "two criteria", new() { possibleItemRarities = ItemRarityFlag.COMMON, possibleItemStates = ItemStateFlag.NORMAL }, "f", "abcde" },
        { "collections that are off", new() { possibleCollectionTypes = CollectionTypeFlag.NONE }, "c", "abdef" },
        { "what its collection needs", new() { collectionBigFiveItems = true }, "abcde", "f" },
        { "a category that no item has", new() { possibleCategories = ["nature"] }, "", "abcdef" },
        { "rarest first, then cheapest, then as they come",
            new() { sorterDictionary = { [ItemSorter.PRICE] = new(descending: false, order: 2), [ItemSorter.RARITY] = new(descending: true, order: 1) } },
            "dceabf", "" },
        { "the rejected are sorted too",
            new() { possibleItemStates = ItemStateFlag.DIRTY, sorterDictionary = { [ItemSorter.PRICE] = new(descending: true, order: 0) } }, "d", "abfce" },
    };

    [Theory]
    [MemberData(nameof(ListCases))]
    public void Item_list_is_filtered_and_sorted_by_its_settings(string caseName,
        SorterItemsSettings settings, string expectedAccepted, string expectedRejected)
    {
        var (accepted, rejected) = HelperItemsSorter.SorterItems(settings, allItems);
        Assert.True(JoinIds(accepted) == expectedAccepted, $"{caseName}: {JoinIds(accepted)} instead of {expectedAccepted}");
        Assert.True(JoinIds(rejected) == expectedRejected, $"{caseName}: {JoinIds(rejected)} rejected instead of {expectedRejected}");
    }

    [Fact]
    public void Changing_the_direction_of_a_sorter_keeps_its_priority()
    {
        // sorts first by rarity, and items of the same rarity by price
        var order = new RuntimeSortFilterData();
        order.SetSorter(ItemSorter.RARITY, descending: false);
        order.SetSorter(ItemSorter.PRICE, descending: false);

        // reverses the order of the rarities, which must still be more important than the price
        order.SetSorter(ItemSorter.RARITY, descending: true);
        Assert.Equal([ItemSorter.RARITY, ItemSorter.PRICE], order.sorters.Keys);

        // the ids of the items of each rarity, the cheapest first
        const string epicItems = "d", rareItems = "cea", commonItems = "bf";
        Assert.Equal(epicItems + rareItems + commonItems, JoinIds(order.FilterAndSortItems(allItems)));
    }

    [Fact]
    public void Item_filter_accepts_value_names_and_ignores_unknown_values()
    {
        var filters = new RuntimeSortFilterData();
        filters.SetFilter(ItemFilter.RARITY, "EPIC");

        // there are no such rarities, so these values must not change the filter
        filters.SetFilter(ItemFilter.RARITY, "PURPLE");
        filters.SetFilter(ItemFilter.RARITY, 7.5);

        // only item d is epic
        Assert.Equal("d", JoinIds(filters.FilterAndSortItems(allItems)));

        // the filter must reject a rare item, and accept it when it is inverted
        var rareItem = allItems[0];
        Assert.False(filters.FilterItem(rareItem, ItemFilter.RARITY));
        Assert.True(filters.FilterItem(rareItem, ItemFilter.RARITY, invertFilter: true));
        Assert.Equal([ItemFilter.RARITY], GetRejectingFilters(rareItem));

        // no filter is set for the state, so each state must be accepted
        Assert.True(filters.FilterItem(rareItem, ItemFilter.STATE));

        List<ItemFilter> GetRejectingFilters(RuntimeItemData item) => filters.GetFiltersItem(item, invertFilter: true);
    }

    [Fact]
    public void Enum_flags_are_converted_to_the_values_with_the_same_names()
    {
        var states = HelperItemsSorter.ConvertFlagItemStateToList(ItemStateFlag.BROKEN | ItemStateFlag.DIRTY);
        Assert.Equal([ItemState.BROKEN, ItemState.DIRTY], states);

        var collectionTypes = HelperItemsSorter.ConvertEnumFlagToList(
            CollectionTypeFlag.NONE | CollectionTypeFlag.SPECIAL, HelperItemsSorter.ConvertCollectionTypeFlag);
        Assert.Equal([CollectionType.NONE, CollectionType.SPECIAL], collectionTypes);

        // a combination of flags isn't a single value
        var failure = Assert.Throws<ArgumentException>(static () => HelperItemsSorter.ConvertRarityFlag(ItemRarityFlag.COMMON | ItemRarityFlag.RARE));
        Assert.Equal("Rarity not found!", failure.Message);
    }
}
