namespace Vantor;

partial class LevelUpFX
{
    const float TopBarHeight = 88, DiscSize = 112;

    /// <summary>The time in which the rays of light disappear when the disc with the level leaves its place.</summary>
    const float RayFadeSeconds = 0.4f;

    /// <summary>The width of the page's content, unless the window is taller than wide.</summary>
    const float UsualListWidth = 1216;

    /// <summary>In a tall window, this page is larger than others, because it has more space.</summary>
    const float EnlargementInTallWindow = 1.9f;

    /// <summary>The size of a cell for a new building.</summary>
    const float CellWidth = 150, MinCellWidth = 110, CellHeight = 158;

    /// <summary>The size of a cell for a possible upgrade, and the distance of its texts from its left side.</summary>
    const float UpgradeCellWidth = 204, UpgradeCellHeight = 52, UpgradeTextX = 58;

    /// <summary>A layer that darkens the player's city behind the page.</summary>
    static readonly BoxStyle backgroundShade = new()
    {
        FillColour = Colour.FromHex("1B1E46").WithAlpha(0.72f),
        GradientBottomColour = Colour.FromHex("14183A").WithAlpha(0.88f),
    };

    static readonly PooledTemplate<LevelUpItemCell> newBuildingCellTemplate = new("new building", BuildNewBuildingCell);
    static readonly PooledTemplate<LevelUpItemCell> upgradeCellTemplate = new("higher building", BuildUpgradeCell);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("level up").FillParent();

        // OnCreated of LevelUpFX already uses the page, so the page is added first
        var page = root.Add<UIPage>(static page => page.showOn = [LevelUpController.IN_LEVEL_UP_PAGE]);
        root.Add<LevelUpFX>(view =>
        {
            view.page = page;
            var window = root.AddChild("window").FillParent();
            view.AddTapShield(window);
            view.lightRays = AddBackground(window);
            view.rayFade = view.lightRays.Add<CanvasGroupTransition>(static fade => fade.movementTime = RayFadeSeconds);
            var column = AddColumnBelowTopBar(window);
            view.BuildContent(column);
            view.levelUpFeedbacks = root.AddFeedbackEffects(new AudioFeedback(AudioList.LEVEL_UP));
            page.transitions = [root.AddWindowTransition(window, column)];
        });
        return page;
    }

    /// <summary>Adds an invisible button that keeps taps away from the city behind this page. A tap shows all rewards at once.</summary>
    void AddTapShield(SceneObject window)
    {
        var shield = window.AddChild("shield").FillParent();
        shield.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        shield.Add<Button>().Clicked.Add(ShowAllCells);
    }

    /// <summary>Darkens the city, and adds rays of light. Returns the rays.</summary>
    static SceneObject AddBackground(SceneObject window)
    {
        var background = ScenePages.AddLayerBelowTopBar(window, "dusk");
        background.AddBackground(backgroundShade);
        background.AddLightRays(Colour.FromHex("FFE9B0").WithAlpha(0.3f));
        return background.Find("rays")!;
    }

    static SceneObject AddColumnBelowTopBar(SceneObject window)
    {
        var layer = window.AddChild("enlarged").FillParent();
        layer.Add<TallWindowLayer>(static component => component.Enlargement = EnlargementInTallWindow);
        var column = layer.AddColumn(spacing: Theme.SpacingS, name: "content").FillParent();
        column.AlignChildren(Anchor.Centre);
        column.Rect!.OffsetMax = new(0, -TopBarHeight);
        return column;
    }

    /// <summary>
    /// Builds the page from top to bottom: the title, the new level, the rewards, the new buildings, the possible upgrades, and the buttons.
    /// </summary>
    void BuildContent(SceneObject column)
    {
        var title = column.AddText(new LocalizedText(TextTables.Rewards, "level_up"), Theme.CreateTextOnColour(40, Theme.OrangeEdge) with { Wraps = false });
        title.Object.SetSize(height: 48);
        titleFade = title.Object.Add<CanvasGroupTransition>();
        BuildLevelDisc(column);

        // the row of rewards has its final height from the start, so that the button below doesn't move while they appear
        var rewardRow = column.AddRow(spacing: Theme.SpacingS, name: "gains").SetSize(height: RewardCellFactory.CellSize.Y);
        RewardsHolder = rewardRow.Add<UIListHolderComponent>();

        BuildBuildingList(column);
        upgradesHolder = column.AddGrid(new(UpgradeCellWidth, UpgradeCellHeight), name: "upgrades").Add<UIListHolderComponent>();
        BuildButtons(column);
    }

    /// <summary>Adds the button that collects the rewards, and the one that doubles them after an ad.</summary>
    void BuildButtons(SceneObject column)
    {
        var row = column.AddRow(padding: new(Left: 0, Top: Theme.SpacingM, Right: 0, Bottom: 0));
        buttonFade = row.Add<CanvasGroupTransition>();
        claimButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Rewards, "claim"), CollectRewards, width: 280).PressOnEnterKey();
        adButton = row.AddAdButton("2x", AdLocationIds.LevelUpReward, width: 200);
    }

    /// <summary>Adds the disc with the player's level. Confetti comes from behind it.</summary>
    void BuildLevelDisc(SceneObject column)
    {
        var levelArea = column.AddChild("level").SetSize(DiscSize, DiscSize);
        var confettiOrigin = levelArea.AddChild("confetti").PinAt(Anchor.Centre, size: new(10));
        var disc = levelArea.AddChild("disc").PinAt(Anchor.Centre, size: new(DiscSize));
        disc.Add<CachedUiLayer>();
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.LevelDisc with
        {
            CornerRadius = DiscSize / 2,
            EdgeHeight = 9,
            BorderWidth = 5,
            BorderColour = Colour.White,
        });
        txtLevel = disc.AddEmptyText(Theme.CreateTextOnColour(60, Theme.OrangeEdge) with { Wraps = false });
        txtLevel.FillParent(margin: 14);
        confetti = confettiOrigin.Add<Confetti>();
    }

    /// <summary>Adds the list of new buildings, which scrolls if there are many.</summary>
    void BuildBuildingList(SceneObject column)
    {
        scrollRect = column.AddScrollView(height: CellHeight + 2 * Theme.SpacingXS, isHorizontal: true, spacing: Theme.SpacingXS,
            padding: new Insets(Theme.SpacingS, Theme.SpacingXS));
        buildingsHolder = scrollRect.Content.Object.Add<UIListHolderComponent>();
    }

    /// <summary>The width of the page's content. In a tall window, the content is enlarged, so less of it fits side by side.</summary>
    float ListWidth => UsualListWidth / PageEnlargement;

    float PageEnlargement => TallWindowLayer.GetEnlargement(World.Ui, EnlargementInTallWindow);

    /// <summary>Arranges the new buildings in a row, and the possible upgrades in one or several rows.</summary>
    void ArrangeBuildings()
    {
        arrangedWidth = ListWidth;
        ArrangeNewBuildings();
        ArrangeUpgrades();
    }

    /// <summary>Centres the new buildings in their list, and makes them so narrow that all fit side by side.
    /// They don't get narrower than MinCellWidth, so the list scrolls if there are many.</summary>
    void ArrangeNewBuildings()
    {
        var cells = buildingsHolder.GetList();
        var innerListWidth = ListWidth - 2 * Theme.SpacingS;
        var fittingWidth = (innerListWidth + Theme.SpacingXS) / cells.Count - Theme.SpacingXS;
        var cellWidth = Math.Clamp(fittingWidth, MinCellWidth, CellWidth);
        foreach (var cell in cells)
            cell.SetSize(cellWidth, CellHeight);

        var totalWidth = cells.Count * (cellWidth + Theme.SpacingXS) - Theme.SpacingXS;
        var spaceOnLeft = MathF.Max(Theme.SpacingS, (ListWidth - totalWidth) / 2);
        var row = buildingsHolder.Object.Get<RowLayout>()!;
        row.Padding = row.Padding with { Left = spaceOnLeft };
        scrollRect.Object.SetSize(ListWidth);
    }

    /// <summary>Arranges the possible upgrades in a single row. In a tall window, in which they are larger, a row contains three at most.</summary>
    void ArrangeUpgrades()
    {
        const int maxColumnsInTallWindow = 3;
        var columnCount = Math.Max(1, upgradesHolder.GetList().Count);
        var isWindowTall = ListWidth < UsualListWidth;
        if (isWindowTall)
        {
            // distributes the upgrades evenly: four are in two rows of two
            var rowCount = MathF.Ceiling((float)columnCount / maxColumnsInTallWindow);
            columnCount = (int)MathF.Ceiling(columnCount / rowCount);
        }

        var grid = upgradesHolder.Object.Get<GridLayout>()!;
        var fittingWidth = (ListWidth + Theme.SpacingS) / columnCount - Theme.SpacingS;
        grid.CellSize = new(MathF.Min(UpgradeCellWidth, fittingWidth), UpgradeCellHeight);
        grid.ColumnCount = columnCount;
    }

    /// <summary>Creates the cell for a building that can now be built.</summary>
    static LevelUpItemCell BuildNewBuildingCell(SceneObject parent)
    {
        const float iconSize = 104, iconTop = 6;
        var card = parent.AddCard(Theme.Green, new(CellWidth, CellHeight), name: "new building");
        var icon = card.AddEmptyPicture(iconSize);
        icon.PinAt(Anchor.Top, size: new(iconSize), offset: new(0, -iconTop));

        var name = card.AddEmptyText(Theme.CardName with { FontSize = 16 });
        PlaceBelowIcon(name);
        return AddCellComponents(card, icon, name, level: null);
    }

    /// <summary>Places a text in the lower part of a card, over the whole width.</summary>
    static void PlaceBelowIcon(Text text)
    {
        // heights above the lower edge of the card
        const float lowerEdge = 9, upperEdge = 54;
        text.FillParent();
        text.Rect.AnchorMax = Anchor.BottomRight;
        text.Rect.OffsetMin = new(Theme.SpacingXS, lowerEdge);
        text.Rect.OffsetMax = new(-Theme.SpacingXS, upperEdge);
    }

    /// <summary>Creates the small cell for a building that can now be upgraded.</summary>
    static LevelUpItemCell BuildUpgradeCell(SceneObject parent)
    {
        var cell = parent.AddChild("higher building").SetSize(UpgradeCellWidth, UpgradeCellHeight);
        cell.Add<CachedUiLayer>();
        cell.AddBackground(Theme.Tooltip);

        const float iconSize = 46, iconX = 6;
        var icon = cell.AddEmptyPicture(iconSize);
        icon.PinAt(Anchor.Left, size: new(iconSize), offset: new(iconX, 0));

        var nameStyle = Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Left };
        var name = cell.AddEmptyText(nameStyle);
        PlaceInUpperHalf(name);
        var level = cell.AddEmptyText(nameStyle with { FontSize = 13, Colour = Theme.ExperienceColour });
        PlaceInLowerHalf(level);
        return AddCellComponents(cell, icon, name, level);
    }

    /// <summary>Places a text beside the icon, in the upper half of a small cell.</summary>
    static void PlaceInUpperHalf(Text text)
    {
        text.FillParent();
        text.Rect.AnchorMin = Anchor.Left;
        text.Rect.OffsetMin = new(UpgradeTextX, -1);
        text.Rect.OffsetMax = new(-Theme.SpacingXS, -5);
    }

    /// <summary>Places a text beside the icon, in the lower half of a small cell.</summary>
    static void PlaceInLowerHalf(Text text)
    {
        text.FillParent();
        text.Rect.AnchorMax = Anchor.Right;
        text.Rect.OffsetMin = new(UpgradeTextX, 5);
        text.Rect.OffsetMax = new(-Theme.SpacingXS, 1);
    }

    /// <summary>Adds the components that fill the cell and let it appear.</summary>
    static LevelUpItemCell AddCellComponents(SceneObject cellObject, Image icon, Text name, Text? level)
    {
        cellObject.Add<ScaleTransition>(static transition =>
        {
            transition.tweenType = Ease.BackOut;
            transition.movementTime = 0.35f;
        });
        return cellObject.Add<LevelUpItemCell>(cell =>
        {
            cell.icon = icon;
            cell.textName = name;
            cell.textLevelUpgrade = level;
        });
    }
}
