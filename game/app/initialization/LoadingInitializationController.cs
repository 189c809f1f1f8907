namespace Vantor;

/// <summary>Runs the groups of initialisation systems one after another, and shows their progress.</summary>
public class LoadingInitializationController : Component
{
    const float SECONDS_TO_DISABLE_BAR = 0.3f;
    const float SECONDS_TO_SHOW_WAITING = 4;

    /// <summary>Minimum number of seconds for which a text stays below the progress bar, so that the player can read it.</summary>
    const float MinTextSeconds = 1.1f;

    /// <summary>Seconds in which the bar moves to the progress of the next group.</summary>
    const float SecondsToNextGroup = 1.1f;

    /// <summary>Seconds in which the bar fills up at the end. The city needs a little more time to load, so that the player sees the full bar.</summary>
    const float SecondsToFillBar = 1.1f;

    /// <summary>The same for a new player, whose first auction loads after the city.</summary>
    const float SecondsToFillBarBeforeFirstAuction = 2.2f;

    public FillBar loadingBar = null!;
    public SceneObject supportButton = null!;
    public Text groupNameText = null!;
    public InitializableSystemGroup[] initializationGroups = [];

    public readonly CallbackList OnInitializationStart = new();
    public readonly CallbackList OnInitializationComplete = new();

    int shownGroupCount = -1;

    /// <summary>The key of the text that appears below the progress bar as soon as the player has read the previous one.</summary>
    string nextTextKey = "";
    string shownTextKey = "";
    double textTime = double.MinValue;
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
        ShowNextText();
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
        // the last text stays while the city loads
        ShowProgress(initializationGroups.Length, nextTextKey);
        hasCompleted = true;

        HideBarWithLoadingScreen();

        // lets GameInitializationFlowController load the city
        OnInitializationComplete.Invoke();
    }

    /// <summary>Shows the progress bar again while the game loads its data anew.</summary>
    /// <param name="textKey">The key of the text that says what the game is loading.</param>
    /// <param name="progress">From 0 to 1.</param>
    public void ShowRestartProgress(string textKey, float progress)
    {
        if (!loadingBar.Object.IsActiveInHierarchy)
        {
            loadingBar.ResetBar();
            loadingBar.SetActiveBar(true);

            // the bar fades in as fast as it faded out at the end of the first start
            const float fadeSeconds = SECONDS_TO_DISABLE_BAR;
            loadingBar.Object.GetInParents<CanvasGroup>()?.TweenAlpha(1, fadeSeconds);
        }

        nextTextKey = textKey;
        MoveBar(progress, SecondsToNextGroup);
    }

    /// <summary>Fills the progress bar while the city loads after a restart, and then hides the bar.</summary>
    public void FinishRestartProgress()
    {
        HideBarWithLoadingScreen();
        FillBarWhileCityLoads();
    }

    /// <summary>Hides the progress bar when the city is loaded and the loading screen disappears.</summary>
    void HideBarWithLoadingScreen() => EventManager.Instance.AddListenerOnce<OnSceneLoaded>(_ => StartRoutine(FadeOutWithLoadingScreen()));

    IEnumerator FadeOutWithLoadingScreen()
    {
        // a new player's first auction loads after the city, behind the same loading screen
        while (World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.FULL_SCREEN) == true)
            yield return null;
        FadeOutBar();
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

    /// <summary>Shows the text for what the game is loading now, if the previous one has been visible for long enough.</summary>
    void ShowNextText()
    {
        var isPreviousTextRead = World.Time.UnscaledSeconds - textTime >= MinTextSeconds;
        if (nextTextKey != shownTextKey && isPreviousTextRead)
            ShowText(nextTextKey);
    }

    void ShowText(string key)
    {
        nextTextKey = key;
        shownTextKey = key;
        textTime = World.Time.UnscaledSeconds;
        groupNameText.Content = StringTables.Get(TextTables.StartUp, key);
    }

    /// <summary>Shows how many groups of initialisation systems are complete, and what the next group loads.</summary>
    /// <param name="groupTextKey">The key of the text that says what the game is loading.</param>
    void ShowProgress(int completeGroupCount, string groupTextKey)
    {
        if (completeGroupCount == shownGroupCount)
            return;

        shownGroupCount = completeGroupCount;

        // ShowNextText shows this text when the current one has been visible for long enough
        nextTextKey = groupTextKey;

        var areAllGroupsComplete = completeGroupCount == initializationGroups.Length;
        if (areAllGroupsComplete)
        {
            FillBarWhileCityLoads();
            return;
        }

        var progress = (float)completeGroupCount / initializationGroups.Length;
        MoveBar(progress, SecondsToNextGroup);
    }

    void FillBarWhileCityLoads()
    {
        var isNewPlayer = !GameData.Player.playerTutorials.CheckTutorialHasCompleted(TutorialStageType.FirstAuction);
        MoveBar(progress: 1, isNewPlayer ? SecondsToFillBarBeforeFirstAuction : SecondsToFillBar);
    }

    /// <summary>Moves the bar evenly from its current position to the given progress. The number on it changes together with the bar.</summary>
    void MoveBar(float progress, float seconds)
    {
        World.Tweens.Kill(loadingBar);
        loadingBar.TweenValue(() => loadingBar.currentValue, to: progress, ShowProgressNow, seconds, Ease.Linear);

        void ShowProgressNow(float shownProgress)
        {
            loadingBar.SetTargetFillValue(shownProgress, force: true);
            ShowPercent(shownProgress);
        }
    }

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
        ShowText("start_waiting");
    }
}
