namespace Vantor;

/// <summary>Runs the groups of initialisation systems one after another, and shows their progress.</summary>
public class LoadingInitializationController : Component
{
    const float SECONDS_TO_DISABLE_BAR = 0.3f;
    const float SECONDS_TO_SHOW_WAITING = 4;

    /// <summary>Seconds in which the bar fills up at the end. The city needs at least this time to load.</summary>
    const float SecondsToFillBar = 1.5f;

    public FillBar loadingBar = null!;
    public SceneObject supportButton = null!;
    public Text groupNameText = null!;
    public InitializableSystemGroup[] initializationGroups = [];

    public readonly CallbackList OnInitializationStart = new();
    public readonly CallbackList OnInitializationComplete = new();

    int shownGroupCount = -1;
    InitializableSystemGroup? reportedLateGroup;

    /// <summary>True when all groups of initialisation systems are complete.</summary>
    public bool hasCompleted { get; private set; }

    protected override void OnStarted()
    {
        loadingBar.ResetBar();
        loadingBar.SetActiveBar(true);
        supportButton.SetActive(true);
        OnInitializationStart.Invoke();
    }

    protected override void OnStep()
    {
        if (hasCompleted)
            return;

        var currentIndex = Array.FindIndex(initializationGroups, static group => !group.hasCompleted);
        if (currentIndex < 0)
        {
            CompleteInitialization();
            return;
        }

        var currentGroup = initializationGroups[currentIndex];
        ShowProgress(completeGroupCount: currentIndex, groupTextKey: currentGroup.groupName);
        UpdateGroup(currentGroup);
    }

    void CompleteInitialization()
    {
        ShowProgress(initializationGroups.Length, groupTextKey: "");
        hasCompleted = true;

        // the progress bar stays visible until the city is loaded
        EventManager.Instance.AddListenerOnce<OnSceneLoaded>(_ => FadeOutBar());

        // lets GameInitializationFlowController load the city
        OnInitializationComplete.Invoke();
    }

    void FadeOutBar()
    {
        loadingBar.Object.GetInParents<CanvasGroup>()?.TweenAlpha(0, SECONDS_TO_DISABLE_BAR);
        CallLater(SECONDS_TO_DISABLE_BAR, HideBar);
    }

    void HideBar()
    {
        loadingBar.SetActiveBar(false);
        supportButton.SetActive(false);
    }

    /// <param name="groupTextKey">The key of the text that says what the game is loading, or an empty string for no text.</param>
    void ShowProgress(int completeGroupCount, string groupTextKey)
    {
        if (completeGroupCount == shownGroupCount)
            return;

        shownGroupCount = completeGroupCount;
        groupNameText.Content = groupTextKey.Length == 0 ? "" : StringTables.Get(TextTables.StartUp, groupTextKey);
        if (completeGroupCount == initializationGroups.Length)
        {
            FillBarWhileCityLoads();
            return;
        }

        var progress = (float)completeGroupCount / initializationGroups.Length;
        loadingBar.SetTargetFillValue(progress);
        ShowPercent(progress);
    }

    void FillBarWhileCityLoads() => loadingBar.TweenValue(() => loadingBar.currentValue, to: 1, value =>
    {
        loadingBar.SetTargetFillValue(value, force: true);
        ShowPercent(value);
    }, SecondsToFillBar, Ease.Linear);

    void ShowPercent(float progress) => loadingBar.SetText(HelperConvertAndFormat.FormatPercent((int)MathF.Round(progress * 100)));

    /// <summary>Starts the group if it hasn't started yet, and marks it as complete when all its systems are.</summary>
    void UpdateGroup(InitializableSystemGroup group)
    {
        if (!group.hasStarted)
            StartGroup(group);

        var areAllSystemsComplete = group.systems.TrueForAll(static system => system.status.Data.hasCompletedInitialization);
        if (areAllSystemsComplete)
        {
            group.endTime = (float)World.Time.ScaledSeconds;
            group.hasCompleted = true;
        }
        else
            ShowWaitingTextIfLate(group);
    }

    void StartGroup(InitializableSystemGroup group)
    {
        group.hasStarted = true;
        group.startTime = (float)World.Time.ScaledSeconds;
        foreach (var system in group.systems)
            system.StartInitialization();
    }

    /// <summary>Tells the player that a group takes longer than usual.</summary>
    void ShowWaitingTextIfLate(InitializableSystemGroup group)
    {
        if (group == reportedLateGroup || group.waitsForPlayer)
            return;

        var runningSeconds = World.Time.ScaledSeconds - group.startTime;
        if (runningSeconds <= SECONDS_TO_SHOW_WAITING)
            return;

        reportedLateGroup = group;
        groupNameText.Content = StringTables.Get(TextTables.StartUp, "start_waiting");
    }
}
