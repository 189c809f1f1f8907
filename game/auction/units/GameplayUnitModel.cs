namespace Vantor;

/// <summary>One unit of an auction's lot while it is played.</summary>
public abstract class GameplayUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex)
{
    public readonly List<RuntimeItemData> itemsData = itemsData;
    public readonly AsyncItemViewList itemViews = itemViews;

    /// <summary>Its place in the lot.</summary>
    public readonly int unitIndex = unitIndex;

    /// <summary>Where its finds lie.</summary>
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

    /// <summary>The bidder's place in the auction; -1 when nobody wanted it.</summary>
    public abstract int GetBuyer();

    public abstract int GetPaidValue();

    public abstract int GetOwnedValue();
}
