namespace Vantor.UI;

partial class BidOrPassGameplayView
{
    const float PanelWidth = 620, PanelOffset = 96, BarHeight = 34, OfferHeight = 96, AuctioneerSize = 430, ButtonScale = 1.45f;

    /// <summary>The width of the area at the left edge of the screen that the auctioneer covers, in layout units.</summary>
    public const float AuctioneerWidth = 390;

    protected override BidderPlacement[] BidderPlacements => placementsInColumn;

    protected override float SoldBannerX => PanelOffset;

    protected override Vector2 AuctioneerOffscreenOffset => new(0, -AuctioneerSize);

    /// <summary>Builds the auctioneer as a large figure in the foreground, with a hammer in the hand.</summary>
    protected override void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, Anchor.BottomLeft, AuctioneerSize, offset: new(-40, -24), balloonAnchor: new(0.48f, 1.04f), isBalloonAbove: true);
        auctioneerFigure = auctioneer.AddCharacter(CharacterType.JARROD, size: AuctioneerSize, framing: CharacterSize.HALF);
        auctioneerFigure.PinAt(Anchor.Bottom, size: new(AuctioneerSize));
        auctioneerFigure.Rect.Pivot = new(0.4f, 0);
        AuctionSuspenseEffects.BuildForFigure(auctioneer, auctioneerFigure.Object, ShowPosture, ShowStrike);

        // the pictures with different expressions also show a raised or a lowered hammer
        void ShowPosture(ExpressionType posture) => auctioneerFigure.FillCharacter(CharacterType.JARROD, posture).Forget();

        void ShowStrike()
        {
            // the change to the raised hammer may still be running
            var picture = auctioneerFigure.characterImage!;
            World.Tweens.SkipToEnd(picture);
            picture.Picture = AuctionSuspenseEffects.GetStrikePicture("character_jarrod");
        }
    }

    protected override void BuildPartsForAuctionKind(SceneObject parent)
    {
        HideClassicControls();
        balanceDisplay.PinAt(Anchor.BottomRight, size: new(176, 44), offset: new(-Theme.SpacingXL, Theme.SpacingXL));

        // in a tall window, the offer needs the whole width
        balanceDisplay.Add<TallWindowShift>(static shift => shift.Way = new(0, OfferHeight + BarHeight + Theme.SpacingL));
        BuildOfferPage(parent);
        passTransition = BuildResultSign(parent, "you_passed", Theme.Blue);
        timesUpTransition = BuildResultSign(parent, "time_is_up", Theme.Red);
    }

    /// <summary>Hides the buttons of a classic auction, because the offer has its own.</summary>
    void HideClassicControls()
    {
        var autoBidHint = bidButtonComponent!.holderGroup;
        SceneObject[] classicControls = [bidButton.Object, passButton.Object, autoBidHint];

        // shrinks them instead of switching them off, because the base class would switch the hint on again
        foreach (var control in classicControls)
            control.LocalScale = Vector3.Zero;
    }

    /// <summary>Builds the bar with the remaining time, and below it the buttons for accepting the offer and for passing. They are hidden at first.</summary>
    void BuildOfferPage(SceneObject parent)
    {
        var pageSize = new Vector2(PanelWidth, OfferHeight + BarHeight + Theme.SpacingM);
        var page = parent.AddChild("offer").PinAt(Anchor.Bottom, pageSize, offset: new(PanelOffset, Theme.SpacingL));
        BuildTimeBar(page);
        BuildAnswerButtons(page);

        var transition = page.AddFadeTransition();
        bidOrPassUIPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
        transition.SetState(false);
    }

    void BuildTimeBar(SceneObject page)
    {
        var bar = page.AddChild("time").PinAt(Anchor.Top, size: new(PanelWidth, BarHeight));
        var time = bar.AddAnimatedProgressBar(Theme.Orange, Theme.Red, BarHeight, isOnDarkBackground: true);
        time.FillParent();
        bidOrPassTimer = page.Add<BidOrPassTimer>(timer =>
        {
            timer.fillBar = time;
            timer.barContent = bar;
        });
    }

    /// <summary>
    /// Builds the buttons for accepting the offer and for passing. Both ignore taps just after they have appeared, because such taps were probably meant to
    /// skip the auctioneer's speech.
    /// </summary>
    void BuildAnswerButtons(SceneObject page)
    {
        // this button gets its price and its action with each offer
        priceButton = AddButtonPlace(page, Anchor.BottomLeft, widthFraction: 0.62f).AddCostButton(label: "", name: "take the offer");
        priceButton.buttonUI.AddAccidentalTapGuard().FillParent();

        var passText = new LocalizedText(TextTables.Auction, "pass");
        AddButtonPlace(page, Anchor.BottomRight, widthFraction: 0.35f)
            .AddActionButton(ButtonStyle.Close, passText, () => SetBidOrPass(bid: false), name: "leave the offer")
            .AddAccidentalTapGuard().FillParent();
    }

    /// <summary>Adds the place of a button, which is larger than usual.</summary>
    /// <param name="widthFraction">The width of the button as a fraction of the page.</param>
    static SceneObject AddButtonPlace(SceneObject page, Vector2 anchor, float widthFraction)
    {
        // enlarges the button with its text and icon, instead of only making it wider and higher
        var size = new Vector2(PanelWidth * widthFraction, OfferHeight) / ButtonScale;
        var place = page.AddChild("answer").PinAt(anchor, size);
        place.LocalScale = new(ButtonScale);
        return place;
    }

    /// <summary>Builds a large sign with the result, which is hidden at first. It takes the place of the offer, so that it covers no items.</summary>
    static GroupTransition BuildResultSign(SceneObject parent, string textKey, Colour colour)
    {
        var sign = parent.AddChild(textKey).PinAt(Anchor.Bottom, size: new(520, 130), offset: new(PanelOffset, Theme.SpacingL));
        sign.AddBackground(Theme.OrangeSign with
        {
            FillColour = colour,
            GradientBottomColour = Colour.Lerp(colour, Colour.Black, 0.2f),
            EdgeColour = Colour.Lerp(colour, Colour.Black, 0.45f),
            CornerRadius = 40,
            EdgeHeight = 10,
            BorderWidth = 5,
            BorderColour = Colour.White,
        });
        sign.AddText(new LocalizedText(TextTables.Auction, textKey), Theme.CreateTextOnColour(size: 44, Colour.Black) with { Wraps = false })
            .FillParent(Theme.SpacingL);

        var transition = sign.AddFadeTransition();
        transition.SetState(false);
        return transition;
    }
}
