using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>The scrollable list of daily tasks.</summary>
public class DailyTaskScrollView : ScrollViewPool<DailyTaskBase, ContextDailyTask>;

/// <summary>Type argument that the list of daily tasks needs. It is empty, because the list's cells share no data.</summary>
public sealed class ContextDailyTask;

/// <summary>A line in the list of daily tasks: the task with its progress, its reward and a button.</summary>
public sealed class DailyTaskItemView : ScrollViewItemCell<DailyTaskBase, ContextDailyTask>
{
    const float MarbleSize = 34;

    public static readonly PooledTemplate<ScrollViewItemCell<DailyTaskBase, ContextDailyTask>> LineTemplate = new("daily task", BuildLine);

    static readonly BoxStyle
        checkboxStyle = new()
        {
            FillColour = Colour.Transparent,
            CornerRadius = 5,
            BorderWidth = 2.5f,
            BorderColour = DailyTasksMenu.chalkColour.WithAlpha(0.8f),
        };

    static readonly BoxStyle separatorStyle = new() { FillColour = DailyTasksMenu.chalkColour.WithAlpha(0.16f) };

    internal static readonly BoxStyle MarbleStyle =
        new() { FillColour = Theme.Blue, GradientBottomColour = Theme.BlueBottom, CornerRadius = 20, GlossStrength = 0.5f };

    Text taskText = null!, progress = null!, rewardText = null!, points = null!;
    SceneObject checkMark = null!, newTaskNotification = null!;
    ButtonUI goButton = null!, completeTaskButton = null!;
    DailyTaskBase? dailyTaskBase;
    bool wasCompleted;
    float heightBeforeClosing;

    /// <summary>The ID of the task that the line shows, or an empty string if it shows none.</summary>
    public string TaskId => dailyTaskBase?.dailyTaskSaveData.id ?? "";

    /// <summary>The position at which the task's points are shown. When the player collects the task, a marble jumps from there to the progress bar.</summary>
    public Vector3 MarbleStartPosition => Marble.Position;

    SceneObject Marble => points.Object.Parent!;

    /// <summary>True while the line of a collected task gets flatter, before it disappears.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Removes the reward and the button, because the reward has been collected. <see cref="SetHeight"/> then makes the whole line flatter.</summary>
    public void PrepareToClose()
    {
        IsClosing = true;
        rewardText.Content = "";

        // the marble has jumped to the progress bar. Its place stays empty, so that the other parts of the line don't move
        Marble.LocalScale = Vector3.Zero;

        // the height is 0 before the first layout
        heightBeforeClosing = MathF.Max(1, Rect.Height);
        completeTaskButton.Object.SetActive(false);
    }

    /// <summary>Sets the height of the line. If the line is closing, its content gets flatter, too.</summary>
    public void SetHeight(float height)
    {
        Object.SetSize(height: height);
        if (IsClosing)
            Object.LocalScale = new(1, height / heightBeforeClosing, 1);
    }

    public override void UpdateContent(DailyTaskBase task)
    {
        IsClosing = false;
        Object.LocalScale = Vector3.One;
        Marble.LocalScale = Vector3.One;
        var data = task.dailyTaskSaveData;
        var isCompleted = data.IsCompleted();

        var isSameTask = TaskId == data.id;
        var isJustCompleted = isSameTask && isCompleted && !wasCompleted;

        dailyTaskBase = task;
        wasCompleted = isCompleted;
        FillTexts(task);
        checkMark.SetActive(isCompleted);
        newTaskNotification.SetActive(data.IsNew());
        goButton.Object.SetActive(!isCompleted && task.HasGoTo());
        completeTaskButton.Object.SetActive(isCompleted);
        if (isJustCompleted)
            AnimateCheckMark();
    }

    void FillTexts(DailyTaskBase task)
    {
        var data = task.dailyTaskSaveData;
        taskText.Content = task.GetDailyTaskDescription();
        progress.Content = $"{HelperConvertAndFormat.FormatNumber(data.progress)}/{HelperConvertAndFormat.FormatNumber(data.goal)}";
        points.Content = $"{data.points}";

        // the first reward is the task's points
        var rewardsBesidesPoints = task.rewards.Skip(1);
        rewardText.Content = PaperSheetFactory.CreateRewardText(rewardsBesidesPoints);
    }

    void AnimateCheckMark()
    {
        HelperCore.TriggerAudio(AudioList.GOALS_CHALK);
        checkMark.LocalScale = new(0.1f, 0.6f, 1);
        checkMark.TweenScale(Vector3.One, 0.28f, Ease.QuadOut);
    }

    void GoTo()
    {
        if (dailyTaskBase is { } task)
            HubTasksController.CloseAndGo(task.GoTo);
    }

    void CompleteTask() => CollectTask().Forget();

    /// <summary>Collects the reward of the shown task. The button is disabled until the server has answered.</summary>
    async Task CollectTask()
    {
        completeTaskButton.SetEnabled(false);
        try
        {
            var isCollected = dailyTaskBase is not null && await GameData.PlayerDailyTasks.CollectDailyTask(TaskId);
            if (isCollected)
                HelperCore.TriggerAudio(AudioList.GOALS_MARBLE);
        }
        finally
        {
            if (!IsDestroyed)
                completeTaskButton.SetEnabled(true);
        }
    }

    static DailyTaskItemView BuildLine(SceneObject parent)
    {
        var padding = new Insets(Left: DailyTasksMenu.LinePadding, Top: 0, Right: DailyTasksMenu.ScrollbarPadding, Bottom: 0);
        var row = parent.AddRow(spacing: Theme.SpacingS, padding: padding, name: "task").CentreChildrenVertically();
        return row.Add<DailyTaskItemView>(cell =>
        {
            row.AddChild("line").PinAt(Anchor.Bottom, size: new(1000, 1.5f)).AddBackground(separatorStyle);
            cell.AddCheckbox(row);
            cell.AddTexts(row);
            cell.AddMarble(row);
            cell.AddButtons(row);
        });
    }

    void AddCheckbox(SceneObject row)
    {
        var checkbox = row.AddChild("box").SetSize(28, 28);
        checkbox.AddBackground(checkboxStyle);
        checkMark = checkbox.AddIcon("check", 34).Object;
        checkMark.PinAt(Anchor.Centre, size: new(34), offset: new(3, 4));

        newTaskNotification = checkbox.AddChild("new").PinAt(Anchor.TopLeft, size: new(13), offset: new(-5, 5));
        newTaskNotification.AddBackground(Theme.Badge with { BorderWidth = 0 });
    }

    void AddTexts(SceneObject row)
    {
        taskText = row.AddEmptyText(DailyTasksMenu.chalkTextStyle with { Align = TextAlign.Left });
        taskText.Object.SetSize(height: 30, grow: 1);
        progress = row.AddEmptyText(DailyTasksMenu.chalkTextStyle with { Align = TextAlign.Right });
        progress.Object.SetSize(80, 30);
        rewardText = row.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        rewardText.Object.SetSize(130, 30);

        foreach (var text in (Text[])[taskText, progress, rewardText])
            text.Object.Add<TallWindowText>();
    }

    /// <summary>Adds the marble that shows the task's points.</summary>
    void AddMarble(SceneObject row)
    {
        var marble = row.AddChild("points").SetSize(MarbleSize, MarbleSize);
        marble.AddBackground(MarbleStyle);
        points = marble.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        points.FillParent(3);
    }

    /// <summary>Adds two buttons at the same place. Only one of them is visible, depending on whether the task is completed.</summary>
    void AddButtons(SceneObject row)
    {
        const float Width = 150, Height = Theme.MinTouchSize;
        var buttonArea = row.AddChild("button").SetSize(Width, Height);
        goButton = buttonArea.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), GoTo, Width, Height);
        goButton.FillParent();
        completeTaskButton = buttonArea.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.HubTasks, "collect"), CompleteTask, Width, Height);
        completeTaskButton.FillParent();
    }
}
