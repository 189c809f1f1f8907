namespace Vantor.UI;

/// <summary>The screen of a big-five auction. The auctioneer wears white gloves and whispers.</summary>
public class Big5GameplayView : ClassicAuctionGameplayView
{
    const float AuctioneerSize = 320;
    const string AuctioneerModel = "character_jarrod_gloves";

    protected override string GetAuctioneerCallTextKey(string call) => $"whisper_{call}";

    protected override BidderPlacement[] BidderPlacements => placementsInColumn;

    protected override Vector2 AuctioneerOffscreenOffset => new(0, -AuctioneerSize);

    /// <summary>Builds the auctioneer as a figure in the foreground, beside the item. The picture ends at the lower edge of the screen.</summary>
    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, Anchor.BottomLeft, AuctioneerSize, offset: new(-16, -12), balloonAnchor: new(0.56f, 1), isBalloonAbove: true);
        var body = auctioneer.AddChild("body").PinAt(Anchor.Bottom, size: new(AuctioneerSize));
        body.Add<IdleMovement>();
        var figure = body.AddPicture(GetPicture(ExpressionType.THOUGHTFUL), AuctioneerSize);
        figure.PinAt(Anchor.Centre, size: new(AuctioneerSize));
        figure.Object.Add<CachedUiLayer>();
        AuctionSuspenseEffects.BuildForFigure(auctioneer, figure.Object,
            posture => figure.Picture = GetPicture(posture),
            () => figure.Picture = AuctionSuspenseEffects.GetStrikePicture(AuctioneerModel));
    }

    static Picture? GetPicture(ExpressionType posture) => Icons.GetModelPicture($"{AuctioneerModel}-{posture}-half".ToLowerInvariant());

    /// <summary>Lets the balloon only pop up, because a whisper neither shakes nor hits. It would also leave the screen.</summary>
    public override void UpdateAuctioneerText(string text, ExpressionAuctioneer expression, bool ignoreExtraAnimation) =>
        base.UpdateAuctioneerText(text, expression, ignoreExtraAnimation: true);
}
