namespace Vantor;

/// <summary>Places the single item of a big-five auction in the middle of its storage unit.</summary>
public class Big5GameplayStrategy : ClassicAuctionGameplayStrategy
{
    /// <summary>The length of the auctioned item's longest side, in metres. Every item is scaled to this length.</summary>
    const float ItemLength = 1.35f;

    public override IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems,
        List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        for (var unit = 0; unit < auctionUnitModels.Count; unit++)
        {
            yield return spawnedItems[unit].WaitItemViewsCoroutine();
            var space = auctionSpaces[unit % auctionSpaces.Count];
            foreach (var itemView in spawnedItems[unit].GetSpawnedItemViews())
            {
                ItemModelFactory.ScaleAndRandomlyTurnItem(itemView.Object, ItemLength);
                space.ShrinkFloorToFit([itemView]);
                itemView.Object.Position = space.GetColliders()[0].WorldBounds.Centre with { Y = space.Object.Position.Y };
                itemView.Object.Rotation = Quaternion.Identity;
                space.PointCamerasAtItems([itemView]);
                itemView.positioned = true;
            }

            auctionUnitModels[unit].SetAuctionSpace(unit % auctionSpaces.Count, space);
        }
    }
}
