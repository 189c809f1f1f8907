namespace Vantor.UI;

/// <summary>The screen of a big-five auction. The auctioneer wears white gloves and whispers.</summary>
public class Big5GameplayView : ClassicAuctionGameplayView
{
    const float AuctioneerSize = 320;

    protected override string GetAuctioneerCallTextKey(string call) => $"whisper_{call}";

    protected override BidderPlacement[] BidderPlacements => placementsInColumn;

    /// <summary>Builds the auctioneer as a figure in the foreground, beside the item. The picture ends at the lower edge of the screen.</summary>
    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, Anchor.BottomLeft, AuctioneerSize, offset: new(-16, -12), balloonAnchor: new(0.5f, 1), whispers: true);
        auctioneer.AddPicture(Icons.GetModelPicture("character_jarrod_gloves-thoughtful-half"), AuctioneerSize).PinAt(Anchor.Centre, size: new(AuctioneerSize));
        AuctionSuspenseEffects.BuildWithoutHammer(auctioneer);
    }
}
