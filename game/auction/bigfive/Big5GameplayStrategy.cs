namespace Vantor;

/// <summary>Places the single item of each unit in the middle of its space.</summary>
public class Big5GameplayStrategy : ClassicAuctionGameplayStrategy
{
    /// <summary>The length of the item's largest side, in metres.</summary>
    const float Size = 1.35f;

    public override IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems,
        List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces)
    {
        for (var unit = 0; unit < auctionUnitModels.Count; unit++)
        {
            yield return spawnedItems[unit].WaitItemViewsCoroutine();
            var space = auctionSpaces[unit % auctionSpaces.Count];
            foreach (var find in spawnedItems[unit].GetSpawnedItemViews())
            {
                ItemModelFactory.ScaleAndTurn(find.Object, Size);
                space.ShrinkFloorToFit([find]);
                find.Object.Position = space.GetColliders()[0].Bounds.Centre with { Y = space.Object.Position.Y };
                find.Object.Rotation = Quaternion.Identity;
                space.FrameItems([find]);
                find.positioned = true;
            }
            auctionUnitModels[unit].SetAuctionSpace(unit % auctionSpaces.Count, space);
        }
    }
}
