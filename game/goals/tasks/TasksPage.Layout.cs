namespace Vantor.UI;

partial class TasksPage
{
    const int TagCount = 5, LockCount = 5;
    const float TagWidth = 206, TagHeight = 272, TagSpacing = 227, MaxTagSpacing = 262, ChestSize = 150;

    /// <summary>The vertical distance of the tags from the upper edge of the page.</summary>
    const float TagOffset = -18;

    static readonly Colour textOutlineColour = Colour.FromHex("6B4526");

    public static UIPage Build<T>(SceneObject parent) where T : TasksPage, new()
    {
        var root = parent.AddChild("tasks").FillParent();
        var page = root.Add<UIPage>();
        root.Add<T>(tasks =>
        {
            tasks.BuildTaskTags(root);
            tasks.BuildNoTasksSheet(root);
            tasks.BuildChest(root);
            tasks.popupRefreshView = TaskPopupRefreshView.Build(root);
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(tasks.OnEnterPage);
            page.onExitPage.Add(tasks.OnExitPage);
        });
        return page;
    }

    /// <summary>Builds the luggage tags and the string on which they hang.</summary>
    void BuildTaskTags(SceneObject parent)
    {
        parent.AddChild("string").PinAt(Anchor.Top, size: new(1110, 5), offset: new(0, -10))
            .AddBackground(new() { FillColour = Colour.FromHex("E8D6AE"), GradientBottomColour = Colour.FromHex("B99A62"), CornerRadius = 3 });

        taskTags = new TaskItemView[TagCount];
        for (var index = 0; index < TagCount; index++)
        {
            var tag = TaskItemView.Build(parent, this, new(TagWidth, TagHeight));
            tag.PinAt(Anchor.Top, size: new(TagWidth, TagHeight), offset: new(0, TagOffset));

            // neighbouring tags are tilted in opposite directions
            tag.Object.LocalEulerAngles = new(0, 0, index % 2 == 0 ? -1.4f : 1.2f);
            taskTags[index] = tag;
        }
    }

    /// <summary>Builds the sheet of paper that is shown if there are no tasks.</summary>
    void BuildNoTasksSheet(SceneObject parent)
    {
        noTasksText = parent.AddPaperSheet(new(760, 262), tiltDegrees: 1, name: "no tasks");
        noTasksText.PinAt(Anchor.Top, size: new(760, 262), offset: new(0, -24));
        noTasksText.AddPicture(Icons.GetModelPicture("character_ned-happy-half"), 250).PinAt(Anchor.BottomLeft, size: new(250), offset: new(Theme.SpacingS, 0));
        noTasksText.AddText(new LocalizedText(TextTables.HubTasks, "no_tags"), Theme.Heading with { FontSize = 28, Align = TextAlign.Centre })
            .PinAt(Anchor.Right, size: new(450, 150), offset: new(-Theme.SpacingXL, 0));
    }

    /// <summary>Distributes the visible luggage tags along the string. The fewer tags there are, the larger the distance between them.</summary>
    void ArrangeTags(int count)
    {
        const float WidthForAllTags = TagCount * TagSpacing;
        var spacing = Math.Clamp(WidthForAllTags / Math.Max(1, count), TagSpacing, MaxTagSpacing);
        for (var index = 0; index < count; index++)
        {
            var distanceFromCentre = (index - (count - 1) / 2f) * spacing;
            taskTags[index].Rect.AnchoredPosition = new(distanceFromCentre, TagOffset);
        }
    }

    /// <summary>Builds the chest with its locks, the button that opens it, and the time until new tasks arrive.</summary>
    void BuildChest(SceneObject parent)
    {
        var chestArea = parent.AddChild("chest").PinAt(Anchor.Bottom, size: new(1100, 148), offset: new(0, -4));

        // the chest is a mystery box (mb). The glow is behind it, and the locks are in front of it
        const float glowSize = 250;
        mbGlow = chestArea.AddIcon("glow", glowSize).Object.PinAt(Anchor.Centre, size: new(glowSize), offset: new(0, 10));
        mbIcon = chestArea.AddEmptyPicture(ChestSize);
        mbIcon.PinAt(Anchor.Centre, size: new(ChestSize), offset: new(0, 4));
        chestLocks = [.. Enumerable.Range(0, LockCount).Select(index => AddLock(chestArea, index))];
        AddChestButton(chestArea);
        AddTimer(chestArea);
    }

    /// <summary>Adds the button that opens the chest, at the right of it, and the text that replaces the button while the chest can't be opened.</summary>
    void AddChestButton(SceneObject chestArea)
    {
        // distances from the middle of the chest
        const float buttonX = 210, textX = 276;
        mbButton = chestArea.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "chest_ready"), CollectMB);
        mbButton.PinAt(Anchor.Centre, size: new(190, 54), offset: new(buttonX, 0));
        chestText = chestArea.AddEmptyText(Theme.CreateTextOnColour(18, textOutlineColour, TextAlign.Left) with { Wraps = false });
        chestText.PinAt(Anchor.Centre, size: new(330, 30), offset: new(textX, 0));
    }

    static SceneObject AddLock(SceneObject chestArea, int index)
    {
        const float lockSize = 34, lockSpacing = 30;
        var x = (index - (LockCount - 1) / 2f) * lockSpacing;

        // the locks are below the middle of the chest, and every second one hangs a little lower
        var y = index % 2 == 0 ? -30 : -37;
        return chestArea.AddIcon("lock", lockSize).Object.PinAt(Anchor.Centre, size: new(lockSize), offset: new(x, y));
    }

    /// <summary>Adds the time until new tasks arrive.</summary>
    void AddTimer(SceneObject chestArea)
    {
        var titleStyle = Theme.CreateTextOnColour(16, textOutlineColour, TextAlign.Left) with { Wraps = false };
        chestArea.AddText(new LocalizedText(TextTables.HubTasks, "new_tasks"), titleStyle).PinAt(Anchor.Left, size: new(230, 24), offset: new(20, 26));
        refreshTasksTimer = chestArea.AddTimer(width: 160, isOnDarkBackground: true);
        refreshTasksTimer.PinAt(Anchor.Left, size: new(160, 34), offset: new(20, -8));
    }
}
