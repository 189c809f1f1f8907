namespace Vantor.RuntimeData;

public partial class RuntimeSortFilterData
{
    public interface ISorter
    {
        bool descending { get; set; }

        IOrderedEnumerable<RuntimeItemData> SortList(IEnumerable<RuntimeItemData> items);

        /// <summary>Orders what is still equal.</summary>
        IOrderedEnumerable<RuntimeItemData> ThenBy(IOrderedEnumerable<RuntimeItemData> items);
    }

    public abstract class SorterBase<TKey> : ISorter
    {
        public bool descending { get; set; }

        protected abstract TKey OrderFunc(RuntimeItemData item);

        public IOrderedEnumerable<RuntimeItemData> SortList(IEnumerable<RuntimeItemData> items) =>
            descending ? items.OrderByDescending(OrderFunc) : items.OrderBy(OrderFunc);

        public IOrderedEnumerable<RuntimeItemData> ThenBy(IOrderedEnumerable<RuntimeItemData> items) =>
            descending ? items.ThenByDescending(OrderFunc) : items.ThenBy(OrderFunc);
    }

    sealed class SorterAcquisitiOnDate : SorterBase<DateTime>
    {
        protected override DateTime OrderFunc(RuntimeItemData item) => item.acquisitionDate;
    }

    sealed class SorterRarity : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => (int)item.Kind.rarity;
    }

    sealed class SorterCategory : SorterBase<string>
    {
        protected override string OrderFunc(RuntimeItemData item) => item.Kind.category;
    }

    sealed class SorterState : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => (int)item.state;
    }

    sealed class SorterPrice : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => item.price;
    }

    sealed class SorterName : SorterBase<string>
    {
        protected override string OrderFunc(RuntimeItemData item) => item.GetItemName();
    }

    sealed class SorterCollection : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => item.Kind.GetCollection()?.collectionOrder ?? -1;
    }

    sealed class SorterLeague : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => item.GetNetworthLeague();
    }

    sealed class SorterBigFive : SorterBase<bool>
    {
        protected override bool OrderFunc(RuntimeItemData item) => item.Kind.IsBig5();
    }

    sealed class SorterNetworth : SorterBase<int>
    {
        protected override int OrderFunc(RuntimeItemData item) => item.Networth;
    }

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
}
