using Vantor.UI;

namespace Vantor.DailyTasks;

partial class DailyTasksMenu
{
    /// <summary>Size of the slate, and of the area inside its frame.</summary>
    static readonly Vector2 slateSize = new(1096, 452), innerSize = new(1050, 406);

    const float ListHeight = 312, MinLineHeight = 52, MaxLineHeight = 76;

    /// <summary>Horizontal padding of the lines. The scrollbar fits into the right one.</summary>
    internal const float LinePadding = 11, ScrollbarPadding = Theme.SpacingM;

    internal static readonly Colour chalkWhite = Colour.FromHex("F4F1EA");

    internal static readonly TextStyle chalkText = new() { Size = 19, MinSize = 12, Weight = FontWeight.SemiBold, Colour = chalkWhite, Wraps = false };

    public static UIPage Build(SceneObject place)
    {
        var home = place.Child("today").FillParent();
        var page = home.Add<UIPage>();
        home.Add<DailyTasksMenu>(menu =>
        {
            BuildSlate(home.Child("slate").PinAt(new(0.5f), slateSize));
            var board = home.Child("board").PinAt(new(0.5f), innerSize);
            var lines = board.Child("lines").FillParent();
            menu.slateContent = lines.Add<CanvasGroup>();
            menu.BuildList(lines);
            menu.BuildRail(lines);
            menu.sponge = board.Child("sponge").PinAt(new(0.5f), new(150, 320));
            menu.sponge.Add<TextureLayer>();
            menu.sponge.AddBackground(
                new() { Fill = Colour.FromHex("F7C948"), FillBelow = Colour.FromHex("E0A92E"), Radius = 26, Edge = 8, EdgeColour = Colour.FromHex("B5851C") });
            menu.sponge.SetActive(false);
            page.transitions = [home.AddStaggeredTransition()];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnClosePage);
        });
        return page;
    }

    static void BuildSlate(SceneObject slate)
    {
        // uses plain colours, because gradients and round corners are slow to draw at this size
        Plain(slate, "A56D3E");
        var stone = slate.Child("stone").FillParent(23);
        Plain(stone, "3B4D40");
        Plain(stone.Child("shade").PinAt(Vector2.UnitY, new(slate.Rect!.Width - 46, 4)), "2C3A30");
        Chalk(270, 32, "F7C948", "D9A42E");
        Chalk(335, 48, "FFFFFF", "D5D8DC");

        static void Plain(SceneObject one, string colour) => one.AddBackground(new() { Fill = Colour.FromHex(colour) });

        void Chalk(float at, float length, string colour, string below) => slate.Child("chalk").PinAt(Vector2.Zero, new(length, 10), new(at, 23))
            .AddBackground(new() { Fill = Colour.FromHex(colour), Radius = 4, Edge = 3, EdgeColour = Colour.FromHex(below) });
    }

    void BuildList(SceneObject lines)
    {
        var list = lines.Child("tasks").PinAt(new(0.5f, 1), new(innerSize.X, ListHeight), new(0, -4));
        var scroll = list.Scroll(static _ => { }, ListHeight, spacing: 0);
        scroll.Object.FillParent();
        dailyTaskScrollView = list.Add<DailyTaskScrollView>(view =>
        {
            view.scrollView = scroll;
            view.spawnIfNecessary = true;
            view.cellPrefab = DailyTaskItemView.Template;
        });
        noTasksText = lines.Child("no tasks").PinAt(new(0.5f, 1), new(900, ListHeight));
        noTasksText.Picture(Icons.Portrait("chalk_break"), 290).Object.PinAt(new(0.5f, 1), new(290), new(0, 12));
        noTasksText.Text(new LocalizedText(Texts.HubTasks, "no_tasks"), chalkText with { Size = 24, Align = TextAlign.Centre }).Object
            .PinAt(new(0.5f, 0), new(900, 40), new(0, 28));
    }

    /// <summary>Distributes the lines over the height of the slate. Few lines get more height each.</summary>
    void ArrangeLines(int count)
    {
        var height = Math.Clamp(ListHeight / Math.Max(1, count), MinLineHeight, MaxLineHeight);
        foreach (var line in dailyTaskScrollView.GetCells())
            line.Object.SetSize(height: height);
        dailyTaskScrollView.scrollView.Content.Object.Get<ColumnLayout>()!.Padding = new(0, MathF.Max(0, (ListHeight - height * count) / 2));
    }

    void BuildRail(SceneObject lines)
    {
        var foot = lines.Child("rail").PinAt(new(0.5f, 0), new(innerSize.X, 90));
        var timer = foot.Child("time").PinAt(Vector2.Zero, new(190, 84), new(LinePadding, 4));
        timer.Text(new LocalizedText(Texts.HubTasks, "new_tasks"), chalkText with { Size = 15 }).Object.PinAt(new(0, 1), new(190, 22), new(0, -4));
        dailyTasksTimer = timer.Timer(150, isOnDarkBackground: true);
        dailyTasksTimer.Object.PinAt(Vector2.Zero, new(150, 34), new(0, 10));
        trailBoxes = foot.Trail();
        trailBoxes.trailCheckItemPrefab = BoxTrailCheckItem.Template;
        trailBoxes.Object.PinAt(new(0.5f), new(560, 46), new(-10, 8));
        marbleAnimation = trailBoxes.Object.Add<MarbleAnimation>(rail => rail.trail = trailBoxes);
        trailProgressText = foot.Text("", chalkText with { Size = 17, Align = TextAlign.Centre });
        trailProgressText.Object.PinAt(new(0, 0.5f), new(90, 24), new(226, 32));
        collectAllButton = foot.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.HubTasks, "collect_all"), CollectAllDailyTasks, 180, 50);
        collectAllButton.Object.PinAt(new(1, 0.5f), new(180, 50), new(-ScrollbarPadding, 0));
    }
}
