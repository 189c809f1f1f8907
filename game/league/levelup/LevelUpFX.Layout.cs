namespace Vantor;

partial class LevelUpFX
{
    const float TopBar = 88, RaysAbove = 84, DiscSize = 128, ListWidth = 1216, CellWidth = 150,
        LeastCellWidth = 110, CellHeight = 158, LineWidth = 204, LineHeight = 52;

    /// <summary>A transparent layer over the background picture. It darkens the town, but leaves its lit windows visible.</summary>
    static readonly BoxStyle dusk = new() { Fill = Colour.FromHex("1B1E46").WithAlpha(0.24f), FillBelow = Colour.FromHex("14183A").WithAlpha(0.66f) };

    static readonly PooledTemplate<LevelUpItemCell> newBuildingTemplate = new("new building", BuildNewBuildingCell);
    static readonly PooledTemplate<LevelUpItemCell> upgradeTemplate = new("higher building", BuildUpgradeCell);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("level up").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [LevelUpController.IN_LEVEL_UP_PAGE]);
        root.Add<LevelUpFX>(view =>
        {
            view.page = page;
            var window = root.Child("window").FillParent();
            // blocks taps on the city behind this page
            window.Child("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
            var background = ScenePages.AddLayerBelowTopBar(window, "evening");
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            background.BackgroundPicture("evening");
            background.Child("dusk").FillParent().AddBackground(dusk);
            background.Rays(Colour.FromHex("FFE9B0").WithAlpha(0.3f));
            background.Find("rays")!.Rect!.AnchoredPosition = new(0, RaysAbove - TopBar / 2);
            var column = window.Column(null, Theme.SpacingS, name: "content");
            column.Get<ColumnLayout>()!.StretchesChildren = false;
            column.Get<ColumnLayout>()!.Alignment = new(0.5f);
            column.FillParent();
            column.Rect!.OffsetMax = new(0, -TopBar);
            view.Fill(column);
            view.levelUpFeedbacks = root.AddFeedbacks(new AudioFeedback(AudioList.LEVEL_UP));
            page.transitions = [root.AddWindowTransition(window, column)];
        });
        return page;
    }

    void Fill(SceneObject column)
    {
        column.Text(new LocalizedText(Texts.Gains, "level_up"), Theme.TextOnColour(40, Theme.OrangeEdge) with { Wraps = false }).Object.SetSize(ListWidth, 48);
        var levelArea = column.Child("level").SetSize(DiscSize, DiscSize);
        var burst = levelArea.Child("confetti").PinAt(new(0.5f), new(10));
        var disc = levelArea.Child("disc").PinAt(new(0.5f), new(DiscSize));
        disc.Add<TextureLayer>();
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.LevelDisc with { Radius = DiscSize / 2, Edge = 9, Border = 5, BorderColour = Colour.White });
        txtLevel = disc.Text("", Theme.TextOnColour(60, Theme.OrangeEdge) with { Wraps = false });
        txtLevel.Object.FillParent(14);
        confetti = burst.Add<Confetti>();
        // the row of rewards has its final height from the start, so that the button below doesn't move while they appear
        uIListHolderComponent = Line(column, "gains").SetSize(height: RewardCellFactory.CellSize.Y).Add<UIListHolderComponent>();
        scrollRect = column.Scroll(static _ => { }, CellHeight + 2 * Theme.SpacingXS, isHorizontal: true, spacing: Theme.SpacingXS,
            padding: new Insets(Theme.SpacingS, Theme.SpacingXS));
        scrollRect.Object.SetSize(ListWidth);
        var list = scrollRect.Content.Object;
        list.Get<RowLayout>()!.StretchesChildren = false;
        list.Get<RowLayout>()!.Alignment = new(0.5f);
        list.Add<LayoutElement>(static element => element.MinWidth = ListWidth);
        buildingsHolder = list.Add<UIListHolderComponent>();
        upgradesHolder = Line(column, "upgrades").SetSize(ListWidth, LineHeight).Add<UIListHolderComponent>();
        rewardCellsPrefab = RewardCellFactory.Cells;
        unlockedBuildingLevelUpItemCellPrefab = newBuildingTemplate;
        upgradeBuildingLevelUpItemCellPrefab = upgradeTemplate;
        column.Row(row =>
        {
            claimButton = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Gains, "claim"), Claim, 280).PressOnEnter();
            adButton = row.AdButton("2x", AdLocations.LevelUpReward, 200);
        });
    }

    static SceneObject Line(SceneObject column, string name)
    {
        var line = column.Row(null, Theme.SpacingS, name: name).CentreChildren();
        line.Get<RowLayout>()!.Alignment = new(0.5f);
        return line;
    }

    /// <summary>Returns a width at which all cells fit side by side, but at least a minimum. If they don't fit then, the list scrolls.</summary>
    static float GetCellWidth(int count) => Math.Clamp((ListWidth - 2 * Theme.SpacingS + Theme.SpacingXS) / count - Theme.SpacingXS, LeastCellWidth, CellWidth);

    static float GetLineWidth(int count) => MathF.Min(LineWidth, (ListWidth + Theme.SpacingS) / count - Theme.SpacingS);

    static LevelUpItemCell BuildNewBuildingCell(SceneObject parent)
    {
        var card = parent.Card(Theme.Green, new(CellWidth, CellHeight), name: "new building");
        var icon = card.Picture(null, 104);
        icon.Object.PinAt(new(0.5f, 1), new(104), new(0, -6));
        var name = card.Text("", Theme.CardName with { Size = 16 });
        name.Object.FillParent();
        (name.Rect.AnchorMax, name.Rect.OffsetMin, name.Rect.OffsetMax) = (new(1, 0), new(Theme.SpacingXS, 9), new(-Theme.SpacingXS, 54));
        return AddCell(card, icon, name, null);
    }

    /// <summary>Creates the small cell for a building that can now be upgraded.</summary>
    static LevelUpItemCell BuildUpgradeCell(SceneObject parent)
    {
        var line = parent.Child("higher building").SetSize(LineWidth, LineHeight);
        line.Add<TextureLayer>();
        line.AddBackground(Theme.Tip);
        var icon = line.Picture(null, 46);
        icon.Object.PinAt(new(0, 0.5f), new(46), new(6, 0));
        var name = PlaceBesideIcon(line.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 9, Align = TextAlign.Left }), 0.5f, 1);
        var level = PlaceBesideIcon(line.Text("",
            Theme.TextOnGlass with { Size = 13, MinSize = 9, Align = TextAlign.Left, Colour = Theme.Experience }), 0, 0.5f);
        return AddCell(line, icon, name, level);

        static Text PlaceBesideIcon(Text text, float minAnchorY, float maxAnchorY)
        {
            text.Object.FillParent();
            (text.Rect.AnchorMin, text.Rect.AnchorMax) = (new(0, minAnchorY), new(1, maxAnchorY));
            (text.Rect.OffsetMin, text.Rect.OffsetMax) = (new(58, minAnchorY == 0 ? 5 : -1), new(-Theme.SpacingXS, minAnchorY == 0 ? 1 : -5));
            return text;
        }
    }

    static LevelUpItemCell AddCell(SceneObject cellObject, Image icon, Text name, Text? level)
    {
        cellObject.Add<ScaleTransition>(static transition =>
        {
            transition.tweenType = Ease.BackOut;
            transition.movementTime = 0.35f;
        });
        return cellObject.Add<LevelUpItemCell>(cell => (cell.icon, cell.textName, cell.textLevelUpgrade) = (icon, name, level));
    }
}
