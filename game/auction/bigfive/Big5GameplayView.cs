namespace Vantor.UI;

/// <summary>The screen of a big-five auction. The auctioneer wears white gloves and whispers.</summary>
public class Big5GameplayView : ClassicAuctionGameplayView
{
    const float AuctioneerSize = 216;

    protected override string GetAuctioneerCallTextKey(string call) => $"whisper_{call}";

    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, anchor: new(0.5f, 1), AuctioneerSize, offset: new(-330, -2), balloonAnchor: new(0.8f, 0.62f), whispers: true);
        auctioneer.AddPicture(Icons.GetModelPicture("character_jarrod_gloves-thoughtful-half"), AuctioneerSize).PinAt(Anchor.Centre, size: new(AuctioneerSize));
        AuctionSuspenseEffects.BuildWithoutHammer(auctioneer);
    }
}
