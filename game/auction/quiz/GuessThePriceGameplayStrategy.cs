namespace Vantor;

/// <summary>Creates the storage units of the price quiz, each with one item, and places the items. The quiz has no rivals.</summary>
public class GuessThePriceGameplayStrategy : IGameplayStrategy
{
    public GameplayUnitModel CreateUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex) =>
        new GuessThePriceUnitModel(itemsData, itemViews, unitIndex);

    /// <summary>Puts each item into the first space that is large enough for it, or into the last space if all are too small.</summary>
    public IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems, List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        auctionSpaces.ForEach(GuessThePriceEffects.AddEffects);
        foreach (var (index, unit) in auctionUnitModels.Index())
        {
            yield return spawnedItems[index].WaitItemViewsCoroutine();
            var view = spawnedItems[index].GetSpawnedItemViews().FirstOrDefault();
            var size = view?.GetCollider()?.WorldBounds.Size ?? default;
            var spaceIndex = auctionSpaces.FindIndex(space => space.GetColliders()[0].WorldBounds.Size is var spaceSize
                && spaceSize.X >= size.X && spaceSize.Y >= size.Y && spaceSize.Z >= size.Z);
            if (spaceIndex < 0)
                spaceIndex = auctionSpaces.Count - 1;
            unit.SetAuctionSpace(spaceIndex, auctionSpaces[spaceIndex]);
            if (view?.GetCollider() is not { } itemCollider)
                continue;
            var floor = auctionSpaces[spaceIndex].GetColliders()[0].WorldBounds;
            var offset = itemCollider.WorldBounds.Centre - view.Object.Position;
            view.Object.Position = new(floor.Centre.X - offset.X,
                floor.Min.Y + view.Object.Position.Y - itemCollider.WorldBounds.Min.Y, floor.Centre.Z - offset.Z);
            view.positioned = true;
        }
    }

    public void GoToResults() => Send(new TriggerChangePage(GuessThePricePageNames.ResultsPage));

    public bool HasBots() => false;
}
