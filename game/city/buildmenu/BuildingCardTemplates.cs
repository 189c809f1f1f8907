namespace Vantor;

/// <summary>Templates of the cards in the build menu.</summary>
public static class BuildingCardTemplates
{
    public static readonly Vector2 Size = new(164, 214);

    const float PictureSize = 108;

    public static readonly PooledTemplate<BuildingButton> Template = new("building card", static parent =>
    {
        var card = parent.Card(Theme.QuietEdge, Size, name: "building card");
        var price = card.Text("", Theme.CardName with { Size = 18, Wraps = false });
        price.Object.PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingM, 24), new(0, 38));
        var costs = card.Costs(small: true);
        costs.Object.PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingXS, 28), new(0, 8));
        costs.Object.Get<RowLayout>()!.Alignment = new(0.5f);
        var required = card.Text("", Theme.CardName with { Size = 14, Colour = Theme.InkSoft });
        required.Object.PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingM, 48), new(0, 12));
        var limit = card.Text("", Theme.Note);
        limit.Object.PinAt(new(0, 1), new(48, 20), new(10, -8));
        var (archive, archived) = Archive(card);
        return card.Add<BuildingButton>(button =>
        {
            Fill(card, button);
            button.txtPrice = price;
            button.txtLimit = limit;
            button.txtLockedRequired = required;
            button.objArchiveAmount = archive;
            button.txtArchiveAmount = archived;
            button.costsGridView = costs;
        });
    });

    public static readonly PooledTemplate<StatueBuildingButton> Statue = new("statue card", static parent =>
    {
        var card = parent.Card(Theme.QuietEdge, Size, name: "statue card");
        var locked = card.Text(CityPanels.CityText("statue_locked"), Theme.CardName with { Size = 13, Colour = Theme.InkSoft });
        locked.Object.PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingM, 52), new(0, 10));
        return card.Add<StatueBuildingButton>(button =>
        {
            Fill(card, button);
            button.locked = locked.Object;
        });
    });

    /// <summary>Adds the parts that all cards have: picture, name, "new" badge and lock.</summary>
    static void Fill(SceneObject card, BaseDraggableBuildingButton button)
    {
        card.Add<TextureLayer>();
        card.Child("disc").PinAt(new(0.5f, 1), new(PictureSize - 6), new(0, -8)).AddBackground(Theme.Disc);
        var icon = button.icon = card.Picture(null, PictureSize);
        icon.Object.PinAt(new(0.5f, 1), new(PictureSize), new(0, -5));
        button.txtBuildingName = card.Text("", Theme.CardName);
        button.txtBuildingName.Object.PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingM, 34), new(0, 64));
        button.lockedIcon = card.Icon("lock", 34).Object.PinAt(new(1, 1), new(34), new(-10, -82));
        button.adviseNewBuilding = card.Badge("!").Object.Parent!.PinAt(Vector2.One, new(28), new(2, 4));
        button.adviseNewBuilding.ActiveSelf = false;
        button.overrideMaterial = icon.Object.Add<OverrideMaterialController>(one => one.graphics = [icon]);
        button.drag = card.Add<DragItem>();
        card.Add<Button>(click => click.Clicked.Add(button.OnClick)).ScaleWhenTouched().AddClickSound();
    }

    static (SceneObject Badge, Text Text) Archive(SceneObject card)
    {
        var badge = card.Child("in storage").PinAt(new(0.5f, 0), new(Size.X - Theme.SpacingL, 32), new(0, 18));
        badge.AddBackground(Theme.DiscOn);
        var text = badge.Text("", Theme.TextOnColour(15, Theme.BlueEdge) with { Wraps = false });
        text.Object.FillParent(4);
        return (badge, text);
    }
}
