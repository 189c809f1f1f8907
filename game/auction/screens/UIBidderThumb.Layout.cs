namespace Vantor.UI;

partial class UIBidderThumb
{
    public const float PortraitSize = 128;

    const float WalletWidth = 200, WalletHeight = 36, RadiansBetweenBreaths = 1.7f;

    static readonly BoxStyle
        frameStyle = new()
        {
            FillColour = Theme.Blue,
            GradientBottomColour = Theme.BlueBottom,
            CornerRadius = 34,
            BorderWidth = 4,
            BorderColour = Colour.White,
            ShadowWidth = 14,
            ShadowOffset = 5,
            ShadowColour = new(0, 0, 0, 0.35f),
        },
        highlightStyle = new() { FillColour = Colour.Transparent, CornerRadius = 40, BorderWidth = 6, BorderColour = Theme.GoldFrame },
        emptyChairStyle = new() { FillColour = Colour.FromHex("22304CE0"), CornerRadius = 30 },
        // the face of a rival who no longer bids stays visible behind this colour
        darkenedFaceStyle = emptyChairStyle with { FillColour = Colour.FromHex("22304CA8") };

    static readonly Dictionary<BidderReactionTrigger, List<ExpressionType>> usualReactions = new()
    {
        [BidderReactionTrigger.BID_OVER_BID] = [ExpressionType.ANGRY, ExpressionType.SURPRISED, ExpressionType.THOUGHTFUL],
        [BidderReactionTrigger.GOING_TWICE] = [ExpressionType.HAPPY],
        [BidderReactionTrigger.DUTCH_0] = [ExpressionType.SLEEPY],
        [BidderReactionTrigger.DUTCH_1] = [ExpressionType.COLD],
        [BidderReactionTrigger.DUTCH_2] = [ExpressionType.HOT_1],
        [BidderReactionTrigger.DUTCH_3] = [ExpressionType.HOT_2],
        [BidderReactionTrigger.DUTCH_4] = [ExpressionType.HOT_3],
    };

    static readonly (ExpressionType Expression, string Sign, Colour Colour)[] reactionSigns =
    [
        (ExpressionType.ANGRY, "!", Theme.Red), (ExpressionType.SURPRISED, "!?", Theme.Orange),
        (ExpressionType.THOUGHTFUL, "…", Theme.Violet), (ExpressionType.HAPPY, "♥", Theme.GreenBottom),
        // these signs show how eager the rival is in a Dutch auction
        (ExpressionType.SLEEPY, "zZ", Theme.BlueBottom), (ExpressionType.COLD, "…", Theme.Blue), (ExpressionType.HOT_1, "!", Theme.Orange),
        (ExpressionType.HOT_2, "!!", Theme.OrangeBottom), (ExpressionType.HOT_3, "!!!", Theme.Red),
    ];

    /// <param name="exitDirection">The direction in which the bidder leaves the screen: -1 for left, 1 for right.</param>
    public static UIBidderThumb Build(SceneObject parent, int bidderIndex, float exitDirection, string name = "bidder")
    {
        var frame = parent.AddChild(name);
        frame.Rect!.SizeDelta = new(PortraitSize);

        // the portrait moves between these two positions
        var shownPosition = AddPositionMark(frame, "shown", x: 0);
        var hiddenPosition = AddPositionMark(frame, "gone", x: 0);

        var body = frame.AddChild("body").FillParent();
        body.Add<CachedUiLayer>();
        return body.Add<UIBidderThumb>(thumb =>
        {
            thumb.bidderIndex = bidderIndex;
            thumb.BuildFace(body);
            thumb.BuildOverlays(body);
            thumb.BuildWallet(body);
            thumb.BuildKickBar(body);
            thumb.reactionView = BuildReactionSigns(body, exitDirection);
            thumb.bidderAnimations = AddBidAnimation(body);
            thumb.moveTransition = body.Add<CustomMoveTransition>(move =>
            {
                move.typeTransition = CustomMoveTransition.TypeTransition.Local;
                move.movementTime = 0.3f;
                move.moveRefs = [hiddenPosition, shownPosition];
            });
            thumb.SetExitDirection(exitDirection);
        });
    }

    /// <param name="exitDirection">The direction in which the bidder leaves the screen: -1 for left, 1 for right.</param>
    public void SetExitDirection(float exitDirection)
    {
        var hiddenPosition = ((CustomMoveTransition)moveTransition!).moveRefs[0]!;
        hiddenPosition.Rect!.AnchoredPosition = new(exitDirection * PortraitSize * 2, 0);
    }

    /// <summary>Adds an invisible object that marks where the portrait can move.</summary>
    static SceneObject AddPositionMark(SceneObject frame, string name, float x)
    {
        var mark = frame.AddChild(name);
        mark.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(PortraitSize), offset: new(x, 0));
        return mark;
    }

    void BuildFace(SceneObject body)
    {
        backgroundGradient = body.AddBackground(frameStyle);
        var glow = AddPicture(body, "glow", PortraitSize, Vector2.Zero);
        glow.Picture = Icons.Get("glow");
        bidderBgGlow = glow;

        // the head moves about the middle of its lower edge
        var head = body.AddChild("head").PinAt(Anchor.Bottom, size: new(PortraitSize));
        head.Rect!.Pivot = Anchor.Bottom;
        head.Add<CachedUiLayer>();
        headMovement = head.Add<BidderHeadMovement>(movement => movement.BreathStart = bidderIndex * RadiansBetweenBreaths);

        // the picture of the head is there three times: as an outline, as a shadow, and in its own colours. The head sticks out of the frame
        const float faceSize = PortraitSize * 1.08f;
        bidderOutlineIcon = AddPicture(head, "outline", size: PortraitSize * 1.16f, offset: new(0, 10));
        bidderOutlineIcon.Enabled = false;
        bidderShadowIcon = AddPicture(head, "shadow", faceSize, offset: new(5, 9));
        bidderShadowIcon.Tint = Colour.Black.WithAlpha(0.25f);
        bidderIcon = AddPicture(head, "face", faceSize, offset: new(0, 9));
    }

    /// <summary>Builds what can cover the face. All of it is hidden at first.</summary>
    void BuildOverlays(SceneObject body)
    {
        // a frame and an icon for the highest bidder
        highestBidMark = AddOverlay(body, "leads", highlightStyle, margin: -5);
        highestBidMark.AddIcon("league", 40).PinAt(Anchor.Top, size: new(40), offset: new(0, 16));
        highestBidMark.SetActive(false);

        // a dark cover with the word "Out" for a bidder who has given up. If the bidder was kicked out, it also shows an empty chair
        kickedGroup = AddOverlay(body, "left", emptyChairStyle, margin: 0);
        kickedGroup.Add<CanvasGroup>();
        emptyChair = kickedGroup.AddIcon("empty_chair", 72).PinAt(Anchor.Centre, size: new(72), offset: new(0, 14)).Object;
        kickedGroup.AddText(new LocalizedText(TextTables.Auction, "bidder_left"), Theme.TextOnPicture with { FontSize = 18 })
            .PinAt(Anchor.Bottom, size: new(PortraitSize - 16, 26), offset: new(0, 8));
        kickedGroup.SetActive(false);

        // a red frame for the rival whom the player chooses to kick out
        kickSelectGroup = AddOverlay(body, "choose", highlightStyle with { BorderColour = Theme.Red }, margin: -5);
        kickSelectGroup.SetActive(false);
    }

    /// <summary>Builds the sign with the rival's money. It appears when the player uses the wallet power-up.</summary>
    void BuildWallet(SceneObject body)
    {
        walletGroup = body.AddChild("wallet").PinAt(Anchor.Bottom, size: new(WalletWidth, WalletHeight), offset: new(0, -24));
        var (_, amountText) = walletGroup.AddAmountPill(icon: "sc", WalletWidth);
        var amount = amountText.Object.Add<UpdatableValue>(value =>
        {
            value.valueText = amountText;

            // the power-up may only find out a range, such as 100–200
            value.textBetweenValues = "–";

            // the range counts up from this number
            value.SetValue(0);
        });
        walletUpdatableValues = [amount];
        walletGroup.SetActive(false);
    }

    void BuildKickBar(SceneObject body)
    {
        kickThinking = body.AddChild("thinks").PinAt(Anchor.Bottom, size: new(110, 16), offset: new(0, -14));
        kickThinkingBar = kickThinking.AddProgressBar(fraction: 1, Theme.Orange, Theme.Red, height: 16, isOnDarkBackground: true, width: 110);
        kickThinking.SetActive(false);
    }

    /// <summary>Adds an animation in which the portrait swells for a moment when the bidder makes a bid.</summary>
    static Animator AddBidAnimation(SceneObject body)
    {
        return body.Add<Animator>()
            .AddState(new("rest") { OnEntered = () => body.LocalScale = Vector3.One })
            .AddState(new("bid", Seconds: 0.42f) { ShowAtProgress = Swell, NextStateName = "rest" })
            .AddTransition(from: null, to: "bid", static self => self.HasTrigger("bid"));

        // the portrait grows quickly by almost a quarter, and shrinks more slowly
        void Swell(float progress)
        {
            var growth = 0.24f * MathF.Sin(progress * MathF.PI) * (1 - progress * 0.4f);
            body.LocalScale = new(1 + growth);
        }
    }

    /// <summary>Moves the sign with the rival's money beside the portrait, because another portrait is close below it.</summary>
    public void MoveWalletBesidePortrait() => walletGroup.PinAt(Anchor.BottomLeft, size: new(WalletWidth, WalletHeight), offset: new(-WalletWidth, 8));

    static Image AddPicture(SceneObject body, string name, float size, Vector2 offset)
    {
        var image = body.AddEmptyPicture(size);
        image.Object.Name = name;
        image.PinAt(Anchor.Centre, size: new(size), offset: offset);
        return image;
    }

    static SceneObject AddOverlay(SceneObject body, string name, BoxStyle style, float margin)
    {
        var mark = body.AddChild(name).FillParent(margin);
        mark.AddBackground(style);
        return mark;
    }

    /// <summary>Builds the signs for the bidder's reactions, on the upper corner that is nearer to the middle of the screen.</summary>
    static ReactionsView BuildReactionSigns(SceneObject body, float exitDirection)
    {
        // a bidder on the left side of the screen also leaves to the left
        var isOnLeftSide = exitDirection < 0;
        var corner = isOnLeftSide ? Anchor.TopRight : Anchor.TopLeft;
        var parent = body.AddChild("reactions").PinAt(corner, size: new(54), offset: new(isOnLeftSide ? -6 : 6, 6));

        // there is one sign for each expression. They lie in the same place, and one is visible at a time
        return parent.Add<ReactionsView>(view =>
        {
            foreach (var (expression, sign, colour) in reactionSigns)
            {
                var reaction = parent.AddChild($"{expression}").FillParent();
                reaction.Add<BoxGraphic>(shape => shape.Style = Theme.Badge with { FillColour = colour, BorderWidth = 3 });
                reaction.AddText(sign, Theme.TextOnPicture with { FontSize = 28 }).FillParent(4);
                view.reactionsDictionary[expression] = reaction;
            }
        });
    }
}
