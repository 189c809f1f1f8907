namespace Vantor;

/// <summary>Creates the units of the price quiz, each with one item, and places the items. There are no rivals.</summary>
public class GuessThePriceGameplayStrategy : IGameplayStrategy
{
    public GameplayUnitModel CreateUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex) =>
        new GuessThePriceUnitModel(itemsData, itemViews, unitIndex);

    /// <summary>Puts each item behind the first door that is large enough for it.</summary>
    public IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems, List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        auctionSpaces.ForEach(QuizGuessEffects.AddTo);
        foreach (var (index, unit) in auctionUnitModels.Index())
        {
            yield return spawnedItems[index].WaitItemViewsCoroutine();
            var view = spawnedItems[index].GetSpawnedItemViews().FirstOrDefault();
            var size = view?.GetCollider()?.Bounds.Size ?? default;
            var place = auctionSpaces.FindIndex(space => space.GetColliders()[0].Bounds.Size is var room
                && room.X >= size.X && room.Y >= size.Y && room.Z >= size.Z);
            if (place < 0)
                place = auctionSpaces.Count - 1;
            unit.SetAuctionSpace(place, auctionSpaces[place]);
            if (view?.GetCollider() is not { } item)
                continue;
            var floor = auctionSpaces[place].GetColliders()[0].Bounds;
            var offset = item.Bounds.Centre - view.Object.Position;
            view.Object.Position = new(floor.Centre.X - offset.X, floor.Min.Y + view.Object.Position.Y - item.Bounds.Min.Y, floor.Centre.Z - offset.Z);
            view.positioned = true;
        }
    }

    public void GoToResults() => Send(new TriggerChangePage(QuizPages.Results));

    public bool HasBots() => false;
}
