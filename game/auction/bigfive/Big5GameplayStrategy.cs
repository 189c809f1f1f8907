namespace Vantor;

/// <summary>Places the single item of a big-five auction in the middle of its storage unit.</summary>
public class Big5GameplayStrategy : ClassicAuctionGameplayStrategy
{
    /// <summary>The length of the auctioned item's longest side, in metres. Every item is scaled to this length.</summary>
    const float ItemLength = 1.35f;

    public override IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems,
        List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        for (var unitIndex = 0; unitIndex < auctionUnitModels.Count; unitIndex++)
        {
            yield return spawnedItems[unitIndex].WaitItemViewsCoroutine();
            var spaceIndex = unitIndex % auctionSpaces.Count;
            var space = auctionSpaces[spaceIndex];
            foreach (var itemView in spawnedItems[unitIndex].GetSpawnedItemViews())
                PlaceItem(itemView, space);

            auctionUnitModels[unitIndex].SetAuctionSpace(spaceIndex, space);
        }
    }

    /// <summary>Scales the item, and places it in the middle of the floor area that it needs.</summary>
    static void PlaceItem(ItemView itemView, AuctionSpaceView space)
    {
        // only the scale is needed here, so the turn is undone below
        ItemModelFactory.ScaleAndRandomlyTurnItem(itemView.Object, ItemLength);

        // the remaining floor begins at the back wall of the room
        space.ShrinkFloorToFit([itemView]);
        var floor = space.GetColliders()[0].WorldBounds;
        itemView.Object.Position = floor.Centre with { Y = space.Object.Position.Y };
        itemView.Object.Rotation = Quaternion.Identity;

        space.PointCamerasAtItems([itemView]);
        itemView.positioned = true;
    }
}
