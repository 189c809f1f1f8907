namespace Vantor.UI.Kit;

/// <summary>Creates item cards: small ones for lists and slots, and large ones with all details.</summary>
public static class ItemCardFactory
{
    public static readonly Vector2 SmallCardSize = new(118, 154), LargeCardSize = new(336, 566);

    /// <summary>The width and height of a card without text.</summary>
    public const float CardWithoutTextSideLength = 118;

    /// <summary>The distance from the top edge of a large card to its picture.</summary>
    public const float LargeCardPictureDistanceFromTop = 74;

    /// <summary>The height of the picture on a large card.</summary>
    public const float LargeCardPictureHeight = 236;

    const float StatusIconSize = 28, DetailIconSize = 28;

    /// <summary>The distance from the edge of a small card to its picture.</summary>
    const float CardMargin = 7;

    /// <summary>The distance from the top edge of a picture's frame to the item's 3D model.</summary>
    const float ModelDistanceFromTop = 6;

    /// <summary>The width of a large card without its margins.</summary>
    static float LargeCardContentWidth => LargeCardSize.X - 28;

    static readonly TextStyle detailStyle = Theme.Label with { FontSize = 16, Wraps = false };

    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    static readonly Colour[] rarityColours = [.. rarities.Select(HelperConvertAndFormat.GetRarityColor)];

    /// <summary>Lighter rarity colours, for text on a dark background.</summary>
    static readonly Colour[] brightRarityColours = [.. rarityColours.Select(static colour => Colour.Lerp(colour, Colour.White, 0.4f))];

    static readonly BoxStyle[]
        cardStyles = [.. rarityColours.Select(static colour => Theme.Card with
        {
            FillColour = Colour.White, GradientBottomColour = Colour.Lerp(Colour.White, colour, 0.14f), BorderWidth = 2,
            BorderColour = colour, EdgeColour = Colour.Lerp(colour, Colour.Black, 0.12f),
        })],
        pictureFrameStyles = CreateStylesByRarity(static (first, second) => new BoxStyle
        {
            FillColour = Colour.Lerp(second, Colour.White, 0.45f),
            GradientBottomColour = Colour.Lerp(first, Colour.White, 0.3f),
            CornerRadius = 11,
            GlossStrength = 0.34f,
        }),
        largePictureFrameStyles = [.. pictureFrameStyles.Select(static style => style with { GlossStrength = 0 })],
        rarityLabelStyles =
            [.. rarityColours.Select(static colour => Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1), BorderWidth = 2, BorderColour = colour })];

    static BoxStyle[] CreateStylesByRarity(Func<Colour, Colour, BoxStyle> createStyle) =>
        [.. rarities.Select(HelperConvertAndFormat.GetRarityGradientColors).Select(pair => createStyle(pair.First, pair.Second))];

    /// <summary>Creates a small card with an item's picture, name and price. Such cards are shown in lists, grids and slots.</summary>
    public static UIItemCard AddItemCard(this SceneObject parent, string name = "card") => parent.AddItemCard<UIItemCard>(name);

    /// <summary>Creates a small card with a component of a derived class.</summary>
    public static T AddItemCard<T>(this SceneObject parent, string name = "card") where T : UIItemCard, new()
    {
        var card = parent.AddChild(name).SetSize(SmallCardSize.X, SmallCardSize.Y);
        var background = AddCardBackground(card, SmallCardSize);
        var contentWidth = SmallCardSize.X - 2 * CardMargin;
        var pictureFrame = AddPictureFrame(card, new(contentWidth, 88), distanceFromTop: CardMargin);
        var picture = AddCentredPicture(pictureFrame, size: 84);

        // the item's name stands below the picture, and the price below the name
        var itemName = card.AddEmptyText(Theme.CardName with { FontSize = 13, MinFontSize = 9, LineHeightFactor = 1.08f });
        itemName.PinAt(Anchor.Bottom, size: new(contentWidth - 5, 30), offset: new(0, 27));
        var price = card.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 10, Wraps = false });
        price.PinAt(Anchor.Bottom, size: new(contentWidth, 18), offset: new(0, 8));

        return card.Add<T>(itemCard =>
        {
            itemCard.itemIcon = picture;
            itemCard.txtName = itemName;
            itemCard.txtPrice = price;
            itemCard.SetRarityStyles(background, pictureFrame, pictureFrameStyles, rarityColours);
            itemCard.AddStatusIcons(pictureFrame.Object);
            itemCard.greyCardStyle = Theme.DisabledCard;
            itemCard.greyPictureBackground = Theme.DisabledWindow;

            // these labels say why a list rejects the item; most cards never need them
            itemCard.buildFilterComponents = () => BuildFilterLabels(pictureFrame.Object);
        });
    }

    /// <summary>Creates a small card without text, for places where text would be too small to read.</summary>
    public static UIItemCard AddItemCardWithoutText(this SceneObject parent)
    {
        var card = parent.AddChild("card");
        var background = AddCardBackground(card, new(CardWithoutTextSideLength));

        // the margin is larger at the bottom, where the card has a thick edge
        const float bottomMargin = 12;
        var frameSize = new Vector2(CardWithoutTextSideLength - 2 * CardMargin, CardWithoutTextSideLength - CardMargin - bottomMargin);
        var pictureFrame = AddPictureFrame(card, frameSize, distanceFromTop: CardMargin);
        var picture = AddCentredPicture(pictureFrame, size: 94);

        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = picture;
            itemCard.SetRarityStyles(background, pictureFrame, pictureFrameStyles, rarityColours);
            itemCard.AddStatusIcons(pictureFrame.Object);
        });
    }

    static BoxGraphic AddCardBackground(SceneObject card, Vector2 size)
    {
        card.Rect!.SizeDelta = size;
        card.Add<CachedUiLayer>();
        return card.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
    }

    /// <summary>Adds the coloured background of the item's picture.</summary>
    static BoxGraphic AddPictureFrame(SceneObject card, Vector2 size, float distanceFromTop)
    {
        var frame = card.AddChild("window").PinAt(Anchor.Top, size: size, offset: new(0, -distanceFromTop));
        return frame.AddBackground(pictureFrameStyles[0]);
    }

    static Image AddCentredPicture(BoxGraphic pictureFrame, float size)
    {
        var picture = pictureFrame.Object.AddEmptyPicture(size);
        picture.PinAt(Anchor.Centre, size: new(size));
        return picture;
    }

    /// <summary>Sets how the card's background, the frame of its picture and its texts look for each rarity.</summary>
    static void SetRarityStyles(this UIItemCard card, BoxGraphic background, BoxGraphic pictureFrame, BoxStyle[] frameStyles, Colour[] textColours)
    {
        card.shapeBackground = background;
        card.shapeBackgroundsByRarity = cardStyles;
        card.itemBackground = pictureFrame;
        card.itemBackgroundsByRarity = frameStyles;
        card.rarityColors = textColours;
    }

    /// <summary>Creates a large card with all details of an item.</summary>
    /// <param name="showInfo">Called when the player taps the info button on the picture. Null for a card without this button.</param>
    public static UIItemCard AddLargeItemCard(this SceneObject parent, Action<UIItemCard>? showInfo = null, string name = "item")
    {
        var card = parent.AddChild(name).SetSize(LargeCardSize.X, LargeCardSize.Y);
        var background = AddCardBackground(card, LargeCardSize);
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.colorRarity = true;
            itemCard.txtName = card.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, LineHeightFactor = 1.1f });
            itemCard.txtName.PinAt(Anchor.Top, size: new(LargeCardContentWidth, 54), offset: new(0, -Theme.SpacingS));
            itemCard.AddLargePicture(background, showInfo);
            itemCard.AddRarityLabel();
            itemCard.AddDetails();
        });
    }

    /// <summary>Adds the item's picture, its turning 3D model and the status symbols to a large card.</summary>
    static void AddLargePicture(this UIItemCard card, BoxGraphic background, Action<UIItemCard>? showInfo)
    {
        var frame = AddPictureFrame(card.Object, new(LargeCardContentWidth, LargeCardPictureHeight), LargeCardPictureDistanceFromTop);

        // the picture is shown at the same place as the model, until the model is loaded
        const float size = LargeCardPictureHeight - 22;
        card.itemIcon = frame.Object.AddEmptyPicture(size);
        card.itemIcon.PinAt(Anchor.Top, size: new(size), offset: new(0, -ModelDistanceFromTop));
        card.item3DUI = frame.Object.AddTurningItemModel(size);

        card.SetRarityStyles(background, frame, largePictureFrameStyles, brightRarityColours);
        card.AddStatusIcons(frame.Object);
        if (showInfo is null)
            return;

        var infoButton = frame.Object.AddIconButton(ButtonStyle.Navigation, "info", () => showInfo(card), Theme.MinTouchSize);
        card.itemInfoButton = infoButton.Object.PinAt(Anchor.TopRight, size: new(Theme.MinTouchSize), offset: new(-8, -8));
    }

    /// <summary>Adds the name of the item's rarity. It covers the lower edge of the picture.</summary>
    static void AddRarityLabel(this UIItemCard card)
    {
        const float height = 30;
        const float distanceFromTop = LargeCardPictureDistanceFromTop + LargeCardPictureHeight - height / 2;
        var label = card.Object.AddChild("rarity").PinAt(Anchor.Top, size: new(150, height), offset: new(0, -distanceFromTop));

        // one background for each rarity; RarityContent shows only the one for the item's rarity
        var backgrounds = new SceneObject[rarityLabelStyles.Length];
        for (var rarity = 0; rarity < backgrounds.Length; rarity++)
            backgrounds[rarity] = AddStyledBackground(label, rarityLabelStyles[rarity]);
        card.rarityContent = label.Add<RarityContent>(content => content.rarityBackground = backgrounds);

        card.txtRarity = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        card.txtRarity.FillParent(4);
    }

    static SceneObject AddStyledBackground(SceneObject parent, BoxStyle style)
    {
        var background = parent.AddChild("ground").FillParent();
        background.AddBackground(style);
        return background;
    }

    /// <summary>Adds the lower part of a large card: a line for each detail of the item, and its price.</summary>
    static void AddDetails(this UIItemCard card)
    {
        var details = card.Object.AddColumn(spacing: 6, name: "facts");
        details.PinAt(Anchor.Bottom, size: new(LargeCardSize.X - 2 * Theme.SpacingL, 212), offset: new(0, Theme.SpacingS));
        details.CentreChildrenVertically();

        card.txtCategory = AddDetailRow(details, card.AddCategoryIcon);
        card.txtCollections = AddDetailRow(details, static row => row.AddIconDisc("collection", Theme.Teal, DetailIconSize));
        card.AddTextForMissingCollection();
        card.txtMapLocation = AddDetailRow(details, static row => row.AddIconDisc("scavenge", Theme.BlueBottom, DetailIconSize));

        // the item's state and its appraisal status share a line
        card.txtState = AddDetailRow(details, static row => row.AddIcon("tools", DetailIconSize));
        card.txtAppraisalStatus = card.txtState.Object.Parent!.AddEmptyText(detailStyle);
        card.txtAcquisitionDate = AddDetailRow(details, static row => row.AddIcon("daily", DetailIconSize));

        card.txtPrice = details.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        card.txtPrice.Object.SetSize(height: 40);
    }

    /// <summary>Adds a text to the line of the item's collections. It is only shown if the item belongs to no collection.</summary>
    static void AddTextForMissingCollection(this UIItemCard card)
    {
        var text = card.txtCollections!.Object.AddText(new LocalizedText(TextTables.Common, "wrong_has_collection"), detailStyle);
        card.normalComponents = text.Object.FillParent();
    }

    static void AddCategoryIcon(this UIItemCard card, SceneObject row) => card.categoryIcon = row.AddEmptyPicture(DetailIconSize);

    /// <summary>Adds a line with an icon and a text. Returns the text, which is still empty.</summary>
    static Text AddDetailRow(SceneObject details, Action<SceneObject> addIcon)
    {
        var row = details.AddRow(addIcon, Theme.SpacingXS, name: "fact").SetSize(height: 28);
        var text = row.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 11, Wraps = false });
        text.Object.SetSize(height: 28, grow: 1);
        return text;
    }

    /// <summary>Creates a card with a large picture or model of an item, and its value below.</summary>
    public static UIItemCard AddItemPresentationCard(this SceneObject parent, Vector2 size, LocalizedText valueLabel)
    {
        var card = parent.AddChild("item").SetSize(size.X, size.Y);
        var background = AddCardBackground(card, size);

        const float valueHeight = 66;
        var contentWidth = size.X - 2 * CardMargin;
        var pictureFrame = AddPictureFrame(card, new(contentWidth, size.Y - valueHeight - 12), distanceFromTop: CardMargin);

        // the picture is shown at the same place as the model, until the model is loaded
        var pictureSize = MathF.Min(size.X - 20, size.Y - valueHeight - 20);
        var picture = AddCentredPicture(pictureFrame, pictureSize);
        var model = pictureFrame.Object.AddTurningItemModel(pictureSize);
        model.PinAt(Anchor.Centre, size: new(pictureSize));

        var label = card.AddText(valueLabel, Theme.Label with { Align = TextAlign.Centre });
        label.PinAt(Anchor.Bottom, size: new(contentWidth, 20), offset: new(0, 44));
        var value = card.AddEmptyText(Theme.Number with { Align = TextAlign.Centre });
        value.PinAt(Anchor.Bottom, size: new(contentWidth, 34), offset: new(0, 12));

        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = picture;
            itemCard.item3DUI = model;
            itemCard.txtPrice = value;
            itemCard.SetRarityStyles(background, pictureFrame, largePictureFrameStyles, brightRarityColours);
            itemCard.AddStatusIcons(pictureFrame.Object);
        });
    }

    /// <summary>Creates a view that shows an item's model and slowly turns it from side to side. The view is empty until an item is loaded.</summary>
    public static Item3DUI AddTurningItemModel(this SceneObject parent, float size)
    {
        var view = parent.AddSwingingModel(modelName: "", size, swingDegreesPerSecond: 12);

        // turn it only a little to each side, because a flat item, such as a painting, must not turn its edge to the player
        view.SwingDegrees = 14;

        const int pixelsPerUnit = 2;
        view.TextureSize = (int)size * pixelsPerUnit;
        view.PinAt(Anchor.Top, size: new(size), offset: new(0, -ModelDistanceFromTop));

        // the view shows a picture of the model. The model itself stands in an object outside the interface
        var modelParent = new SceneObject("item model");

        // a new object belongs to the active scene. Move it to the view's scene, which may stay loaded longer
        modelParent.MoveTo(parent.Scene);

        return view.Object.Add<Item3DUI>(itemView =>
        {
            itemView.targetCamera = view;
            itemView.container3DItem = modelParent;
        });
    }

    /// <summary>Creates a white icon on a coloured disc.</summary>
    public static SceneObject AddIconDisc(this SceneObject parent, string icon, Colour colour, float size = StatusIconSize)
    {
        var disc = parent.AddChild(icon).SetSize(size, size);
        disc.Rect!.SizeDelta = new(size);
        disc.AddBackground(Theme.RoundSign with { FillColour = Colour.Lerp(colour, Colour.White, 0.18f), GradientBottomColour = colour });
        disc.AddIcon(icon, size * 0.62f).PinAt(Anchor.Centre, size: new(size * 0.62f));
        return disc;
    }

    /// <summary>Adds the symbols at the edges of the picture, such as state, appraisal, collection and "new".</summary>
    static void AddStatusIcons(this UIItemCard card, SceneObject picture)
    {
        // an undamaged item needs no symbol, and neither does one that can't be appraised; their objects are empty
        card.stateIcons =
        [
            picture.AddChild("normal"),
            picture.AddIconDisc("broken", Theme.Red).PinToEdge(Anchor.TopLeft),
            picture.AddIconDisc("dirty", Theme.Brown).PinToEdge(Anchor.TopLeft),
        ];
        var appraisal = picture.AddChild("appraisal").PinAt(Anchor.BottomLeft, size: new(StatusIconSize), offset: new(-3, -3));
        card.appraisalStatusIcons =
        [
            appraisal.AddIconDisc("unappraised", Theme.Violet),
            appraisal.AddIconDisc("replica", Theme.GreyEdge),
            appraisal.AddIconDisc("authentic", Theme.GreenBottom),
            appraisal.AddIconDisc("special_edition", Theme.Gold),
            appraisal.AddChild("unappraisable"),
        ];

        card.collectionNotification =
            CollectionStatusIcon.Build(picture, "collection", CollectionStatusIcon.TealIconStyles, StatusIconSize).PinToEdge(Anchor.BottomRight);
        card.collectionBig5Notification =
            CollectionStatusIcon.Build(picture, "big_five", CollectionStatusIcon.OrangeIconStyles, StatusIconSize).PinToEdge(Anchor.BottomRight);
        card.newNotification = AddNewLabel(picture);
        card.scavengeNotification = picture.AddIconDisc("scavenge", Theme.BlueBottom).PinToEdge(Anchor.TopRight, offset: new(3, -20));
        card.importantAlert = picture.AddIconDisc("important", Theme.Red, 32).PinToEdge(Anchor.Top, offset: new(0, 8));

        // UIItemCard.Fill shows those that fit the item
        card.collectionNotification.SetActive(false);
        card.collectionBig5Notification.SetActive(false);
        card.newNotification.SetActive(false);
        card.scavengeNotification.SetActive(false);
        card.importantAlert.SetActive(false);
    }

    static SceneObject AddNewLabel(SceneObject picture)
    {
        var label = picture.AddChild("new").PinAt(Anchor.TopRight, size: new(46, 22), offset: new(5, 5));
        label.AddBackground(Theme.Badge);
        label.AddText(new LocalizedText(TextTables.Common, "new"), Theme.TextOnGlass with { FontSize = 12, MinFontSize = 8 }).FillParent(3);
        return label;
    }

    /// <summary>Pins a symbol to a corner or an edge of its parent. Without an offset, it lies 3 units outside.</summary>
    static SceneObject PinToEdge(this SceneObject symbol, Vector2 anchor, Vector2? offset = null)
    {
        // -1 for left and bottom, 1 for right and top
        var outwards = new Vector2(anchor.X * 2 - 1, anchor.Y * 2 - 1);
        return symbol.PinAt(anchor, size: symbol.Rect!.SizeDelta, offset: offset ?? outwards * 3);
    }

    static readonly ItemFilter[] rejectionReasons =
    [
        ItemFilter.TYPE, ItemFilter.FRAME_TYPE, ItemFilter.STATE, ItemFilter.RARITY, ItemFilter.CATEGORY, ItemFilter.APPRAISAL_STATUS, ItemFilter.COLLECTION,
        ItemFilter.COLLECTION_TYPE, ItemFilter.HAS_COLLECTION, ItemFilter.HAS_DISCOVERED, ItemFilter.LEAGUE, ItemFilter.COLLECTION_BIG_FIVE,
    ];

    /// <summary>
    /// Creates labels for the card's picture. Each label gives a reason why an item list, such as the list of items for a building, doesn't accept the item.
    /// </summary>
    static UIItemCard.ItemFilterComponent[] BuildFilterLabels(SceneObject picture)
    {
        var labels = new List<UIItemCard.ItemFilterComponent>();
        foreach (var filter in rejectionReasons)
        {
            var textKey = $"wrong_{filter.ToString().ToLowerInvariant()}";
            var label = AddHiddenFilterLabel(picture, textKey);
            labels.Add(new(filter, [label]));
        }

        return [.. labels];
    }

    /// <summary>Adds a hidden label that covers the middle of the picture from the left to the right edge.</summary>
    static SceneObject AddHiddenFilterLabel(SceneObject picture, string textKey)
    {
        const float height = 34;
        var label = picture.AddChild(textKey).FillParent();
        label.Rect!.AnchorMin = new(0, 0.5f);
        label.Rect.AnchorMax = new(1, 0.5f);
        label.Rect.OffsetMin = new(0, -height / 2);
        label.Rect.OffsetMax = new(0, height / 2);
        label.SetActive(false);

        label.AddBackground(Theme.Pill with { CornerRadius = 9 });
        var textStyle = Theme.TextOnGlass with { FontSize = 12, MinFontSize = 8, Wraps = true, LineHeightFactor = 1.05f };
        label.AddText(new LocalizedText(TextTables.Common, textKey), textStyle).FillParent(3);
        return label;
    }
}
