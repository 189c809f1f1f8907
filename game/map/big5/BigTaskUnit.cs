using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Row that shows one of the tasks that unlock the auction for a Big 5 item.</summary>
public sealed class BigTaskUnit : Component
{
    /// <summary>Controls the opacity of the whole row.</summary>
    public CanvasGroup CanvasGroup = null!;

    Text taskDescription = null!, rewardText = null!;
    ValueBar progressBar = null!;
    SceneObject collectedTask = null!;
    ButtonUI goButton = null!, collectButton = null!;

    /// <summary>Tells the player what to do for the shown task, and leads to the place where it is done. Null if the type of the task is unknown.</summary>
    BigTaskBase? bigTaskBase;

    /// <summary>The shown task with the player's progress.</summary>
    BigTaskData? bigTaskData;
    readonly SingleTaskRunner collectRunner = new();

    static SettingsAuctionBigTasksData Settings => GameData.Get<SettingsAuctionBigTasksScriptable>().Data;

    /// <summary>Shows the task with this number from a set of tasks. Hides this row if the set has no such task.</summary>
    public void UpdateContent(AuctionBigTasksData? set, int taskOrder)
    {
        var task = set?.GetTaskByOrder(taskOrder);
        bigTaskData = task;
        Object.SetActive(task is not null);
        if (set is null || task is null)
            return;

        var taskGuide = CreateTaskGuide(task);
        bigTaskBase = taskGuide;
        taskDescription.Content = taskGuide?.GetTaskDescription() ?? "";
        progressBar.ResetForNewSubject(task.id);
        progressBar.SetValues(Math.Min(task.progress, task.goal), task.goal);

        var rewards = Settings.GetBigTaskDataReward(set.bigTasksId, task.order) ?? [];
        rewardText.Content = PaperSheetFactory.CreateRewardText(rewards.Select(static reward => reward.GetRewardValueDataWithString()));

        // at most one of these is visible, at the right end of the row
        collectedTask.SetActive(task.collected);
        collectButton.Object.SetActive(task.CanCollect());
        var canGoToPlace = taskGuide?.HasGoTo() == true;
        goButton.Object.SetActive(!task.IsCompleted() && canGoToPlace);
    }

    /// <summary>Shows a check mark instead of a button.</summary>
    public void ShowAsCollected()
    {
        collectedTask.SetActive(true);
        collectButton.Object.SetActive(false);
        goButton.Object.SetActive(false);
    }

    /// <summary>Creates the object that tells the player what to do and where. Returns null if the type of the task is unknown.</summary>
    static BigTaskBase? CreateTaskGuide(BigTaskData task)
    {
        // takes the required amount from the server's data, because it can differ from the settings
        var taskSettings = new SettingsBigTasksData { order = task.order, bigTaskType = task.bigTaskType, parameters = task.parameters, goal = task.goal };
        return BigTasksFactory.CreateBigTask(taskSettings);
    }

    void GoTo()
    {
        if (bigTaskBase is { } taskGuide)
            HubTasksController.CloseAndGo(taskGuide.GoTo);
    }

    void CollectReward()
    {
        if (bigTaskData is { } task)
            collectRunner.RunUnlessBusy(() => GoalRequests.PostCompleteBigTasks(task.id)).Forget();
    }

    public static BigTaskUnit Build(SceneObject parent, Vector2 size)
    {
        var sheet = parent.AddPaperSheet(size, tiltDegrees: 0, "big task");
        return sheet.Add<BigTaskUnit>(unit =>
        {
            unit.CanvasGroup = sheet.Add<CanvasGroup>();
            var row = sheet.AddRow(spacing: Theme.SpacingS, padding: new Insets(16, 8), name: "content").FillParent().CentreChildrenVertically();
            unit.BuildDescription(row);
            unit.BuildButtons(row);
        });
    }

    /// <summary>Builds the left part of the row: the description of the task, its progress and its reward.</summary>
    void BuildDescription(SceneObject row)
    {
        var column = row.AddColumn(spacing: 4, name: "about").SetSize(height: 80, grow: 1);
        taskDescription = column.AddEmptyText(Theme.Heading with { FontSize = 19, MinFontSize = 13, Wraps = false });
        taskDescription.Object.SetSize(height: 26);

        progressBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 22);
        rewardText = column.AddEmptyText(Theme.CardName with { FontSize = 15, Align = TextAlign.Left });
        rewardText.Object.SetSize(height: 22);
    }

    /// <summary>Builds the right part of the row, which shows a button while the task isn't finished, and a check mark later.</summary>
    void BuildButtons(SceneObject row)
    {
        const float width = 150, height = 50, checkMarkSize = 44;
        var buttonArea = row.AddChild("button").SetSize(width, height);
        goButton = buttonArea.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), GoTo, width, height);
        goButton.FillParent();

        collectButton = buttonArea.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect"), CollectReward, width, height);
        collectButton.FillParent();

        collectedTask = buttonArea.AddIcon("check_circle", checkMarkSize).Object;
        collectedTask.PinAt(Anchor.Centre, size: new(checkMarkSize));
    }
}
