using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Row that shows one of the tasks that unlock the auction of a Big 5 item.</summary>
public sealed class BigTaskUnit : Component
{
    Text taskDescription = null!, pay = null!;
    ValueBar progressBar = null!;
    SceneObject collectedTask = null!;
    ButtonUI goButton = null!, collectButton = null!;
    BigTaskBase? bigTaskBase;
    BigTaskData? bigTaskData;
    readonly OneAtATime collecting = new();

    static SettingsAuctionBigTasksData Settings => Containers.Get<SettingsAuctionBigTasksScriptable>().Data;

    /// <summary>Shows the task with this order number, or hides the row if the set has no such task.</summary>
    public void UpdateContent(AuctionBigTasksData? set, int taskOrder)
    {
        bigTaskData = set?.GetTaskByOrder(taskOrder);
        Object.SetActive(bigTaskData is not null);
        if (set is null || bigTaskData is not { } task)
            return;
        // the goal from the server overrides the one in the settings
        bigTaskBase = BigTasksFactory.CreateBigTask(new() { order = task.order, bigTaskType = task.bigTaskType, parameters = task.parameters, goal = task.goal });
        taskDescription.Content = bigTaskBase?.GetTaskDescription() ?? "";
        progressBar.SetValues(Math.Min(task.progress, task.goal), task.goal);
        pay.Content = Sheets.InLine((Settings.GetBigTaskDataReward(set.bigTasksId, task.order) ?? []).Select(static reward => reward.GetRewardValueDataWithString()));
        collectedTask.SetActive(task.collected);
        collectButton.Object.SetActive(task.CanCollect());
        goButton.Object.SetActive(!task.IsCompleted() && bigTaskBase?.HasGoTo() == true);
    }

    void GoTo()
    {
        if (bigTaskBase is { } task)
            HubTasksController.GoFromHere(task.GoTo);
    }

    void CollectReward()
    {
        // if the request fails, the reward can still be collected here
        if (bigTaskData is { } task)
            collecting.Do(() => GoalRequests.PostCompleteBigTasks(task.id)).Forget();
    }

    public static BigTaskUnit Build(SceneObject parent, Vector2 size)
    {
        var sheet = parent.Sheet(size, 0, "big task");
        return sheet.Add<BigTaskUnit>(unit =>
        {
            var row = sheet.Row(null, Theme.Space, new Edges(16, 8), "content").Filling().Centred();
            row.Column(column =>
            {
                unit.taskDescription = column.Text("", Theme.Heading with { Size = 19, MinSize = 13, Wraps = false });
                unit.taskDescription.Object.Sized(height: 26);
                unit.progressBar = column.ValueBar(Theme.Green, Theme.GreenBelow, 22);
                unit.pay = column.Text("", Theme.CardName with { Size = 15, Align = TextAlign.Left });
                unit.pay.Object.Sized(height: 22);
            }, 4, name: "about").Sized(height: 80, grow: 1);
            var place = row.Child("button").Sized(150, 50);
            unit.goButton = place.ActionButton(Style.Go, new LocalizedText(Texts.HubTasks, "go"), unit.GoTo, 150, 50);
            unit.goButton.Object.Filling();
            unit.collectButton = place.ActionButton(Style.Buy, new LocalizedText(Texts.HubTasks, "collect"), unit.CollectReward, 150, 50);
            unit.collectButton.Object.Filling();
            unit.collectedTask = place.Icon("check_circle", 44).Object;
            unit.collectedTask.Pinned(new(0.5f), new(44));
        });
    }
}
