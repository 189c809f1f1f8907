namespace Vantor.UI;

partial class BidOrPassGameplayView
{
    const float PanelWidth = 620, PanelOffset = 96, BarHeight = 34, OfferHeight = 96, HostSize = 430, Large = 1.45f;

    /// <summary>The width of the screen's left part that the auctioneer covers, in layout units.</summary>
    public const float AuctioneerWidth = 390;

    protected override BidderSeat[] Seats => seatsInColumn;

    /// <summary>Builds the auctioneer as a large figure in the foreground, without a hammer.</summary>
    protected override void BuildAuctioneer(SceneObject home)
    {
        PlaceAuctioneer(home, Vector2.Zero, HostSize, new(-40, -24), mouth: new(0.9f, 0.55f));
        auctioneerFigure = auctioneer.Person(CharacterType.JARROD, size: HostSize, framing: CharacterSize.HALF);
        auctioneerFigure.Object.PinAt(new(0.5f, 0), new(HostSize));
        auctioneerFigure.Rect.Pivot = new(0.4f, 0);
        AuctionSuspenseEffects.BuildWithoutHammer(auctioneer);
    }

    protected override void BuildMode(SceneObject home)
    {
        // hides the buttons of a classic auction
        foreach (var part in (SceneObject[])[bidButton.Object, passButton.Object, bidButtonComponent!.holderGroup])
            part.LocalScale = Vector3.Zero;
        balanceSign.PinAt(new(1, 0), new(176, 44), new(-Theme.SpacingXL, Theme.SpacingXL));
        var page = home.Child("offer").PinAt(new(0.5f, 0), new(PanelWidth, OfferHeight + BarHeight + Theme.SpacingM), new(PanelOffset, Theme.SpacingL));
        var bar = page.Child("time").PinAt(new(0.5f, 1), new(PanelWidth, BarHeight));
        var time = bar.AnimatedBar(Theme.Orange, Theme.Red, BarHeight, isOnDarkBackground: true);
        time.Object.FillParent();
        bidOrPassTimer = page.Add<BidOrPassTimer>(timer =>
        {
            timer.fillBar = time;
            timer.barContent = bar;
        });
        // guarded, because a tap that should only hurry the auctioneer may hit these buttons
        priceButton = Place(0, 0.62f).CostButton("", name: "take the offer");
        priceButton.buttonUI.AddTapGuard().Object.FillParent();
        Place(1, 0.35f).ActionButton(ButtonStyle.Close, new LocalizedText(Texts.Auction, "pass"), () => SetBidOrPass(false), name: "leave the offer")
            .AddTapGuard().Object.FillParent();
        var shown = page.AddFadeTransition();
        bidOrPassUIPage = page.Add<UIPage>(one => one.transitions = [shown]);
        shown.SetState(false);
        passTransition = Sign(home, "you_passed", Theme.Blue);
        timesUpTransition = Sign(home, "time_is_up", Theme.Red);

        SceneObject Place(float side, float width)
        {
            var place = page.Child("answer").PinAt(new(side, 0), new Vector2(PanelWidth * width, OfferHeight) / Large);
            place.LocalScale = new(Large);
            return place;
        }
    }

    static GroupTransition Sign(SceneObject home, string text, Colour colour)
    {
        var sign = home.Child(text).PinAt(new(0.5f), new(520, 130), new(0, 40));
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
        sign.Text(new LocalizedText(Texts.Auction, text), Theme.TextOnColour(44, Colour.Black) with { Wraps = false }).Object.FillParent(Theme.SpacingL);
        var shown = sign.AddFadeTransition();
        shown.SetState(false);
        return shown;
    }
}
