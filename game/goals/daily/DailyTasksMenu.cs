using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>The page of the daily tasks: a line for each task, and a rail with mystery boxes that the tasks' points open.</summary>
public partial class DailyTasksMenu : Component
{
    const float WipeTime = 0.8f;

    public TimerUI dailyTasksTimer = null!;
    public DailyTaskScrollView dailyTaskScrollView = null!;
    public ButtonUI collectAllButton = null!;
    public SceneObject noTasksText = null!, sponge = null!;
    public CanvasGroup slateContent = null!;
    public TrailController trailBoxes = null!;
    public MarbleAnimation marbleAnimation = null!;
    public Text trailProgressText = null!;

    readonly Listeners listeners = new();
    string shownTaskId = "";

    static PlayerDailyTasksData Record => DataContainers.Get<RuntimePlayerDailyTasksScriptable>().Data;

    static SettingsDailyTasksData Settings => DataContainers.Get<SettingsDailyTasksScriptable>().Data;

    static string GetFirstTaskId(PlayerDailyTasksData record) => record.tasks.FirstOrDefault()?.id ?? "";

    void OnEnterPage()
    {
        listeners.Add<OnUpdateDailyTasks>(_ => OnUpdateDailyTasks());
        shownTaskId = GetFirstTaskId(Record);
        StopWiping();
        WriteAnew();
    }

    /// <summary>Shows the day's tasks from the top, where the completed ones are. Later changes don't scroll the list.</summary>
    void WriteAnew()
    {
        RefreshPage();
        dailyTaskScrollView.scrollView.Position = Vector2.UnitY;
    }

    /// <summary>Ends the wiping animation, which may still run when the notice board closes.</summary>
    void StopWiping()
    {
        StopRoutine(nameof(Wipe));
        World.Tweens.Kill(slateContent);
        slateContent.Alpha = 1;
        sponge.SetActive(false);
    }

    void OnClosePage()
    {
        listeners.RemoveAll();
        Record.MarkTheNewDailyTasks();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Updates the lines, and lets marbles roll for collected tasks. If the tasks of a new day have arrived, wipes the slate first.</summary>
    void OnUpdateDailyTasks()
    {
        if (shownTaskId == GetFirstTaskId(Record))
        {
            Vector3[] collected = [.. dailyTaskScrollView.GetCells().OfType<DailyTaskItemView>()
                .Where(static line => Record.tasks.Exists(task => task.id == line.TaskId && task.status == DailyTaskStatus.COLLECTED))
                .Select(static line => line.MarbleStartPosition)];
            RefreshPage();
            marbleAnimation.Roll(collected, GetTrailBoxesProgress(Settings.configData.rewardTierPoints, Record.points));
            return;
        }
        shownTaskId = GetFirstTaskId(Record);
        StartRoutine(nameof(Wipe), Wipe());
    }

    IEnumerator Wipe()
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_SPONGE }));
        sponge.SetActive(true);
        sponge.LocalPosition = new(-560, 40, 0);
        sponge.TweenLocalPosition(new(560, -20, 0), WipeTime, Ease.QuadInOut);
        yield return slateContent.TweenAlpha(0, WipeTime);
        sponge.SetActive(false);
        WriteAnew();
        yield return slateContent.TweenAlpha(1, 0.4f);
    }

    void RefreshPage()
    {
        DailyTaskBase[] open = [.. Record.CreateDailyTasks().Where(static task => task.dailyTaskSaveData.status != DailyTaskStatus.COLLECTED)
            .OrderByDescending(static task => task.dailyTaskSaveData.IsCompleted()).ThenBy(static task => task.dailyTaskSaveData.order)];
        noTasksText.SetActive(open.Length == 0);
        dailyTaskScrollView.UpdateContents(open);
        ArrangeLines(open.Length);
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
            box.Refresh();
        trailProgressText.Content = $"{Math.Clamp(Record.points, 0, points[^1])}/{points[^1]}";
    }

    /// <summary>Converts points to a position on the rail: 1 is the first box, 2 the second.</summary>
    public static float GetTrailBoxesProgress(int[] points, int currentPoints)
    {
        var next = Array.FindIndex(points, tier => tier >= currentPoints);
        if (next < 0)
            return points.Length;
        var before = next == 0 ? 0 : points[next - 1];
        return next + (float)(currentPoints - before) / (points[next] - before);
    }

    void CollectAllDailyTasks() => CollectAll().Forget();

    async Task CollectAll()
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
