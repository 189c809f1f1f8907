namespace Vantor.UI;

partial class CollectionSelectedMenu
{
    const float TopBarHeight = 92, BarWidth = 820, BarHeight = 92;

    /// <summary>The distance from the ends of the progress bar to the edge of its panel.</summary>
    const float BarMargin = 50;

    /// <summary>The scale of the panel and of the buttons in a tall window, where the panel is above the buttons.</summary>
    const float TallWindowEnlargement = 1.5f;

    /// <summary>The backgrounds of the rarity's name, for each rarity.</summary>
    static readonly BoxStyle[] rarityStyles = [.. Enumerable.Range(0, 5).Select(static rarity => CreateRarityStyle((Rarity)rarity))];

    public static CollectionSelectedMenu Build(SceneObject parent, Collection3DController controller,
        CollectionRewardsView rewards, CollectionCompletedView banner, CollectionCompletedLoreView lore)
    {
        var root = parent.AddChild("one collection").FillParent();
        return root.Add<CollectionSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            menu.rewardsView = rewards;
            menu.collectionCompletedView = banner;
            menu.loreView = lore;
            menu.BuildHead(root);
            menu.BuildStatues(root);
            menu.BuildButtons(root);
            var cover = root.AddChild("cover").FillParent();
            cover.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
            menu.initialTransition = cover.AddFadeInAndOut(0.25f);
        });
    }

    static BoxStyle CreateRarityStyle(Rarity rarity) => new()
    {
        FillColour = Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.Black, 0.25f),
        CornerRadius = 40,
        BorderWidth = 2,
        BorderColour = Colour.White,
    };

    /// <summary>Builds the exit button, the collection's name and rarity, and its net worth.</summary>
    void BuildHead(SceneObject parent)
    {
        var exit = parent.AddIconButton(ButtonStyle.Accent, "back", Close, size: 56);
        exit.Object.PinAt(Anchor.TopLeft, size: new(56), offset: new(Theme.SpacingL, -TopBarHeight - Theme.SpacingS));
        exit.Object.Add<BackButtonUI>(backKey => backKey.button = exit);
        exitButton = exit.Object.AddFadeInAndOut();

        BuildNameSign(parent);
        BuildNetworth(parent);
    }

    /// <summary>Builds a sign with the name of the collection at the left, and its rarity at the right.</summary>
    void BuildNameSign(SceneObject parent)
    {
        // to the right of the exit button
        const float distanceFromLeft = Theme.SpacingL + 68;
        var sign = parent.AddChild("sign").PinAt(Anchor.TopLeft, size: new(420, 62), offset: new(distanceFromLeft, -TopBarHeight - Theme.SpacingXS));
        sign.AddBackground(Theme.Pill with { CornerRadius = 18 });

        const float rarityWidth = 112, gapBesideRarity = 18;
        collectionName = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, MinFontSize = 15, Align = TextAlign.Left });
        collectionName.FillParent();
        collectionName.Rect.OffsetMin = new(Theme.SpacingM, 4);
        collectionName.Rect.OffsetMax = new(-rarityWidth - gapBesideRarity, -4);

        var rarity = sign.AddChild("rarity").PinAt(Anchor.Right, size: new(rarityWidth, 30), offset: new(-Theme.SpacingS, 0));
        rarityContent = rarity.Add<RarityContent>(content =>
            content.rarityBackground = [.. rarityStyles.Select(style => AddRarityBackground(rarity, style))]);
        rarityText = rarity.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        rarityText.FillParent(4);
    }

    static SceneObject AddRarityBackground(SceneObject rarity, BoxStyle style)
    {
        var background = rarity.AddChild("ground").FillParent();
        background.AddBackground(style);
        return background;
    }

    void BuildNetworth(SceneObject parent)
    {
        var networth = parent.AddChild("worth").PinAt(Anchor.TopRight, size: new(300, 44), offset: new(-Theme.SpacingL, -TopBarHeight - Theme.SpacingM));
        networth.AddBackground(Theme.Pill);
        networth.AddIcon("net_worth").PinAt(Anchor.Left, size: new(46), offset: new(-8, 0));
        var bar = networth.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 30, width: 246);
        bar.PinAt(Anchor.Right, size: new(246, 30), offset: new(-Theme.SpacingXS, 0));

        // ShowNetworth fills all bars of this list
        networthValue = [bar];
    }

    /// <summary>Builds a panel at the bottom with the progress bar of the collection, and on the bar the levels of the collection's statue.</summary>
    void BuildStatues(SceneObject parent)
    {
        var panel = parent.AddChild("statues").PinAt(Anchor.Bottom, size: new(BarWidth, BarHeight), offset: new(0, Theme.SpacingM));
        panel.AddBackground(Theme.Panel with { CornerRadius = 22, EdgeHeight = 5, ShadowWidth = 16 });
        panel.Add<TallWindowShift>(static shift => (shift.Way, shift.Enlargement) = (new(0, 210), TallWindowEnlargement));

        const float trackWidth = BarWidth - 2 * BarMargin;
        colectionStatusBar = panel.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 20, trackWidth);
        colectionStatusBar.PinAt(Anchor.Centre, size: new(trackWidth, 20), offset: new(0, -8));
        placedItemCountText = panel.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false, Align = TextAlign.Left });
        placedItemCountText.PinAt(Anchor.TopLeft, size: new(200, 22), offset: new(BarMargin, -12));

        AddStatueLevels(panel, trackWidth);
    }

    /// <summary>Adds bronze after one third of the progress bar, silver after two thirds, and gold at its end.</summary>
    void AddStatueLevels(SceneObject panel, float trackWidth)
    {
        const int levelCount = (int)StatuesLevel.LENGTH;
        statueMilestoneView = new CollectionStatueMilestoneView[levelCount];
        for (var level = 0; level < levelCount; level++)
        {
            var distanceFromBarStart = trackWidth * (level + 1) / levelCount;
            var centre = new Vector2(BarMargin + distanceFromBarStart, BarHeight / 2 + 8);
            statueMilestoneView[level] = CollectionStatueMilestoneView.Build(panel, (StatuesLevel)level, centre);
        }
    }

    /// <summary>Builds the scout's button on the left side, and the buttons for the story and for showing all items on the right side.</summary>
    void BuildButtons(SceneObject parent)
    {
        scoutButton = ScoutButtonController.Build(parent);
        scoutButton.PinAt(Anchor.BottomLeft, size: ScoutButtonController.ButtonSize, offset: new(Theme.SpacingL, Theme.SpacingM));
        scoutButton.Object.Add<TallWindowShift>(static shift => shift.Enlargement = TallWindowEnlargement);

        var column = parent.AddColumn(spacing: Theme.SpacingS, name: "buttons");
        column.PinAt(Anchor.BottomRight, size: new(60, 260), offset: new(-Theme.SpacingL, Theme.SpacingM));
        column.Add<TallWindowShift>(static shift => shift.Enlargement = TallWindowEnlargement);
        column.AlignChildren(Anchor.BottomRight);
        storyButton = column.AddIconButton(ButtonStyle.Navigation, "story", OpenStory, size: 60).Object.AddFadeInAndOut();
        BuildEyeButtons(column.AddChild("eye").SetSize(60, 60));
    }

    /// <summary>Builds two buttons in the same place, of which at most one is visible: one shows all items, the other one only those that are placed.</summary>
    void BuildEyeButtons(SceneObject place)
    {
        var showAll = place.AddIconButton(ButtonStyle.Navigation, "eye", () => ShowAllItems(show: true), size: 60, name: "show all");
        buttonShowAllItems = showAll.Object.FillParent().AddFadeInAndOut();

        var showOnlyPlaced = place.AddIconButton(ButtonStyle.Accent, "eye", () => ShowAllItems(show: false), size: 60, name: "show missing");
        buttonResetShowAllItems = showOnlyPlaced.Object.FillParent().AddFadeInAndOut();
    }
}
