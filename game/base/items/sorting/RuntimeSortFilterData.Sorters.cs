namespace Vantor.RuntimeData;

public partial class RuntimeSortFilterData
{
    static ISorter GetSorter(ItemSorter sorter) => sorter switch
    {
        ItemSorter.ACQUISITION_DATE => new SorterAcquisitiOnDate(),
        ItemSorter.RARITY => new SorterRarity(),
        ItemSorter.CATEGORY => new SorterCategory(),
        ItemSorter.STATE => new SorterState(),
        ItemSorter.PRICE => new SorterPrice(),
        ItemSorter.NAME => new SorterName(),
        ItemSorter.COLLECTION => new SorterCollection(),
        ItemSorter.LEAGUE => new SorterLeague(),
        ItemSorter.BIG_FIVE => new SorterBigFive(),
        ItemSorter.NETWORTH => new SorterNetworth(),
        _ => throw new ArgumentException($"{sorter} is not valid!"),
    };

    /// <summary>One criterion for sorting items.</summary>
    public interface ISorter
    {
        bool descending { get; set; }

        /// <summary>Sorts items by this criterion.</summary>
        ItemsWithSortKeys SortList(List<RuntimeItemData> items);

        /// <summary>Adds this criterion after the existing ones. It decides the order of items for which all earlier criteria are equal.</summary>
        ItemsWithSortKeys ThenBy(ItemsWithSortKeys items);
    }

    /// <summary>A list of items that is being sorted, with the sort keys of each item. Each criterion adds one key per item.</summary>
    public sealed class ItemsWithSortKeys(List<RuntimeItemData> items) : IComparer<int>
    {
        readonly List<long[]> sortKeys = [];

        internal List<RuntimeItemData> UnsortedItems => items;

        internal ItemsWithSortKeys AddSortKeys(long[] newKeys)
        {
            sortKeys.Add(newKeys);
            return this;
        }

        /// <summary>Returns the sorted items. Equal items keep their order.</summary>
        public List<RuntimeItemData> ToSortedList()
        {
            // sort the indices of the items, because the sort keys are found by index
            var indices = new int[items.Count];
            for (var index = 0; index < indices.Length; index++)
                indices[index] = index;
            Array.Sort(indices, comparer: this);

            var sortedItems = new List<RuntimeItemData>(indices.Length);
            foreach (var index in indices)
                sortedItems.Add(items[index]);
            return sortedItems;
        }

        /// <summary>Compares two items by their indices in the unsorted list.</summary>
        int IComparer<int>.Compare(int first, int second)
        {
            foreach (var keys in sortKeys)
                if (keys[first] != keys[second])
                    return keys[first].CompareTo(keys[second]);

            // equal items keep their order
            return first - second;
        }
    }

    /// <summary>A criterion that gives each item a number as its sort key.</summary>
    public abstract class SorterBase : ISorter
    {
        public bool descending { get; set; }

        public ItemsWithSortKeys SortList(List<RuntimeItemData> items) => ThenBy(new ItemsWithSortKeys(items));

        /// <summary>Adds one key for each item. The items are sorted by these keys where all earlier keys are equal.</summary>
        public ItemsWithSortKeys ThenBy(ItemsWithSortKeys items)
        {
            var keys = GetSortKeys(items.UnsortedItems);
            if (descending)
                ReverseOrder(keys);
            return items.AddSortKeys(keys);
        }

        static void ReverseOrder(long[] keys)
        {
            // the larger a number, the smaller its bitwise complement
            for (var index = 0; index < keys.Length; index++)
                keys[index] = ~keys[index];
        }

        /// <summary>Returns a number for each item, in the order of the items. In ascending order, the item with the lowest number comes first.</summary>
        protected abstract long[] GetSortKeys(List<RuntimeItemData> items);
    }

    /// <summary>Sorts items by a number, such as the price.</summary>
    public abstract class NumberSorter : SorterBase
    {
        /// <summary>Returns the number by which the item is sorted.</summary>
        protected abstract long OrderFunc(RuntimeItemData item);

        protected override long[] GetSortKeys(List<RuntimeItemData> items)
        {
            var keys = new long[items.Count];
            for (var index = 0; index < keys.Length; index++)
                keys[index] = OrderFunc(items[index]);
            return keys;
        }
    }

    /// <summary>Sorts items by a text. Each text is first replaced by its number in alphabetical order, because numbers are compared faster.</summary>
    public abstract class TextSorter : SorterBase
    {
        protected abstract string GetSortText(RuntimeItemData item);

        /// <summary>Returns the number of each item's text in the alphabetical order of all texts.</summary>
        protected override long[] GetSortKeys(List<RuntimeItemData> items)
        {
            var texts = items.ConvertAll(GetSortText);
            var textNumbers = new Dictionary<string, long>();
            foreach (var text in texts.Distinct().Order())
                textNumbers.Add(text, textNumbers.Count);

            return [.. texts.Select(text => textNumbers[text])];
        }
    }

    sealed class SorterAcquisitiOnDate : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => item.acquisitionDate.Ticks;
    }

    sealed class SorterRarity : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => (int)item.Definition.rarity;
    }

    sealed class SorterCategory : TextSorter
    {
        protected override string GetSortText(RuntimeItemData item) => item.Definition.category;
    }

    sealed class SorterState : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => (int)item.state;
    }

    sealed class SorterPrice : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => item.price;
    }

    sealed class SorterName : TextSorter
    {
        protected override string GetSortText(RuntimeItemData item) => item.GetItemName();
    }

    sealed class SorterCollection : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => item.Definition.GetCollection()?.collectionOrder ?? -1;
    }

    sealed class SorterLeague : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => WeeklyContestRules.Current.GetItemScore(item);
    }

    sealed class SorterBigFive : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => item.Definition.IsBig5() ? 1 : 0;
    }

    sealed class SorterNetworth : NumberSorter
    {
        protected override long OrderFunc(RuntimeItemData item) => item.Networth;
    }
}
