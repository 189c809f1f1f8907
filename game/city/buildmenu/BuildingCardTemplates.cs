namespace Vantor;

/// <summary>Templates of the cards in the build menu.</summary>
public static class BuildingCardTemplates
{
    public static readonly Vector2 CardSize = new(164, 214);

    const float PictureSize = 108;

    public static readonly PooledTemplate<BuildingButton> BuildingCardTemplate = new("building card", static parent =>
    {
        var card = parent.AddCard(Theme.NeutralEdge, CardSize, name: "building card");
        var price = card.AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });
        price.PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingM, 24), offset: new(0, 38));

        var costs = card.AddCostsGrid(hidesBackgrounds: true);
        costs.PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingXS, 28), offset: new(0, 8));
        costs.Object.CentreChildrenHorizontally();

        var required = card.AddEmptyText(Theme.CardName with { FontSize = 14, Colour = Theme.MutedBrown });
        required.PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingM, 48), offset: new(0, 12));
        var limit = card.AddEmptyText(Theme.Note);
        limit.PinAt(Anchor.TopLeft, size: new(48, 20), offset: new(10, -8));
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
        locked.PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingM, 52), offset: new(0, 10));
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
        button.icon = AddPictureOnDisc(card);
        button.txtBuildingName = card.AddEmptyText(Theme.CardName);
        button.txtBuildingName.PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingM, 34), offset: new(0, 64));
        AddLock(card, button);
        button.adviseNewBuilding = AddHiddenNewBadge(card);

        button.dragItem = card.Add<DraggableElement>();
        card.Add<Button>(clickable => clickable.Clicked.Add(button.OnClick)).ScaleWhenTouched().AddClickSound();
    }

    /// <summary>Adds a disc at the top of the card, and on it the picture of the building.</summary>
    static Image AddPictureOnDisc(SceneObject card)
    {
        card.AddChild("disc").PinAt(Anchor.Top, size: new(PictureSize - 6), offset: new(0, -8)).AddBackground(Theme.Disc);
        return card.AddEmptyPicture(PictureSize).PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -5));
    }

    /// <summary>Adds a padlock over the picture. While the card is locked, it is shown, and the picture is drawn in other colours.</summary>
    static void AddLock(SceneObject card, BaseDraggableBuildingButton button)
    {
        button.lockedIcon = card.AddIcon("lock", 34).Object.PinAt(Anchor.TopRight, size: new(34), offset: new(-10, -82));
        button.overrideMaterial = button.icon.Object.Add<OverrideMaterialController>(material => material.graphics = [button.icon]);
    }

    /// <summary>Adds the badge in the upper right corner, which marks buildings that the player hasn't seen yet.</summary>
    static SceneObject AddHiddenNewBadge(SceneObject card)
    {
        var badge = card.AddExclamationBadge().PinAt(Anchor.TopRight, size: new(28), offset: new(2, 4));
        badge.IsActiveSelf = false;
        return badge;
    }

    /// <summary>Adds the label that says how many buildings of this kind are in the storage.</summary>
    static (SceneObject Badge, Text Text) AddStoredLabel(SceneObject card)
    {
        var badge = card.AddChild("in storage").PinAt(Anchor.Bottom, size: new(CardSize.X - Theme.SpacingL, 32), offset: new(0, 18));
        badge.AddBackground(Theme.ActiveDisc);
        var text = badge.AddEmptyText(Theme.CreateTextOnColour(15, Theme.BlueEdge) with { Wraps = false });
        text.FillParent(4);
        return (badge, text);
    }
}
