using Vantor.UI;

namespace Vantor.DailyTasks;

partial class DailyTasksMenu
{
    /// <summary>Size of the slate on which the tasks are written, with its frame.</summary>
    static readonly Vector2 slateSize = new(1096, 452);

    /// <summary>Size of the writing area inside the slate's frame.</summary>
    static readonly Vector2 writingAreaSize = new(1050, 406);

    const float ListHeight = 312, MinLineHeight = 52, MaxLineHeight = 76;

    /// <summary>Padding on the left of each line in the list of tasks.</summary>
    internal const float LinePadding = 11;

    /// <summary>Padding on the right of each line, where the scrollbar is.</summary>
    internal const float ScrollbarPadding = Theme.SpacingM;

    internal static readonly Colour chalkColour = Colour.FromHex("F4F1EA");

    internal static readonly TextStyle chalkTextStyle =
        new() { FontSize = 19, MinFontSize = 12, Weight = FontWeight.SemiBold, Colour = chalkColour, Wraps = false };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.AddChild("today").FillParent();
        var page = root.Add<UIPage>();
        root.Add<DailyTasksMenu>(menu =>
        {
            BuildSlate(root.AddChild("slate").PinAt(Anchor.Centre, size: slateSize));
            var board = root.AddChild("board").PinAt(Anchor.Centre, size: writingAreaSize);
            var lines = board.AddChild("lines").FillParent();
            menu.slateContentGroup = lines.Add<CanvasGroup>();
            menu.BuildList(lines);
            menu.BuildProgressRow(lines);
            menu.spongeObject = board.AddChild("sponge").PinAt(Anchor.Centre, size: new(150, 320));
            menu.spongeObject.Add<CachedUiLayer>();
            menu.spongeObject.AddBackground(
                new()
                {
                    FillColour = Colour.FromHex("F7C948"),
                    GradientBottomColour = Colour.FromHex("E0A92E"),
                    CornerRadius = 26,
                    EdgeHeight = 8,
                    EdgeColour = Colour.FromHex("B5851C"),
                });
            menu.spongeObject.SetActive(false);
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnClosePage);
        });
        return page;
    }

    static void BuildSlate(SceneObject slate)
    {
        // draws the slate in plain colours, because gradients and round corners are slow to draw at this size
        Fill(slate, "A56D3E");
        var stone = slate.AddChild("stone").FillParent(23);
        Fill(stone, "3B4D40");
        Fill(stone.AddChild("shade").PinAt(Anchor.TopLeft, size: new(slate.Rect!.Width - 46, 4)), "2C3A30");
        AddChalk(270, 32, "F7C948", "D9A42E");
        AddChalk(335, 48, "FFFFFF", "D5D8DC");

        static void Fill(SceneObject parent, string colour) => parent.AddBackground(new() { FillColour = Colour.FromHex(colour) });

        void AddChalk(float x, float length, string colour, string edgeColour) => slate.AddChild("chalk").PinAt(Anchor.BottomLeft, new(length, 10), new(x, 23))
            .AddBackground(new() { FillColour = Colour.FromHex(colour), CornerRadius = 4, EdgeHeight = 3, EdgeColour = Colour.FromHex(edgeColour) });
    }

    void BuildList(SceneObject lines)
    {
        var list = lines.AddChild("tasks").PinAt(Anchor.Top, size: new(writingAreaSize.X, ListHeight), offset: new(0, -4));
        var scroll = list.AddScrollView(height: ListHeight, spacing: 0);
        scroll.FillParent();
        dailyTaskScrollView = list.Add<DailyTaskScrollView>(view =>
        {
            view.scrollView = scroll;
            view.spawnIfNecessary = true;
            view.cellPrefab = DailyTaskItemView.LineTemplate;
        });
        noTasksText = lines.AddChild("no tasks").PinAt(Anchor.Top, size: new(900, ListHeight));
        noTasksText.AddPicture(Icons.GetPortrait("chalk_break"), 290).PinAt(Anchor.Top, size: new(290), offset: new(0, 12));
        noTasksText.AddText(new LocalizedText(TextTables.HubTasks, "no_tasks"), chalkTextStyle with { FontSize = 24, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(900, 40), offset: new(0, 28));
    }

    /// <summary>Sets the height of the lines in the list of tasks. The fewer tasks there are, the taller the lines.</summary>
    void ArrangeLines(int count)
    {
        var height = Math.Clamp(ListHeight / Math.Max(1, count), MinLineHeight, MaxLineHeight);
        foreach (var line in dailyTaskScrollView.GetCells())
            line.Object.SetSize(height: height);
        dailyTaskScrollView.scrollView.Content.Object.Get<ColumnLayout>()!.Padding = new(0, MathF.Max(0, (ListHeight - height * count) / 2));
    }

    void BuildProgressRow(SceneObject lines)
    {
        var bottomRow = lines.AddChild("rail").PinAt(Anchor.Bottom, size: new(writingAreaSize.X, 90));
        var timer = bottomRow.AddChild("time").PinAt(Anchor.BottomLeft, size: new(190, 84), offset: new(LinePadding, 4));
        timer.AddText(new LocalizedText(TextTables.HubTasks, "new_tasks"), chalkTextStyle with { FontSize = 15 })
            .PinAt(Anchor.TopLeft, size: new(190, 22), offset: new(0, -4));
        dailyTasksTimer = timer.AddTimer(width: 150, isOnDarkBackground: true);
        dailyTasksTimer.PinAt(Anchor.BottomLeft, size: new(150, 34), offset: new(0, 10));
        trailBoxes = bottomRow.AddMilestoneProgressBar();
        trailBoxes.trailCheckItemPrefab = BoxTrailCheckItem.BoxTemplate;
        trailBoxes.PinAt(Anchor.Centre, size: new(560, 46), offset: new(-10, 8));
        marbleAnimation = trailBoxes.Object.Add<MarbleAnimation>(rail => rail.mysteryBoxTrail = trailBoxes);
        trailProgressText = bottomRow.AddEmptyText(chalkTextStyle with { FontSize = 17, Align = TextAlign.Centre });
        trailProgressText.PinAt(Anchor.Left, size: new(90, 24), offset: new(226, 32));
        collectAllButton = bottomRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect_all"), CollectAllDailyTasks, 180, 50);
        collectAllButton.PinAt(Anchor.Right, size: new(180, 50), offset: new(-ScrollbarPadding, 0));
    }
}
