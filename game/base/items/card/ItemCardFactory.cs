namespace Vantor.UI.Kit;

/// <summary>Creates item cards: small ones for lists and slots, and large ones with all details.</summary>
public static class ItemCardFactory
{
    public static readonly Vector2 CellSize = new(118, 154), LargeSize = new(336, 566);

    /// <summary>The width and height of a card without text.</summary>
    public const float TileSize = 118;

    /// <summary>The distance from the top edge of a large card to its picture.</summary>
    public const float PictureTop = 74;

    /// <summary>The height of the picture on a large card.</summary>
    public const float PictureHeight = 236;

    const float IconSize = 28, DetailIconSize = 28;

    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    static readonly Colour[] colours = [.. rarities.Select(HelperConvertAndFormat.GetRarityColor)];

    /// <summary>Lighter rarity colours, for text on a dark background.</summary>
    static readonly Colour[] brightColours = [.. colours.Select(static colour => Colour.Lerp(colour, Colour.White, 0.4f))];

    static readonly BoxStyle[]
        frames = [.. colours.Select(static colour => Theme.Card with
        {
            Fill = Colour.White, FillBelow = Colour.Lerp(Colour.White, colour, 0.14f), Border = 2,
            BorderColour = colour, EdgeColour = Colour.Lerp(colour, Colour.Black, 0.12f),
        })],
        windows = ByRarity(static (first, second) => new BoxStyle
        {
            Fill = Colour.Lerp(second, Colour.White, 0.45f),
            FillBelow = Colour.Lerp(first, Colour.White, 0.3f),
            Radius = 11,
            Gloss = 0.34f,
        }),
        largeWindows = [.. windows.Select(static window => window with { Gloss = 0 })],
        labels = [.. colours.Select(static colour => Theme.Pill with { Fill = Theme.Glass.WithAlpha(1), Border = 2, BorderColour = colour })];

    static BoxStyle[] ByRarity(Func<Colour, Colour, BoxStyle> createStyle) =>
        [.. rarities.Select(HelperConvertAndFormat.GetRarityGradientColors).Select(pair => createStyle(pair.First, pair.Second))];

    /// <summary>Creates the small card that lists, grids and slots use.</summary>
    public static UIItemCard ItemCard(this SceneObject parent, string name = "card") => parent.ItemCard<UIItemCard>(name);

    public static T ItemCard<T>(this SceneObject parent, string name = "card") where T : UIItemCard, new()
    {
        var card = parent.Child(name).SetSize(CellSize.X, CellSize.Y);
        card.Rect!.SizeDelta = CellSize;
        card.Add<TextureLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = frames[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(CellSize.X - 14, 88), new(0, -7));
        var icon = window.Object.Picture(null, 84);
        icon.Object.PinAt(new(0.5f), new(84));
        var title = card.Text("", Theme.CardName with { Size = 13, MinSize = 9, LineHeight = 1.08f });
        title.Object.PinAt(new(0.5f, 0), new(CellSize.X - 19, 30), new(0, 27));
        var price = card.Text("", Theme.CardName with { Size = 14, MinSize = 10, Wraps = false });
        price.Object.PinAt(new(0.5f, 0), new(CellSize.X - 14, 18), new(0, 8));
        return card.Add<T>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.txtName = title;
            itemCard.txtPrice = price;
            itemCard.SetRarityStyles(frame, window, windows, colours);
            itemCard.greyShape = Theme.CardOff;
            itemCard.greyItem = Theme.WindowOff;
            itemCard.buildFilterComponents = () => BuildFilterLabels(window.Object);
        });
    }

    /// <summary>Creates a small card without text, for places where text would be too small to read.</summary>
    public static UIItemCard ItemCardWithoutText(this SceneObject parent)
    {
        var card = parent.Child("card");
        card.Rect!.SizeDelta = new(TileSize);
        card.Add<TextureLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = frames[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(TileSize - 14, TileSize - 19), new(0, -7));
        var icon = window.Object.Picture(null, 94);
        icon.Object.PinAt(new(0.5f), new(94));
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.SetRarityStyles(frame, window, windows, colours);
        });
    }

    /// <summary>Sets the card's styles for each rarity, and adds the status symbols in the corners of its picture.</summary>
    static void SetRarityStyles(this UIItemCard card, BoxGraphic frame, BoxGraphic window, BoxStyle[] windowStyles, Colour[] textColours)
    {
        card.shapeBackground = frame;
        card.shapeBackgroundsByRarity = frames;
        card.itemBackground = window;
        card.itemBackgroundsByRarity = windowStyles;
        card.rarityColors = textColours;
        card.AddIcons(window.Object);
    }

    /// <summary>Creates a large card with all details of an item.</summary>
    public static UIItemCard LargeItemCard(this SceneObject parent, Action<UIItemCard>? showInfo = null, string name = "item")
    {
        const float margin = 14, picture = PictureHeight - 22;
        var card = parent.Child(name).SetSize(LargeSize.X, LargeSize.Y);
        card.Rect!.SizeDelta = LargeSize;
        card.Add<TextureLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = frames[0]);
        var title = card.Text("", Theme.Heading with { Align = TextAlign.Centre, LineHeight = 1.1f });
        title.Object.PinAt(new(0.5f, 1), new(LargeSize.X - 2 * margin, 54), new(0, -Theme.SpacingS));
        var window = AddPictureFrame(card, new(0.5f, 1), new(LargeSize.X - 2 * margin, PictureHeight), new(0, -PictureTop));
        var icon = window.Object.Picture(null, picture);
        icon.Object.PinAt(new(0.5f, 1), new(picture), new(0, -6));
        var model = window.Object.ItemModel(picture);
        var label = card.Child("rarity").PinAt(new(0.5f, 1), new(150, 30), new(0, 15 - PictureTop - PictureHeight));
        var rarity = label.Add<RarityContent>(content => content.rarityBackground = [.. labels.Select(style => Background(label, style))]);
        var rarityText = label.Text("", Theme.TextOnGlass with { Size = 16 });
        rarityText.Object.FillParent(4);
        var details = card.Column(null, 6, name: "facts");
        details.PinAt(new(0.5f, 0), new(LargeSize.X - 2 * Theme.SpacingL, 212), new(0, Theme.SpacingS));
        details.Get<ColumnLayout>()!.Alignment = new(0.5f);
        Image? category = null;
        var categoryText = AddDetail(details, row => category = row.Picture(null, DetailIconSize));
        var collection = AddDetail(details, static row => row.IconDisc("collection", Theme.Teal, DetailIconSize));
        var noCollection = collection.Object
            .Text(new LocalizedText(Texts.Base, "wrong_has_collection"), Theme.Label with { Size = 16, Wraps = false }).Object.FillParent();
        var hunt = AddDetail(details, static row => row.IconDisc("scavenge", Theme.BlueBelow, DetailIconSize));
        var state = AddDetail(details, static row => row.Icon("tools", DetailIconSize));
        var appraisal = state.Object.Parent!.Text("", Theme.Label with { Size = 16, Wraps = false });
        var date = AddDetail(details, static row => row.Icon("daily", DetailIconSize));
        var price = details.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre });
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
            itemCard.txtHunt = hunt;
            itemCard.txtState = state;
            itemCard.txtAppraisal = appraisal;
            itemCard.txtAcquisitionDate = date;
            itemCard.SetRarityStyles(frame, window, largeWindows, brightColours);
            if (showInfo is not null)
                itemCard.itemInfoButton = window.Object.IconButton(ButtonStyle.See, "info", () => showInfo(itemCard), 44).Object
                    .PinAt(new(1, 1), new(44), new(-8, -8));
        });
    }

    /// <summary>Creates a card with a large picture or model of an item, and its value below.</summary>
    public static UIItemCard ItemPresentationCard(this SceneObject parent, Vector2 size, LocalizedText valueLabel)
    {
        const float valueHeight = 66;
        var picture = MathF.Min(size.X - 20, size.Y - valueHeight - 20);
        var card = parent.Child("item").SetSize(size.X, size.Y);
        card.Rect!.SizeDelta = size;
        card.Add<TextureLayer>();
        var frame = card.Add<BoxGraphic>(static shape => shape.Style = frames[0]);
        var window = AddPictureFrame(card, new(0.5f, 1), new(size.X - 14, size.Y - valueHeight - 12), new(0, -7));
        var icon = window.Object.Picture(null, picture);
        icon.Object.PinAt(new(0.5f), new(picture));
        var model = window.Object.ItemModel(picture);
        model.Object.PinAt(new(0.5f), new(picture));
        card.Text(valueLabel, Theme.Label with { Align = TextAlign.Centre }).Object.PinAt(new(0.5f, 0), new(size.X - 14, 20), new(0, 44));
        var price = card.Text("", Theme.Number with { Align = TextAlign.Centre });
        price.Object.PinAt(new(0.5f, 0), new(size.X - 14, 34), new(0, 12));
        return card.Add<UIItemCard>(itemCard =>
        {
            itemCard.itemIcon = icon;
            itemCard.item3DUI = model;
            itemCard.txtPrice = price;
            itemCard.SetRarityStyles(frame, window, largeWindows, brightColours);
        });
    }

    /// <summary>Creates a view that shows an item's model turning slowly.</summary>
    public static Item3DUI ItemModel(this SceneObject parent, float size)
    {
        var view = parent.TurningModel("", size, turnSpeed: 22);
        view.Size = (int)size * 2;
        view.Object.PinAt(new(0.5f, 1), new(size), new(0, -6));
        var place = new SceneObject("item model");
        return view.Object.Add<Item3DUI>(itemView =>
        {
            itemView.targetCamera = view;
            itemView.container3DItem = place;
        });
    }

    static BoxGraphic AddPictureFrame(SceneObject card, Vector2 anchor, Vector2 size, Vector2 offset) =>
        card.Child("window").PinAt(anchor, size, offset).AddBackground(windows[0]);

    static SceneObject Background(SceneObject parent, BoxStyle style)
    {
        var ground = parent.Child("ground").FillParent();
        ground.AddBackground(style);
        return ground;
    }

    static Text AddDetail(SceneObject details, Action<SceneObject> addIcon)
    {
        var row = details.Row(addIcon, Theme.SpacingXS, name: "fact").SetSize(height: 28);
        row.Get<RowLayout>()!.Alignment = new(0, 0.5f);
        var text = row.Text("", Theme.Body with { Size = 16, MinSize = 11, Wraps = false });
        text.Object.SetSize(height: 28, grow: 1);
        return text;
    }

    /// <summary>Creates a white icon on a coloured disc.</summary>
    public static SceneObject IconDisc(this SceneObject parent, string icon, Colour colour, float size = IconSize)
    {
        var disc = parent.Child(icon).SetSize(size, size);
        disc.Rect!.SizeDelta = new(size);
        disc.AddBackground(Theme.Sign with { Fill = Colour.Lerp(colour, Colour.White, 0.18f), FillBelow = colour });
        disc.Icon(icon, size * 0.62f).Object.PinAt(new(0.5f), new(size * 0.62f));
        return disc;
    }

    /// <summary>Adds the symbols in the corners of the picture, such as state, appraisal, collection and "new".</summary>
    static void AddIcons(this UIItemCard card, SceneObject window)
    {
        card.stateIcons = [window.Child("normal"), At(window.IconDisc("broken", Theme.Red), new(0, 1)), At(window.IconDisc("dirty", Theme.Brown), new(0, 1))];
        var appraisal = window.Child("appraisal").PinAt(Vector2.Zero, new(IconSize), new(-3, -3));
        card.appraisalStatusIcons =
        [
            appraisal.IconDisc("unappraised", Theme.Violet), appraisal.IconDisc("replica", Theme.GreyEdge), appraisal.IconDisc("authentic", Theme.GreenBelow),
            appraisal.IconDisc("special_edition", Theme.Gold), appraisal.Child("unappraisable"),
        ];
        card.collectionNotification = At(CollectionStatusIcon.Build(window, "collection", CollectionStatusIcon.Common, IconSize), new(1, 0));
        card.collectionBig5Notification = At(CollectionStatusIcon.Build(window, "big_five", CollectionStatusIcon.Great, IconSize), new(1, 0));
        card.newNotification = window.Child("new").PinAt(new(1, 1), new(46, 22), new(5, 5));
        card.newNotification.AddBackground(Theme.Badge);
        card.newNotification.Text(new LocalizedText(Texts.Base, "new"), Theme.TextOnGlass with { Size = 12, MinSize = 8 }).Object.FillParent(3);
        card.scavengeNotification = At(window.IconDisc("scavenge", Theme.BlueBelow), new(1, 1), new(3, -20));
        card.importantAlert = At(window.IconDisc("important", Theme.Red, 32), new(0.5f, 1), new(0, 8));
        foreach (var sign in (SceneObject[])[card.newNotification, card.importantAlert,
            card.scavengeNotification, card.collectionNotification, card.collectionBig5Notification])
            sign.SetActive(false);

        static SceneObject At(SceneObject sign, Vector2 corner, Vector2? offset = null) =>
            sign.PinAt(corner, sign.Rect!.SizeDelta, offset ?? new Vector2(corner.X * 2 - 1, corner.Y * 2 - 1) * 3);
    }

    static readonly ItemFilter[] reasons =
    [
        ItemFilter.TYPE, ItemFilter.FRAME_TYPE, ItemFilter.STATE, ItemFilter.RARITY, ItemFilter.CATEGORY, ItemFilter.APPRAISAL_STATUS, ItemFilter.COLLECTION,
        ItemFilter.COLLECTION_TYPE, ItemFilter.HAS_COLLECTION, ItemFilter.HAS_DISCOVERED, ItemFilter.LEAGUE, ItemFilter.COLLECTION_BIG_FIVE,
    ];

    /// <summary>Creates the labels over the picture that say why an item can't be used in a list.</summary>
    static UIItemCard.ItemFilterComponent[] BuildFilterLabels(SceneObject window)
    {
        return [.. reasons.Select(filter => new UIItemCard.ItemFilterComponent(filter, [Reason($"wrong_{filter.ToString().ToLowerInvariant()}")]))];

        SceneObject Reason(string key)
        {
            var band = window.Child(key).FillParent();
            (band.Rect!.AnchorMin, band.Rect.AnchorMax, band.Rect.OffsetMin, band.Rect.OffsetMax) = (new(0, 0.5f), new(1, 0.5f), new(0, -17), new(0, 17));
            band.SetActive(false);
            band.AddBackground(Theme.Pill with { Radius = 9 });
            band.Text(new LocalizedText(Texts.Base, key),
                Theme.TextOnGlass with { Size = 12, MinSize = 8, Wraps = true, LineHeight = 1.05f }).Object.FillParent(3);
            return band;
        }
    }
}
