using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// The notice board's page for the daily tasks. It shows a line for each task, and below them a progress bar with mystery boxes that the tasks' points unlock.
/// </summary>
public partial class DailyTasksMenu : Component
{
    const float WipeSeconds = 0.8f, LineCloseSeconds = 0.3f;

    /// <summary>How long the line of a collected task stays, because the icons of its reward leave from there.</summary>
    const float RewardLeaveSeconds = 0.9f;

    public TimerUI dailyTasksTimer = null!;
    public DailyTaskScrollView dailyTaskScrollView = null!;
    public ButtonUI collectAllButton = null!;
    public SceneObject noTasksText = null!, spongeObject = null!;
    public CanvasGroup slateContentGroup = null!;
    public TrailController trailBoxes = null!;
    public MarbleAnimation marbleAnimation = null!;
    public Text trailProgressText = null!;

    readonly Listeners listeners = new();
    string shownFirstTaskId = "";

    /// <summary>The last animation in which the lines of collected tasks close.</summary>
    Routine? closingAnimation;

    bool AreLinesClosing => closingAnimation is { IsDone: false };

    /// <summary>The ID of the first daily task, or an empty string if there is none. It changes on a new day, because all tasks are then replaced.</summary>
    static string FirstTaskId => GameData.PlayerDailyTasks.tasks.FirstOrDefault()?.id ?? "";

    void OnEnterPage()
    {
        listeners.Add<OnUpdateDailyTasks>(_ => OnUpdateDailyTasks());
        shownFirstTaskId = FirstTaskId;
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
        GameData.PlayerDailyTasks.MarkTheNewDailyTasks();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Updates the list of tasks. For each collected task, a marble rolls along the progress bar.
    /// On a new day, an animation first wipes the old tasks away.</summary>
    void OnUpdateDailyTasks()
    {
        // the first task only changes on a new day
        var isNewDay = shownFirstTaskId != FirstTaskId;
        if (isNewDay)
        {
            shownFirstTaskId = FirstTaskId;
            StartRoutine(nameof(WipeSlate), WipeSlate());
            return;
        }

        RefreshTimerAndButton();
        var collectedLines = FindCollectedLines();
        if (collectedLines.Length > 0)
        {
            MoveMarblesToProgressBar(collectedLines);
            CloseLines(collectedLines);
            return;
        }

        FillProgressBar();
        UpdateBoxes();

        // while the lines of collected tasks are still closing, the list stays as it is. It is updated at the end of this animation
        if (!AreLinesClosing)
            ShowUncollectedTasks();
    }

    /// <summary>Lets a marble roll from each collected task along the progress bar, which fills meanwhile. Then the reached mystery box lights up.</summary>
    void MoveMarblesToProgressBar(DailyTaskItemView[] collectedLines)
    {
        CallLater(MarbleAnimation.JumpSeconds, FillProgressBar);
        CallLater(MarbleAnimation.JumpSeconds + MarbleAnimation.RollSeconds, UpdateBoxes);
        marbleAnimation.RollMarbles([.. collectedLines.Select(static line => line.MarbleStartPosition)], TrailProgress);
    }

    /// <summary>Returns the lines whose tasks have just been collected.</summary>
    DailyTaskItemView[] FindCollectedLines()
    {
        var collectedTasks = GameData.PlayerDailyTasks.tasks.Where(static task => task.status == DailyTaskStatus.COLLECTED);
        var collectedTaskIds = collectedTasks.Select(static task => task.id);
        var remainingLines = dailyTaskScrollView.GetCells().OfType<DailyTaskItemView>().Where(static line => !line.IsClosing);
        return [.. remainingLines.Where(line => collectedTaskIds.Contains(line.TaskId))];
    }

    void CloseLines(DailyTaskItemView[] collectedLines)
    {
        foreach (var line in collectedLines)
            line.PrepareToClose();
        closingAnimation = StartRoutine(nameof(AnimateClosingLines), AnimateClosingLines());
    }

    /// <summary>Lets the lines of collected tasks get flatter until they are gone, while the other lines move together.</summary>
    IEnumerator AnimateClosingLines()
    {
        yield return new WaitSeconds(RewardLeaveSeconds);

        DailyTaskItemView[] lines = [.. dailyTaskScrollView.GetCells().OfType<DailyTaskItemView>()];
        var startHeights = Array.ConvertAll(lines, static line => line.Rect.Height);
        var finalLineHeight = GetLineHeight(lines.Count(static line => !line.IsClosing));
        yield return dailyTaskScrollView.TweenValue(static () => 0f, 1, SetHeights, LineCloseSeconds, Ease.QuadInOut);
        ShowUncollectedTasks();

        void SetHeights(float progress)
        {
            var totalHeight = 0f;
            for (var index = 0; index < lines.Length; index++)
            {
                var finalHeight = lines[index].IsClosing ? 0 : finalLineHeight;
                var height = float.Lerp(startHeights[index], finalHeight, progress);
                lines[index].SetHeight(height);
                totalHeight += height;
            }

            CentreLines(totalHeight);
        }
    }

    /// <summary>Wipes the old tasks away with a sponge, and then shows the new ones.</summary>
    IEnumerator WipeSlate()
    {
        HelperCore.TriggerAudio(AudioList.GOALS_SPONGE);
        spongeObject.SetActive(true);

        // the sponge moves from the left edge of the slate to the right one, while the old tasks fade out
        Vector3 leftEdge = new(-560, 40, 0), rightEdge = new(560, -20, 0);
        spongeObject.LocalPosition = leftEdge;
        spongeObject.TweenLocalPosition(rightEdge, WipeSeconds, Ease.QuadInOut);
        yield return slateContentGroup.TweenAlpha(0, WipeSeconds);

        spongeObject.SetActive(false);
        ShowTasksFromTop();
        yield return slateContentGroup.TweenAlpha(1, 0.4f);
    }

    /// <summary>Updates the tasks, the progress bar, and the time until new tasks arrive.</summary>
    void RefreshPage()
    {
        StopRoutine(nameof(AnimateClosingLines));
        World.Tweens.Kill(dailyTaskScrollView);
        ShowUncollectedTasks();
        RefreshTimerAndButton();
        FillTrail();
    }

    /// <summary>Updates the time until new tasks arrive, and the button that collects all rewards.</summary>
    void RefreshTimerAndButton()
    {
        dailyTasksTimer.SetTimer(GameData.PlayerDailyTasks.validUntil);

        // a single reward can be collected with the button beside its task
        var collectableCount = GameData.PlayerDailyTasks.tasks.Count(static task => task.IsCompleted());
        collectAllButton.Object.SetActive(collectableCount > 1);
    }

    /// <summary>Shows the tasks whose rewards haven't been collected. The completed ones come first.</summary>
    void ShowUncollectedTasks()
    {
        DailyTaskBase[] uncollectedTasks = [.. GameData.PlayerDailyTasks.CreateDailyTasks()
            .Where(static task => task.dailyTaskSaveData.status != DailyTaskStatus.COLLECTED)
            .OrderByDescending(static task => task.dailyTaskSaveData.IsCompleted())
            .ThenBy(static task => task.dailyTaskSaveData.order)];
        noTasksText.SetActive(uncollectedTasks.Length == 0);

        // the other lines keep their tasks, so that a pointing hand stays at its button
        foreach (var line in dailyTaskScrollView.GetCells().OfType<DailyTaskItemView>().Where(static line => line.IsClosing))
            dailyTaskScrollView.RemoveCell(line);
        dailyTaskScrollView.UpdateContents(uncollectedTasks);
        ArrangeLines(uncollectedTasks.Length);
    }

    /// <summary>Updates the trail, which consists of the progress bar and the mystery boxes on it, and the number of points.</summary>
    void FillTrail()
    {
        FillProgressBar();
        UpdateBoxes();
    }

    void UpdateBoxes()
    {
        foreach (var box in trailBoxes.GetTrailItems().OfType<BoxTrailCheckItem>())
            box.UpdateBox();
    }

    void FillProgressBar()
    {
        // creates the boxes only if there aren't any yet, or if their number has changed
        var boxCount = GameData.PlayerDailyTasks.rewardTierBoxes.Count;
        var shownBoxCount = trailBoxes.GetTrailItems().Count();
        if (shownBoxCount != boxCount)
            trailBoxes.CreateTrailItems(boxCount, startAtTheTip: false);

        trailBoxes.SetTrailProgress(TrailProgress);
        var pointsOfLastBox = GameData.DailyTaskSettings.configData.rewardTierPoints[^1];
        var shownPoints = Math.Clamp(GameData.PlayerDailyTasks.points, 0, pointsOfLastBox);
        trailProgressText.Content = $"{shownPoints}/{pointsOfLastBox}";
    }

    /// <summary>The player's position on the progress bar, measured in mystery boxes.</summary>
    static float TrailProgress => GetTrailBoxesProgress(GameData.DailyTaskSettings.configData.rewardTierPoints, GameData.PlayerDailyTasks.points);

    /// <summary>Converts points to a position on the progress bar, measured in mystery boxes: 1 is the first box, 1.5 is halfway to the second.</summary>
    public static float GetTrailBoxesProgress(int[] pointsPerBox, int currentPoints)
    {
        var nextBoxIndex = Array.FindIndex(pointsPerBox, boxPoints => boxPoints >= currentPoints);
        var hasReachedAllBoxes = nextBoxIndex < 0;
        if (hasReachedAllBoxes)
            return pointsPerBox.Length;

        var passedBoxCount = nextBoxIndex;
        var pointsOfPassedBox = passedBoxCount == 0 ? 0 : pointsPerBox[passedBoxCount - 1];
        var pointsBetweenBoxes = pointsPerBox[nextBoxIndex] - pointsOfPassedBox;
        var fractionToNextBox = (float)(currentPoints - pointsOfPassedBox) / pointsBetweenBoxes;
        return passedBoxCount + fractionToNextBox;
    }

    void CollectAllDailyTasks() => CollectAllRewards().Forget();

    async Task CollectAllRewards()
    {
        collectAllButton.SetEnabled(false);
        try
        {
            var areCollected = await GameData.PlayerDailyTasks.CollectAllDailyTasks();
            if (areCollected)
                HelperCore.TriggerAudio(AudioList.GOALS_MARBLE);
        }
        finally
        {
            if (!IsDestroyed)
                collectAllButton.SetEnabled(true);
        }
    }
}
