namespace Vantor.UI;

/// <summary>Shows one task on a luggage tag that hangs on the notice board.</summary>
public sealed class TaskItemView : Component
{
    static readonly BoxStyle
        tagStyle = new()
        {
            FillColour = Colour.FromHex("F3DDB3"),
            GradientBottomColour = Colour.FromHex("E6C78F"),
            CornerRadius = 18,
            EdgeHeight = 4,
            EdgeColour = Colour.FromHex("B98F50"),
            ShadowWidth = 12,
            ShadowOffset = 5,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.38f),
        },
        completedTagStyle = tagStyle with
        {
            FillColour = Colour.FromHex("D9F2C4"),
            GradientBottomColour = Colour.FromHex("B6DF97"),
            EdgeColour = Colour.FromHex("7BAA57"),
        };

    BoxGraphic background = null!;
    Text taskText = null!, rewardText = null!;
    ValueBar progressBar = null!;
    ButtonUI goButton = null!, completeTaskButton = null!;
    Button refreshTaskButton = null!;
    SceneObject newTaskNotification = null!;
    TaskBase? taskBase;

    /// <summary>Shows a task, or hides this object if the task is null.</summary>
    public void UpdateContent(TaskBase? task)
    {
        taskBase = task;
        Object.SetActive(task is not null);
        if (task?.taskSaveData is not { } data)
            return;

        taskText.Content = task.GetTaskDescription();
        progressBar.ResetForNewSubject(data.id);
        progressBar.SetValues(data.progress, data.goal);
        rewardText.Content = PaperSheetFactory.CreateRewardText(GetObtainableRewards(data));

        var isCompleted = data.IsCompleted();
        background.Style = isCompleted ? completedTagStyle : tagStyle;
        goButton.Object.SetActive(!isCompleted && task.HasGoTo());
        refreshTaskButton.Object.SetActive(!isCompleted);
        completeTaskButton.Object.SetActive(isCompleted);
        newTaskNotification.SetActive(data.IsNew());
    }

    /// <summary>Returns the rewards that the player can get for a task. Season points are among them only during a season.</summary>
    static IEnumerable<RewardValueDataWithString> GetObtainableRewards(TaskSaveData task)
    {
        var seasonStatus = GameData.Get<SettingsSeasonPassScriptable>().Data
            .GetSeasonStatus(GameData.PlayerStatus.level, GameTimeController.GetServerCurrentTime());
        return seasonStatus == SeasonStatusType.IN_PROGRESS
            ? task.rewards
            : task.rewards.Where(static reward => reward.rewardType != EnumType.SEASONPOINTS);
    }

    void GoTo()
    {
        if (taskBase is { } task)
            HubTasksController.CloseAndGo(() => task.GoTo(GameData.PlayerStatus.level));
    }

    public static TaskItemView Build(SceneObject parent, TasksPage page, Vector2 size)
    {
        var tag = parent.AddChild("tag");
        tag.Rect!.SizeDelta = size;
        tag.Add<CachedUiLayer>();
        return tag.Add<TaskItemView>(view =>
        {
            view.background = tag.AddBackground(tagStyle);
            AddHoleAndLoop(tag);

            // the content begins below the hole
            var padding = new Insets(Left: 12, Top: 38, Right: 12, Bottom: 14);
            var column = tag.AddColumn(spacing: Theme.SpacingXS, padding: padding, name: "content").FillParent();
            view.AddTextsAndProgress(column);
            column.AddRow(row => view.AddButtons(row, page), spacing: 6, name: "buttons");

            view.newTaskNotification = tag.AddChild("new").PinAt(Anchor.TopRight, size: new(18), offset: new(2, 2));
            view.newTaskNotification.AddBackground(Theme.Badge);
        });
    }

    /// <summary>Adds the text of the task, the progress bar below it, and then the rewards.</summary>
    void AddTextsAndProgress(SceneObject column)
    {
        taskText = column.AddEmptyText(Theme.Heading with { FontSize = 18, MinFontSize = 12, Align = TextAlign.Centre });
        taskText.Object.SetSize(height: 66);
        progressBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 24);
        rewardText = column.AddEmptyText(Theme.CardName with { FontSize = 16, MinFontSize = 10 });
        rewardText.Object.SetSize(height: 38);
    }

    /// <summary>Adds the hole of the luggage tag, and the loop on which it hangs.</summary>
    static void AddHoleAndLoop(SceneObject tag)
    {
        var hole = tag.AddChild("hole").PinAt(Anchor.Top, size: new(22), offset: new(0, -10));
        hole.AddBackground(new() { FillColour = Colour.FromHex("8C6239"), CornerRadius = 12, BorderWidth = 4, BorderColour = Colour.FromHex("D9A441") });

        var loop = tag.AddChild("loop").PinAt(Anchor.Top, size: new(4, 30), offset: new(0, 12));
        loop.AddBackground(new() { FillColour = Colour.FromHex("D8BE93"), CornerRadius = 2 });
    }

    void AddButtons(SceneObject row, TasksPage page)
    {
        var goText = new LocalizedText(TextTables.HubTasks, "go");
        var collectText = new LocalizedText(TextTables.HubTasks, "collect");
        goButton = row.AddActionButton(ButtonStyle.Accent, goText, GoTo, height: 46).AddAccidentalTapGuard();
        refreshTaskButton = row.AddIconButton(ButtonStyle.Navigation, "refresh", () => page.OnRefreshTask(taskBase!), 46);
        completeTaskButton = row.AddActionButton(ButtonStyle.Primary, collectText, () => page.OnCompleteTask(taskBase!), height: 46);
    }
}
