namespace Vantor.UI.Kit;

/// <summary>Creates the cards for building materials in the storage.</summary>
static class MaterialCardFactory
{
    public static readonly Vector2 SmallCardSize = new(241, 116);

    public static Picture?[] AllMaterialIcons { get; } =
    [
        .. Currencies.Materials.Select(static material => Kit.Icons.Get(material.ToString().ToLowerInvariant())),
    ];

    public static readonly PooledTemplate<MaterialCell> SmallMaterialCardTemplate = new("material", BuildSmallCard);

    static MaterialCell BuildSmallCard(SceneObject parent)
    {
        var root = parent.AddCard(Theme.NeutralEdge, SmallCardSize, name: "material");
        root.Add<CachedUiLayer>();
        return root.Add<MaterialCell>(cell =>
        {
            cell.materialUI = AddSmallCardContent(root);

            // the frame that marks the selected card
            cell.lightBox = root.AddChild("light").FillParent(margin: -4);
            cell.lightBox.AddBackground(Theme.SelectionFrame);
            cell.lightBox.SetActive(false);

            var deleteButton = root.AddIconButton(ButtonStyle.Secondary, "trash_dark", cell.OpenDeleteMaterialPopup, Theme.MinTouchSize);
            deleteButton.PinAt(Anchor.BottomRight, size: new(Theme.MinTouchSize), offset: new(-10, 16));
            cell.deleteButton = deleteButton.Object;
        });
    }

    /// <summary>Adds the icon, name and amount of a material.</summary>
    static UIMaterialCard AddSmallCardContent(SceneObject parent)
    {
        const float iconSize = 72, iconLeft = 14, gap = 10, rightMargin = 10;
        var icon = parent.AddEmptyPicture(iconSize);
        icon.PinAt(Anchor.Left, size: new(iconSize), offset: new(iconLeft, 2));

        // the texts fill the space at the right of the icon
        var textWidth = SmallCardSize.X - iconLeft - iconSize - gap - rightMargin;
        var name = parent.AddEmptyText(Theme.Heading with { FontSize = 18, Wraps = false });
        name.PinAt(Anchor.TopRight, size: new(textWidth, 28), offset: new(-rightMargin, -18));
        var amount = parent.AddEmptyText(Theme.Number with { FontSize = 26 });
        amount.PinAt(Anchor.BottomRight, size: new(textWidth, 36), offset: new(-rightMargin, 22));

        return parent.Add<UIMaterialCard>(card =>
        {
            card.materialIcon = icon;
            card.txtName = name;
            card.txtAmount = amount;
            card.materialOptions = AllMaterialIcons;
        });
    }

    /// <summary>Adds the large card that shows the name, picture, description and amount of a material.</summary>
    public static UIMaterialCard AddLargeMaterialCard(this SceneObject parent)
    {
        var contentWidth = ItemCardFactory.LargeCardSize.X - 28;
        var body = parent.AddCard(Theme.Teal, ItemCardFactory.LargeCardSize, name: "material_card");
        body.Add<CachedUiLayer>();
        var icon = AddPictureArea(body, contentWidth);

        var name = body.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        name.PinAt(Anchor.Top, size: new(contentWidth, 54), offset: new(0, -Theme.SpacingS));

        // the description is between the picture and the amount
        const float amountBottom = Theme.SpacingL, amountHeight = 50, descriptionBottom = amountBottom + amountHeight + 18;
        var description = body.AddEmptyText(Theme.Body with { Align = TextAlign.Centre });
        description.PinAt(Anchor.Bottom, size: new(contentWidth - 12, 72), offset: new(0, descriptionBottom));
        var amount = body.AddEmptyText(Theme.Number with { FontSize = 34, Align = TextAlign.Centre });
        amount.PinAt(Anchor.Bottom, size: new(contentWidth, amountHeight), offset: new(0, amountBottom));

        return body.Add<UIMaterialCard>(card =>
        {
            card.materialIcon = icon;
            card.txtName = name;
            card.txtDescription = description;
            card.txtAmount = amount;
            card.materialOptions = AllMaterialIcons;
        });
    }

    /// <summary>Adds the sunken area for the picture below the card's name. Returns the picture, which is empty at first.</summary>
    static Image AddPictureArea(SceneObject card, float width)
    {
        const float height = 310, pictureSize = 220;
        var area = card.AddChild("window").PinAt(Anchor.Top,
            size: new(width, height), offset: new(0, -ItemCardFactory.LargeCardPictureDistanceFromTop));
        area.AddBackground(Theme.SunkenArea);
        var picture = area.AddEmptyPicture(pictureSize);
        picture.PinAt(Anchor.Centre, size: new(pictureSize));
        return picture;
    }
}
