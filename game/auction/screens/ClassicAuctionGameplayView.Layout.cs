namespace Vantor.UI;

partial class ClassicAuctionGameplayView
{
    const int Rivals = 4;
    const float Edge = 28, BidHeight = 100, PassWidth = 150, HoldSize = 76;

    /// <summary>The width of the bid button in the middle of the screen's lower edge, in layout units.</summary>
    public const float BidButtonWidth = 330;

    /// <param name="ExitDirection">The direction in which the rival leaves: -1 for left, 1 for right.</param>
    protected readonly record struct BidderSeat(Vector2 Anchor, Vector2 Offset, float ExitDirection, float Scale = 1);

    /// <summary>The positions of the rivals' portraits in most auctions: two on each side, with the items between them.</summary>
    static readonly BidderSeat[] seatsAround =
    [
        new(new(0, 0.5f), new(Edge, 62), -1), new(new(1, 0.5f), new(-Edge, 62), 1),
        new(new(0, 0.5f), new(Edge, -118), -1), new(new(1, 0.5f), new(-Edge, -118), 1),
    ];

    /// <summary>The positions of the rivals' portraits in a column on the right, above the power-ups, so that the player can compare their faces.</summary>
    protected static readonly BidderSeat[] seatsInColumn =
        [.. Enumerable.Range(0, Rivals).Select(static place => new BidderSeat(new(1, 1), new(-Theme.SpacingXL, -Theme.SpacingS - place * 121), 1, 0.9f))];

    /// <summary>The width that the column of rivals covers at the right edge of the screen, in layout units.</summary>
    public const float RivalColumnWidth = 150;

    protected SceneObject balanceSign { get; private set; } = null!;

    protected virtual BidderSeat[] Seats => seatsAround;

    public static T Build<T>(SceneObject canvas) where T : ClassicAuctionGameplayView, new()
    {
        var root = canvas.Child("classic auction").FillParent();
        return root.Add<T>(view =>
        {
            view.vignette = root.Vignette(230);
            view.BuildAuctioneer(root);
            view.playingUIPage = view.BuildPlaying(root);
            view.currentUnitText = root.Pill("inventory", "", 110);
            view.currentUnitText.Object.Parent!.Add<HideOnPowerUp>();
            view.currentUnitText.Object.Parent!.PinAt(new(0, 1), new(110, 38), new(Edge, -20));
            view.soldAnimator = BuildSplash(root);
            view.BuildMode(root);
        });
    }

    /// <summary>Adds the parts of the screen that depend on the kind of auction.</summary>
    protected virtual void BuildMode(SceneObject parent)
    {
        PowerUpHolder.Build(parent, Gameplay.selectedAuction.gameplayType, bidderThumbs);
        PlayerKickedView.Build(parent, this);
    }

    /// <summary>Builds the auctioneer's portrait at the upper edge of the screen, with a hammer in the hand.</summary>
    protected virtual void BuildAuctioneer(SceneObject parent)
    {
        PlaceAuctioneer(parent, new(0.5f, 1), 150, new(-190, -4), balloonAnchor: new(1, 0.5f));
        var disc = auctioneer.Child("disc").PinAt(new(0.5f), new(118));
        disc.AddBackground(Theme.Disc with { Border = 4, BorderColour = Colour.White });
        auctioneer.Person(CharacterType.JARROD, size: 142).Object.PinAt(new(0.5f), new(142), new(0, 8));
        AuctionSuspenseEffects.Build(auctioneer);
    }

    /// <param name="balloonAnchor">The point of the auctioneer's picture where the speech balloon begins, as fractions of the picture's size.</param>
    protected void PlaceAuctioneer(SceneObject parent, Vector2 anchor, float size, Vector2 offset, Vector2 balloonAnchor, bool whispers = false)
    {
        var place = parent.Child("auctioneer place").PinAt(anchor, new(size), offset);
        auctioneer = place.Child("auctioneer").FillParent();
        auctioneer.Add<TextureLayer>();
        auctioneerDialog = UIAuctionDialogView.BuildAuctioneer(place, whispers);
        auctioneerDialog.Rect.PlaceAt(balloonAnchor, new(4), new(4, 0));
    }

    UIPage BuildPlaying(SceneObject parent)
    {
        var page = parent.Child("playing").FillParent();
        var thumbs = new List<UIBidderThumb>();
        var dialogs = new List<UIAuctionDialogView>();
        foreach (var (index, (anchor, offset, exitDirection, scale)) in Seats.Index())
        {
            var thumb = UIBidderThumb.Build(page, index, exitDirection, $"rival {index + 1}");
            var frame = thumb.Object.Parent!.PinAt(anchor, new(UIBidderThumb.Size), offset);
            frame.LocalScale = new(scale);
            var dialog = UIAuctionDialogView.BuildBidder(frame, exitDirection < 0 ? BalloonTailSide.Left : BalloonTailSide.Right);
            dialog.Rect.PlaceAt(new(exitDirection < 0 ? 1 : 0, 0.62f), new(4), new(exitDirection < 0 ? 6 : -6, 0));
            thumbs.Add(thumb);
            dialogs.Add(dialog);
        }
        bidderThumbs = [.. thumbs];
        BuildButtons(page);
        var playerDialog = UIAuctionDialogView.BuildBidder(page, BalloonTailSide.Down, isPlayer: true, name: "player");
        playerDialog.Rect.PlaceAt(new(0.5f, 0), new(4), new(0, BidHeight + 64));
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
        var normalStyle = Theme.GetButtonStyle(ButtonStyle.Buy).Box with { Radius = 30, Edge = 8 };
        var textStyle = Theme.GetButtonStyle(ButtonStyle.Buy).Text;
        Text label = null!;
        var bid = page.PressableBox(normalStyle, null, "bid", face =>
        {
            label = face.Text(new LocalizedText(Texts.Auction, "bid"), textStyle with { Size = 24 });
            label.Object.PinAt(new(0.5f, 1), new(BidButtonWidth - 40, 34), new(0, -10));
            nextBidText = face.Text("", textStyle with { Size = 38, Wraps = false });
            nextBidText.Object.PinAt(new(0.5f, 0), new(BidButtonWidth - 30, 48), new(0, 6));
        });
        bid.Object.PinAt(new(0.5f, 0), new(BidButtonWidth, BidHeight), new(0, 44));
        bidButton = bid.Object.Add<ButtonUI>(ui =>
        {
            ui.button = bid;
            ui.actionButton = OnBidButtonClicked;
        }).PressOnEnter(isDecision: true);
        bid.PressChanged = isHeld =>
        {
            if (isHeld)
                OnPointerDown();
            else
                OnPointerUp();
        };
        var hint = page.Child("hint").PinAt(new(0.5f, 0), new(290, 28), new(0, 10));
        hint.AddBackground(Theme.Pill);
        var hintText = hint.Text("", Theme.TextOnGlass with { Size = 14 });
        hintText.Object.FillParent(4);
        // the ring is above the bid button, so that the finger doesn't cover it
        var hold = page.Child("hold").PinAt(new(0.5f, 0), new(HoldSize), new(0, BidHeight + 56));
        hold.AddBackground(Theme.Pill with { Radius = HoldSize / 2 });
        hold.Icon("hammer", HoldSize / 2).Object.PinAt(new(0.5f), new(HoldSize / 2));
        var ring = hold.Icon("ring", HoldSize);
        ring.Object.FillParent(4);
        (ring.Style, ring.Tint) = (PictureStyle.Fit with { FillDirection = FillDirection.Circle }, Theme.Orange);
        hold.SetActive(false);
        var automaticStyle = normalStyle with { Fill = Theme.Orange, FillBelow = Theme.OrangeBelow, EdgeColour = Theme.OrangeEdge };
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
            component.leadingLook = normalStyle with
            {
                Fill = Theme.Teal,
                FillBelow = Theme.TealEdge,
                EdgeColour = Theme.TealEdge,
                Border = 5,
                BorderColour = Theme.GoldRim,
            };
            component.bidButtonSprites = new()
            {
                [BidButtonState.NORMAL_UNPRESSED] = normalStyle,
                [BidButtonState.NORMAL_PRESSED] = normalStyle,
                [BidButtonState.AUTO_PRESSED] = automaticStyle,
            };
            bid.StateChanged = state =>
            {
                usualStateChanged?.Invoke(state);
                component.ApplyLook(state);
            };
            component.SetState(false);
        });
        passButton = page.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Auction, "pass"), Pass, PassWidth, 64, "pass");
        passButton.Object.PinAt(new(0.5f, 0), new(PassWidth, 64), new(-(BidButtonWidth + PassWidth) / 2 - 18, 54));
        balanceSign = AuctionBalanceDisplay.Build(page, CurrencyType.SC, "sc", 176).PinAt(new(0.5f, 0), new(176, 44), new((BidButtonWidth + 176) / 2 + 26, 64));
    }

    /// <summary>Builds the banner that drops down when the player has won a storage unit.</summary>
    static Animator BuildSplash(SceneObject parent)
    {
        var splash = parent.Child("splash").PinAt(new(0.5f), new(620, 190), new(0, 40));
        splash.Add<TextureLayer>();
        var group = splash.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var light = splash.Icon("glow", 760);
        light.Object.PinAt(new(0.5f), new(760));
        light.Tint = Theme.GoldLight.WithAlpha(0.8f);
        var sign = splash.Child("sign").FillParent();
        sign.Add<BoxGraphic>(static shape => shape.Style =
            Theme.StopReached with { Radius = 46, Edge = 12, Border = 6, BorderColour = Colour.White, Shadow = 40, ShadowDrop = 14 });
        sign.Text(new LocalizedText(Texts.Auction, "sold_to_you"), Theme.TextOnColour(64, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 4 }).Object
            .FillParent(Theme.SpacingL);
        return parent.Add<Animator>()
            .AddState(new("hidden") { Entered = () => splash.SetActive(false) })
            .AddState(new(SPLASH_STATE_NAME, 1.5f)
            {
                Entered = () => splash.SetActive(true),
                ShowAt = progress =>
                {
                    var (fall, end) = (MathF.Min(1, progress * 6), Math.Clamp((progress - 0.85f) / 0.15f, 0, 1));
                    splash.LocalScale = new(2.2f - 1.2f * Ease.QuadIn.At(fall) + 0.08f * MathF.Sin(progress * 26) * MathF.Max(0, 0.6f - progress));
                    splash.LocalAngles = new(0, 0, 9 * (1 - fall) - 3);
                    light.Object.LocalAngles = new(0, 0, progress * 60);
                    group.Alpha = MathF.Min(fall * 2, 1 - end);
                },
            })
            .AddTransition("hidden", SPLASH_STATE_NAME, static self => self.HasTrigger(SPLASH_TRIGGER))
            .AddTransition(SPLASH_STATE_NAME, "hidden", static self => self.HasTrigger(RESET_TRIGGER));
    }
}
