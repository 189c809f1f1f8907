namespace Vantor;

/// <summary>The looks of the build menu's cards.</summary>
public static class BuildingCards
{
    public static readonly Vector2 Size = new(164, 214);

    const float Picture = 108;

    public static readonly Template<BuildingButton> Template = new("building card", static parent =>
    {
        var card = parent.Card(Theme.QuietEdge, Size, name: "building card");
        card.Add<Layer>();
        card.Child("disc").Pinned(new(0.5f, 1), new(Picture - 6), new(0, -8)).Add<Shape>(static shape =>
        {
            shape.Style = Theme.Disc;
            shape.RaycastTarget = false;
        });
        var icon = card.Picture(null, Picture);
        icon.Object.Pinned(new(0.5f, 1), new(Picture), new(0, -5));
        var name = card.Text("", Theme.CardName);
        name.Object.Pinned(new(0.5f, 0), new(Size.X - Theme.Room, 34), new(0, 64));
        var price = card.Text("", Theme.CardName with { Size = 18, Wraps = false });
        price.Object.Pinned(new(0.5f, 0), new(Size.X - Theme.Room, 24), new(0, 42));
        var costs = card.Costs(small: true);
        costs.Object.Pinned(new(0.5f, 0), new(Size.X - Theme.Gap, 28), new(0, 11));
        costs.Object.Get<RowGroup>()!.Alignment = new(0.5f);
        var required = card.Text("", Theme.CardName with { Size = 14, Colour = Theme.InkSoft });
        required.Object.Pinned(new(0.5f, 0), new(Size.X - Theme.Room, 48), new(0, 12));
        var limit = card.Text("", Theme.Note);
        limit.Object.Pinned(new(0, 1), new(48, 20), new(10, -8));
        var locked = card.Icon("lock", 34);
        locked.Object.Pinned(new(1, 1), new(34), new(-10, -82));
        var (archive, archived) = Archive(card);
        var advice = card.Badge("!").Object.Parent!.Pinned(Vector2.One, new(28), new(2, 4));
        advice.ActiveSelf = false;
        var grey = icon.Object.Add<OverrideMaterialController>(one => one.graphics = [icon]);
        var drag = card.Add<DragItem>();
        return card.Add<BuildingButton>(button =>
        {
            button.overrideMaterial = grey;
            button.txtBuildingName = name;
            button.icon = icon;
            button.lockedIcon = locked.Object;
            button.adviseNewBuilding = advice;
            button.txtPrice = price;
            button.txtLimit = limit;
            button.txtLockedRequired = required;
            button.objArchiveAmount = archive;
            button.txtArchiveAmount = archived;
            button.costsGridView = costs;
            button.drag = drag;
            card.Add<Button>(click => click.Clicked.Add(button.OnClick)).Heard();
        });
    });

    static (SceneObject Badge, Text Text) Archive(SceneObject card)
    {
        var badge = card.Child("in storage").Pinned(new(0.5f, 0), new(Size.X - Theme.Wide, 32), new(0, 18));
        badge.Add<Shape>(static shape =>
        {
            shape.Style = Theme.DiscOn;
            shape.RaycastTarget = false;
        });
        var text = badge.Text("", Theme.OnColour(15, Theme.BlueEdge) with { Wraps = false });
        text.Object.Filling(4);
        return (badge, text);
    }
}
