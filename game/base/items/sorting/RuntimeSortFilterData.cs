namespace Vantor.RuntimeData;

/// <summary>The filters and the order of a list of items.</summary>
public partial class RuntimeSortFilterData
{
    /// <summary>The active filters. An item must pass all of them.</summary>
    public Dictionary<ItemFilter, IFilterBase> filters = [];

    /// <summary>
    /// The sort criteria, the most important one first. A later criterion only decides the order of items for which all earlier ones are equal.
    /// </summary>
    public OrderedDictionary<ItemSorter, ISorter> sorters = [];

    /// <summary>Activates a filter without adding an accepted value.</summary>
    public void InitializeFilter(ItemFilter filter) => GetOrAddFilter(filter);

    IFilterBase GetOrAddFilter(ItemFilter filter)
    {
        if (filters.TryGetValue(filter, out var activeFilter))
            return activeFilter;

        var newFilter = FilterFactory(filter);
        filters[filter] = newFilter;
        return newFilter;
    }

    /// <summary>Adds an accepted value to a filter. The value can be given as text; invalid values are ignored.</summary>
    public RuntimeSortFilterData SetFilter(ItemFilter filter, object value)
    {
        var valueFilter = (IFilter)GetOrAddFilter(filter);
        valueFilter.AddFilter(value);
        return this;
    }

    /// <summary>Activates a filter that has no list of accepted values.</summary>
    RuntimeSortFilterData SetFilter(ItemFilter filter)
    {
        GetOrAddFilter(filter);
        return this;
    }

    public RuntimeSortFilterData SetFilterRarity(Rarity rarity) => SetFilter(ItemFilter.RARITY, rarity);

    public RuntimeSortFilterData SetFilterType(ItemType type) => SetFilter(ItemFilter.TYPE, type);

    public RuntimeSortFilterData SetFilterFrameType(FrameType frameType) => SetFilter(ItemFilter.FRAME_TYPE, frameType);

    public RuntimeSortFilterData SetFilterState(ItemState state) => SetFilter(ItemFilter.STATE, state);

    public RuntimeSortFilterData SetFilterAppraisalStatus(AppraisalStatus status) => SetFilter(ItemFilter.APPRAISAL_STATUS, status);

    public RuntimeSortFilterData SetFilterCollectionType(CollectionType type) => SetFilter(ItemFilter.COLLECTION_TYPE, type);

    public RuntimeSortFilterData SetFilterCategory(string category) => SetFilter(ItemFilter.CATEGORY, category);

    public RuntimeSortFilterData SetFilterCollection(string collectionId) => SetFilter(ItemFilter.COLLECTION, collectionId);

    public RuntimeSortFilterData SetFilterLeague() => SetFilter(ItemFilter.LEAGUE);

    public RuntimeSortFilterData SetFilterHasDiscovered() => SetFilter(ItemFilter.HAS_DISCOVERED);

    public RuntimeSortFilterData SetFilterHasCollection() => SetFilter(ItemFilter.HAS_COLLECTION);

    public RuntimeSortFilterData SetFilterCollectionBigFive() => SetFilter(ItemFilter.COLLECTION_BIG_FIVE);

    /// <summary>Adds a criterion at the end, or replaces an existing one of the same kind without moving it.</summary>
    public RuntimeSortFilterData SetSorter(ItemSorter sorter, bool descending)
    {
        var added = GetSorter(sorter);
        added.descending = descending;
        sorters[sorter] = added;
        return this;
    }

    public void ResetFilter()
    {
        filters.Clear();
        sorters.Clear();
    }

    /// <summary>Returns the items that the filters accept, or those that they reject if <paramref name="invertFilter"/> is true.
    /// The items are sorted.</summary>
    public List<RuntimeItemData> FilterAndSortItems(List<RuntimeItemData> items, bool invertFilter = false)
    {
        var returnsAccepted = !invertFilter;
        var filteredItems = items.FindAll(item => FilterItem(item) == returnsAccepted);
        return sorters.Count > 0 ? SortItems(filteredItems) : filteredItems;
    }

    /// <summary>Sorts items by the first criterion. The other criteria decide the order of items for which the earlier ones are equal.</summary>
    List<RuntimeItemData> SortItems(List<RuntimeItemData> items)
    {
        var firstSorter = sorters.GetAt(0).Value;
        var sortedItems = firstSorter.SortList(items);
        foreach (var nextSorter in sorters.Values.Skip(1))
            sortedItems = nextSorter.ThenBy(sortedItems);
        return sortedItems.ToSortedList();
    }

    /// <summary>Returns the accepted and the rejected items, both sorted.</summary>
    public (List<RuntimeItemData> Accepted, List<RuntimeItemData> Rejected) CompleteFilterAndSortItems(List<RuntimeItemData> items) =>
        (FilterAndSortItems(items), FilterAndSortItems(items, invertFilter: true));

    /// <summary>Returns whether all active filters accept the item.</summary>
    bool FilterItem(RuntimeItemData item)
    {
        foreach (var (_, filter) in filters)
            if (!filter.FilterItem(item))
                return false;
        return true;
    }

    /// <summary>
    /// Returns whether the given filter accepts the item, or whether it rejects the item if <paramref name="invertFilter"/> is true. A filter that isn't active
    /// accepts all items.
    /// </summary>
    public bool FilterItem(RuntimeItemData item, ItemFilter filter, bool invertFilter = false)
    {
        var isActive = filters.TryGetValue(filter, out var activeFilter);
        var isAccepted = !isActive || activeFilter!.FilterItem(item);
        return invertFilter ? !isAccepted : isAccepted;
    }

    /// <summary>Returns the active filters that accept the item, or those that reject it if <paramref name="invertFilter"/> is true.</summary>
    public List<ItemFilter> GetFiltersItem(RuntimeItemData item, bool invertFilter = false) =>
        [.. filters.Where(filter => filter.Value.FilterItem(item) != invertFilter).Select(static filter => filter.Key)];
}

/// <summary>The current filters and order of a list.</summary>
public class RuntimeSortFilterScriptable : RuntimeScriptable<RuntimeSortFilterData>;
