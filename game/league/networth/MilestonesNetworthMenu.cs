namespace Vantor.NetworthViews;

/// <summary>The mountain road: fifty bends from the attic to the summit, with a box at each. The player's van stands at his.</summary>
public sealed class MilestonesNetworthMenu : Component
{
    const float SideWidth = 300;

    /// <summary>After a box was taken, and on the way to the next.</summary>
    const float SecondsToSee = 1.1f, SecondsOfWay = 0.6f;

    readonly Listeners listeners = new();
    MilestonesNetworthScrollView milestonesScrollView = null!;
    Text playerNetworthText = null!, playerNetworthPositionText = null!, nextText = null!;
    Image networthTier = null!;
    FillBar nextBar = null!;

    static PlayerStatusData Status => Containers.Get<RuntimePlayerStatusScriptable>().Data;

    static MilestonesNetworthConfigData Settings => Containers.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static MilestonesNetworthMenu Build(SceneObject body)
    {
        var home = body.Child("mountain road").Filling();
        return home.Add<MilestonesNetworthMenu>(menu =>
        {
            menu.milestonesScrollView = home.Cells<MilestonesNetworthScrollView>(400, hasBar: true);
            menu.milestonesScrollView.Object.Filling();
            menu.milestonesScrollView.Object.Rect!.OffsetMax = new(-SideWidth - Theme.Space, 0);
            var side = home.Child("player");
            (side.Rect!.AnchorMin, side.Rect.AnchorMax, side.Rect.Pivot) = (new(1, 0), Vector2.One, new(1, 0.5f));
            (side.Rect.OffsetMin, side.Rect.OffsetMax) = (new(-SideWidth, 0), Vector2.Zero);
            side.Painted(Theme.Well);
            menu.BuildSide(side);
        });
    }

    void BuildSide(SceneObject side)
    {
        networthTier = side.Picture(null, 168);
        networthTier.Object.Pinned(new(0.5f, 1), new(168), new(0, -Theme.Wide));
        playerNetworthPositionText = side.Text("", Theme.Heading with { Align = TextAlign.Centre, MinSize = 14 });
        playerNetworthPositionText.Object.Pinned(new(0.5f, 1), new(SideWidth - Theme.Wide, 58), new(0, -200));
        var sum = side.Row(row =>
        {
            row.Icon("net_worth", 40);
            playerNetworthText = row.Text("", Theme.Number with { Size = 28, Wraps = false });
        }, Theme.Gap, name: "sum").Pinned(new(0.5f, 1), new(SideWidth - Theme.Wide, 40), new(0, -266)).Centred();
        sum.Get<RowGroup>()!.Alignment = new(0.5f);
        nextBar = side.GlidingBar(Theme.Orange, Theme.OrangeBelow, 22, SideWidth - 48);
        nextBar.Object.Pinned(new(0.5f, 1), new(SideWidth - 48, 22), new(0, -326));
        nextText = side.Text("", Theme.Label with { Align = TextAlign.Centre });
        nextText.Object.Pinned(new(0.5f, 1), new(SideWidth - 32, 44), new(0, -352));
    }

    public void OnEnterPage()
    {
        var total = Status.GetTotalNetWorth();
        playerNetworthText.Content = $"{total:N0}";
        playerNetworthPositionText.Content = Status.GetLocalizedNetworthLabel();
        networthTier.Picture = Icons.Portrait(Settings.GetIconForLevel(Status.levelNetworth));
        var (min, max) = Settings.GetMinMaxNetworthByLevel(Status.levelNetworth);
        nextBar.SetTargetFillValue(LevelBar.ShareOf(total, (min, max)), force: true);
        nextText.Content = max < 0 ? "" : TextFormat.Fill(StringTables.Get(Texts.NetworthLevels, "to_next_bend"), HelperConvertAndFormat.FormatNumber((int)Math.Max(0, max - total)));
        milestonesScrollView.UpdateData(Settings.milestoneXNetworth);
        milestonesScrollView.DoJumpTo(RowOf(FindWaiting() ?? Status.levelNetworth), 0.5f);
    }

    protected override void OnCreated() => listeners.Add<OnRoadBoxTaken>(_ => CallLater(SecondsToSee, () =>
    {
        if (FindWaiting() is { } next)
            milestonesScrollView.GoTo(RowOf(next), SecondsOfWay);
    }));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>The lowest bend with a box that waits; the welcome at the first one comes last, as nobody is called to it.</summary>
    static int? FindWaiting() => Settings.milestoneXNetworth.Where(MilestoneNetworthItemView.IsWaiting).OrderBy(static milestone => milestone.level == 1).FirstOrDefault()?.level;

    static int RowOf(int level) => Settings.milestoneXNetworth.Length - level;
}

/// <summary>The bends of the road, the highest on top.</summary>
public sealed class MilestonesNetworthScrollView : CustomFancyScrollRect<MilestoneNetworthData, ContextMilestonesNetworth>
{
    protected override Template<FancyCell<MilestoneNetworthData, ContextMilestonesNetworth>> CellPrefab => MilestoneNetworthItemView.Cell;

    protected override float CellSize => MilestoneNetworthItemView.Height;

    public void UpdateData(MilestoneNetworthData[] milestones) => UpdateContents([.. milestones.Reverse()]);

    public void DoJumpTo(int itemIndex, float alignment) => JumpTo(Math.Clamp(itemIndex, 0, ItemsSource.Count - 1), alignment);

    public void GoTo(int itemIndex, float seconds) => ScrollTo(itemIndex, seconds);
}

public sealed class ContextMilestonesNetworth : FancyScrollRectContext
{
    /// <summary>Who shows which bend.</summary>
    public readonly Dictionary<MilestoneNetworthData, MilestoneNetworthItemView> milestoneDictionary = [];
}
