namespace Vantor.UI;

partial class CellCollectionView
{
    public const float CellGap = 12;

    const float StarSize = 26;

    /// <summary>The size of the cell of a normal collection in the grid, including the gap to the neighbouring cells.</summary>
    public static readonly Vector2 NormalCellSize = new(386, 150);

    /// <summary>The size of a cell for a Big Five collection, including the gap to its neighbours.</summary>
    public static readonly Vector2 LargeCellSize = new(579, 330);

    static readonly BoxStyle[] pictureFrameStyles = [.. Enumerable.Range(0, 5)
        .Select(static rarity => HelperConvertAndFormat.GetRarityGradientColors((Rarity)rarity))
        .Select(static pair => new BoxStyle
        {
            FillColour = Colour.Lerp(pair.Second, Colour.White, 0.4f),
            GradientBottomColour = Colour.Lerp(pair.First, Colour.White, 0.25f),
            CornerRadius = 46,
            BorderWidth = 5,
            BorderColour = Theme.Gold,
        })];

    static readonly BoxStyle[] cardStyles = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => Theme.Card with { BorderWidth = 2, BorderColour = colour, EdgeColour = Colour.Lerp(colour, Colour.Black, 0.12f) })];

    /// <summary>The card of a collection whose reward can be collected. It is brighter than all other cards in the grid.</summary>
    static readonly BoxStyle rewardCard = Theme.Card with
    {
        FillColour = Colour.FromHex("FFF3B8"),
        GradientBottomColour = Colour.FromHex("FFC53D"),
        BorderWidth = 4,
        BorderColour = Colour.White,
        EdgeColour = Theme.OrangeEdge,
        GlossStrength = 0.3f,
    };

    /// <summary>Style for the card of a collection in which the player can place an item from the storage.</summary>
    static readonly BoxStyle placeableCard = Theme.Card with
    {
        FillColour = Colour.White,
        GradientBottomColour = Theme.GoldLight,
        BorderWidth = 4,
        BorderColour = Theme.GoldFrame,
        EdgeColour = Theme.OrangeEdge,
        ShadowWidth = 22,
        ShadowOffset = 0,
        ShadowColour = Theme.GoldFrame.WithAlpha(0.9f),
    };

    static readonly Colour[] statueColours = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static readonly PooledTemplate<ReusableCell<CollectionItemData, CollectionContext>>
        NormalCellTemplate = new("collection", static parent => BuildCell(parent, NormalCellSize - new Vector2(CellGap), 118)),
        LargeCellTemplate = new("great collection", static parent => BuildCell(parent, LargeCellSize - new Vector2(CellGap), 290));

    static CellCollectionView BuildCell(SceneObject parent, Vector2 size, float pictureSize)
    {
        var body = parent.AddChild("collection");
        body.Rect!.SizeDelta = size;
        body.Add<CachedUiLayer>();
        var card = body.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
        var frame = body.AddChild("window").PinAt(Anchor.Left, size: new(pictureSize), offset: new(8, 2));
        var background = frame.AddBackground(pictureFrameStyles[0]);
        var statue = frame.AddEmptyPicture(pictureSize - 6);
        statue.PinAt(Anchor.Centre, size: new(pictureSize - 6), offset: new(0, 2));
        var locked = frame.AddIcon("lock", 46);
        locked.PinAt(Anchor.BottomRight, size: new(42), offset: new(4, -4));
        var number = frame.AddChild("number").PinAt(Anchor.TopLeft, size: new(30), offset: new(-4, 4));
        number.AddBackground(Theme.Pill);
        var numberText = number.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        numberText.FillParent();
        var right = new Vector2(size.X - pictureSize - 32, 0);

        // half of the height that a large card has more than a normal one. It moves the texts from the upper and lower edge towards the middle
        var spareHeight = (size.Y - NormalCellSize.Y + CellGap) / 2;
        var name = body.AddEmptyText(Theme.Heading with { FontSize = spareHeight > 0 ? 24 : 19, MinFontSize = 13, LineHeightFactor = 1.05f });
        name.PinAt(Anchor.TopRight, size: new(right.X, 50), offset: new(-12, -8 - spareHeight * 0.85f));
        var unlocked = body.AddChild("progress").PinAt(Anchor.BottomRight, size: new(right.X, 70), offset: new(-12, 10 + spareHeight));
        var bar = unlocked.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, height: 24, width: right.X);
        bar.PinAt(Anchor.Top, size: new(right.X, 24), offset: new(0, -4));
        bar.text = bar.Object.AddEmptyText(Theme.CardName with { Wraps = false });
        bar.text.FillParent();
        var trail = unlocked.AddRow(spacing: Theme.SpacingXS, name: "metals");
        trail.PinAt(Anchor.BottomLeft, size: new(120, StarSize), offset: new(0, 4));
        var slots = Array.ConvertAll(statueColours, metal => AddStatueStar(trail, metal));
        var state = body.AddEmptyText(Theme.Label with { FontSize = 15 });
        state.PinAt(Anchor.BottomRight, size: new(right.X, 24), offset: new(-12, 42 + spareHeight));
        var badge = body.AddExclamationBadge();
        badge.Rect!.AnchoredPosition = new(-6, -6);
        CellCollectionView cell = null!;
        var button = body.Add<Button>(one =>
        {
            one.Clicked.Add(() => cell.OpenCollectionPopup());
            one.StateChanged = controlState => card.Tint = Theme.GetPictureButtonTint(controlState == ControlState.Disabled ? ControlState.Normal
                : controlState);
        }).AddClickSound();
        return cell = body.Add<CellCollectionView>(one =>
        {
            one.collectionName = name;
            one.collectionNumber = numberText;
            one.stateText = state;
            one.collectionImage = statue;
            one.collectionBar = bar;
            one.statueTrail = slots;
            one.collectionButton = button;
            one.lockedGroup = locked.Object;
            one.unlockedGroup = unlocked;
            one.notification = badge;
            one.backgroundGradient = background;
            one.card = card;
        });
    }

    static CollectionStatueTrailSlot AddStatueStar(SceneObject trail, Colour metal)
    {
        var slot = trail.AddChild("metal").SetSize(StarSize, StarSize);
        var locked = Disc("locked", Theme.TrackColour);
        var unlocked = Disc("unlocked", metal);
        unlocked.AddIcon("star_white", 15).PinAt(Anchor.Centre, size: new(15));
        return new() { parent = slot, locked = locked, unlocked = unlocked };

        SceneObject Disc(string name, Colour colour)
        {
            var disc = slot.AddChild(name).FillParent();
            disc.AddBackground(Theme.RoundSign with { FillColour = Colour.Lerp(colour, Colour.White, 0.2f), GradientBottomColour = colour });
            return disc;
        }
    }

    void ShowRarity(Rarity rarity, bool isOpen)
    {
        var style = Math.Clamp((int)rarity, 0, pictureFrameStyles.Length - 1);
        backgroundGradient.Style = isOpen ? pictureFrameStyles[style] : Theme.DisabledWindow;
        card.Style = collectionState == CollectionState.REWARD ? rewardCard
            : notification.IsActiveSelf ? placeableCard : isOpen ? cardStyles[style] : Theme.DisabledCard;
    }
}
