namespace Vantor.NetworthViews;

/// <summary>The tab that shows the 50 net worth levels as a mountain road. The player's van marks his own level.</summary>
public sealed class MilestonesNetworthMenu : Component
{
    const float SideWidth = 300;

    MilestonesNetworthScrollView milestonesScrollView = null!;
    Text playerNetworthText = null!, playerNetworthPositionText = null!, nextText = null!;
    Image networthTier = null!;
    FillBar nextBar = null!;

    static PlayerStatusData Status => DataContainers.Get<RuntimePlayerStatusScriptable>().Data;

    static MilestonesNetworthConfigData Settings => DataContainers.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static MilestonesNetworthMenu Build(SceneObject body)
    {
        var root = body.Child("mountain road").FillParent();
        return root.Add<MilestonesNetworthMenu>(menu =>
        {
            menu.milestonesScrollView = root.CellList<MilestonesNetworthScrollView>(400, hasScrollbar: true);
            menu.milestonesScrollView.Object.FillParent();
            menu.milestonesScrollView.Object.Rect!.OffsetMax = new(-SideWidth - Theme.SpacingS, 0);
            var side = root.Child("player");
            (side.Rect!.AnchorMin, side.Rect.AnchorMax, side.Rect.Pivot) = (new(1, 0), Vector2.One, new(1, 0.5f));
            (side.Rect.OffsetMin, side.Rect.OffsetMax) = (new(-SideWidth, 0), Vector2.Zero);
            side.AddBackground(Theme.Well);
            menu.BuildSide(side);
            menu.milestonesScrollView.OnCollected(menu.ScrollToNextBox);
        });
    }

    void BuildSide(SceneObject side)
    {
        networthTier = side.Picture(null, 212);
        networthTier.Object.PinAt(new(0.5f, 1), new(212), new(0, -Theme.SpacingXL));
        playerNetworthPositionText = side.Text("", Theme.Heading with { Align = TextAlign.Centre, MinSize = 14 });
        playerNetworthPositionText.Object.PinAt(new(0.5f, 1), new(SideWidth - Theme.SpacingL, 58), new(0, -256));
        var sum = side.Row(row =>
        {
            row.Icon("net_worth", 40);
            playerNetworthText = row.Text("", Theme.Number with { Size = 28, Wraps = false });
        }, Theme.SpacingXS, name: "sum").PinAt(new(0.5f, 1), new(SideWidth - Theme.SpacingL, 40), new(0, -320)).CentreChildren();
        sum.Get<RowLayout>()!.Alignment = new(0.5f);
        nextBar = side.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 22, SideWidth - 48);
        nextBar.Object.PinAt(new(0.5f, 1), new(SideWidth - 48, 22), new(0, -380));
        nextText = side.Text("", Theme.Label with { Align = TextAlign.Centre });
        nextText.Object.PinAt(new(0.5f, 1), new(SideWidth - 32, 44), new(0, -408));
    }

    public void OnEnterPage()
    {
        var total = Status.GetTotalNetWorth();
        playerNetworthText.Content = $"{total:N0}";
        playerNetworthPositionText.Content = Status.GetLocalizedNetworthLabel();
        networthTier.Picture = Icons.Portrait(Settings.GetIconForLevel(Status.levelNetworth));
        var (min, max) = Settings.GetMinMaxNetworthByLevel(Status.levelNetworth);
        var isAtSummit = max < 0;
        nextBar.Object.SetActive(!isAtSummit);
        nextBar.SetTargetFillValue(LevelBar.GetShare(total, (min, max)), force: true);
        nextText.Content = isAtSummit ? StringTables.Get(Texts.NetworthLevels, "summit")
            : TextFormat.Fill(StringTables.Get(Texts.NetworthLevels, "to_next_bend"), HelperConvertAndFormat.FormatNumber((int)Math.Max(0, max - total)));
        milestonesScrollView.UpdateData(Settings.milestoneXNetworth);
        // scrolls to a box that can be collected, or to the player's level
        milestonesScrollView.DoJumpTo(IndexOf(FindLevelWithBox() ?? Status.levelNetworth), 0.5f);
    }

    /// <summary>Returns the lowest level whose box can be collected, or null. Level 1 is returned only if there is no other.</summary>
    static int? FindLevelWithBox() =>
        Settings.milestoneXNetworth.Where(MilestoneNetworthItemView.CanCollectBox).OrderBy(static milestone => milestone.level == 1).FirstOrDefault()?.level;

    static int IndexOf(int level) => Settings.milestoneXNetworth.Length - level;

    /// <summary>Scrolls to the next box that can be collected, after the player has collected one.</summary>
    void ScrollToNextBox()
    {
        if (Object.ActiveInHierarchy && FindLevelWithBox() is { } next)
            milestonesScrollView.GlideTo(IndexOf(next));
    }
}

/// <summary>The list of the road's sections. The highest level is at the top.</summary>
public sealed class MilestonesNetworthScrollView : CustomFancyScrollRect<MilestoneNetworthData, ContextMilestonesNetworth>
{
    const float GlideSeconds = 0.6f;

    protected override PooledTemplate<FancyCell<MilestoneNetworthData, ContextMilestonesNetworth>> CellPrefab => MilestoneNetworthItemView.Cell;

    protected override float CellSize => MilestoneNetworthItemView.Height;

    public void UpdateData(MilestoneNetworthData[] milestones) => UpdateContents([.. milestones.Reverse()]);

    public void OnCollected(Action collected) => Context.Collected = collected;

    public void GlideTo(int itemIndex) => ScrollTo(itemIndex, GlideSeconds);

    public void DoJumpTo(int itemIndex, float alignment) => JumpTo(Math.Clamp(itemIndex, 0, ItemsSource.Count - 1), alignment);
}

public sealed class ContextMilestonesNetworth : FancyScrollRectContext
{
    /// <summary>The view of each section that is visible now.</summary>
    public readonly Dictionary<MilestoneNetworthData, MilestoneNetworthItemView> milestoneDictionary = [];

    /// <summary>Called after the player has collected a mystery box.</summary>
    public Action? Collected;
}
