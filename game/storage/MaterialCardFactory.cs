namespace Vantor.UI.Kit;

/// <summary>Creates the cards for building materials in the storage.</summary>
static class MaterialCardFactory
{
    static readonly Vector2 cellSize = new(241, 116);

    public static Picture?[] AllMaterialIcons { get; } =
    [
        .. Currencies.Materials.Select(static material => Kit.Icons.Get(material.ToString().ToLowerInvariant())),
    ];

    public static readonly PooledTemplate<MaterialCell> SmallMaterialCardTemplate = new("material", static parent =>
    {
        var cell = parent.AddCard(Theme.NeutralEdge, cellSize, name: "material");
        cell.Add<CachedUiLayer>();
        var icon = cell.AddEmptyPicture(72);
        icon.PinAt(Anchor.Left, size: new(72), offset: new(14, 2));
        var name = cell.AddEmptyText(Theme.Heading with { FontSize = 18, Wraps = false });
        name.PinAt(Anchor.TopRight, size: new(cellSize.X - 106, 28), offset: new(-10, -18));
        var amount = cell.AddEmptyText(Theme.Number with { FontSize = 26 });
        amount.PinAt(Anchor.BottomRight, size: new(cellSize.X - 106, 36), offset: new(-10, 22));
        var light = cell.AddChild("light").FillParent(-4);
        light.AddBackground(Theme.SelectionFrame);
        light.SetActive(false);
        MaterialCell materialCell = null!;
        var delete = cell.AddIconButton(ButtonStyle.Secondary, "trash_dark", () => materialCell.OpenDeleteMaterialPopup(), Theme.MinTouchSize);
        delete.PinAt(Anchor.BottomRight, size: new(Theme.MinTouchSize), offset: new(-10, 16));
        var card = cell.Add<UIMaterialCard>(card =>
        {
            card.materialIcon = icon;
            card.txtName = name;
            card.txtAmount = amount;
            card.materialOptions = AllMaterialIcons;
        });
        return materialCell = cell.Add<MaterialCell>(component =>
        {
            component.materialUI = card;
            component.lightBox = light;
            component.deleteButton = delete.Object;
        });
    });

    /// <summary>Adds the large card that shows the name, picture, description and amount of a material.</summary>
    public static UIMaterialCard AddLargeMaterialCard(this SceneObject parent)
    {
        var body = parent.AddCard(Theme.Teal, ItemCardFactory.LargeCardSize, name: "material_card");
        body.Add<CachedUiLayer>();
        const float window = 310, picture = 220;
        var ground = body.AddChild("window").PinAt(Anchor.Top,
            size: new(ItemCardFactory.LargeCardSize.X - 28, window), offset: new(0, -ItemCardFactory.LargeCardPictureDistanceFromTop));
        ground.AddBackground(Theme.SunkenArea);
        var icon = ground.AddEmptyPicture(picture);
        icon.PinAt(Anchor.Centre, size: new(picture));
        var name = body.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        name.PinAt(Anchor.Top, size: new(ItemCardFactory.LargeCardSize.X - 28, 54), offset: new(0, -Theme.SpacingS));
        var description = body.AddEmptyText(Theme.Body with { Align = TextAlign.Centre });
        description.PinAt(Anchor.Bottom, size: new(ItemCardFactory.LargeCardSize.X - 40, 72), offset: new(0, 92));
        var amount = body.AddEmptyText(Theme.Number with { FontSize = 34, Align = TextAlign.Centre });
        amount.PinAt(Anchor.Bottom, size: new(ItemCardFactory.LargeCardSize.X - 28, 50), offset: new(0, Theme.SpacingL));
        return body.Add<UIMaterialCard>(card =>
        {
            card.materialIcon = icon;
            card.txtName = name;
            card.txtDescription = description;
            card.txtAmount = amount;
            card.materialOptions = AllMaterialIcons;
        });
    }
}
