using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>The scrollable list of daily tasks.</summary>
public class DailyTaskScrollView : ScrollViewPool<DailyTaskBase, ContextDailyTask>;

/// <summary>Type of the data that all cells of the list of daily tasks share.</summary>
public sealed class ContextDailyTask;

/// <summary>A line in the list of daily tasks: the task with its progress, its reward and a button.</summary>
public sealed class DailyTaskItemView : ScrollViewItemCell<DailyTaskBase, ContextDailyTask>
{
    const float MarbleSize = 34;

    public static readonly PooledTemplate<ScrollViewItemCell<DailyTaskBase, ContextDailyTask>> Template = new("daily task", Build);

    static readonly BoxStyle
        box = new() { Fill = Colour.Clear, Radius = 5, Border = 2.5f, BorderColour = DailyTasksMenu.chalkWhite.WithAlpha(0.8f) };

    static readonly BoxStyle rule = new() { Fill = DailyTasksMenu.chalkWhite.WithAlpha(0.16f) };

    internal static readonly BoxStyle Marble = new() { Fill = Theme.Blue, FillBelow = Theme.BlueBelow, Radius = 20, Gloss = 0.5f };

    Text taskText = null!, progress = null!, rewardText = null!, points = null!;
    SceneObject checkMark = null!, newTaskNotification = null!;
    ButtonUI goButton = null!, completeTaskButton = null!;
    DailyTaskBase? dailyTaskBase;
    bool wasCompleted;

    /// <summary>The ID of the task that the line shows, or an empty string if it shows none.</summary>
    public string TaskId => dailyTaskBase?.dailyTaskSaveData.id ?? "";

    /// <summary>The position where the line shows the task's points. From there, a marble jumps to the progress bar when the task is collected.</summary>
    public Vector3 MarbleStartPosition => points.Object.Parent!.Position;

    static PlayerDailyTasksData Record => DataContainers.Get<RuntimePlayerDailyTasksScriptable>().Data;

    public override void UpdateContent(DailyTaskBase task)
    {
        var data = task.dailyTaskSaveData;
        // animates the check mark only if the task was completed while the player could see this line
        var isNewlyCompleted = data.IsCompleted() && !wasCompleted && dailyTaskBase?.dailyTaskSaveData.id == data.id;
        (dailyTaskBase, wasCompleted) = (task, data.IsCompleted());
        taskText.Content = task.GetDailyTaskDescription();
        progress.Content = $"{HelperConvertAndFormat.FormatNumber(data.progress)}/{HelperConvertAndFormat.FormatNumber(data.goal)}";
        rewardText.Content = PaperSheetFactory.FormatRewards(task.rewards.Skip(1));
        points.Content = $"{data.points}";
        checkMark.SetActive(data.IsCompleted());
        newTaskNotification.SetActive(data.IsNew());
        goButton.Object.SetActive(!data.IsCompleted() && task.HasGoTo());
        completeTaskButton.Object.SetActive(data.IsCompleted());
        if (!isNewlyCompleted)
            return;
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_CHALK }));
        checkMark.LocalScale = new(0.1f, 0.6f, 1);
        checkMark.TweenScale(Vector3.One, 0.28f, Ease.QuadOut);
    }

    void GoTo()
    {
        if (dailyTaskBase is { } task)
            HubTasksController.CloseAndGo(task.GoTo);
    }

    void CompleteTask() => Complete().Forget();

    async Task Complete()
    {
        completeTaskButton.SetEnabled(false);
        try
        {
            if (dailyTaskBase is { } task && await Record.CollectDailyTask(task.dailyTaskSaveData.id))
                Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_MARBLE }));
        }
        finally
        {
            if (!IsDestroyed)
                completeTaskButton.SetEnabled(true);
        }
    }

    static DailyTaskItemView Build(SceneObject parent)
    {
        var row = parent.Row(null, Theme.SpacingS, new Insets(DailyTasksMenu.LinePadding, 0, DailyTasksMenu.ScrollbarPadding, 0), "task").CentreChildren();
        return row.Add<DailyTaskItemView>(cell =>
        {
            row.Child("line").PinAt(new(0.5f, 0), new(1000, 1.5f)).AddBackground(rule);
            var checkbox = row.Child("box").SetSize(28, 28);
            checkbox.AddBackground(box);
            cell.checkMark = checkbox.Icon("check", 34).Object;
            cell.checkMark.PinAt(new(0.5f), new(34), new(3, 4));
            cell.newTaskNotification = checkbox.Child("new").PinAt(new(0, 1), new(13), new(-5, 5));
            cell.newTaskNotification.AddBackground(Theme.Badge with { Border = 0 });
            cell.taskText = row.Text("", DailyTasksMenu.chalkText with { Align = TextAlign.Left });
            cell.taskText.Object.SetSize(height: 30, grow: 1);
            cell.progress = row.Text("", DailyTasksMenu.chalkText with { Align = TextAlign.Right });
            cell.progress.Object.SetSize(80, 30);
            cell.rewardText = row.Text("", Theme.TextOnGlass with { Size = 17, Align = TextAlign.Right });
            cell.rewardText.Object.SetSize(130, 30);
            var marble = row.Child("points").SetSize(MarbleSize, MarbleSize);
            marble.AddBackground(Marble);
            cell.points = marble.Text("", Theme.TextOnGlass with { Size = 15 });
            cell.points.Object.FillParent(3);
            var buttonArea = row.Child("button").SetSize(150, Theme.MinTouchSize);
            cell.goButton = buttonArea.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "go"), cell.GoTo, 150, Theme.MinTouchSize);
            cell.goButton.Object.FillParent();
            cell.completeTaskButton = buttonArea.ActionButton(ButtonStyle.Buy,
                new LocalizedText(Texts.HubTasks, "collect"), cell.CompleteTask, 150, Theme.MinTouchSize);
            cell.completeTaskButton.Object.FillParent();
        });
    }
}
