using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Row that shows one of the tasks that unlock the auction for a Big 5 item.</summary>
public sealed class BigTaskUnit : Component
{
    Text taskDescription = null!, rewardText = null!;
    ValueBar progressBar = null!;
    SceneObject collectedTask = null!;
    ButtonUI goButton = null!, collectButton = null!;
    BigTaskBase? bigTaskBase;
    BigTaskData? bigTaskData;
    readonly SingleTaskRunner collectRunner = new();

    static SettingsAuctionBigTasksData Settings => GameData.Get<SettingsAuctionBigTasksScriptable>().Data;

    /// <summary>Shows the task with this number from a set of tasks. Hides this row if the set has no such task.</summary>
    public void UpdateContent(AuctionBigTasksData? set, int taskOrder)
    {
        bigTaskData = set?.GetTaskByOrder(taskOrder);
        Object.SetActive(bigTaskData is not null);
        if (set is null || bigTaskData is not { } task)
            return;

        // takes the required amount from the server's data, because it can differ from the settings
        bigTaskBase = BigTasksFactory.CreateBigTask(
            new() { order = task.order, bigTaskType = task.bigTaskType, parameters = task.parameters, goal = task.goal });
        taskDescription.Content = bigTaskBase?.GetTaskDescription() ?? "";
        progressBar.SetValues(Math.Min(task.progress, task.goal), task.goal);
        rewardText.Content = PaperSheetFactory.CreateRewardText((Settings.GetBigTaskDataReward(set.bigTasksId, task.order) ?? [])
            .Select(static reward => reward.GetRewardValueDataWithString()));
        collectedTask.SetActive(task.collected);
        collectButton.Object.SetActive(task.CanCollect());
        goButton.Object.SetActive(!task.IsCompleted() && bigTaskBase?.HasGoTo() == true);
    }

    void GoTo()
    {
        if (bigTaskBase is { } task)
            HubTasksController.CloseAndGo(task.GoTo);
    }

    void CollectReward()
    {
        if (bigTaskData is { } task)
            collectRunner.RunUnlessBusy(() => GoalRequests.PostCompleteBigTasks(task.id)).Forget();
    }

    public static BigTaskUnit Build(SceneObject parent, Vector2 size)
    {
        var sheet = parent.AddPaperSheet(size, 0, "big task");
        return sheet.Add<BigTaskUnit>(unit =>
        {
            var row = sheet.AddRow(spacing: Theme.SpacingS, padding: new Insets(16, 8), name: "content").FillParent().CentreChildrenVertically();
            row.AddColumn(column =>
            {
                unit.taskDescription = column.AddEmptyText(Theme.Heading with { FontSize = 19, MinFontSize = 13, Wraps = false });
                unit.taskDescription.Object.SetSize(height: 26);
                unit.progressBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 22);
                unit.rewardText = column.AddEmptyText(Theme.CardName with { FontSize = 15, Align = TextAlign.Left });
                unit.rewardText.Object.SetSize(height: 22);
            }, 4, name: "about").SetSize(height: 80, grow: 1);
            var buttonArea = row.AddChild("button").SetSize(150, 50);
            unit.goButton = buttonArea.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), unit.GoTo, 150, 50);
            unit.goButton.FillParent();
            unit.collectButton = buttonArea.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.HubTasks, "collect"), unit.CollectReward, 150, 50);
            unit.collectButton.FillParent();
            unit.collectedTask = buttonArea.AddIcon("check_circle", 44).Object;
            unit.collectedTask.PinAt(Anchor.Centre, size: new(44));
        });
    }
}
