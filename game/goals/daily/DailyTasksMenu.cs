using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// The notice board's page for the daily tasks. It shows a line for each task, and below them a progress bar with mystery boxes that the tasks' points unlock.
/// </summary>
public partial class DailyTasksMenu : Component
{
    const float WipeSeconds = 0.8f;

    public TimerUI dailyTasksTimer = null!;
    public DailyTaskScrollView dailyTaskScrollView = null!;
    public ButtonUI collectAllButton = null!;
    public SceneObject noTasksText = null!, spongeObject = null!;
    public CanvasGroup slateContentGroup = null!;
    public TrailController trailBoxes = null!;
    public MarbleAnimation marbleAnimation = null!;
    public Text trailProgressText = null!;

    readonly Listeners listeners = new();
    string shownTaskId = "";

    static PlayerDailyTasksData Record => GameData.Get<RuntimePlayerDailyTasksScriptable>().Data;

    static SettingsDailyTasksData Settings => GameData.Get<SettingsDailyTasksScriptable>().Data;

    static string GetFirstTaskId(PlayerDailyTasksData record) => record.tasks.FirstOrDefault()?.id ?? "";

    void OnEnterPage()
    {
        listeners.Add<OnUpdateDailyTasks>(_ => OnUpdateDailyTasks());
        shownTaskId = GetFirstTaskId(Record);
        StopWipeAnimation();
        ShowTasksFromTop();
    }

    /// <summary>Shows the tasks and scrolls to the top, where the completed ones are. Later changes don't scroll the list.</summary>
    void ShowTasksFromTop()
    {
        RefreshPage();
        dailyTaskScrollView.scrollView.ScrollPosition = Vector2.UnitY;
    }

    /// <summary>Ends the animation of the sponge that wipes the slate. It may still be running from the last time when the page was open.</summary>
    void StopWipeAnimation()
    {
        StopRoutine(nameof(WipeSlate));
        World.Tweens.Kill(slateContentGroup);
        slateContentGroup.Alpha = 1;
        spongeObject.SetActive(false);
    }

    void OnClosePage()
    {
        listeners.RemoveAll();
        Record.MarkTheNewDailyTasks();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Updates the list of tasks. For each collected task, a marble rolls along the progress bar.
    /// On a new day, an animation first wipes the old tasks away.</summary>
    void OnUpdateDailyTasks()
    {
        if (shownTaskId == GetFirstTaskId(Record))
        {
            Vector3[] collected = [.. dailyTaskScrollView.GetCells().OfType<DailyTaskItemView>()
                .Where(static line => Record.tasks.Exists(task => task.id == line.TaskId && task.status == DailyTaskStatus.COLLECTED))
                .Select(static line => line.MarbleStartPosition)];
            RefreshPage();
            marbleAnimation.RollMarbles(collected, GetTrailBoxesProgress(Settings.configData.rewardTierPoints, Record.points));
            return;
        }

        shownTaskId = GetFirstTaskId(Record);
        StartRoutine(nameof(WipeSlate), WipeSlate());
    }

    IEnumerator WipeSlate()
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_SPONGE }));
        spongeObject.SetActive(true);
        spongeObject.LocalPosition = new(-560, 40, 0);
        spongeObject.TweenLocalPosition(new(560, -20, 0), WipeSeconds, Ease.QuadInOut);
        yield return slateContentGroup.TweenAlpha(0, WipeSeconds);
        spongeObject.SetActive(false);
        ShowTasksFromTop();
        yield return slateContentGroup.TweenAlpha(1, 0.4f);
    }

    void RefreshPage()
    {
        DailyTaskBase[] openTasks = [.. Record.CreateDailyTasks().Where(static task => task.dailyTaskSaveData.status != DailyTaskStatus.COLLECTED)
            .OrderByDescending(static task => task.dailyTaskSaveData.IsCompleted()).ThenBy(static task => task.dailyTaskSaveData.order)];
        noTasksText.SetActive(openTasks.Length == 0);
        dailyTaskScrollView.UpdateContents(openTasks);
        ArrangeLines(openTasks.Length);
        FillTrail();
        dailyTasksTimer.SetTimer(Record.validUntil);
        collectAllButton.Object.SetActive(Record.tasks.Count(static task => task.IsCompleted()) > 1);
    }

    void FillTrail()
    {
        var points = Settings.configData.rewardTierPoints;
        if (trailBoxes.GetTrailItems().Count() != Record.rewardTierBoxes.Count)
            trailBoxes.CreateTrailItems(Record.rewardTierBoxes.Count, startAtTheTip: false);
        trailBoxes.SetTrailProgress(GetTrailBoxesProgress(points, Record.points));
        foreach (var box in trailBoxes.GetTrailItems().OfType<BoxTrailCheckItem>())
            box.UpdateBox();
        trailProgressText.Content = $"{Math.Clamp(Record.points, 0, points[^1])}/{points[^1]}";
    }

    /// <summary>Converts points to a position on the progress bar, measured in mystery boxes: 1 is the first box, 1.5 is halfway to the second.</summary>
    public static float GetTrailBoxesProgress(int[] pointsPerBox, int currentPoints)
    {
        var nextIndex = Array.FindIndex(pointsPerBox, boxPoints => boxPoints >= currentPoints);
        if (nextIndex < 0)
            return pointsPerBox.Length;

        var previousPoints = nextIndex == 0 ? 0 : pointsPerBox[nextIndex - 1];
        return nextIndex + (float)(currentPoints - previousPoints) / (pointsPerBox[nextIndex] - previousPoints);
    }

    void CollectAllDailyTasks() => CollectAllRewards().Forget();

    async Task CollectAllRewards()
    {
        collectAllButton.SetEnabled(false);
        try
        {
            if (await Record.CollectAllDailyTasks())
                Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_MARBLE }));
        }
        finally
        {
            if (!IsDestroyed)
                collectAllButton.SetEnabled(true);
        }
    }
}
