namespace Vantor.Helper;

/// <summary>Filters and sorts items by the settings of a list.</summary>
public static class HelperItemsSorter
{
    /// <summary>Returns the items that the list accepts, and those that it rejects. Both are sorted by the settings.</summary>
    public static (List<RuntimeItemData> Accepted, List<RuntimeItemData> Rejected) SorterItems(SorterItemsSettings settings, List<RuntimeItemData> items) =>
        SorterItems(settings, items, out _);

    /// <param name="sortFilterData">Receives the filters that were used. With them, the caller can find out why an item was rejected.</param>
    public static (List<RuntimeItemData> Accepted, List<RuntimeItemData> Rejected) SorterItems(
        SorterItemsSettings settings, List<RuntimeItemData> items, out RuntimeSortFilterData sortFilterData)
    {
        sortFilterData = new RuntimeSortFilterData();
        AddAcceptedValues(sortFilterData, settings);
        AddOtherFilters(sortFilterData, settings);

        foreach (var (sorter, sorterSettings) in settings.sorterDictionary.OrderBy(static entry => entry.Value.order))
            sortFilterData.SetSorter(sorter, sorterSettings.descending);

        return sortFilterData.CompleteFilterAndSortItems(items);
    }

    /// <summary>Adds the accepted values to the filter of each property. A filter without values accepts all items.</summary>
    static void AddAcceptedValues(RuntimeSortFilterData filters, SorterItemsSettings settings)
    {
        foreach (var state in ConvertFlagItemStateToList(settings.possibleItemStates))
            filters.SetFilterState(state);
        foreach (var rarity in ConvertFlagItemRarityToList(settings.possibleItemRarities))
            filters.SetFilterRarity(rarity);
        foreach (var itemType in ConvertFlagItemTypeToList(settings.possibleItemTypes))
            filters.SetFilterType(itemType);
        foreach (var frameType in ConvertFlagFrameTypeToList(settings.possibleFrameTypes))
            filters.SetFilterFrameType(frameType);
        foreach (var collectionType in ConvertFlagCollectionTypeToList(settings.possibleCollectionTypes))
            filters.SetFilterCollectionType(collectionType);
        foreach (var status in ConvertFlagAppraisalStatusToList(settings.possibleAppraisalStatuses))
            filters.SetFilterAppraisalStatus(status);
        foreach (var category in settings.possibleCategories)
            filters.SetFilterCategory(category);
    }

    /// <summary>Adds the filters that accept or reject items without a list of values.</summary>
    static void AddOtherFilters(RuntimeSortFilterData filters, SorterItemsSettings settings)
    {
        if (settings.hasDiscoverdItems)
            filters.SetFilterHasDiscovered();
        if (settings.hasCollectionItems)
            filters.SetFilterHasCollection();
        if (settings.validForLeague)
            filters.SetFilterLeague();

        // rejects items that a Big 5 collection still needs
        if (settings.collectionBigFiveItems)
            filters.SetFilterCollectionBigFive();
    }

    /// <summary>Converts each flag of a combination to a value, and returns these values.</summary>
    public static List<TEnum> ConvertEnumFlagToList<TFlag, TEnum>(TFlag flags, Func<TFlag, TEnum> convert) where TFlag : struct, Enum =>
        [.. Enum.GetValues<TFlag>().Where(member => flags.HasFlag(member)).Select(convert)];

    public static List<ItemState> ConvertFlagItemStateToList(ItemStateFlag flags) => ConvertEnumFlagToList(flags, ConvertItemStateFlag);

    public static List<Rarity> ConvertFlagItemRarityToList(ItemRarityFlag flags) => ConvertEnumFlagToList(flags, ConvertRarityFlag);

    public static List<ItemType> ConvertFlagItemTypeToList(ItemTypeFlag flags) => ConvertEnumFlagToList(flags, ConvertTypeFlag);

    public static List<FrameType> ConvertFlagFrameTypeToList(FrameTypeFlag flags) => ConvertEnumFlagToList(flags, ConvertFrameTypeFlag);

    static List<CollectionType> ConvertFlagCollectionTypeToList(CollectionTypeFlag flags) => ConvertEnumFlagToList(flags, ConvertCollectionTypeFlag);

    public static List<AppraisalStatus> ConvertFlagAppraisalStatusToList(AppraisalStatusFlag flags) => ConvertEnumFlagToList(flags, ConvertAppraisalStatusFlag);

    public static ItemState ConvertItemStateFlag(ItemStateFlag flag) => ConvertByName<ItemStateFlag, ItemState>(flag, "Item state not found!");

    public static Rarity ConvertRarityFlag(ItemRarityFlag flag) => ConvertByName<ItemRarityFlag, Rarity>(flag, "Rarity not found!");

    public static ItemType ConvertTypeFlag(ItemTypeFlag flag) => ConvertByName<ItemTypeFlag, ItemType>(flag, "Item type not found!");

    public static FrameType ConvertFrameTypeFlag(FrameTypeFlag flag) => ConvertByName<FrameTypeFlag, FrameType>(flag, "Frame type not found!");

    public static FrameTypeFlag ConvertFrameType(FrameType type) => ConvertByName<FrameType, FrameTypeFlag>(type, "Frame type not found!");

    public static CollectionType ConvertCollectionTypeFlag(CollectionTypeFlag flag) =>
        ConvertByName<CollectionTypeFlag, CollectionType>(flag, "Collection type not found!");

    public static AppraisalStatus ConvertAppraisalStatusFlag(AppraisalStatusFlag flag) =>
        ConvertByName<AppraisalStatusFlag, AppraisalStatus>(flag, "Appraisal status not found!");

    /// <summary>Converts a value to the value with the same name in another enum.</summary>
    /// <exception cref="ArgumentException">There is no such value, or <paramref name="from"/> is a combination of flags.</exception>
    static TTo ConvertByName<TFrom, TTo>(TFrom from, string errorMessage) where TFrom : struct, Enum where TTo : struct, Enum
    {
        var name = Enum.GetName(from);
        if (name is not null && Enum.TryParse<TTo>(name, out var converted))
            return converted;

        throw new ArgumentException(errorMessage);
    }
}
