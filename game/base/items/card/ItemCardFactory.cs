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
        largePictureFrameStyles = [.. pictureFrameStyles.Select(static window => window with { GlossStrength = 0 })],
        rarityLabelStyles =
            [.. rarityColours.Select(static colour => Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1), BorderWidth = 2, BorderColour = colour })];

    static BoxStyle[] CreateStylesByRarity(Func<Colour, Colour, BoxStyle> createStyle) =>
        [.. rarities.Select(HelperConvertAndFormat.GetRarityGradientColors).Select(pair => createStyle(pair.First, pair.Second))];

    /// <summary>Creates a small card with an item's picture, name and price. Such cards are shown in lists, grids and slots.</summary>
    public static UIItemCard AddItemCard(this SceneObject parent, string name = "card") => parent.AddItemCard<UIItemCard>(name);

    public static T AddItemCard<T>(this SceneObject parent, string name = "card") where T : UIItemCard, new()
    {
        var card = parent.AddChild(name).SetSize(SmallCardSize.X, SmallCardSize.Y);
        card.Rect!.SizeDelta = SmallCardSize;
        card.Add<CachedUiLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(SmallCardSize.X - 14, 88), new(0, -7));
        var icon = window.Object.AddEmptyPicture(84);
        icon.PinAt(Anchor.Centre, size: new(84));
        var title = card.AddEmptyText(Theme.CardName with { FontSize = 13, MinFontSize = 9, LineHeightFactor = 1.08f });
        title.PinAt(Anchor.Bottom, size: new(SmallCardSize.X - 19, 30), offset: new(0, 27));
        var price = card.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 10, Wraps = false });
        price.PinAt(Anchor.Bottom, size: new(SmallCardSize.X - 14, 18), offset: new(0, 8));
        return card.Add<T>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.txtName = title;
            itemCard.txtPrice = price;
            itemCard.SetRarityStyles(frame, window, pictureFrameStyles, rarityColours);
            itemCard.greyCardStyle = Theme.DisabledCard;
            itemCard.greyPictureBackground = Theme.DisabledWindow;
            itemCard.buildFilterComponents = () => BuildFilterLabels(window.Object);
        });
    }

    /// <summary>Creates a small card without text, for places where text would be too small to read.</summary>
    public static UIItemCard AddItemCardWithoutText(this SceneObject parent)
    {
        var card = parent.AddChild("card");
        card.Rect!.SizeDelta = new(CardWithoutTextSideLength);
        card.Add<CachedUiLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(CardWithoutTextSideLength - 14, CardWithoutTextSideLength - 19), new(0, -7));
        var icon = window.Object.AddEmptyPicture(94);
        icon.PinAt(Anchor.Centre, size: new(94));
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.SetRarityStyles(frame, window, pictureFrameStyles, rarityColours);
        });
    }

    /// <summary>Sets the card's styles for each rarity, and adds the status symbols in the corners of its picture.</summary>
    static void SetRarityStyles(this UIItemCard card, BoxGraphic frame, BoxGraphic window, BoxStyle[] windowStyles, Colour[] textColours)
    {
        card.shapeBackground = frame;
        card.shapeBackgroundsByRarity = cardStyles;
        card.itemBackground = window;
        card.itemBackgroundsByRarity = windowStyles;
        card.rarityColors = textColours;
        card.AddStatusIcons(window.Object);
    }

    /// <summary>Creates a large card with all details of an item.</summary>
    public static UIItemCard AddLargeItemCard(this SceneObject parent, Action<UIItemCard>? showInfo = null, string name = "item")
    {
        const float margin = 14, picture = LargeCardPictureHeight - 22;
        var card = parent.AddChild(name).SetSize(LargeCardSize.X, LargeCardSize.Y);
        card.Rect!.SizeDelta = LargeCardSize;
        card.Add<CachedUiLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
        var title = card.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, LineHeightFactor = 1.1f });
        title.PinAt(Anchor.Top, size: new(LargeCardSize.X - 2 * margin, 54), offset: new(0, -Theme.SpacingS));
        var window = AddPictureFrame(card, new(0.5f, 1), new(LargeCardSize.X - 2 * margin, LargeCardPictureHeight), new(0, -LargeCardPictureDistanceFromTop));
        var icon = window.Object.AddEmptyPicture(picture);
        icon.PinAt(Anchor.Top, size: new(picture), offset: new(0, -6));
        var model = window.Object.AddTurningItemModel(picture);
        var label = card.AddChild("rarity").PinAt(Anchor.Top, new(150, 30), new(0, 15 - LargeCardPictureDistanceFromTop - LargeCardPictureHeight));
        var rarity = label.Add<RarityContent>(content => content.rarityBackground = [.. rarityLabelStyles.Select(style => AddStyledBackground(label, style))]);
        var rarityText = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        rarityText.FillParent(4);
        var details = card.AddColumn(spacing: 6, name: "facts");
        details.PinAt(Anchor.Bottom, size: new(LargeCardSize.X - 2 * Theme.SpacingL, 212), offset: new(0, Theme.SpacingS));
        details.CentreChildrenVertically();
        Image? category = null;
        var categoryText = AddDetailRow(details, row => category = row.AddEmptyPicture(DetailIconSize));
        var collection = AddDetailRow(details, static row => row.AddIconDisc("collection", Theme.Teal, DetailIconSize));
        var noCollection = collection.Object
            .AddText(new LocalizedText(TextTables.Common, "wrong_has_collection"), Theme.Label with { FontSize = 16, Wraps = false }).Object.FillParent();
        var hunt = AddDetailRow(details, static row => row.AddIconDisc("scavenge", Theme.BlueBottom, DetailIconSize));
        var state = AddDetailRow(details, static row => row.AddIcon("tools", DetailIconSize));
        var appraisal = state.Object.Parent!.AddEmptyText(Theme.Label with { FontSize = 16, Wraps = false });
        var date = AddDetailRow(details, static row => row.AddIcon("daily", DetailIconSize));
        var price = details.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        price.Object.SetSize(height: 40);
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.txtName = title;
            itemCard.txtPrice = price;
            itemCard.txtRarity = rarityText;
            itemCard.rarityContent = rarity;
            itemCard.item3DUI = model;
            itemCard.normalComponents = noCollection;
            itemCard.colorRarity = true;
            itemCard.categoryIcon = category;
            itemCard.txtCategory = categoryText;
            itemCard.txtCollections = collection;
            itemCard.txtMapLocation = hunt;
            itemCard.txtState = state;
            itemCard.txtAppraisalStatus = appraisal;
            itemCard.txtAcquisitionDate = date;
            itemCard.SetRarityStyles(frame, window, largePictureFrameStyles, brightRarityColours);
            if (showInfo is not null)
                itemCard.itemInfoButton = window.Object.AddIconButton(ButtonStyle.Navigation, "info", () => showInfo(itemCard), 44).Object
                    .PinAt(Anchor.TopRight, size: new(44), offset: new(-8, -8));
        });
    }

    /// <summary>Creates a card with a large picture or model of an item, and its value below.</summary>
    public static UIItemCard AddItemPresentationCard(this SceneObject parent, Vector2 size, LocalizedText valueLabel)
    {
        const float valueHeight = 66;
        var picture = MathF.Min(size.X - 20, size.Y - valueHeight - 20);
        var card = parent.AddChild("item").SetSize(size.X, size.Y);
        card.Rect!.SizeDelta = size;
        card.Add<CachedUiLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = cardStyles[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(size.X - 14, size.Y - valueHeight - 12), new(0, -7));
        var icon = window.Object.AddEmptyPicture(picture);
        icon.PinAt(Anchor.Centre, size: new(picture));
        var model = window.Object.AddTurningItemModel(picture);
        model.PinAt(Anchor.Centre, size: new(picture));
        card.AddText(valueLabel, Theme.Label with { Align = TextAlign.Centre }).PinAt(Anchor.Bottom, size: new(size.X - 14, 20), offset: new(0, 44));
        var price = card.AddEmptyText(Theme.Number with { Align = TextAlign.Centre });
        price.PinAt(Anchor.Bottom, size: new(size.X - 14, 34), offset: new(0, 12));
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.item3DUI = model;
            itemCard.txtPrice = price;
            itemCard.SetRarityStyles(frame, window, largePictureFrameStyles, brightRarityColours);
        });
    }

    /// <summary>Creates a view that shows an item's model turning slowly.</summary>
    public static Item3DUI AddTurningItemModel(this SceneObject parent, float size)
    {
        var view = parent.AddSwingingModel("", size, swingDegreesPerSecond: 22);
        view.TextureSize = (int)size * 2;
        view.PinAt(Anchor.Top, size: new(size), offset: new(0, -6));
        var place = new SceneObject("item model");
        return view.Object.Add<Item3DUI>(itemView =>
        {
            itemView.targetCamera = view;
            itemView.container3DItem = place;
        });
    }

    static BoxGraphic AddPictureFrame(SceneObject card, Vector2 anchor, Vector2 size, Vector2 offset) =>
        card.AddChild("window").PinAt(anchor, size: size, offset: offset).AddBackground(pictureFrameStyles[0]);

    static SceneObject AddStyledBackground(SceneObject parent, BoxStyle style)
    {
        var ground = parent.AddChild("ground").FillParent();
        ground.AddBackground(style);
        return ground;
    }

    static Text AddDetailRow(SceneObject details, Action<SceneObject> addIcon)
    {
        var row = details.AddRow(addIcon, Theme.SpacingXS, name: "fact").SetSize(height: 28);
        var text = row.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 11, Wraps = false });
        text.Object.SetSize(height: 28, grow: 1);
        return text;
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

    /// <summary>Adds the symbols in the corners of the picture, such as state, appraisal, collection and "new".</summary>
    static void AddStatusIcons(this UIItemCard card, SceneObject window)
    {
        card.stateIcons = [window.AddChild("normal"), At(window.AddIconDisc("broken", Theme.Red), new(0, 1)),
            At(window.AddIconDisc("dirty", Theme.Brown), new(0, 1))];
        var appraisal = window.AddChild("appraisal").PinAt(Anchor.BottomLeft, size: new(StatusIconSize), offset: new(-3, -3));
        card.appraisalStatusIcons =
        [
            appraisal.AddIconDisc("unappraised", Theme.Violet), appraisal.AddIconDisc("replica", Theme.GreyEdge),
            appraisal.AddIconDisc("authentic", Theme.GreenBottom),
            appraisal.AddIconDisc("special_edition", Theme.Gold), appraisal.AddChild("unappraisable"),
        ];
        card.collectionNotification = At(CollectionStatusIcon.Build(window, "collection",
            CollectionStatusIcon.TealIconStyles, StatusIconSize), new(1, 0));
        card.collectionBig5Notification = At(CollectionStatusIcon.Build(window, "big_five",
            CollectionStatusIcon.OrangeIconStyles, StatusIconSize), new(1, 0));
        card.newNotification = window.AddChild("new").PinAt(Anchor.TopRight, size: new(46, 22), offset: new(5, 5));
        card.newNotification.AddBackground(Theme.Badge);
        card.newNotification.AddText(new LocalizedText(TextTables.Common, "new"),
            Theme.TextOnGlass with { FontSize = 12, MinFontSize = 8 }).FillParent(3);
        card.scavengeNotification = At(window.AddIconDisc("scavenge", Theme.BlueBottom), new(1, 1), new(3, -20));
        card.importantAlert = At(window.AddIconDisc("important", Theme.Red, 32), new(0.5f, 1), new(0, 8));
        foreach (var sign in (SceneObject[])[card.newNotification, card.importantAlert,
            card.scavengeNotification, card.collectionNotification, card.collectionBig5Notification])
            sign.SetActive(false);

        static SceneObject At(SceneObject sign, Vector2 corner, Vector2? offset = null) =>
            sign.PinAt(corner, size: sign.Rect!.SizeDelta, offset: offset ?? new Vector2(corner.X * 2 - 1, corner.Y * 2 - 1) * 3);
    }

    static readonly ItemFilter[] rejectionReasons =
    [
        ItemFilter.TYPE, ItemFilter.FRAME_TYPE, ItemFilter.STATE, ItemFilter.RARITY, ItemFilter.CATEGORY, ItemFilter.APPRAISAL_STATUS, ItemFilter.COLLECTION,
        ItemFilter.COLLECTION_TYPE, ItemFilter.HAS_COLLECTION, ItemFilter.HAS_DISCOVERED, ItemFilter.LEAGUE, ItemFilter.COLLECTION_BIG_FIVE,
    ];

    /// <summary>
    /// Creates labels for the card's picture. Each label gives a reason why an item list, such as the list of items for a building, doesn't accept the item.
    /// </summary>
    static UIItemCard.ItemFilterComponent[] BuildFilterLabels(SceneObject window)
    {
        return [.. rejectionReasons.Select(filter => new UIItemCard.ItemFilterComponent(filter, [Reason($"wrong_{filter.ToString().ToLowerInvariant()}")]))];

        SceneObject Reason(string key)
        {
            var band = window.AddChild(key).FillParent();
            band.Rect!.AnchorMin = new(0, 0.5f);
            band.Rect.AnchorMax = new(1, 0.5f);
            band.Rect.OffsetMin = new(0, -17);
            band.Rect.OffsetMax = new(0, 17);
            band.SetActive(false);
            band.AddBackground(Theme.Pill with { CornerRadius = 9 });
            band.AddText(new LocalizedText(TextTables.Common, key),
                Theme.TextOnGlass with { FontSize = 12, MinFontSize = 8, Wraps = true, LineHeightFactor = 1.05f }).FillParent(3);
            return band;
        }
    }
}
