using System.Diagnostics.CodeAnalysis;

namespace Vantor.RuntimeData;

public partial class RuntimeSortFilterData
{
    static IFilterBase FilterFactory(ItemFilter filter) => filter switch
    {
        ItemFilter.RARITY => new RarityFilter(),
        ItemFilter.CATEGORY => new CategoryFilter(),
        ItemFilter.COLLECTION => new CollectionFilter(),
        ItemFilter.STATE => new StateFilter(),
        ItemFilter.TYPE => new TypeFilter(),
        ItemFilter.HAS_DISCOVERED => new HasDiscoveredFilter(),
        ItemFilter.HAS_COLLECTION => new HasCollectionsFilter(),
        ItemFilter.LEAGUE => new LeagueFilter(),
        ItemFilter.FRAME_TYPE => new FrameTypeFilter(),
        ItemFilter.COLLECTION_BIG_FIVE => new CollectionBigFiveItemFilter(),
        ItemFilter.COLLECTION_TYPE => new CollectionTypeFilter(),
        ItemFilter.APPRAISAL_STATUS => new AppraisalStatusFilter(),
        ItemFilter.LEAGUE_USED => new LeagueUserFilter(),
        _ => throw new ArgumentException($"{filter} is not valid!"),
    };

    /// <summary>Decides which items a list accepts.</summary>
    public interface IFilterBase
    {
        /// <summary>Returns whether the filter accepts an item.</summary>
        bool FilterItem(RuntimeItemData item);
    }

    /// <summary>A filter with a list of accepted values.</summary>
    public interface IFilter : IFilterBase
    {
        void AddFilter(object value);

        bool RemoveFilter(object value);
    }

    /// <summary>A filter whose accepted values have a certain type.</summary>
    public interface IFilter<in T> : IFilter
    {
        void AddFilter(T value);

        bool RemoveFIlter(T value);
    }

    /// <summary>A filter that accepts items with one of the listed values. An empty list accepts all items.</summary>
    public abstract class Filter<T> : IFilter<T>
    {
        protected readonly List<T> filterList = [];

        public virtual void AddFilter(T value) => filterList.Add(value);

        public virtual bool RemoveFIlter(T value) => filterList.Remove(value);

        public virtual void AddFilter(object value)
        {
            if (TryConvertFilter(value, out var converted))
                AddFilter(converted);
        }

        public virtual bool RemoveFilter(object value) => TryConvertFilter(value, out var converted) && RemoveFIlter(converted);

        /// <summary>Converts a value that a caller wants to add or remove. Returns false if the value isn't valid for this filter.</summary>
        protected abstract bool TryConvertFilter(object value, [MaybeNullWhen(false)] out T converted);

        public virtual bool FilterItem(RuntimeItemData item) => filterList.Count == 0 || HasListedValue(item);

        /// <summary>Returns whether <see cref="filterList"/> contains the item's value. Only called if the list isn't empty.</summary>
        protected abstract bool HasListedValue(RuntimeItemData item);

        public virtual void ClearFilter() => filterList.Clear();
    }

    /// <summary>A filter for the values of an enum. They can also be given by name.</summary>
    public abstract class EnumFilter<T> : Filter<T> where T : struct, Enum
    {
        protected override bool TryConvertFilter(object value, out T converted)
        {
            if (value is T enumValue)
            {
                converted = enumValue;
                return true;
            }

            converted = default;
            return value is string name && Enum.TryParse(name, out converted);
        }
    }

    /// <summary>A filter for texts, such as the ids of collections.</summary>
    public abstract class StringFilter : Filter<string>
    {
        protected override bool TryConvertFilter(object value, out string converted)
        {
            converted = value as string ?? "";
            return value is string;
        }
    }

    sealed class RarityFilter : EnumFilter<Rarity>
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.Definition.rarity);
    }

    sealed class CategoryFilter : StringFilter
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.Definition.category);
    }

    sealed class CollectionFilter : StringFilter
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Exists(item.Definition.HasThisCollection);
    }

    sealed class StateFilter : EnumFilter<ItemState>
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.state);
    }

    sealed class TypeFilter : EnumFilter<ItemType>
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.Definition.itemType);
    }

    sealed class FrameTypeFilter : EnumFilter<FrameType>
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.GetFrameType());
    }

    sealed class CollectionTypeFilter : EnumFilter<CollectionType>
    {
        protected override bool HasListedValue(RuntimeItemData item) =>
            item.Definition.GetCollection() is { } collection && filterList.Contains(collection.collectionType);
    }

    sealed class AppraisalStatusFilter : EnumFilter<AppraisalStatus>
    {
        protected override bool HasListedValue(RuntimeItemData item) => filterList.Contains(item.AppraisalStatus);
    }

    sealed class HasDiscoveredFilter : IFilterBase
    {
        public bool FilterItem(RuntimeItemData item) => NotificationHelper.HasDicoveredItem(item);
    }

    sealed class HasCollectionsFilter : IFilterBase
    {
        public bool FilterItem(RuntimeItemData item) => item.Definition.HasCollection();
    }

    sealed class LeagueFilter : IFilterBase
    {
        public bool FilterItem(RuntimeItemData item) => WeeklyContestRules.Current.AcceptsItem(item);
    }

    sealed class LeagueUserFilter : IFilterBase
    {
        public bool FilterItem(RuntimeItemData item) => item.leagueUsed;
    }

    sealed class CollectionBigFiveItemFilter : IFilterBase
    {
        public bool FilterItem(RuntimeItemData item) => !NotificationHelper.CanPlaceThisItemOnlyOnCollections(item);
    }
}
