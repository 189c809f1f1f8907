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
            var order = new int[items.Count];
            for (var index = 0; index < order.Length; index++)
                order[index] = index;
            Array.Sort(order, this);
            var sorted = new List<RuntimeItemData>(order.Length);
            foreach (var index in order)
                sorted.Add(items[index]);
            return sorted;
        }

        int IComparer<int>.Compare(int first, int second)
        {
            foreach (var key in sortKeys)
                if (key[first] != key[second])
                    return key[first] < key[second] ? -1 : 1;
            return first - second;
        }
    }

    public abstract class SorterBase : ISorter
    {
        public bool descending { get; set; }

        public ItemsWithSortKeys SortList(List<RuntimeItemData> items) => ThenBy(new ItemsWithSortKeys(items));

        public ItemsWithSortKeys ThenBy(ItemsWithSortKeys items)
        {
            var keys = GetSortKeys(items.UnsortedItems);
            if (descending)
                for (var index = 0; index < keys.Length; index++)
                    keys[index] = ~keys[index];
            return items.AddSortKeys(keys);
        }

        protected abstract long[] GetSortKeys(List<RuntimeItemData> items);
    }

    public abstract class NumberSorter : SorterBase
    {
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

        protected override long[] GetSortKeys(List<RuntimeItemData> items)
        {
            var texts = items.ConvertAll(GetSortText);
            var ranks = texts.Distinct().Order().Select(static (text, rank) => (text, rank))
                .ToDictionary(static pair => pair.text, static pair => (long)pair.rank);
            return [.. texts.Select(text => ranks[text])];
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
