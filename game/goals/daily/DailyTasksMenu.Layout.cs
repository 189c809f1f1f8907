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

            var writingArea = root.AddChild("board").PinAt(Anchor.Centre, size: writingAreaSize);
            var slateContent = writingArea.AddChild("lines").FillParent();
            menu.slateContentGroup = slateContent.Add<CanvasGroup>();
            menu.BuildList(slateContent);
            menu.BuildProgressRow(slateContent);
            menu.spongeObject = BuildSponge(writingArea);

            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnClosePage);
        });
        return page;
    }

    /// <summary>Builds the sponge that wipes the slate when new tasks arrive. It is hidden at first.</summary>
    static SceneObject BuildSponge(SceneObject writingArea)
    {
        var sponge = writingArea.AddChild("sponge").PinAt(Anchor.Centre, size: new(150, 320));
        sponge.Add<CachedUiLayer>();
        sponge.AddBackground(new()
        {
            FillColour = Colour.FromHex("F7C948"),
            GradientBottomColour = Colour.FromHex("E0A92E"),
            CornerRadius = 26,
            EdgeHeight = 8,
            EdgeColour = Colour.FromHex("B5851C"),
        });
        sponge.SetActive(false);
        return sponge;
    }

    static void BuildSlate(SceneObject slate)
    {
        // draws the slate in plain colours, because gradients and round corners are slow to draw at this size
        const float FrameWidth = 23;
        const string Brown = "A56D3E", Green = "3B4D40", DarkGreen = "2C3A30";
        Fill(slate, Brown);
        var writingSurface = slate.AddChild("writing surface").FillParent(FrameWidth);
        Fill(writingSurface, Green);

        // the frame throws a shadow on the upper edge of the writing surface
        var shadow = writingSurface.AddChild("shadow").PinAt(Anchor.TopLeft, size: new(slate.Rect!.Width - 2 * FrameWidth, 4));
        Fill(shadow, DarkGreen);

        static void Fill(SceneObject area, string colour) => area.AddBackground(new() { FillColour = Colour.FromHex(colour) });
    }

    /// <summary>Builds the list of tasks.</summary>
    void BuildList(SceneObject content)
    {
        var list = content.AddChild("tasks").PinAt(Anchor.Top, size: new(writingAreaSize.X, ListHeight), offset: new(0, -4));
        var scroll = list.AddScrollView(height: ListHeight, spacing: 0);
        scroll.FillParent();
        dailyTaskScrollView = list.Add<DailyTaskScrollView>(view =>
        {
            view.scrollView = scroll;
            view.cellPrefab = DailyTaskItemView.LineTemplate;

            // a line stays when its task changes, so that it can animate the check mark of a completed task
            view.spawnIfNecessary = true;
        });
        AddNoTasksMessage(content);
    }

    /// <summary>Adds the picture with a text that is shown if there are no tasks.</summary>
    void AddNoTasksMessage(SceneObject content)
    {
        noTasksText = content.AddChild("no tasks").PinAt(Anchor.Top, size: new(900, ListHeight));
        noTasksText.AddPicture(Icons.GetModelPicture("chalk_break"), 290).PinAt(Anchor.Top, size: new(290), offset: new(0, 12));
        noTasksText.AddText(new LocalizedText(TextTables.HubTasks, "no_tasks"), chalkTextStyle with { FontSize = 24, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(900, 40), offset: new(0, 28));
    }

    /// <summary>Sets the height of the lines in the list of tasks. The fewer tasks there are, the taller the lines.</summary>
    void ArrangeLines(int lineCount)
    {
        var lineHeight = GetLineHeight(lineCount);
        foreach (var line in dailyTaskScrollView.GetCells())
            line.Object.SetSize(height: lineHeight);
        CentreLines(lineHeight * lineCount);
    }

    static float GetLineHeight(int lineCount) => Math.Clamp(ListHeight / Math.Max(1, lineCount), MinLineHeight, MaxLineHeight);

    /// <summary>Centres the lines if they don't fill the list.</summary>
    void CentreLines(float totalHeight)
    {
        var spaceAboveAndBelow = MathF.Max(0, (ListHeight - totalHeight) / 2);
        var listLayout = dailyTaskScrollView.scrollView.Content.Object.Get<ColumnLayout>()!;
        listLayout.Padding = new(horizontal: 0, vertical: spaceAboveAndBelow);
    }

    /// <summary>Builds the row below the tasks: the time until new ones arrive, the progress bar with its mystery boxes, and the button that collects all
    /// rewards.</summary>
    void BuildProgressRow(SceneObject content)
    {
        var bottomRow = content.AddChild("progress row").PinAt(Anchor.Bottom, size: new(writingAreaSize.X, 90));
        BuildTimer(bottomRow);
        BuildProgressBar(bottomRow);
        collectAllButton = bottomRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect_all"), CollectAllDailyTasks, 180, 50);
        collectAllButton.PinAt(Anchor.Right, size: new(180, 50), offset: new(-ScrollbarPadding, 0));
    }

    /// <summary>Builds the progress bar on which the mystery boxes stand, and the number of points above its left end.</summary>
    void BuildProgressBar(SceneObject bottomRow)
    {
        trailBoxes = bottomRow.AddProgressBarWithMarks();
        trailBoxes.trailCheckItemPrefab = BoxTrailCheckItem.BoxTemplate;
        trailBoxes.PinAt(Anchor.Centre, size: new(560, 46), offset: new(-10, 8));
        marbleAnimation = trailBoxes.Object.Add<MarbleAnimation>(animation => animation.mysteryBoxTrail = trailBoxes);

        trailProgressText = bottomRow.AddEmptyText(chalkTextStyle with { FontSize = 17, Align = TextAlign.Centre });
        trailProgressText.PinAt(Anchor.Left, size: new(90, 24), offset: new(226, 32));
    }

    void BuildTimer(SceneObject bottomRow)
    {
        var timerArea = bottomRow.AddChild("time").PinAt(Anchor.BottomLeft, size: new(190, 84), offset: new(LinePadding, 4));
        timerArea.AddText(new LocalizedText(TextTables.HubTasks, "new_tasks"), chalkTextStyle with { FontSize = 15 })
            .PinAt(Anchor.TopLeft, size: new(190, 22), offset: new(0, -4));
        dailyTasksTimer = timerArea.AddTimer(width: 150, isOnDarkBackground: true);
        dailyTasksTimer.PinAt(Anchor.BottomLeft, size: new(150, 34), offset: new(0, 10));
    }
}
