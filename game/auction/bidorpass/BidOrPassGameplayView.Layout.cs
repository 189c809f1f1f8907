namespace Vantor.UI;

partial class BidOrPassGameplayView
{
    const float PanelWidth = 620, PanelOffset = 96, BarHeight = 34, OfferHeight = 96, HostSize = 430, Large = 1.45f;

    /// <summary>The width of the area at the left edge of the screen that the auctioneer covers, in layout units.</summary>
    public const float AuctioneerWidth = 390;

    protected override BidderSeat[] Seats => seatsInColumn;

    /// <summary>Builds the auctioneer as a large figure in the foreground, without a hammer.</summary>
    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, Vector2.Zero, HostSize, new(-40, -24), balloonAnchor: new(0.9f, 0.55f));
        auctioneerFigure = auctioneer.Person(CharacterType.JARROD, size: HostSize, framing: CharacterSize.HALF);
        auctioneerFigure.Object.PinAt(new(0.5f, 0), new(HostSize));
        auctioneerFigure.Rect.Pivot = new(0.4f, 0);
        AuctionSuspenseEffects.BuildWithoutHammer(auctioneer);
    }

    protected override void BuildMode(SceneObject parent)
    {
        // hides the buttons of a classic auction, because this kind of auction has its own
        foreach (var element in (SceneObject[])[bidButton.Object, passButton.Object, bidButtonComponent!.holderGroup])
            element.LocalScale = Vector3.Zero;
        balanceSign.PinAt(new(1, 0), new(176, 44), new(-Theme.SpacingXL, Theme.SpacingXL));
        var page = parent.Child("offer").PinAt(new(0.5f, 0), new(PanelWidth, OfferHeight + BarHeight + Theme.SpacingM), new(PanelOffset, Theme.SpacingL));
        var bar = page.Child("time").PinAt(new(0.5f, 1), new(PanelWidth, BarHeight));
        var time = bar.AnimatedBar(Theme.Orange, Theme.Red, BarHeight, isOnDarkBackground: true);
        time.Object.FillParent();
        bidOrPassTimer = page.Add<BidOrPassTimer>(timer =>
        {
            timer.fillBar = time;
            timer.barContent = bar;
        });
        // ignores early taps, because a tap that should only hurry the auctioneer could answer the offer
        priceButton = Place(0, 0.62f).CostButton("", name: "take the offer");
        priceButton.buttonUI.AddTapGuard().Object.FillParent();
        Place(1, 0.35f).ActionButton(ButtonStyle.Close, new LocalizedText(Texts.Auction, "pass"), () => SetBidOrPass(false), name: "leave the offer")
            .AddTapGuard().Object.FillParent();
        var transition = page.AddFadeTransition();
        bidOrPassUIPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
        transition.SetState(false);
        passTransition = Sign(parent, "you_passed", Theme.Blue);
        timesUpTransition = Sign(parent, "time_is_up", Theme.Red);

        SceneObject Place(float horizontalAnchor, float widthFraction)
        {
            var buttonPlace = page.Child("answer").PinAt(new(horizontalAnchor, 0), new Vector2(PanelWidth * widthFraction, OfferHeight) / Large);
            buttonPlace.LocalScale = new(Large);
            return buttonPlace;
        }
    }

    static GroupTransition Sign(SceneObject parent, string textKey, Colour colour)
    {
        var sign = parent.Child(textKey).PinAt(new(0.5f), new(520, 130), new(0, 40));
        sign.AddBackground(Theme.StopReached with
        {
            Fill = colour,
            FillBelow = Colour.Lerp(colour, Colour.Black, 0.2f),
            EdgeColour = Colour.Lerp(colour, Colour.Black, 0.45f),
            Radius = 40,
            Edge = 10,
            Border = 5,
            BorderColour = Colour.White,
        });
        sign.Text(new LocalizedText(Texts.Auction, textKey), Theme.TextOnColour(44, Colour.Black) with { Wraps = false }).Object.FillParent(Theme.SpacingL);
        var transition = sign.AddFadeTransition();
        transition.SetState(false);
        return transition;
    }
}
