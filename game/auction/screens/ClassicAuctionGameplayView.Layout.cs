namespace Vantor.UI;

partial class ClassicAuctionGameplayView
{
    const int Rivals = 4;
    const float Edge = 28, BidHeight = 100, PassWidth = 150, HoldSize = 76;

    /// <summary>The width of the bid button, which is in the middle of the lower edge.</summary>
    public const float BidButtonWidth = 330;

    /// <param name="ExitDirection">The direction in which the rival leaves: -1 for left, 1 for right.</param>
    protected readonly record struct BidderSeat(Vector2 Anchor, Vector2 Offset, float ExitDirection, float Scale = 1);

    /// <summary>The places of two rivals on each side, with the items between them.</summary>
    static readonly BidderSeat[] seatsAround =
    [
        new(new(0, 0.5f), new(Edge, 62), -1), new(new(1, 0.5f), new(-Edge, 62), 1),
        new(new(0, 0.5f), new(Edge, -118), -1), new(new(1, 0.5f), new(-Edge, -118), 1),
    ];

    /// <summary>The places of all rivals in a column on the right, above the power-ups, so that the player can compare their faces.</summary>
    protected static readonly BidderSeat[] seatsInColumn =
        [.. Enumerable.Range(0, Rivals).Select(static place => new BidderSeat(new(1, 1), new(-Theme.SpacingXL, -Theme.SpacingS - place * 121), 1, 0.9f))];

    /// <summary>The width that this column covers at the right edge of the screen, in layout units.</summary>
    public const float RivalColumnWidth = 150;

    protected SceneObject balanceSign { get; private set; } = null!;

    protected virtual BidderSeat[] Seats => seatsAround;

    public static T Build<T>(SceneObject canvas) where T : ClassicAuctionGameplayView, new()
    {
        var home = canvas.Child("classic auction").FillParent();
        return home.Add<T>(view =>
        {
            view.vignette = home.Vignette(230);
            view.BuildAuctioneer(home);
            view.playingUIPage = view.BuildPlaying(home);
            view.currentUnitText = home.Pill("inventory", "", 110);
            view.currentUnitText.Object.Parent!.Add<HideOnPowerUp>();
            view.currentUnitText.Object.Parent!.PinAt(new(0, 1), new(110, 38), new(Edge, -20));
            view.soldAnimator = BuildSplash(home);
            view.BuildMode(home);
        });
    }

    /// <summary>Adds the parts that only some kinds of auctions have.</summary>
    protected virtual void BuildMode(SceneObject home)
    {
        PowerUpHolder.Build(home, Gameplay.selectedAuction.gameplayType, bidderThumbs);
        PlayerKickedView.Build(home, this);
    }

    /// <summary>Builds the auctioneer's portrait at the upper edge, with the hammer in his hand.</summary>
    protected virtual void BuildAuctioneer(SceneObject home)
    {
        PlaceAuctioneer(home, new(0.5f, 1), 150, new(-190, -4), mouth: new(1, 0.5f));
        var disc = auctioneer.Child("disc").PinAt(new(0.5f), new(118));
        disc.AddBackground(Theme.Disc with { Border = 4, BorderColour = Colour.White });
        auctioneer.Person(CharacterType.JARROD, size: 142).Object.PinAt(new(0.5f), new(142), new(0, 8));
        AuctionSuspenseEffects.Build(auctioneer);
    }

    /// <param name="mouth">The point of the auctioneer's picture at which his balloon begins, in shares of the picture's size.</param>
    protected void PlaceAuctioneer(SceneObject home, Vector2 spot, float size, Vector2 offset, Vector2 mouth, bool whispers = false)
    {
        var place = home.Child("auctioneer place").PinAt(spot, new(size), offset);
        auctioneer = place.Child("auctioneer").FillParent();
        auctioneer.Add<TextureLayer>();
        auctioneerDialog = UIAuctionDialogView.BuildAuctioneer(place, whispers);
        auctioneerDialog.Rect.PlaceAt(mouth, new(4), new(4, 0));
    }

    UIPage BuildPlaying(SceneObject home)
    {
        var page = home.Child("playing").FillParent();
        var thumbs = new List<UIBidderThumb>();
        var dialogs = new List<UIAuctionDialogView>();
        foreach (var (index, (spot, offset, away, scale)) in Seats.Index())
        {
            var thumb = UIBidderThumb.Build(page, index, away, $"rival {index + 1}");
            var seat = thumb.Object.Parent!.PinAt(spot, new(UIBidderThumb.Size), offset);
            seat.LocalScale = new(scale);
            var dialog = UIAuctionDialogView.BuildBidder(seat, away < 0 ? BalloonTailSide.Left : BalloonTailSide.Right);
            dialog.Rect.PlaceAt(new(away < 0 ? 1 : 0, 0.62f), new(4), new(away < 0 ? 6 : -6, 0));
            thumbs.Add(thumb);
            dialogs.Add(dialog);
        }
        bidderThumbs = [.. thumbs];
        BuildButtons(page);
        var own = UIAuctionDialogView.BuildBidder(page, BalloonTailSide.Down, isPlayer: true, name: "player");
        own.Rect.PlaceAt(new(0.5f, 0), new(4), new(0, BidHeight + 64));
        biddersDialog = [.. dialogs, own];
        var shown = page.Add<CanvasGroupTransition>(static fade =>
        {
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.2f;
        });
        shown.SetState(false);
        return page.Add<UIPage>(one => one.transitions = [shown]);
    }

    void BuildButtons(SceneObject page)
    {
        var normal = Theme.GetButtonStyle(ButtonStyle.Buy).Box with { Radius = 30, Edge = 8 };
        var letters = Theme.GetButtonStyle(ButtonStyle.Buy).Text;
        Text label = null!;
        var bid = page.PressableBox(normal, null, "bid", face =>
        {
            label = face.Text(new LocalizedText(Texts.Auction, "bid"), letters with { Size = 24 });
            label.Object.PinAt(new(0.5f, 1), new(BidButtonWidth - 40, 34), new(0, -10));
            nextBidText = face.Text("", letters with { Size = 38, Wraps = false });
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
        // above the button, so that the finger doesn't cover it
        var hold = page.Child("hold").PinAt(new(0.5f, 0), new(HoldSize), new(0, BidHeight + 56));
        hold.AddBackground(Theme.Pill with { Radius = HoldSize / 2 });
        hold.Icon("hammer", HoldSize / 2).Object.PinAt(new(0.5f), new(HoldSize / 2));
        var ring = hold.Icon("ring", HoldSize);
        ring.Object.FillParent(4);
        (ring.Style, ring.Tint) = (PictureStyle.Fit with { FillDirection = FillDirection.Circle }, Theme.Orange);
        hold.SetActive(false);
        var automatic = normal with { Fill = Theme.Orange, FillBelow = Theme.OrangeBelow, EdgeColour = Theme.OrangeEdge };
        var usual = bid.StateChanged;
        bidButtonComponent = bid.Object.Add<BidButton>(one =>
        {
            one.image = bid.Object.Get<BoxGraphic>()!;
            one.button = bid;
            one.holderGroup = hint;
            one.holderText = hintText;
            one.holdRing = ring;
            one.labelText = label;
            one.forceBidEffect = bid.Object.Add<ObjectEffectMonoBehaviour>(lead => lead.targetObjectsSettings.targetSettingsData =
            [
                new()
                {
                    target = new LocalTarget { target = bid.Object },
                    hasTrigger = true,
                    triggersSettings = [new UITriggerSettings()],
                    effectSettings = [new HandEffectSettings()],
                },
            ]);
            one.leadingLook = normal with
            {
                Fill = Theme.Teal,
                FillBelow = Theme.TealEdge,
                EdgeColour = Theme.TealEdge,
                Border = 5,
                BorderColour = Theme.GoldRim,
            };
            one.bidButtonSprites = new()
            {
                [BidButtonState.NORMAL_UNPRESSED] = normal,
                [BidButtonState.NORMAL_PRESSED] = normal,
                [BidButtonState.AUTO_PRESSED] = automatic,
            };
            bid.StateChanged = state =>
            {
                usual?.Invoke(state);
                one.ApplyLook(state);
            };
            one.SetState(false);
        });
        passButton = page.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Auction, "pass"), Pass, PassWidth, 64, "pass");
        passButton.Object.PinAt(new(0.5f, 0), new(PassWidth, 64), new(-(BidButtonWidth + PassWidth) / 2 - 18, 54));
        balanceSign = AuctionBalanceDisplay.Build(page, CurrencyType.SC, "sc", 176).PinAt(new(0.5f, 0), new(176, 44), new((BidButtonWidth + 176) / 2 + 26, 64));
    }

    /// <summary>Builds the banner that drops down when the player has won a unit.</summary>
    static Animator BuildSplash(SceneObject home)
    {
        var splash = home.Child("splash").PinAt(new(0.5f), new(620, 190), new(0, 40));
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
        return home.Add<Animator>()
            .AddState(new("hidden") { Entered = () => splash.SetActive(false) })
            .AddState(new(SPLASH_STATE_NAME, 1.5f)
            {
                Entered = () => splash.SetActive(true),
                ShowAt = share =>
                {
                    var (fall, end) = (MathF.Min(1, share * 6), Math.Clamp((share - 0.85f) / 0.15f, 0, 1));
                    splash.LocalScale = new(2.2f - 1.2f * Ease.QuadIn.At(fall) + 0.08f * MathF.Sin(share * 26) * MathF.Max(0, 0.6f - share));
                    splash.LocalAngles = new(0, 0, 9 * (1 - fall) - 3);
                    light.Object.LocalAngles = new(0, 0, share * 60);
                    group.Alpha = MathF.Min(fall * 2, 1 - end);
                },
            })
            .AddTransition("hidden", SPLASH_STATE_NAME, static one => one.HasTrigger(SPLASH_TRIGGER))
            .AddTransition(SPLASH_STATE_NAME, "hidden", static one => one.HasTrigger(RESET_TRIGGER));
    }
}
