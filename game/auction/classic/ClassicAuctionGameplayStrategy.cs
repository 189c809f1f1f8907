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

        for (var unitIndex = 0; unitIndex < auctionUnitModels.Count; unitIndex++)
        {
            yield return spawnedItems[unitIndex].WaitItemViewsCoroutine();
            var views = spawnedItems[unitIndex].GetSpawnedItemViews();
            var boxedViews = views.FindAll(static view => view.box is not null);
            var unboxedViews = views.FindAll(static view => view.box is null);

            // an auction with more units than rooms uses its rooms several times
            var spaceIndex = unitIndex % auctionSpaces.Count;
            var space = auctionSpaces[spaceIndex];
            space.ShrinkFloorToFit(unboxedViews);
            auctionUnitModels[unitIndex].SetAuctionSpace(spaceIndex, space);
            if (unboxedViews.Count == 0)
                continue;

            var positioner = new ItemPositioner(unboxedViews, space.Object, boxedViews, space.EnlargeFloor) { DirectionToCamera = space.CameraDirection };
            yield return positioner.PositionItemsSmartly();
            foreach (var removed in positioner.removedItems)
                views.Remove(removed);

            // in a room that is used several times, the cameras are placed for the items of its first unit
            var isFirstUnitInSpace = unitIndex == spaceIndex;
            if (isFirstUnitInSpace)
                space.PointCamerasAtItems(views.Where(static view => view.box is null));
        }
    }

    public void GoToResults() => Send(new TriggerChangePage(AuctionPageNames.Results));

    public bool HasBots() => true;
}
