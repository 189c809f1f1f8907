namespace Vantor.NetworthViews;

/// <summary>The tab that shows the 50 net worth levels as a mountain road. The player's van stands at the player's own level.</summary>
public sealed class MilestonesNetworthMenu : Component
{
    const float SidePanelWidth = 300;

    MilestonesNetworthScrollView milestonesScrollView = null!;
    Text playerNetworthText = null!, playerNetworthPositionText = null!, nextLevelText = null!;
    Image networthTier = null!;
    FillBar nextLevelBar = null!;

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static MilestonesNetworthMenu Build(SceneObject body)
    {
        var root = body.AddChild("mountain road").FillParent();
        return root.Add<MilestonesNetworthMenu>(menu =>
        {
            menu.milestonesScrollView = root.AddCellList<MilestonesNetworthScrollView>(400, hasScrollbar: true);
            menu.milestonesScrollView.FillParent();
            menu.milestonesScrollView.Object.Rect!.OffsetMax = new(-SidePanelWidth - Theme.SpacingS, 0);
            var side = root.AddChild("player");
            side.Rect!.AnchorMin = new(1, 0);
            side.Rect.AnchorMax = Vector2.One;
            side.Rect.Pivot = new(1, 0.5f);
            side.Rect.OffsetMin = new(-SidePanelWidth, 0);
            side.Rect.OffsetMax = Vector2.Zero;
            side.AddBackground(Theme.SunkenArea);
            menu.BuildSidePanel(side);
            menu.milestonesScrollView.SetCollectedCallback(menu.ScrollToNextBox);
        });
    }

    void BuildSidePanel(SceneObject side)
    {
        networthTier = side.AddEmptyPicture(212);
        networthTier.PinAt(Anchor.Top, size: new(212), offset: new(0, -Theme.SpacingXL));
        playerNetworthPositionText = side.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, MinFontSize = 14 });
        playerNetworthPositionText.PinAt(Anchor.Top, size: new(SidePanelWidth - Theme.SpacingL, 58), offset: new(0, -256));
        var sum = side.AddRow(row =>
        {
            row.AddIcon("net_worth", 40);
            playerNetworthText = row.AddEmptyText(Theme.Number with { FontSize = 28, Wraps = false });
        }, Theme.SpacingXS, name: "sum").PinAt(Anchor.Top, size: new(SidePanelWidth - Theme.SpacingL, 40), offset: new(0, -320)).AlignChildren(Anchor.Centre);
        nextLevelBar = side.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 22, SidePanelWidth - 48);
        nextLevelBar.PinAt(Anchor.Top, size: new(SidePanelWidth - 48, 22), offset: new(0, -380));
        nextLevelText = side.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        nextLevelText.PinAt(Anchor.Top, size: new(SidePanelWidth - 32, 44), offset: new(0, -408));
    }

    public void OnEnterPage()
    {
        var total = GameData.PlayerStatus.GetTotalNetWorth();
        playerNetworthText.Content = $"{total:N0}";
        playerNetworthPositionText.Content = GameData.PlayerStatus.GetLocalizedNetworthLabel();
        networthTier.Picture = Icons.GetPortrait(Settings.GetIconForLevel(GameData.PlayerStatus.levelNetworth));
        var (min, max) = Settings.GetMinMaxNetworthByLevel(GameData.PlayerStatus.levelNetworth);
        var isAtSummit = max < 0;
        nextLevelBar.Object.SetActive(!isAtSummit);
        nextLevelBar.SetTargetFillValue(LevelBar.GetLevelProgress(total, (min, max)), force: true);
        nextLevelText.Content = isAtSummit ? StringTables.Get(TextTables.NetworthLevels, "summit")
            : TextFormat.FillPlaceholders(StringTables.Get(TextTables.NetworthLevels, "to_next_bend"),
                HelperConvertAndFormat.FormatNumber((int)Math.Max(0, max - total)));
        milestonesScrollView.UpdateData(Settings.milestoneXNetworth);

        // scrolls to a mystery box that can be collected, or to the player's level
        milestonesScrollView.DoJumpTo(GetListIndex(FindLevelWithBox() ?? GameData.PlayerStatus.levelNetworth), 0.5f);
    }

    /// <summary>Searches level 2, level 3 and so on, and finally level 1, for a mystery box that can be collected.
    /// Returns the first such level, or null.</summary>
    static int? FindLevelWithBox() =>
        Settings.milestoneXNetworth.Where(MilestoneNetworthItemView.CanCollectBox).OrderBy(static milestone => milestone.level == 1).FirstOrDefault()?.level;

    static int GetListIndex(int level) => Settings.milestoneXNetworth.Length - level;

    /// <summary>Scrolls to the next mystery box that can be collected, after the player has collected one.</summary>
    void ScrollToNextBox()
    {
        if (Object.IsActiveInHierarchy && FindLevelWithBox() is { } next)
            milestonesScrollView.ScrollToSection(GetListIndex(next));
    }
}

/// <summary>The list of all net worth levels. The highest level is at the top.</summary>
public sealed class MilestonesNetworthScrollView : CustomFancyScrollRect<MilestoneNetworthData, ContextMilestonesNetworth>
{
    const float ScrollSeconds = 0.6f;

    protected override PooledTemplate<ReusableCell<MilestoneNetworthData, ContextMilestonesNetworth>> CellPrefab => MilestoneNetworthItemView.CellTemplate;

    protected override float CellSize => MilestoneNetworthItemView.SectionHeight;

    public void UpdateData(MilestoneNetworthData[] milestones) => UpdateContents([.. milestones.Reverse()]);

    public void SetCollectedCallback(Action collected) => Context.OnBoxCollected = collected;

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
