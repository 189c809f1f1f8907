namespace Vantor;

partial class LevelUpFX
{
    const float TopBarHeight = 88, RaysOffset = 84, DiscSize = 128, ListWidth = 1216, CellWidth = 150,
        MinCellWidth = 110, CellHeight = 158, UpgradeCellWidth = 204, UpgradeCellHeight = 52;

    /// <summary>A transparent layer over the background picture. It darkens the town, but leaves its lit windows visible.</summary>
    static readonly BoxStyle backgroundShade =
        new() { FillColour = Colour.FromHex("1B1E46").WithAlpha(0.24f), GradientBottomColour = Colour.FromHex("14183A").WithAlpha(0.66f) };

    static readonly PooledTemplate<LevelUpItemCell> newBuildingCellTemplate = new("new building", BuildNewBuildingCell);
    static readonly PooledTemplate<LevelUpItemCell> upgradeCellTemplate = new("higher building", BuildUpgradeCell);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("level up").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [LevelUpController.IN_LEVEL_UP_PAGE]);
        root.Add<LevelUpFX>(view =>
        {
            view.page = page;
            var window = root.AddChild("window").FillParent();

            // blocks taps on the city behind this page
            window.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
            var background = ScenePages.AddLayerBelowTopBar(window, "evening");
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
            background.AddBackgroundPicture("evening");
            background.AddChild("dusk").FillParent().AddBackground(backgroundShade);
            background.AddLightRays(Colour.FromHex("FFE9B0").WithAlpha(0.3f));
            background.Find("rays")!.Rect!.AnchoredPosition = new(0, RaysOffset - TopBarHeight / 2);
            var column = window.AddColumn(spacing: Theme.SpacingS, name: "content");
            column.AlignChildren(Anchor.Centre);
            column.FillParent();
            column.Rect!.OffsetMax = new(0, -TopBarHeight);
            view.BuildContent(column);
            view.levelUpFeedbacks = root.AddFeedbackEffects(new AudioFeedback(AudioList.LEVEL_UP));
            page.transitions = [root.AddWindowTransition(window, column)];
        });
        return page;
    }

    void BuildContent(SceneObject column)
    {
        column.AddText(new LocalizedText(TextTables.Rewards, "level_up"), Theme.CreateTextOnColour(40, Theme.OrangeEdge) with { Wraps = false }).Object
            .SetSize(ListWidth, 48);
        var levelArea = column.AddChild("level").SetSize(DiscSize, DiscSize);
        var burst = levelArea.AddChild("confetti").PinAt(Anchor.Centre, size: new(10));
        var disc = levelArea.AddChild("disc").PinAt(Anchor.Centre, size: new(DiscSize));
        disc.Add<CachedUiLayer>();
        disc.Add<BoxGraphic>(static shape => shape.Style =
            Theme.LevelDisc with { CornerRadius = DiscSize / 2, EdgeHeight = 9, BorderWidth = 5, BorderColour = Colour.White });
        txtLevel = disc.AddEmptyText(Theme.CreateTextOnColour(60, Theme.OrangeEdge) with { Wraps = false });
        txtLevel.FillParent(14);
        confetti = burst.Add<Confetti>();

        // the row of rewards has its final height from the start, so that the button below doesn't move while they appear
        uIListHolderComponent = AddCentredRow(column, "gains").SetSize(height: RewardCellFactory.CellSize.Y).Add<UIListHolderComponent>();
        scrollRect = column.AddScrollView(height: CellHeight + 2 * Theme.SpacingXS, isHorizontal: true, spacing: Theme.SpacingXS,
            padding: new Insets(Theme.SpacingS, Theme.SpacingXS));
        scrollRect.Object.SetSize(ListWidth);
        var list = scrollRect.Content.Object;
        list.AlignChildren(Anchor.Centre);
        list.Add<LayoutElement>(static element => element.MinWidth = ListWidth);
        buildingsHolder = list.Add<UIListHolderComponent>();
        upgradesHolder = AddCentredRow(column, "upgrades").SetSize(ListWidth, UpgradeCellHeight).Add<UIListHolderComponent>();
        rewardCellsPrefab = RewardCellFactory.CellTemplates;
        unlockedBuildingLevelUpItemCellPrefab = newBuildingCellTemplate;
        upgradeBuildingLevelUpItemCellPrefab = upgradeCellTemplate;
        column.AddRow(row =>
        {
            claimButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Rewards, "claim"), ShowAllOrCollect, 280).PressOnEnterKey();
            adButton = row.AddAdButton("2x", AdLocationIds.LevelUpReward, 200);
        });
    }

    static SceneObject AddCentredRow(SceneObject column, string name)
    {
        var line = column.AddRow(spacing: Theme.SpacingS, name: name).AlignChildren(Anchor.Centre);
        return line;
    }

    /// <summary>Returns the width at which all cells fit side by side.
    /// Cells don't get narrower than MinCellWidth, so the list scrolls if there are many.</summary>
    static float GetCellWidth(int count) => Math.Clamp((ListWidth - 2 * Theme.SpacingS + Theme.SpacingXS) / count - Theme.SpacingXS, MinCellWidth, CellWidth);

    static float GetUpgradeCellWidth(int count) => MathF.Min(UpgradeCellWidth, (ListWidth + Theme.SpacingS) / count - Theme.SpacingS);

    static LevelUpItemCell BuildNewBuildingCell(SceneObject parent)
    {
        var card = parent.AddCard(Theme.Green, new(CellWidth, CellHeight), name: "new building");
        var icon = card.AddEmptyPicture(104);
        icon.PinAt(Anchor.Top, size: new(104), offset: new(0, -6));
        var name = card.AddEmptyText(Theme.CardName with { FontSize = 16 });
        name.FillParent();
        name.Rect.AnchorMax = new(1, 0);
        name.Rect.OffsetMin = new(Theme.SpacingXS, 9);
        name.Rect.OffsetMax = new(-Theme.SpacingXS, 54);
        return AddCellComponents(card, icon, name, null);
    }

    /// <summary>Creates the small cell for a building that can now be upgraded.</summary>
    static LevelUpItemCell BuildUpgradeCell(SceneObject parent)
    {
        var line = parent.AddChild("higher building").SetSize(UpgradeCellWidth, UpgradeCellHeight);
        line.Add<CachedUiLayer>();
        line.AddBackground(Theme.Tooltip);
        var icon = line.AddEmptyPicture(46);
        icon.PinAt(Anchor.Left, size: new(46), offset: new(6, 0));
        var name = PlaceBesideIcon(line.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Left }), 0.5f, 1);
        var level = PlaceBesideIcon(line.AddText("",
            Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Align = TextAlign.Left, Colour = Theme.ExperienceColour }), 0, 0.5f);
        return AddCellComponents(line, icon, name, level);

        static Text PlaceBesideIcon(Text text, float minAnchorY, float maxAnchorY)
        {
            text.FillParent();
            text.Rect.AnchorMin = new(0, minAnchorY);
            text.Rect.AnchorMax = new(1, maxAnchorY);
            text.Rect.OffsetMin = new(58, minAnchorY == 0 ? 5 : -1);
            text.Rect.OffsetMax = new(-Theme.SpacingXS, minAnchorY == 0 ? 1 : -5);
            return text;
        }
    }

    static LevelUpItemCell AddCellComponents(SceneObject cellObject, Image icon, Text name, Text? level)
    {
        cellObject.Add<ScaleTransition>(static transition =>
        {
            transition.tweenType = Ease.BackOut;
            transition.movementTime = 0.35f;
        });
        return cellObject.Add<LevelUpItemCell>(cell => (cell.icon, cell.textName, cell.textLevelUpgrade) = (icon, name, level));
    }
}
