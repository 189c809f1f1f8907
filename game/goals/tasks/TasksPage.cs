namespace Vantor.UI;

/// <summary>Base class for pages of the notice board that show tasks as luggage tags on a string, with a chest that is unlocked by completing tasks.</summary>
public abstract partial class TasksPage : Component
{
    public TimerUI refreshTasksTimer = null!;
    public TaskItemView[] taskTags = [];
    public SceneObject[] chestLocks = [];
    public SceneObject noTasksText = null!, mbGlow = null!;
    public Image mbIcon = null!;
    public ButtonUI mbButton = null!;
    public Text chestText = null!;
    public TaskPopupRefreshView popupRefreshView = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner collectRunner = new();
    AddressableAsset<Picture>? chestPictureAsset;

    bool? mbLoadedIsOpen;

    /// <summary>When the page was last closed, in unscaled seconds of the world's clock.</summary>
    double closeTime;

    /// <summary>The number of open locks that the page shows; null before the first update.</summary>
    int? shownOpenLockCount;

    /// <summary>True if the chest's picture shows it open; null before the first picture.</summary>
    bool? IsOpenInPicture { get => mbLoadedIsOpen; set => mbLoadedIsOpen = value; }

    /// <summary>The kind of tasks that the page shows.</summary>
    protected abstract TaskConfigType currentTaskConfig { get; }

    protected TasksData ShownTasks => GameData.PlayerTasks.GetTasksDataByType(currentTaskConfig);

    TasksConfig? ShownTasksConfig => GameData.TaskSettings.GetTaskConfigByType(currentTaskConfig);

    /// <summary>Returns whether the player has completed enough tasks to open the chest, and hasn't opened it yet.</summary>
    public static bool CanOpenChest(TasksData tasks, TasksConfig config) =>
        config.HasMysteryBox() && tasks.CanCollectMysteryBox(config) && !tasks.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());

    protected virtual void OnEnterPage()
    {
        listeners.Add<OnUpdateTasks>(_ => UpdateMenu());

        // the player may have closed the notice board while another popup, such as the profile, covered it
        var wasBoardClosed = GameData.Pages.LastPopupCloseTime > closeTime;
        if (wasBoardClosed)
            popupRefreshView.HideWithoutAnimation();

        UpdateMenu();
        foreach (var tag in taskTags)
            tag.Object.AnimateSwing();
    }

    protected virtual void OnExitPage()
    {
        listeners.RemoveAll();
        closeTime = World.Time.UnscaledSeconds;

        // the popup for replacing a task stays open below the store, because the player may be buying gems for this
        var isOnlyCovered = HubTasksController.IsCoveredByPopup;
        if (!isOnlyCovered)
            popupRefreshView.HideWithoutAnimation();

        GameData.PlayerTasks.MarkAllTasksAsSeen();
        Send(new OnUpdateTasks());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        chestPictureAsset?.Release();
    }

    /// <summary>Shows the tasks on their luggage tags, the chest, and the time until new tasks arrive.</summary>
    protected virtual void UpdateMenu()
    {
        refreshTasksTimer.SetTimer(ShownTasks.validUntil);

        // shows the completed tasks first. A tag without a task is hidden
        TaskBase[] tasks = [.. PlayerTasksFactory.CreateTasks(ShownTasks).OrderByDescending(static task => task.taskSaveData.IsCompleted())];
        for (var index = 0; index < taskTags.Length; index++)
            taskTags[index].UpdateContent(tasks.ElementAtOrDefault(index));
        var visibleTagCount = Math.Min(tasks.Length, taskTags.Length);
        ArrangeTags(visibleTagCount);
        noTasksText.SetActive(ShownTasks.tasks.Count == 0);

        // the chest is a mystery box (MB)
        UpdateMB();
    }

    /// <summary>Updates the chest, which is a mystery box (MB). If this kind of tasks never has one, the chest stays hidden.</summary>
    void UpdateMB()
    {
        var config = ShownTasksConfig;
        if (config is null || !config.HasMysteryBox())
        {
            var chestArea = mbIcon.Object.Parent!;
            chestArea.SetActive(false);
            return;
        }

        var isOpen = ShownTasks.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());
        ShowChestButtonOrText(canOpen: CanOpenChest(ShownTasks, config), isOpen);

        var openLockCount = isOpen ? chestLocks.Length : CountOpenLocks(requiredTaskCount: config.amountToChest);
        UpdateLocks(openLockCount);

        // the open chest and the closed one have different pictures
        if (IsOpenInPicture != isOpen)
        {
            IsOpenInPicture = isOpen;
            ShowChestPicture(config.chestMysteryBoxId, isOpen).Forget();
        }
    }

    /// <summary>Shows the button if the player can open the chest now, otherwise a text that says what the chest waits for.</summary>
    void ShowChestButtonOrText(bool canOpen, bool isOpen)
    {
        mbGlow.SetActive(canOpen);
        mbButton.Object.SetActive(canOpen);
        chestText.Object.SetActive(!canOpen);

        // an open chest waits for new tasks, and a closed one for tasks that the player completes
        var waitsForNewTasks = isOpen || ShownTasks.tasks.Count == 0;
        chestText.Localize(new(TextTables.HubTasks, waitsForNewTasks ? "chest_done" : "chest_waits"));
    }

    /// <summary>Returns how many locks the completed tasks have opened. All are open when the required number of tasks is completed.</summary>
    int CountOpenLocks(int requiredTaskCount)
    {
        var openCount = ShownTasks.amountCompleted * chestLocks.Length / Math.Max(1, requiredTaskCount);
        return Math.Min(openCount, chestLocks.Length);
    }

    /// <summary>Shows how many of the chest's locks are still closed. Locks that have opened since the last call shrink and disappear.</summary>
    void UpdateLocks(int openCount)
    {
        // during the first update, no lock is opening, because the page hasn't shown it closed
        var previousOpenCount = shownOpenLockCount ?? openCount;
        for (var index = 0; index < chestLocks.Length; index++)
        {
            var lockObject = chestLocks[index];
            var isOpen = index < openCount;
            var wasOpen = index < previousOpenCount;
            if (isOpen && !wasOpen)
            {
                HelperCore.TriggerAudio(AudioList.GOALS_LOCK);
                lockObject.TweenScale(new(0.1f), 0.4f, Ease.BackIn).OnEnd = () => lockObject.SetActive(false);
            }
            else
            {
                lockObject.LocalScale = Vector3.One;
                lockObject.SetActive(!isOpen);
            }
        }

        shownOpenLockCount = openCount;
    }

    /// <summary>Loads the picture of the chest. Shows it only if the chest still needs this picture when loading has finished.</summary>
    async Task ShowChestPicture(string boxId, bool isOpen)
    {
        chestPictureAsset?.Release();
        var box = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId);
        if (box is null)
            return;

        var requestedAsset = box.LoadAssetAsync(isOpen);
        chestPictureAsset = requestedAsset;
        var picture = await requestedAsset.Load();
        var isStillNeeded = requestedAsset == chestPictureAsset;
        if (picture is not null && isStillNeeded)
            mbIcon.Picture = picture;
    }

    void CollectMB() => collectRunner.RunUnlessBusy(() => GoalRequests.CollectMysteryBox(currentTaskConfig)).Forget();

    internal void OnCompleteTask(TaskBase task) =>
        collectRunner.RunUnlessBusy(() => GameData.PlayerTasks.CompleteTask(currentTaskConfig, task.taskSaveData)).Forget();

    /// <summary>Opens a popup in which the player can pay to replace a task with another one.</summary>
    internal void OnRefreshTask(TaskBase task)
    {
        // this config contains the price
        var config = ShownTasksConfig;
        if (config is null)
            return;

        popupRefreshView.Fill(config, callbackRefreshButton: () => RefreshTask(task).Forget());
        popupRefreshView.Open();
    }

    /// <summary>Replaces a task with another one, and closes the popup.</summary>
    async Task RefreshTask(TaskBase task)
    {
        try
        {
            await GameData.PlayerTasks.ReplaceTask(task.taskSaveData.id);
        }
        finally
        {
            if (!IsDestroyed)
                popupRefreshView.Close();

            // this page shows the tasks again when it gets the event
            Send(new OnUpdateTasks());
        }
    }
}

/// <summary>The notice board's page for the season tasks.</summary>
public sealed class SeasonTasksPage : TasksPage
{
    protected override TaskConfigType currentTaskConfig => TaskConfigType.SEASON;
}
