namespace Vantor.NetworthViews;

/// <summary>The tab that shows the 50 net worth levels as a mountain road. The player's van stands at the player's own level.</summary>
public sealed class MilestonesNetworthMenu : Component
{
    const float SidePanelWidth = 300;

    MilestonesNetworthScrollView milestonesScrollView = null!;
    Text playerNetworthText = null!, nextLevelText = null!;

    Text playerNetworthPositionText = null!;
    Image levelPicture = null!;
    FillBar nextLevelBar = null!;

    Text LevelNameText { get => playerNetworthPositionText; set => playerNetworthPositionText = value; }

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static MilestonesNetworthMenu Build(SceneObject body)
    {
        var root = body.AddChild("mountain road").FillParent();
        return root.Add<MilestonesNetworthMenu>(menu =>
        {
            menu.BuildLevelList(root);
            menu.BuildSidePanel(root);
        });
    }

    void BuildLevelList(SceneObject root)
    {
        milestonesScrollView = root.AddCellList<MilestonesNetworthScrollView>(height: 400, hasScrollbar: true);
        milestonesScrollView.SetBoxCollectedCallback(ScrollToNextBox);

        // the list fills the page, except for the side panel at the right
        milestonesScrollView.FillParent();
        milestonesScrollView.Object.Rect!.OffsetMax = new(-SidePanelWidth - Theme.SpacingS, 0);
    }

    /// <summary>Builds the panel about the player's own level. It is at the right of the list.</summary>
    void BuildSidePanel(SceneObject root)
    {
        var panel = AddPanelAtRightSide(root);
        BuildLevelNameAndSum(panel);
        BuildProgress(panel);
    }

    /// <summary>Adds the picture of the player's level, and below it the level's name and the player's total net worth.</summary>
    void BuildLevelNameAndSum(SceneObject panel)
    {
        const float pictureSize = 212, textWidth = SidePanelWidth - Theme.SpacingL;
        levelPicture = panel.AddEmptyPicture(pictureSize);
        PlaceInSidePanel(levelPicture.Object, distanceFromTop: Theme.SpacingXL, pictureSize, pictureSize);

        LevelNameText = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, MinFontSize = 14 });
        PlaceInSidePanel(LevelNameText.Object, distanceFromTop: 256, textWidth, height: 58);

        var networthRow = panel.AddRow(spacing: Theme.SpacingXS, name: "sum").AlignChildren(Anchor.Centre);
        PlaceInSidePanel(networthRow, distanceFromTop: 320, textWidth, height: 40);
        networthRow.AddIcon("net_worth", 40);
        playerNetworthText = networthRow.AddEmptyText(Theme.Number with { FontSize = 28, Wraps = false });
    }

    /// <summary>Adds the bar with the progress to the next level, and a text below it.</summary>
    void BuildProgress(SceneObject panel)
    {
        const float barWidth = SidePanelWidth - 48, barHeight = 22;
        nextLevelBar = panel.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, barHeight, barWidth);
        PlaceInSidePanel(nextLevelBar.Object, distanceFromTop: 380, barWidth, barHeight);
        nextLevelText = panel.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        PlaceInSidePanel(nextLevelText.Object, distanceFromTop: 408, width: SidePanelWidth - 32, height: 44);
    }

    /// <summary>Adds a panel that is as high as the page.</summary>
    static SceneObject AddPanelAtRightSide(SceneObject root)
    {
        var panel = root.AddChild("player").FillParent();

        // measures the panel's width from the right edge of the page
        panel.Rect!.AnchorMin = Anchor.BottomRight;
        panel.Rect.Pivot = Anchor.Right;
        panel.Rect.OffsetMin = new(-SidePanelWidth, 0);
        panel.AddBackground(Theme.SunkenArea);
        return panel;
    }

    /// <summary>Places a part of the side panel in the middle between its left and right edge.</summary>
    static void PlaceInSidePanel(SceneObject part, float distanceFromTop, float width, float height) =>
        part.PinAt(Anchor.Top, size: new(width, height), offset: new(0, -distanceFromTop));

    public void OnEnterPage()
    {
        var playerLevel = GameData.PlayerStatus.levelNetworth;
        var totalNetworth = GameData.PlayerStatus.GetTotalNetWorth();
        playerNetworthText.Content = $"{totalNetworth:N0}";
        LevelNameText.Content = GameData.PlayerStatus.GetLocalizedNetworthLabel();
        levelPicture.Picture = Icons.GetModelPicture(Settings.GetIconForLevel(playerLevel));
        ShowProgress(playerLevel, totalNetworth);

        // the middle of the list shows a mystery box that can be collected, or the player's level
        milestonesScrollView.UpdateData(Settings.milestoneXNetworth);
        var shownLevel = FindLevelWithBox() ?? playerLevel;
        milestonesScrollView.DoJumpTo(GetListIndex(shownLevel), alignment: 0.5f);
    }

    /// <summary>Shows how much net worth is missing for the next level.</summary>
    void ShowProgress(int playerLevel, long totalNetworth)
    {
        // the upper limit of the highest level is a negative number, because no level follows
        var networthRange = Settings.GetMinMaxNetworthByLevel(playerLevel);
        var isAtHighestLevel = networthRange.Max < 0;
        nextLevelBar.Object.SetActive(!isAtHighestLevel);
        nextLevelBar.SetTargetFillValue(LevelBar.GetLevelProgress(totalNetworth, networthRange), force: true);
        if (isAtHighestLevel)
        {
            nextLevelText.Content = StringTables.Get(TextTables.NetworthLevels, "summit");
            return;
        }

        var missingNetworth = (int)Math.Max(0, networthRange.Max - totalNetworth);
        var textFormat = StringTables.Get(TextTables.NetworthLevels, "to_next_bend");
        nextLevelText.Content = TextFormat.FillPlaceholders(textFormat, HelperConvertAndFormat.FormatNumber(missingNetworth));
    }

    /// <summary>Returns the lowest level with a mystery box that can be collected, or null if there is none. Returns level 1 only if no other level has one,
    /// because its box is just a welcome gift.</summary>
    static int? FindLevelWithBox()
    {
        var levelsWithBox = Array.FindAll(Settings.milestoneXNetworth, MilestoneNetworthItemView.CanCollectBox);
        var firstHigherLevel = Array.Find(levelsWithBox, static milestone => milestone.level > 1);
        return (firstHigherLevel ?? levelsWithBox.FirstOrDefault())?.level;
    }

    /// <summary>Returns the index of a level in the list, which begins with the highest level.</summary>
    static int GetListIndex(int level) => Settings.milestoneXNetworth.Length - level;

    /// <summary>Scrolls to the next mystery box that can be collected, after the player has collected one.</summary>
    void ScrollToNextBox()
    {
        if (!Object.IsActiveInHierarchy)
            return;

        var level = FindLevelWithBox();
        if (level is not null)
            milestonesScrollView.ScrollToSection(GetListIndex(level.Value));
    }
}

/// <summary>The list of all net worth levels. The highest level is at the top.</summary>
public sealed class MilestonesNetworthScrollView : CustomFancyScrollRect<MilestoneNetworthData, ContextMilestonesNetworth>
{
    const float ScrollSeconds = 0.6f;

    protected override PooledTemplate<ReusableCell<MilestoneNetworthData, ContextMilestonesNetworth>> CellPrefab => MilestoneNetworthItemView.CellTemplate;

    protected override float CellSize => MilestoneNetworthItemView.SectionHeight;

    public void UpdateData(MilestoneNetworthData[] milestones) => UpdateContents([.. milestones.Reverse()]);

    public void SetBoxCollectedCallback(Action collected) => Context.OnBoxCollected = collected;

    public void ScrollToSection(int itemIndex) => ScrollTo(itemIndex, ScrollSeconds);

    public void DoJumpTo(int itemIndex, float alignment) => JumpTo(Math.Clamp(itemIndex, 0, ItemsSource.Count - 1), alignment);
}

public sealed class ContextMilestonesNetworth : ScrollListSharedData
{
    /// <summary>For each net worth level that is visible in the list, the view that shows it.</summary>
    public readonly Dictionary<MilestoneNetworthData, MilestoneNetworthItemView> milestoneDictionary = [];

    /// <summary>Called after the player has collected a mystery box.</summary>
    public Action? OnBoxCollected;
}
