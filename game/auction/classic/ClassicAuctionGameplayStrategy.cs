namespace Vantor;

/// <summary>Creates the storage units of a classic auction and places their items.</summary>
public class ClassicAuctionGameplayStrategy : IGameplayStrategy
{
    public GameplayUnitModel CreateUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex) =>
        new ClassicAuctionUnitModel(itemsData, itemViews, unitIndex);

    public virtual IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems,
        List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        if (auctionUnitModels.Count > auctionSpaces.Count)
            Log.Warning($"Selected auction has more units {auctionUnitModels.Count} than the scene {auctionSpaces.Count}! Some spaces will be reused.");
        for (var unit = 0; unit < auctionUnitModels.Count; unit++)
        {
            yield return spawnedItems[unit].WaitItemViewsCoroutine();
            var space = unit % auctionSpaces.Count;
            var views = spawnedItems[unit].GetSpawnedItemViews();
            var unboxedViews = views.FindAll(static view => view.box is null);
            auctionSpaces[space].ShrinkFloorToFit(unboxedViews);
            auctionUnitModels[unit].SetAuctionSpace(space, auctionSpaces[space]);
            if (unboxedViews.Count == 0)
                continue;
            var positioner = new ItemPositioner(unboxedViews, auctionSpaces[space].Object,
                views.FindAll(static view => view.box is not null), auctionSpaces[space].EnlargeFloor);
            yield return positioner.PositionItemsSmartly();
            foreach (var removed in positioner.removedItems)
                views.Remove(removed);
            if (unit == space)
                auctionSpaces[space].PointCamerasAtItems(views.Where(static view => view.box is null));
        }
    }

    public void GoToResults() => Send(new TriggerChangePage(AuctionPageNames.Results));

    public bool HasBots() => true;
}
