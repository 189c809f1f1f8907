namespace Vantor;

/// <summary>A storage unit of the auction that is being played.</summary>
public abstract class GameplayUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex)
{
    public readonly List<RuntimeItemData> itemsData = itemsData;
    public readonly AsyncItemViewList itemViews = itemViews;

    /// <summary>The index of this storage unit in the auction.</summary>
    public readonly int unitIndex = unitIndex;

    /// <summary>The room in the 3D scene that contains the storage unit's items; null until it is assigned.</summary>
    public AuctionSpaceView? unitView { get; private set; }

    public int spaceIndex { get; private set; }

    public int GetTotalValue(bool useFullPrice) => itemsData.Sum(item => item.GetPrice(useFullPrice));

    public List<RuntimeItemData> GetItems() => itemsData;

    public AsyncItemViewList GetAsyncItemViewList() => itemViews;

    public List<ItemView> GetItemViews() => itemViews.GetSpawnedItemViews();

    public AuctionSpaceView? GetSpaceView() => unitView;

    public int GetSpaceIndex() => spaceIndex;

    public int GetUnitIndex() => unitIndex;

    public void SetAuctionSpace(int spaceIndex, AuctionSpaceView unitView)
    {
        this.spaceIndex = spaceIndex;
        this.unitView = unitView;
    }

    public IEnumerator WaitAuctionSpace()
    {
        while (unitView is null)
            yield return null;
    }

    public virtual int GetProfit() => GetOwnedValue() - GetPaidValue();

    public abstract bool IsOwnedByPlayer();

    /// <summary>Returns the index of the bidder who bought the storage unit, or -1 if it wasn't sold.</summary>
    public abstract int GetBuyer();

    public abstract int GetPaidValue();

    public abstract int GetOwnedValue();
}
