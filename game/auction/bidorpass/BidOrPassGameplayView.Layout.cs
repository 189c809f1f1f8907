namespace Vantor.UI;

partial class BidOrPassGameplayView
{
    const float PanelWidth = 620, PanelOffset = 96, BarHeight = 34, OfferHeight = 96, AuctioneerSize = 430, ButtonScale = 1.45f;

    /// <summary>The width of the area at the left edge of the screen that the auctioneer covers, in layout units.</summary>
    public const float AuctioneerWidth = 390;

    protected override BidderPlacement[] BidderPlacements => placementsInColumn;

    /// <summary>Builds the auctioneer as a large figure in the foreground, without a hammer.</summary>
    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, Vector2.Zero, AuctioneerSize, new(-40, -24), balloonAnchor: new(0.9f, 0.55f));
        auctioneerFigure = auctioneer.AddCharacter(CharacterType.JARROD, size: AuctioneerSize, framing: CharacterSize.HALF);
        auctioneerFigure.PinAt(Anchor.Bottom, size: new(AuctioneerSize));
        auctioneerFigure.Rect.Pivot = new(0.4f, 0);
        AuctionSuspenseEffects.BuildWithoutHammer(auctioneer);
    }

    protected override void BuildPartsForAuctionKind(SceneObject parent)
    {
        // hides the buttons of a classic auction, because a bid-or-pass auction has other ones
        foreach (var element in (SceneObject[])[bidButton.Object, passButton.Object, bidButtonComponent!.holderGroup])
            element.LocalScale = Vector3.Zero;
        balanceDisplay.PinAt(Anchor.BottomRight, size: new(176, 44), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
        var page = parent.AddChild("offer").PinAt(Anchor.Bottom, new(PanelWidth, OfferHeight + BarHeight + Theme.SpacingM), new(PanelOffset, Theme.SpacingL));
        var bar = page.AddChild("time").PinAt(Anchor.Top, size: new(PanelWidth, BarHeight));
        var time = bar.AddAnimatedProgressBar(Theme.Orange, Theme.Red, BarHeight, isOnDarkBackground: true);
        time.FillParent();
        bidOrPassTimer = page.Add<BidOrPassTimer>(timer =>
        {
            timer.fillBar = time;
            timer.barContent = bar;
        });
        priceButton = Place(0, 0.62f).AddCostButton("", name: "take the offer");

        // ignores taps just after the button has appeared, because they were probably meant to skip the auctioneer's speech
        priceButton.buttonUI.AddAccidentalTapGuard().FillParent();
        Place(1, 0.35f).AddActionButton(ButtonStyle.Close, new LocalizedText(TextTables.Auction, "pass"), () => SetBidOrPass(false), name: "leave the offer")
            .AddAccidentalTapGuard().FillParent();
        var transition = page.AddFadeTransition();
        bidOrPassUIPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
        transition.SetState(false);
        passTransition = BuildResultSign(parent, "you_passed", Theme.Blue);
        timesUpTransition = BuildResultSign(parent, "time_is_up", Theme.Red);

        SceneObject Place(float horizontalAnchor, float widthFraction)
        {
            var buttonPlace = page.AddChild("answer").PinAt(new(horizontalAnchor, 0), size: new Vector2(PanelWidth * widthFraction, OfferHeight) / ButtonScale);
            buttonPlace.LocalScale = new(ButtonScale);
            return buttonPlace;
        }
    }

    static GroupTransition BuildResultSign(SceneObject parent, string textKey, Colour colour)
    {
        var sign = parent.AddChild(textKey).PinAt(Anchor.Centre, size: new(520, 130), offset: new(0, 40));
        sign.AddBackground(Theme.ReachedStop with
        {
            FillColour = colour,
            GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.2f),
            EdgeColour = Colour.Lerp(colour, Colour.Black, 0.45f),
            CornerRadius = 40,
            EdgeHeight = 10,
            BorderWidth = 5,
            BorderColour = Colour.White,
        });
        sign.AddText(new LocalizedText(TextTables.Auction, textKey), Theme.CreateTextOnColour(44, Colour.Black) with { Wraps = false })
            .FillParent(Theme.SpacingL);
        var transition = sign.AddFadeTransition();
        transition.SetState(false);
        return transition;
    }
}
