namespace Vantor.UI;

partial class CellCollectionView
{
    public const float CellGap = 12;

    const float StarSize = 26;

    /// <summary>The size of the cell of a normal collection in the grid, including the gap to the neighbouring cells.</summary>
    public static readonly Vector2 NormalCellSize = new(386, 150);

    /// <summary>The size of a cell for a Big Five collection, including the gap to its neighbours.</summary>
    public static readonly Vector2 LargeCellSize = new(579, 330);

    static readonly CardLayout normalCardLayout = new(
        Size: NormalCellSize - new Vector2(CellGap), PictureSize: 118, TextWidth: 224, NameFontSize: 19,
        NameDistanceFromTop: 8, StateDistanceFromBottom: 42, ProgressDistanceFromBottom: 10);

    static readonly CardLayout largeCardLayout = new(
        Size: LargeCellSize - new Vector2(CellGap), PictureSize: 290, TextWidth: 245, NameFontSize: 24,
        NameDistanceFromTop: 84.5f, StateDistanceFromBottom: 132, ProgressDistanceFromBottom: 100);

    /// <summary>The frames around the picture of the statue, for each rarity.</summary>
    static readonly BoxStyle[] pictureFrameStyles = [.. Enumerable.Range(0, 5).Select(static rarity => CreatePictureFrameStyle((Rarity)rarity))];

    /// <summary>The normal cards, for each rarity.</summary>
    static readonly BoxStyle[] cardStyles = [.. Enumerable.Range(0, 5).Select(static rarity => CreateCardStyle((Rarity)rarity))];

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

    /// <summary>The colours of bronze, silver and gold.</summary>
    static readonly Colour[] statueColours = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static readonly PooledTemplate<ReusableCell<CollectionItemData, CollectionContext>>
        NormalCellTemplate = new("collection", static parent => BuildCell(parent, normalCardLayout)),
        LargeCellTemplate = new("great collection", static parent => BuildCell(parent, largeCardLayout));

    static BoxStyle CreatePictureFrameStyle(Rarity rarity)
    {
        var (bottomColour, topColour) = HelperConvertAndFormat.GetRarityGradientColors(rarity);
        return new()
        {
            FillColour = Colour.Lerp(topColour, Colour.White, 0.4f),
            GradientBottomColour = Colour.Lerp(bottomColour, Colour.White, 0.25f),
            CornerRadius = 46,
            BorderWidth = 5,
            BorderColour = Theme.Gold,
        };
    }

    static BoxStyle CreateCardStyle(Rarity rarity)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        return Theme.Card with { BorderWidth = 2, BorderColour = colour, EdgeColour = Colour.Lerp(colour, Colour.Black, 0.12f) };
    }

    static CellCollectionView BuildCell(SceneObject parent, CardLayout layout)
    {
        var body = parent.AddChild("collection");
        body.Rect!.SizeDelta = layout.Size;
        body.Add<CachedUiLayer>();

        var cell = new CellCollectionView { card = body.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]) };

        cell.BuildPicture(body, layout.PictureSize);
        cell.BuildTexts(body, layout);

        cell.notification = body.AddExclamationBadge();
        cell.notification.Rect!.AnchoredPosition = new(-6, -6);
        cell.collectionButton = body.Add<Button>(button =>
        {
            button.Clicked.Add(cell.OpenCollectionPopup);
            button.StateChanged = cell.ShowButtonState;
        }).AddClickSound();
        body.AddExisting(cell);
        return cell;
    }

    /// <summary>Builds the picture of the statue on the left side, with the collection's number and a lock.</summary>
    void BuildPicture(SceneObject body, float pictureSize)
    {
        var frame = body.AddChild("window").PinAt(Anchor.Left, size: new(pictureSize), offset: new(8, 2));
        PictureFrame = frame.AddBackground(pictureFrameStyles[0]);

        // a little smaller than the frame
        var statueSize = pictureSize - 6;
        collectionImage = frame.AddEmptyPicture(statueSize);
        collectionImage.PinAt(Anchor.Centre, size: new(statueSize), offset: new(0, 2));

        lockedGroup = frame.AddIcon("lock", 42).Object.PinAt(Anchor.BottomRight, size: new(42), offset: new(4, -4));

        var number = frame.AddChild("number").PinAt(Anchor.TopLeft, size: new(30), offset: new(-4, 4));
        number.AddBackground(Theme.Pill);
        collectionNumber = number.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        collectionNumber.FillParent();
    }

    /// <summary>Builds the collection's name, its progress, and a text about its state on the right side.</summary>
    void BuildTexts(SceneObject body, CardLayout layout)
    {
        const float distanceFromRight = 12;
        var textWidth = layout.TextWidth;

        collectionName = body.AddEmptyText(Theme.Heading with { FontSize = layout.NameFontSize, MinFontSize = 13, LineHeightFactor = 1.05f });
        collectionName.PinAt(Anchor.TopRight, size: new(textWidth, 50), offset: new(-distanceFromRight, -layout.NameDistanceFromTop));

        unlockedGroup = body.AddChild("progress");
        unlockedGroup.PinAt(Anchor.BottomRight, size: new(textWidth, 70), offset: new(-distanceFromRight, layout.ProgressDistanceFromBottom));
        BuildProgress(unlockedGroup, textWidth);

        // the text about the state is shown instead of the progress bar
        stateText = body.AddEmptyText(Theme.Label with { FontSize = 15 });
        stateText.PinAt(Anchor.BottomRight, size: new(textWidth, 24), offset: new(-distanceFromRight, layout.StateDistanceFromBottom));
    }

    /// <summary>Builds the bar with the number of placed items, and below it the levels of the statue.</summary>
    void BuildProgress(SceneObject area, float width)
    {
        const float barHeight = 24;
        collectionBar = area.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, barHeight, width);
        collectionBar.PinAt(Anchor.Top, size: new(width, barHeight), offset: new(0, -4));
        collectionBar.text = collectionBar.Object.AddEmptyText(Theme.CardName with { Wraps = false });
        collectionBar.text.FillParent();

        // one star for each level of the statue, in the colours of bronze, silver and gold
        var starRow = area.AddRow(spacing: Theme.SpacingXS, name: "metals");
        starRow.PinAt(Anchor.BottomLeft, size: new(120, StarSize), offset: new(0, 4));
        statueTrail = Array.ConvertAll(statueColours, levelColour => AddStatueStar(starRow, levelColour));
    }

    /// <summary>Builds the sign of one statue level: a star on a coloured disc, or an empty grey disc until the level is reached.</summary>
    static CollectionStatueTrailSlot AddStatueStar(SceneObject starRow, Colour levelColour)
    {
        var slot = starRow.AddChild("metal").SetSize(StarSize, StarSize);
        var locked = AddDisc(slot, "locked", Theme.TrackColour);
        var unlocked = AddDisc(slot, "unlocked", levelColour);
        unlocked.AddIcon("star_white", 15).PinAt(Anchor.Centre, size: new(15));
        return new() { parent = slot, locked = locked, unlocked = unlocked };
    }

    static SceneObject AddDisc(SceneObject slot, string name, Colour colour)
    {
        var disc = slot.AddChild(name).FillParent();
        disc.AddBackground(Theme.RoundSign with { FillColour = Colour.Lerp(colour, Colour.White, 0.2f), GradientBottomColour = colour });
        return disc;
    }

    /// <summary>Changes the brightness of the card while it is touched. A disabled card isn't darkened, because it has a style of its own.</summary>
    void ShowButtonState(ControlState state)
    {
        var shownState = state == ControlState.Disabled ? ControlState.Normal : state;
        card.Tint = Theme.GetPictureButtonTint(shownState);
    }

    /// <summary>Colours the card and the frame of the picture. A reward or an item to place is more important than the colour of the rarity.</summary>
    void UpdateColours(Rarity rarity, bool canPlaceItem)
    {
        var styleIndex = Math.Clamp((int)rarity, 0, pictureFrameStyles.Length - 1);
        PictureFrame.Style = IsOpen ? pictureFrameStyles[styleIndex] : Theme.DisabledWindow;

        if (collectionState == CollectionState.REWARD)
            card.Style = rewardCard;
        else if (canPlaceItem)
            card.Style = placeableCard;
        else if (IsOpen)
            card.Style = cardStyles[styleIndex];
        else
            card.Style = Theme.DisabledCard;
    }

    /// <summary>The sizes and distances that differ between the cards of normal collections and those of the Big Five.</summary>
    /// <param name="TextWidth">The width of all texts, which are to the right of the picture.</param>
    /// <param name="NameDistanceFromTop">The distance from the upper edge of the card to the collection's name.</param>
    sealed record CardLayout(Vector2 Size, float PictureSize, float TextWidth, float NameFontSize,
        float NameDistanceFromTop, float StateDistanceFromBottom, float ProgressDistanceFromBottom);
}
