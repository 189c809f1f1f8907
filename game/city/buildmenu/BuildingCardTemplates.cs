namespace Vantor;

/// <summary>Templates of the cards in the build menu.</summary>
public static class BuildingCardTemplates
{
    public static readonly Vector2 CardSize = new(164, 214);

    const float PictureSize = 108;

    public static readonly PooledTemplate<BuildingButton> BuildingCardTemplate = new("building card", static parent =>
    {
        var card = parent.AddCard(Theme.NeutralEdge, CardSize, name: "building card");
        var price = card.AddText("", Theme.CardName with { FontSize = 18, Wraps = false });
        price.Object.PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingM, 24), new(0, 38));
        var costs = card.AddCostsGrid(hidesBackgrounds: true);
        costs.Object.PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingXS, 28), new(0, 8));
        costs.Object.Get<RowLayout>()!.Alignment = new(0.5f);
        var required = card.AddText("", Theme.CardName with { FontSize = 14, Colour = Theme.MutedBrown });
        required.Object.PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingM, 48), new(0, 12));
        var limit = card.AddText("", Theme.Note);
        limit.Object.PinAt(new(0, 1), new(48, 20), new(10, -8));
        var (archive, archived) = AddStoredLabel(card);
        return card.Add<BuildingButton>(button =>
        {
            AddCommonParts(card, button);
            button.txtPrice = price;
            button.txtLimit = limit;
            button.txtLockedRequired = required;
            button.objArchiveAmount = archive;
            button.txtArchiveAmount = archived;
            button.costsGridView = costs;
        });
    });

    public static readonly PooledTemplate<StatueBuildingButton> StatueCardTemplate = new("statue card", static parent =>
    {
        var card = parent.AddCard(Theme.NeutralEdge, CardSize, name: "statue card");
        var locked = card.AddText(CityPanelFactory.GetCityText("statue_locked"), Theme.CardName with { FontSize = 13, Colour = Theme.MutedBrown });
        locked.Object.PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingM, 52), new(0, 10));
        return card.Add<StatueBuildingButton>(button =>
        {
            AddCommonParts(card, button);
            button.locked = locked.Object;
        });
    });

    /// <summary>Adds the parts that all cards have: picture, name, "new" badge and lock.</summary>
    static void AddCommonParts(SceneObject card, BaseDraggableBuildingButton button)
    {
        card.Add<CachedUiLayer>();
        card.AddChild("disc").PinAt(new(0.5f, 1), new(PictureSize - 6), new(0, -8)).AddBackground(Theme.Disc);
        var icon = button.icon = card.AddPicture(null, PictureSize);
        icon.Object.PinAt(new(0.5f, 1), new(PictureSize), new(0, -5));
        button.txtBuildingName = card.AddText("", Theme.CardName);
        button.txtBuildingName.Object.PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingM, 34), new(0, 64));
        button.lockedIcon = card.AddIcon("lock", 34).Object.PinAt(new(1, 1), new(34), new(-10, -82));
        button.adviseNewBuilding = card.AddNumberBadge("!").Object.Parent!.PinAt(Vector2.One, new(28), new(2, 4));
        button.adviseNewBuilding.IsActiveSelf = false;
        button.overrideMaterial = icon.Object.Add<OverrideMaterialController>(one => one.graphics = [icon]);
        button.dragItem = card.Add<DraggableElement>();
        card.Add<Button>(click => click.Clicked.Add(button.OnClick)).ScaleWhenTouched().AddClickSound();
    }

    static (SceneObject Badge, Text Text) AddStoredLabel(SceneObject card)
    {
        var badge = card.AddChild("in storage").PinAt(new(0.5f, 0), new(CardSize.X - Theme.SpacingL, 32), new(0, 18));
        badge.AddBackground(Theme.ActiveDisc);
        var text = badge.AddText("", Theme.CreateTextOnColour(15, Theme.BlueEdge) with { Wraps = false });
        text.Object.FillParent(4);
        return (badge, text);
    }
}
