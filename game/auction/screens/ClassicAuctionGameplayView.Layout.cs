namespace Vantor.UI;

partial class ClassicAuctionGameplayView
{
    const int RivalCount = 4;
    const float EdgeMargin = 28, BidButtonHeight = 100, PassButtonWidth = 150, HoldRingSize = 76;

    /// <summary>The width of the bid button in the middle of the screen's lower edge, in layout units.</summary>
    public const float BidButtonWidth = 330;

    /// <summary>The positions of the rivals' portraits in most auctions: two on each side, with the items between them.</summary>
    static readonly BidderPlacement[] placementsAround =
    [
        new(new(0, 0.5f), new(EdgeMargin, 62), -1), new(new(1, 0.5f), new(-EdgeMargin, 62), 1),
        new(new(0, 0.5f), new(EdgeMargin, -118), -1), new(new(1, 0.5f), new(-EdgeMargin, -118), 1),
    ];

    /// <summary>The positions of the rivals' portraits in a column on the right, above the power-ups, so that the player can compare their faces.</summary>
    protected static readonly BidderPlacement[] placementsInColumn =
        [.. Enumerable.Range(0, RivalCount).Select(static place => new BidderPlacement(new(1, 1),
            new(-Theme.SpacingXL, -Theme.SpacingS - place * 121), 1, 0.9f))];

    /// <summary>The width that the column of rivals covers at the right edge of the screen, in layout units.</summary>
    public const float RivalColumnWidth = 150;

    protected SceneObject balanceDisplay { get; private set; } = null!;

    protected virtual BidderPlacement[] BidderPlacements => placementsAround;

    public static T Build<T>(SceneObject canvas) where T : ClassicAuctionGameplayView, new()
    {
        var root = canvas.AddChild("classic auction").FillParent();
        return root.Add<T>(view =>
        {
            view.vignette = root.AddVignette(width: 230);
            view.BuildAuctioneer(root);
            view.playingUIPage = view.BuildPlayingPage(root);
            (var unitPill, view.currentUnitText) = root.AddAmountPill("inventory", width: 110);
            unitPill.Add<HideOnPowerUp>();
            unitPill.PinAt(Anchor.TopLeft, size: new(110, 38), offset: new(EdgeMargin, -20));
            view.soldAnimator = BuildSoldBanner(root);
            view.BuildPartsForAuctionKind(root);
        });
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
        PlaceAuctioneer(parent, new(0.5f, 1), 150, new(-190, -4), balloonAnchor: new(1, 0.5f));
        var disc = auctioneer.AddChild("disc").PinAt(Anchor.Centre, size: new(118));
        disc.AddBackground(Theme.Disc with { BorderWidth = 4, BorderColour = Colour.White });
        auctioneer.AddCharacter(CharacterType.JARROD, size: 142).PinAt(Anchor.Centre, size: new(142), offset: new(0, 8));
        AuctionSuspenseEffects.BuildWithHammer(auctioneer);
    }

    /// <param name="balloonAnchor">The point of the auctioneer's picture where the speech balloon begins, as fractions of the picture's size.</param>
    protected void PlaceAuctioneer(SceneObject parent, Vector2 anchor, float size, Vector2 offset, Vector2 balloonAnchor, bool whispers = false)
    {
        var place = parent.AddChild("auctioneer place").PinAt(anchor, size: new(size), offset: offset);
        auctioneer = place.AddChild("auctioneer").FillParent();
        auctioneer.Add<CachedUiLayer>();
        auctioneerDialog = UIAuctionDialogView.BuildAuctioneerBalloon(place, whispers);
        auctioneerDialog.Rect.PlaceAtAnchor(balloonAnchor, new(4), new(4, 0));
    }

    UIPage BuildPlayingPage(SceneObject parent)
    {
        var page = parent.AddChild("playing").FillParent();
        var thumbs = new List<UIBidderThumb>();
        var dialogs = new List<UIAuctionDialogView>();
        foreach (var (index, (anchor, offset, exitDirection, scale)) in BidderPlacements.Index())
        {
            var thumb = UIBidderThumb.Build(page, index, exitDirection, $"rival {index + 1}");
            var frame = thumb.Object.Parent!.PinAt(anchor, size: new(UIBidderThumb.PortraitSize), offset: offset);
            frame.LocalScale = new(scale);
            var dialog = UIAuctionDialogView.BuildBidderBalloon(frame, exitDirection < 0 ? SpeechBalloonTailSide.Left : SpeechBalloonTailSide.Right);
            dialog.Rect.PlaceAtAnchor(new(exitDirection < 0 ? 1 : 0, 0.62f), new(4), new(exitDirection < 0 ? 6 : -6, 0));
            thumbs.Add(thumb);
            dialogs.Add(dialog);
        }
        bidderThumbs = [.. thumbs];
        BuildButtons(page);
        var playerDialog = UIAuctionDialogView.BuildBidderBalloon(page, SpeechBalloonTailSide.Down, isPlayer: true, name: "player");
        playerDialog.Rect.PlaceAtAnchor(new(0.5f, 0), new(4), new(0, BidButtonHeight + 64));
        biddersDialog = [.. dialogs, playerDialog];
        var transition = page.Add<CanvasGroupTransition>(static fade =>
        {
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.2f;
        });
        transition.SetState(false);
        return page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
    }

    void BuildButtons(SceneObject page)
    {
        var normalStyle = Theme.GetButtonStyle(ButtonStyle.Primary).Box with { CornerRadius = 30, EdgeHeight = 8 };
        var textStyle = Theme.GetButtonStyle(ButtonStyle.Primary).Text;
        Text label = null!;
        var bid = page.AddBoxButton(normalStyle, onClick: null, "bid", face =>
        {
            label = face.AddText(new LocalizedText(TextTables.Auction, "bid"), textStyle with { FontSize = 24 });
            label.PinAt(Anchor.Top, size: new(BidButtonWidth - 40, 34), offset: new(0, -10));
            nextBidText = face.AddEmptyText(textStyle with { FontSize = 38, Wraps = false });
            nextBidText.PinAt(Anchor.Bottom, size: new(BidButtonWidth - 30, 48), offset: new(0, 6));
        });
        bid.PinAt(Anchor.Bottom, size: new(BidButtonWidth, BidButtonHeight), offset: new(0, 44));
        bidButton = bid.Object.Add<ButtonUI>(ui =>
        {
            ui.button = bid;
            ui.actionButton = OnBidButtonClicked;
        }).PressOnEnterKey(isIgnoredByTutorialTips: true);
        bid.PressChanged = isHeld =>
        {
            if (isHeld)
                OnPointerDown();
            else
                OnPointerUp();
        };
        var hint = page.AddChild("hint").PinAt(Anchor.Bottom, size: new(290, 28), offset: new(0, 10));
        hint.AddBackground(Theme.Pill);
        var hintText = hint.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        hintText.FillParent(4);

        // the ring is above the bid button, so that the finger doesn't cover it
        var hold = page.AddChild("hold").PinAt(Anchor.Bottom, size: new(HoldRingSize), offset: new(0, BidButtonHeight + 56));
        hold.AddBackground(Theme.Pill with { CornerRadius = HoldRingSize / 2 });
        hold.AddIcon("hammer", HoldRingSize / 2).PinAt(Anchor.Centre, size: new(HoldRingSize / 2));
        var ring = hold.AddIcon("ring", HoldRingSize);
        ring.FillParent(4);
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        ring.Tint = Theme.Orange;
        hold.SetActive(false);
        var automaticStyle = normalStyle with { FillColour = Theme.Orange, GradientBottomColour = Theme.OrangeBottom, EdgeColour = Theme.OrangeEdge };
        var usualStateChanged = bid.StateChanged;
        bidButtonComponent = bid.Object.Add<BidButton>(component =>
        {
            component.image = bid.Object.Get<BoxGraphic>()!;
            component.button = bid;
            component.holderGroup = hint;
            component.holderText = hintText;
            component.holdRing = ring;
            component.labelText = label;
            component.forceBidEffect = bid.Object.Add<ObjectEffectMonoBehaviour>(effect => effect.targetObjectsSettings.targetSettingsData =
            [
                new()
                {
                    target = new LocalTarget { target = bid.Object },
                    hasTrigger = true,
                    triggersSettings = [new UITriggerSettings()],
                    effectSettings = [new HandEffectSettings()],
                },
            ]);
            component.leadingStyle = normalStyle with
            {
                FillColour = Theme.Teal,
                GradientBottomColour = Theme.TealEdge,
                EdgeColour = Theme.TealEdge,
                BorderWidth = 5,
                BorderColour = Theme.GoldFrame,
            };
            component.bidButtonSprites = new()
            {
                [BidButtonState.NORMAL_UNPRESSED] = normalStyle,
                [BidButtonState.NORMAL_PRESSED] = normalStyle,
                [BidButtonState.AUTO_PRESSED] = automaticStyle,
            };
            bid.StateChanged = state =>
            {
                // the button is disabled but not grey while the player has the highest bid, so its text stays white
                usualStateChanged?.Invoke(component.PlayerHasHighestBid && state == ControlState.Disabled ? ControlState.Normal : state);
                component.ApplyStyle(state);
            };
            component.SetState(false);
        });
        passButton = page.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Auction, "pass"), Pass, PassButtonWidth, 64, "pass");
        passButton.PinAt(Anchor.Bottom, size: new(PassButtonWidth, 64), offset: new(-(BidButtonWidth + PassButtonWidth) / 2 - 18, 54));
        balanceDisplay = AuctionBalanceDisplay.Build(page, CurrencyType.SC, "sc", 176)
            .PinAt(Anchor.Bottom, size: new(176, 44), offset: new((BidButtonWidth + 176) / 2 + 26, 64));
    }

    /// <summary>Builds the banner that appears in the middle of the screen when the player has won a storage unit.</summary>
    static Animator BuildSoldBanner(SceneObject parent)
    {
        var splash = parent.AddChild("splash").PinAt(Anchor.Centre, size: new(620, 190), offset: new(0, 40));
        splash.Add<CachedUiLayer>();
        var group = splash.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var light = splash.AddIcon("glow", 760);
        light.PinAt(Anchor.Centre, size: new(760));
        light.Tint = Theme.GoldLight.WithAlpha(0.8f);
        var sign = splash.AddChild("sign").FillParent();
        sign.Add<BoxGraphic>(static shape => shape.Style =
            Theme.ReachedStop with { CornerRadius = 46, EdgeHeight = 12, BorderWidth = 6, BorderColour = Colour.White, ShadowWidth = 40, ShadowOffset = 14 });
        sign.AddText(new LocalizedText(TextTables.Auction, "sold_to_you"),
            Theme.CreateTextOnColour(64, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 4 })
            .FillParent(Theme.SpacingL);
        return parent.Add<Animator>()
            .AddState(new("hidden") { OnEntered = () => splash.SetActive(false) })
            .AddState(new(SPLASH_STATE_NAME, 1.5f)
            {
                OnEntered = () => splash.SetActive(true),
                ShowAtProgress = progress =>
                {
                    var fall = MathF.Min(1, progress * 6);
                    var end = Math.Clamp((progress - 0.85f) / 0.15f, 0, 1);
                    splash.LocalScale = new(2.2f - 1.2f * Ease.QuadIn.GetProgress(fall) + 0.08f * MathF.Sin(progress * 26) * MathF.Max(0, 0.6f - progress));
                    splash.LocalEulerAngles = new(0, 0, 9 * (1 - fall) - 3);
                    light.Object.LocalEulerAngles = new(0, 0, progress * 60);
                    group.Alpha = MathF.Min(fall * 2, 1 - end);
                },
            })
            .AddTransition("hidden", SPLASH_STATE_NAME, static self => self.HasTrigger(SPLASH_TRIGGER))
            .AddTransition(SPLASH_STATE_NAME, "hidden", static self => self.HasTrigger(RESET_TRIGGER));
    }

    /// <param name="ExitDirection">The direction in which the rival leaves: -1 for left, 1 for right.</param>
    protected readonly record struct BidderPlacement(Vector2 Anchor, Vector2 Offset, float ExitDirection, float Scale = 1);
}
