namespace Vantor.UI;

partial class UIBidderThumb
{
    public const float Size = 128;

    const float WalletWidth = 200, WalletHeight = 36;

    static readonly BoxStyle
        ground = new()
        {
            Fill = Theme.Blue,
            FillBelow = Theme.BlueBelow,
            Radius = 34,
            Border = 4,
            BorderColour = Colour.White,
            Shadow = 14,
            ShadowDrop = 5,
            ShadowColour = new(0, 0, 0, 0.35f),
        },
        crown = new() { Fill = Colour.Clear, Radius = 40, Border = 6, BorderColour = Theme.GoldRim },
        chair = new() { Fill = Colour.FromHex("22304CE0"), Radius = 30 };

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

    static readonly (ExpressionType Expression, string Sign, Colour Colour)[] signs =
    [
        (ExpressionType.ANGRY, "!", Theme.Red), (ExpressionType.SURPRISED, "!?", Theme.Orange),
        (ExpressionType.THOUGHTFUL, "…", Theme.Violet), (ExpressionType.HAPPY, "♥", Theme.GreenBelow),
        // these signs show how eager the rival is in a Dutch auction
        (ExpressionType.SLEEPY, "zZ", Theme.BlueBelow), (ExpressionType.COLD, "…", Theme.Blue), (ExpressionType.HOT_1, "!", Theme.Orange),
        (ExpressionType.HOT_2, "!!", Theme.OrangeBelow), (ExpressionType.HOT_3, "!!!", Theme.Red),
    ];

    /// <param name="exitDirection">The direction in which the bidder leaves the screen: -1 for left, 1 for right.</param>
    public static UIBidderThumb Build(SceneObject parent, int bidderIndex, float exitDirection, string name = "bidder")
    {
        var frame = parent.Child(name);
        frame.Rect!.SizeDelta = new(Size);
        var (shownPosition, hiddenPosition) = (Mark("shown", 0), Mark("gone", exitDirection * Size * 2));
        var body = frame.Child("body").FillParent();
        body.Add<TextureLayer>();
        return body.Add<UIBidderThumb>(thumb =>
        {
            thumb.bidderIndex = bidderIndex;
            thumb.backgroundGradient = body.AddBackground(ground);
            thumb.bidderBgGlow = Face(body, "glow", Size, Vector2.Zero);
            ((Image)thumb.bidderBgGlow).Picture = Icons.Get("glow");
            // the pictures of the head are larger than the frame, so that the head sticks out
            thumb.bidderOutlineIcon = Face(body, "outline", Size * 1.16f, new(0, 10));
            thumb.bidderOutlineIcon.Enabled = false;
            thumb.bidderShadowIcon = Face(body, "shadow", Size * 1.08f, new(5, 9));
            thumb.bidderShadowIcon.Tint = Colour.Black.WithAlpha(0.25f);
            thumb.bidderIcon = Face(body, "face", Size * 1.08f, new(0, 9));
            thumb.leaderMark = Shown(body, "leads", crown, -5);
            thumb.leaderMark.Icon("league", 40).Object.PinAt(new(0.5f, 1), new(40), new(0, 16));
            thumb.leaderMark.SetActive(false);
            thumb.kickedGroup = Shown(body, "left", chair, 0);
            thumb.kickedGroup.Icon("empty_chair", 72).Object.PinAt(new(0.5f), new(72), new(0, 14));
            thumb.kickedGroup.Text(new LocalizedText(Texts.Auction, "bidder_left"), Theme.TextOnPicture with { Size = 18 }).Object
                .PinAt(new(0.5f, 0), new(Size - 16, 26), new(0, 8));
            thumb.kickedGroup.SetActive(false);
            thumb.kickSelectGroup = Shown(body, "choose", crown with { BorderColour = Theme.Red }, -5);
            thumb.kickSelectGroup.SetActive(false);
            thumb.walletGroup = body.Child("wallet").PinAt(new(0.5f, 0), new(WalletWidth, WalletHeight), new(0, -24));
            var wallet = thumb.walletGroup.Pill("sc", "", WalletWidth);
            thumb.walletUpdatableValues = [wallet.Object.Add<UpdatableValue>(value =>
            {
                value.valueText = wallet;
                value.textBetweenValues = "–";
            })];
            thumb.walletGroup.SetActive(false);
            thumb.kickThinking = body.Child("thinks").PinAt(new(0.5f, 0), new(110, 16), new(0, -14));
            thumb.kickThinkingBar = thumb.kickThinking.Bar(1, Theme.Orange, Theme.Red, 16, isOnDarkBackground: true, width: 110);
            thumb.kickThinking.SetActive(false);
            thumb.reactionView = BuildReactions(body, exitDirection);
            thumb.bidderReactions = usualReactions;
            thumb.bidderAnimations = body.Add<Animator>()
                .AddState(new("rest") { Entered = () => body.LocalScale = Vector3.One })
                .AddState(new("bid", 0.42f)
                {
                    ShowAt = progress => body.LocalScale = new(1 + 0.24f * MathF.Sin(progress * MathF.PI) * (1 - progress * 0.4f)),
                    Next = "rest",
                })
                .AddTransition(null, "bid", static self => self.HasTrigger("bid"));
            thumb.moveTransition = body.Add<CustomMoveTransition>(move =>
            {
                move.typeTransition = CustomMoveTransition.TypeTransition.Local;
                move.movementTime = 0.3f;
                move.moveRefs = [hiddenPosition, shownPosition];
            });
        });

        SceneObject Mark(string mark, float x)
        {
            var markObject = frame.Child(mark);
            markObject.Rect!.PlaceAt(new(0.5f), new(Size), new(x, 0));
            return markObject;
        }
    }

    /// <summary>Moves the sign with the rival's money beside the portrait, because another portrait is close below it.</summary>
    public void MoveWalletBesidePortrait() => walletGroup.PinAt(Vector2.Zero, new(WalletWidth, WalletHeight), new(-WalletWidth, 8));

    static Image Face(SceneObject body, string name, float size, Vector2 offset)
    {
        var image = body.Picture(null, size);
        image.Object.Name = name;
        image.Object.PinAt(new(0.5f), new(size), offset);
        return image;
    }

    static SceneObject Shown(SceneObject body, string name, BoxStyle style, float margin)
    {
        var mark = body.Child(name).FillParent(margin);
        mark.AddBackground(style);
        return mark;
    }

    static ReactionsView BuildReactions(SceneObject body, float exitDirection)
    {
        var parent = body.Child("reactions").PinAt(new(exitDirection < 0 ? 1 : 0, 1), new(54), new(exitDirection < 0 ? -6 : 6, 6));
        return parent.Add<ReactionsView>(view =>
        {
            foreach (var (expression, sign, colour) in signs)
            {
                var reaction = parent.Child($"{expression}").FillParent();
                reaction.Add<BoxGraphic>(shape => shape.Style = Theme.Badge with { Fill = colour, Border = 3 });
                reaction.Text(sign, Theme.TextOnPicture with { Size = 28 }).Object.FillParent(4);
                view.reactionsDictionary[expression] = reaction;
            }
        });
    }
}
