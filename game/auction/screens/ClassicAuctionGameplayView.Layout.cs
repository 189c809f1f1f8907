namespace Vantor.UI;

partial class ClassicAuctionGameplayView
{
    const int RivalCount = 4;
    const float EdgeMargin = 28, BidButtonHeight = 100, PassButtonWidth = 150, PassButtonHeight = 64, BalanceWidth = 176, HoldRingSize = 76;

    /// <summary>The width of the bid button in the middle of the screen's lower edge, in layout units.</summary>
    public const float BidButtonWidth = 330;

    /// <summary>The scale of these portraits. It leaves space for the speech balloon of the lower rival below the portrait of the upper one.</summary>
    const float ScaleAround = 0.92f;

    /// <summary>The positions of the rivals' portraits in most auctions: two on each side, with the items between them.</summary>
    static readonly BidderPlacement[] placementsAround =
    [
        new(Anchor.Left, Offset: new(EdgeMargin, 60), ExitDirection: -1, ScaleAround),
        new(Anchor.Right, Offset: new(-EdgeMargin, 60), ExitDirection: 1, ScaleAround),
        new(Anchor.Left, Offset: new(EdgeMargin, -126), ExitDirection: -1, ScaleAround),
        new(Anchor.Right, Offset: new(-EdgeMargin, -126), ExitDirection: 1, ScaleAround),
    ];

    /// <summary>The positions of the rivals' portraits in a column on the right, above the power-ups, so that the player can compare their faces.</summary>
    protected static readonly BidderPlacement[] placementsInColumn = [.. Enumerable.Range(0, RivalCount).Select(CreatePlacementInColumn)];

    /// <summary>The auctioneer's usual position beside the speech balloon, relative to the middle of the screen's upper edge.</summary>
    public static readonly Vector2 AuctioneerOffset = new(-190, -4);

    /// <summary>How far the rivals around the items move in a tall window. The items fill its whole width, but leave space at the sides above them.</summary>
    static readonly Vector2 WayAboveItems = new(0, 170);

    /// <summary>How far the signs in the upper left corner move in a tall window, where the auctioneer would be behind them.</summary>
    public static readonly Vector2 WayBelowAuctioneer = new(0, -140);

    /// <summary>The way from the auctioneer's usual place to a place beyond the nearest edge of the screen.</summary>
    protected virtual Vector2 AuctioneerOffscreenOffset => new(0, 170);

    /// <summary>The width that the column of rivals covers at the right edge of the screen, in layout units.</summary>
    public const float RivalColumnWidth = 150;

    protected SceneObject balanceDisplay { get; private set; } = null!;

    /// <summary>Contains the player's buttons, balance and speech balloon. It fades out when the storage unit is sold.</summary>
    protected CanvasGroup controls { get; private set; } = null!;

    protected virtual BidderPlacement[] BidderPlacements => placementsAround;

    /// <summary>The horizontal position of the banner that a player sees after winning a unit, relative to the middle of the screen.</summary>
    protected virtual float SoldBannerX => 0;

    static BidderPlacement CreatePlacementInColumn(int place) =>
        new(Anchor.TopRight, Offset: new(-Theme.SpacingXL, -Theme.SpacingS - place * 121), ExitDirection: 1, Scale: 0.9f);

    public static T Build<T>(SceneObject canvas) where T : ClassicAuctionGameplayView, new()
    {
        var root = canvas.AddChild("classic auction").FillParent();
        return root.Add<T>(view =>
        {
            // later parts are drawn in front of earlier ones
            view.vignette = root.AddVignette(width: 230);
            view.BuildAuctioneer(root);
            view.playingUIPage = view.BuildPlayingPage(root);
            view.BuildUnitNumber(root);
            view.soldAnimator = BuildSoldBanner(root, view.SoldBannerX);

            // for example the power-ups
            view.BuildPartsForAuctionKind(root);
        });
    }

    /// <summary>Builds the sign in the corner with the number of the current storage unit.</summary>
    void BuildUnitNumber(SceneObject root)
    {
        var (sign, text) = root.AddAmountPill("inventory", width: 110);
        sign.Add<HideOnPowerUp>();
        sign.PinAt(Anchor.TopLeft, size: new(110, 38), offset: new(EdgeMargin, -20));
        sign.Add<TallWindowShift>(static shift => shift.Way = WayBelowAuctioneer);
        currentUnitText = text;
    }

    /// <summary>Adds the parts of the screen that depend on the kind of auction.</summary>
    protected virtual void BuildPartsForAuctionKind(SceneObject parent)
    {
        PowerUpHolder.Build(parent, Gameplay.selectedAuction.gameplayType, bidderThumbs);
        PlayerKickedView.Build(parent, this);
    }

    /// <summary>Builds the auctioneer's portrait at the upper edge of the screen, with a hammer in the hand.</summary>
    protected virtual void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, anchor: new(0.5f, 1), size: 150, AuctioneerOffset, balloonAnchor: new(1, 0.5f));
        AddArm();
        var disc = auctioneer.AddChild("disc").PinAt(Anchor.Centre, size: new(118));
        disc.AddBackground(Theme.Disc with { BorderWidth = 4, BorderColour = Colour.White });

        // the face stays neutral, because the pictures with other expressions show another hammer
        var character = auctioneer.AddCharacter(CharacterType.JARROD, size: 142);
        character.PinAt(Anchor.Bottom, size: new(142), offset: new(0, 12));
        character.Object.Add<IdleMovement>();
        character.Object.Add<CachedUiLayer>();
        auctioneerFace = AuctioneerFace.Build(character.Object);
        AuctionSuspenseEffects.BuildWithHammer(auctioneer);
    }

    /// <summary>Adds the sleeve between the hand that holds the hammer and the portrait, which covers the sleeve's other end.</summary>
    void AddArm()
    {
        var sleeve = auctioneer.AddChild("sleeve").PinAt(Anchor.BottomLeft, size: new(72, 24), offset: new(-10, -8));
        sleeve.Rect!.Pivot = new(0.15f, 0.5f);
        sleeve.LocalEulerAngles = new(0, 0, 32);
        sleeve.AddBackground(new BoxStyle { FillColour = Colour.FromHex("4A3C7A"), GradientBottomColour = Colour.FromHex("33285A"), CornerRadius = 12 });
    }

    /// <summary>Adds the object for the auctioneer's picture, which is still empty, and the speech balloon.</summary>
    /// <param name="anchor">The point of the parent at which the auctioneer is placed, such as a corner.</param>
    /// <param name="balloonAnchor">The point of the auctioneer's picture where the speech balloon begins, as fractions of the picture's size.</param>
    protected void PlaceAuctioneer(SceneObject parent, Vector2 anchor, float size, Vector2 offset, Vector2 balloonAnchor, bool isBalloonAbove = false)
    {
        var place = parent.AddChild("auctioneer place").PinAt(anchor, size: new(size), offset: offset);
        auctioneer = place.AddChild("auctioneer").FillParent();
        auctioneer.Add<CachedUiLayer>();
        auctioneerDialog = UIAuctionDialogView.BuildAuctioneerBalloon(place, isBalloonAbove);
        auctioneerDialog.Rect.PlaceAtAnchor(balloonAnchor, size: new(UIAuctionDialogView.RootSize), offset: new(4, 0));
    }

    /// <summary>Builds the page that is visible during the bidding: the rivals, the buttons, and the speech balloons of all bidders.</summary>
    UIPage BuildPlayingPage(SceneObject parent)
    {
        var page = parent.AddChild("playing").FillParent();
        var rivalBalloons = BuildRivals(page);
        controls = page.AddChild("controls").FillParent().Add<CanvasGroup>();
        BuildButtons(controls.Object);

        // the balloons have the order of the bidders. The player is the last one
        biddersDialog = [.. rivalBalloons, BuildPlayerBalloon(controls.Object)];

        // the page is hidden until the bidding begins
        var transition = page.Add<CanvasGroupTransition>(static fade =>
        {
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.2f;
        });
        transition.SetState(false);
        return page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
    }

    /// <summary>Builds the player's speech balloon above the right end of the bid button. Above the middle of the button, it would cover the item for sale.
    /// </summary>
    static UIAuctionDialogView BuildPlayerBalloon(SceneObject parent)
    {
        const float rightEndOfButton = BidButtonWidth / 2, height = BidButtonHeight + 40;
        var balloon = UIAuctionDialogView.BuildBidderBalloon(parent, SpeechBalloonTailSide.Down, isPlayer: true, name: "player");
        balloon.Rect.PlaceAtAnchor(Anchor.Bottom, size: new(UIAuctionDialogView.RootSize), offset: new(rightEndOfButton - EdgeMargin, height));
        return balloon;
    }

    /// <summary>Builds the portraits of the rivals. Returns their speech balloons.</summary>
    List<UIAuctionDialogView> BuildRivals(SceneObject page)
    {
        var balloons = new List<UIAuctionDialogView>();
        bidderThumbs = new UIBidderThumb[BidderPlacements.Length];
        foreach (var (index, placement) in BidderPlacements.Index())
        {
            bidderThumbs[index] = BuildRival(page, index, placement);
            balloons.Add(BuildRivalBalloon(bidderThumbs[index], placement));
        }

        return balloons;
    }

    static UIBidderThumb BuildRival(SceneObject page, int index, in BidderPlacement placement)
    {
        var thumb = UIBidderThumb.Build(page, index, placement.ExitDirection, $"rival {index + 1}");
        PlacePortrait(thumb.Frame, placement);
        return thumb;
    }

    static void PlacePortrait(SceneObject frame, in BidderPlacement placement)
    {
        frame.PinAt(placement.Anchor, size: new(UIBidderThumb.PortraitSize), offset: placement.Offset);
        frame.LocalScale = new(placement.Scale);

        // the frame may come from another seat, where it was shifted
        var shift = frame.Get<TallWindowShift>() ?? frame.Add<TallWindowShift>();
        shift.Way = placement.HasSpaceAbove ? WayAboveItems : Vector2.Zero;
        shift.StartFromNewPosition();
    }

    /// <summary>Moves another portrait of a rival to the place where this rival sits during the bidding.</summary>
    public void PlaceAtSeat(UIBidderThumb portrait)
    {
        var seat = BidderPlacements[portrait.bidderIndex];
        PlacePortrait(portrait.Frame, seat);
        portrait.SetExitDirection(seat.ExitDirection);
    }

    /// <summary>Returns the speech balloon that has enough space at the place where a rival sits during the bidding.</summary>
    /// <param name="balloonOnLeft">A speech balloon on the left side of the portrait.</param>
    /// <param name="balloonAbove">A speech balloon above the portrait. If it is chosen, it moves a little towards the middle of the screen.</param>
    public UIAuctionDialogView ChooseBalloonForSeat(UIBidderThumb portrait, UIAuctionDialogView balloonOnLeft, UIAuctionDialogView balloonAbove)
    {
        var seat = BidderPlacements[portrait.bidderIndex];
        if (!seat.HasSpaceAbove)
            return balloonOnLeft;

        balloonAbove.PlaceAbovePortrait(isPortraitOnLeft: seat.ExitDirection < 0);
        return balloonAbove;
    }

    /// <summary>Builds the speech balloon of a rival: above the portrait if there is space, otherwise to the left of it.</summary>
    static UIAuctionDialogView BuildRivalBalloon(UIBidderThumb thumb, in BidderPlacement placement)
    {
        var tailSide = placement.HasSpaceAbove ? SpeechBalloonTailSide.Down : SpeechBalloonTailSide.Right;
        var balloon = UIAuctionDialogView.BuildBidderBalloon(thumb.Frame, tailSide);
        if (placement.HasSpaceAbove)
            balloon.PlaceAbovePortrait(isPortraitOnLeft: placement.ExitDirection < 0);
        else
            balloon.PlaceBesidePortrait();
        return balloon;
    }

    // --- the player's buttons

    /// <summary>Builds the bid button in the middle of the lower edge, the pass button to the left of it, and the player's coins to the right of it.</summary>
    void BuildButtons(SceneObject page)
    {
        var (button, label) = BuildBidButton(page);
        AddBidButtonComponent(page, button, label);

        const float gapOnLeft = 18, gapOnRight = 26;
        passButton = page.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Auction, "pass"),
            Pass, PassButtonWidth, PassButtonHeight, "pass");
        var passButtonX = -(BidButtonWidth + PassButtonWidth) / 2 - gapOnLeft;
        passButton.PinAt(Anchor.Bottom, size: new(PassButtonWidth, PassButtonHeight), offset: new(passButtonX, 54));

        var balanceX = (BidButtonWidth + BalanceWidth) / 2 + gapOnRight;
        balanceDisplay = AuctionBalanceDisplay.Build(page, CurrencyType.SC, "sc", BalanceWidth)
            .PinAt(Anchor.Bottom, size: new(BalanceWidth, 44), offset: new(balanceX, 64));
    }

    /// <summary>Adds the component that changes the button's style and shows the hint about automatic bidding.</summary>
    void AddBidButtonComponent(SceneObject page, Button button, Text label)
    {
        var (hint, hintText) = BuildAutoBidHint(page);
        var holdRing = BuildHoldRing(page);
        bidButtonComponent = button.Object.Add<BidButton>(component =>
        {
            component.image = button.Object.Get<BoxGraphic>()!;
            component.button = button;
            component.labelText = label;
            component.HintSign = hint;
            component.HintText = hintText;
            component.holdRing = holdRing;
            component.forceBidEffect = AddHandEffect(button.Object);
            SetBidButtonStyles(component);
            ApplyStyleWhenStateChanges(component);
            component.SetState(autoBidding: false);
        });
    }

    /// <summary>Builds the button with the price of the next bid. Returns it with the text above the price.</summary>
    (Button Button, Text Label) BuildBidButton(SceneObject page)
    {
        var textStyle = Theme.GetButtonStyle(ButtonStyle.Primary).Text;
        Text label = null!;
        var button = page.AddBoxButton(BidButtonStyle, onClick: null, "bid", BuildTexts);
        button.PinAt(Anchor.Bottom, size: new(BidButtonWidth, BidButtonHeight), offset: new(0, 44));
        AddBidActions(button);
        return (button, label);

        void BuildTexts(SceneObject face)
        {
            label = face.AddText(new LocalizedText(TextTables.Auction, "bid"), textStyle with { FontSize = 24 });
            label.PinAt(Anchor.Top, size: new(BidButtonWidth - 40, 34), offset: new(0, -10));
            nextBidText = face.AddEmptyText(textStyle with { FontSize = 38, Wraps = false });
            nextBidText.PinAt(Anchor.Bottom, size: new(BidButtonWidth - 30, 48), offset: new(0, 6));
        }
    }

    void AddBidActions(Button button)
    {
        // a short tap makes a bid, or stops automatic bidding
        bidButton = button.Object.Add<ButtonUI>(ui =>
        {
            ui.button = button;
            ui.actionButton = OnBidButtonClicked;
        }).PressOnEnterKey(isIgnoredByTutorialTips: true);

        // automatic bidding starts when the player holds the button
        button.PressChanged = isHeld =>
        {
            if (isHeld)
                OnPointerDown();
            else
                OnPointerUp();
        };
    }

    /// <summary>Builds the hint below the bid button, which explains automatic bidding.</summary>
    static (SceneObject Hint, Text Text) BuildAutoBidHint(SceneObject page)
    {
        var hint = page.AddChild("hint").PinAt(Anchor.Bottom, size: new(290, 28), offset: new(0, 10));
        hint.AddBackground(Theme.Pill);
        var text = hint.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        text.FillParent(4);
        return (hint, text);
    }

    /// <summary>Builds the ring that fills while the player holds the bid button. It is above the button, so that the finger doesn't cover it.</summary>
    static Image BuildHoldRing(SceneObject page)
    {
        // a disc with a hammer in its middle
        var sign = page.AddChild("hold").PinAt(Anchor.Bottom, size: new(HoldRingSize), offset: new(0, BidButtonHeight + 56));
        sign.AddBackground(Theme.Pill with { CornerRadius = HoldRingSize / 2 });
        sign.AddIcon("hammer", HoldRingSize / 2).PinAt(Anchor.Centre, size: new(HoldRingSize / 2));

        // the ring lies on the edge of the disc, and fills clockwise
        var ring = sign.AddIcon("ring", HoldRingSize);
        ring.FillParent(4);
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        ring.Tint = Theme.Orange;
        sign.SetActive(false);
        return ring;
    }

    /// <summary>Prepares the hand that shows a new player where to tap. It isn't visible yet.</summary>
    static ObjectEffectMonoBehaviour AddHandEffect(SceneObject button) => button.Add<ObjectEffectMonoBehaviour>(effect =>
        effect.targetObjectsSettings.targetSettingsData =
        [
            new()
            {
                target = new LocalTarget { target = button },
                hasTrigger = true,
                triggersSettings = [new UITriggerSettings()],
                effectSettings = [new HandEffectSettings()],
            },
        ]);

    static BoxStyle BidButtonStyle => Theme.GetButtonStyle(ButtonStyle.Primary).Box with { CornerRadius = 30, EdgeHeight = 8 };

    static void SetBidButtonStyles(BidButton bidButton)
    {
        var normalStyle = BidButtonStyle;
        bidButton.bidButtonSprites = new()
        {
            [BidButtonState.NORMAL_UNPRESSED] = normalStyle,
            [BidButtonState.NORMAL_PRESSED] = normalStyle,
            [BidButtonState.AUTO_PRESSED] = normalStyle with
            {
                FillColour = Theme.Orange,
                GradientBottomColour = Theme.OrangeBottom,
                EdgeColour = Theme.OrangeEdge,
            },
        };
        bidButton.leadingStyle = normalStyle with
        {
            FillColour = Theme.Teal,
            GradientBottomColour = Theme.TealEdge,
            EdgeColour = Theme.TealEdge,
            BorderWidth = 5,
            BorderColour = Theme.GoldFrame,
        };
    }

    /// <summary>Gives the bid button its own background after each change of its state. The text changes its colour as on other buttons.</summary>
    static void ApplyStyleWhenStateChanges(BidButton bidButton)
    {
        var applyUsualStyle = bidButton.button.StateChanged;
        bidButton.button.StateChanged = state =>
        {
            // the text of a disabled button is usually grey, but stays white while the player has the highest bid
            var keepsWhiteText = state == ControlState.Disabled && bidButton.PlayerHasHighestBid;
            applyUsualStyle?.Invoke(keepsWhiteText ? ControlState.Normal : state);

            // replaces the usual background
            bidButton.ApplyStyle(state);
        };
    }

    // --- the banner after a won storage unit

    /// <summary>Builds the banner that appears when the player has won a storage unit. It takes the place of the buttons, so that it covers no items.</summary>
    /// <param name="x">The horizontal position of the banner, relative to the middle of the screen.</param>
    static Animator BuildSoldBanner(SceneObject parent, float x)
    {
        var banner = parent.AddChild("splash").PinAt(Anchor.Bottom, size: new(560, 136), offset: new(x, 14));
        banner.Add<CachedUiLayer>();
        var group = banner.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var light = banner.AddIcon("glow", 760);
        light.PinAt(Anchor.Centre, size: new(760));
        light.Tint = Theme.GoldLight.WithAlpha(0.8f);
        AddBannerSign(banner);

        // ShowSoldBanner sets the first trigger to play the animation, and the second one to hide the banner again
        return parent.Add<Animator>()
            .AddState(new("hidden") { OnEntered = HideBanner })
            .AddState(new(SPLASH_STATE_NAME, Seconds: 1.5f) { OnEntered = ShowBanner, ShowAtProgress = ShowMoment })
            .AddTransition(from: "hidden", to: SPLASH_STATE_NAME, static self => self.HasTrigger(SPLASH_TRIGGER))
            .AddTransition(from: SPLASH_STATE_NAME, to: "hidden", static self => self.HasTrigger(RESET_TRIGGER));

        void HideBanner() => banner.SetActive(false);

        void ShowBanner() => banner.SetActive(true);

        void ShowMoment(float progress) => AnimateBanner(group, light.Object, progress);
    }

    /// <summary>Lets the banner fall onto the screen, tremble for a moment, and fade. Meanwhile the light behind it turns.</summary>
    /// <param name="progress">The progress of the whole animation, from 0 to 1.</param>
    static void AnimateBanner(CanvasGroup group, SceneObject light, float progress)
    {
        var banner = group.Object;

        // the auctioneer's hammer strikes first. The fall then takes a sixth of the time
        const float strikeEnd = 0.2f;
        var fallProgress = Math.Clamp((progress - strikeEnd) * 6, 0, 1);
        banner.LocalScale = new(GetFallScale(fallProgress) + GetTremble(progress));
        banner.LocalEulerAngles = new(0, 0, GetFallAngle(fallProgress));
        light.LocalEulerAngles = new(0, 0, progress * 60);

        // the banner appears during the first half of the fall, and fades during the last 15 % of the time
        var fadeProgress = Math.Clamp((progress - 0.85f) / 0.15f, 0, 1);
        group.Alpha = MathF.Min(fallProgress * 2, 1 - fadeProgress);
    }

    /// <summary>Returns the scale of the falling banner: 1.2 at the start, and 1 at the end. A larger banner would cover the auctioneer's words.</summary>
    static float GetFallScale(float fallProgress) => 1.2f - 0.2f * Ease.QuadIn.GetProgress(fallProgress);

    /// <summary>Returns the angle of the falling banner in degrees: 6 at the start, and -3 at the end, so that the banner stays tilted.</summary>
    static float GetFallAngle(float fallProgress) => 9 * (1 - fallProgress) - 3;

    /// <summary>Returns how much larger or smaller the trembling makes the banner. It becomes weaker, and ends after 60 % of the time.</summary>
    static float GetTremble(float progress) => 0.08f * MathF.Sin(progress * 26) * MathF.Max(0, 0.6f - progress);

    /// <summary>Adds the visible part of the banner: a sign with a white border and a large text.</summary>
    static void AddBannerSign(SceneObject banner)
    {
        var sign = banner.AddChild("sign").FillParent();
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.OrangeSign with
        {
            CornerRadius = 46,
            EdgeHeight = 12,
            BorderWidth = 6,
            BorderColour = Colour.White,
            ShadowWidth = 40,
            ShadowOffset = 14,
        });

        var textStyle = Theme.CreateTextOnColour(size: 64, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 4 };
        sign.AddText(new LocalizedText(TextTables.Auction, "sold_to_you"), textStyle).FillParent(Theme.SpacingL);
    }

    /// <summary>The place of a rival's portrait on the screen.</summary>
    /// <param name="ExitDirection">The direction in which the rival leaves: -1 for left, 1 for right.</param>
    protected readonly record struct BidderPlacement(Vector2 Anchor, Vector2 Offset, float ExitDirection, float Scale = 1)
    {
        /// <summary>True if a speech balloon fits above the portrait. The portraits in a column are too close to each other.</summary>
        public bool HasSpaceAbove => Anchor.Y < 1;
    }
}
