namespace Vantor.Helper;

/// <summary>Filters and sorts items by the settings of a list.</summary>
public static class HelperItemsSorter
{
    public static (List<RuntimeItemData> Accepted, List<RuntimeItemData> Rejected) SorterItems(SorterItemsSettings settings, List<RuntimeItemData> items) =>
        SorterItems(settings, items, out _);

    /// <param name="sortFilterData">Receives the filters that were used. With them, the caller can find out why an item was rejected.</param>
    public static (List<RuntimeItemData> Accepted, List<RuntimeItemData> Rejected) SorterItems(
        SorterItemsSettings settings, List<RuntimeItemData> items, out RuntimeSortFilterData sortFilterData)
    {
        var data = sortFilterData = new RuntimeSortFilterData();
        ConvertFlagItemStateToList(settings.possibleItemStates).ForEach(state => data.SetFilterState(state));
        ConvertFlagItemRarityToList(settings.possibleItemRarities).ForEach(rarity => data.SetFilterRarity(rarity));
        ConvertFlagItemTypeToList(settings.possibleItemTypes).ForEach(type => data.SetFilterType(type));
        ConvertFlagFrameTypeToList(settings.possibleFrameTypes).ForEach(type => data.SetFilterFrameType(type));
        ConvertEnumFlagToList(settings.possibleCollectionTypes, ConvertCollectionTypeFlag).ForEach(type => data.SetFilterCollectionType(type));
        ConvertFlagAppraisalStatusToList(settings.possibleAppraisalStatuses).ForEach(status => data.SetFilterAppraisalStatus(status));
        foreach (var (sorter, (descending, _)) in settings.sorterDictionary.OrderBy(static sorter => sorter.Value.order))
            data.SetSorter(sorter, descending);
        settings.possibleCategories.ForEach(category => data.SetFilterCategory(category));
        if (settings.hasDiscoverdItems)
            data.SetFilterHasDiscovered();
        if (settings.hasCollectionItems)
            data.SetFilterHasCollection();
        if (settings.validForLeague)
            data.SetFilterLeague();
        if (settings.collectionBigFiveItems)
            data.SetFilterCollectionBigFive();
        return data.CompleteFilterAndSortItems(items);
    }

    /// <summary>Converts each flag of a combination to a value, and returns these values.</summary>
    public static List<TEnum> ConvertEnumFlagToList<TFlag, TEnum>(TFlag flags, Func<TFlag, TEnum> convert) where TFlag : struct, Enum =>
        [.. Enum.GetValues<TFlag>().Where(member => flags.HasFlag(member)).Select(convert)];

    public static List<ItemState> ConvertFlagItemStateToList(ItemStateFlag flags) => ConvertEnumFlagToList(flags, ConvertItemStateFlag);

    public static List<Rarity> ConvertFlagItemRarityToList(ItemRarityFlag flags) => ConvertEnumFlagToList(flags, ConvertRarityFlag);

    public static List<ItemType> ConvertFlagItemTypeToList(ItemTypeFlag flags) => ConvertEnumFlagToList(flags, ConvertTypeFlag);

    public static List<FrameType> ConvertFlagFrameTypeToList(FrameTypeFlag flags) => ConvertEnumFlagToList(flags, ConvertFrameTypeFlag);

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
    static TTo ConvertByName<TFrom, TTo>(TFrom from, string errorMessage) where TFrom : struct, Enum where TTo : struct, Enum =>
        Enum.GetName(from) is { } name && Enum.TryParse<TTo>(name, out var to) ? to : throw new ArgumentException(errorMessage);
}
