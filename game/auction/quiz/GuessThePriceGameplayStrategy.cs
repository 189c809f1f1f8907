namespace Vantor;

/// <summary>Creates the storage units of the price quiz, each with one item, and places the items. The quiz has no rivals.</summary>
public class GuessThePriceGameplayStrategy : IGameplayStrategy
{
    public GameplayUnitModel CreateUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex) =>
        new GuessThePriceUnitModel(itemsData, itemViews, unitIndex);

    /// <summary>Puts each item into a space that is large enough for it, or into the last space if all are too small.</summary>
    public IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems, List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        auctionSpaces.ForEach(GuessThePriceEffects.AddEffects);
        var usedSpaces = new HashSet<AuctionSpaceView>();
        foreach (var (index, unit) in auctionUnitModels.Index())
        {
            var itemsOfUnit = spawnedItems[index];
            yield return itemsOfUnit.WaitItemViewsCoroutine();
            var itemView = itemsOfUnit.GetSpawnedItemViews().FirstOrDefault();
            var itemBounds = itemView?.GetCollider()?.WorldBounds;

            // an item without a model has no size, and fits into any space
            var itemSize = itemBounds?.Size ?? Vector3.Zero;
            var spaceIndex = FindSpaceIndex(auctionSpaces, usedSpaces, itemSize);
            var space = auctionSpaces[spaceIndex];
            usedSpaces.Add(space);
            unit.SetAuctionSpace(spaceIndex, space);
            if (itemView is not null && itemBounds is not null)
                PlaceOnFloor(itemView, itemBounds.Value, GetRoom(space));
        }
    }

    /// <summary>Returns the part of a space that items can fill.</summary>
    static Box3 GetRoom(AuctionSpaceView space) => space.ItemArea.WorldBounds;

    /// <summary>
    /// Returns the index of the first space that is large enough for an item and has none yet. If there is none, the item shares a space with an earlier one.
    /// </summary>
    static int FindSpaceIndex(List<AuctionSpaceView> spaces, HashSet<AuctionSpaceView> usedSpaces, Vector3 itemSize)
    {
        var emptySpaceIndex = spaces.FindIndex(space => !usedSpaces.Contains(space) && IsLargeEnough(space, itemSize));
        if (emptySpaceIndex >= 0)
            return emptySpaceIndex;

        var usedSpaceIndex = spaces.FindIndex(space => IsLargeEnough(space, itemSize));
        return usedSpaceIndex >= 0 ? usedSpaceIndex : spaces.Count - 1;
    }

    static bool IsLargeEnough(AuctionSpaceView space, Vector3 itemSize)
    {
        var roomSize = GetRoom(space).Size;
        return roomSize.X >= itemSize.X && roomSize.Y >= itemSize.Y && roomSize.Z >= itemSize.Z;
    }

    /// <summary>Puts an item into the middle of the floor.</summary>
    static void PlaceOnFloor(ItemView itemView, Box3 itemBounds, Box3 room)
    {
        // the position of an item isn't always in the middle of its model
        var oldPosition = itemView.Object.Position;
        var centreOffset = itemBounds.Centre - oldPosition;
        var x = room.Centre.X - centreOffset.X;
        var z = room.Centre.Z - centreOffset.Z;

        // the lowest point of the model touches the floor
        var floorHeight = room.Min.Y;
        var y = floorHeight + oldPosition.Y - itemBounds.Min.Y;

        itemView.Object.Position = new(x, y, z);
        itemView.positioned = true;
    }

    public void GoToResults() => Send(new TriggerChangePage(GuessThePricePageNames.ResultsPage));

    public bool HasBots() => false;
}
