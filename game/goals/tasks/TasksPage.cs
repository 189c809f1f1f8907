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
    int shownOpenLockCount = -1;

    protected static PlayerTaskData Record => GameData.Get<RuntimePlayerTasksScriptable>().Data;

    /// <summary>The kind of tasks that the page shows.</summary>
    protected abstract TaskConfigType currentTaskConfig { get; }

    protected TasksData ShownTasks => Record.GetTasksDataByType(currentTaskConfig);

    TasksConfig? ShownTasksConfig => GameData.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(currentTaskConfig);

    public static bool CanOpenChest(TasksData tasks, TasksConfig config) =>
        config.HasMysteryBox() && tasks.CanCollectMysteryBox(config) && !tasks.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());

    protected virtual void OnEnterPage()
    {
        listeners.Add<OnUpdateTasks>(_ => UpdateMenu());
        UpdateMenu();
        foreach (var tag in taskTags)
            tag.Object.AnimateSwing();
    }

    protected virtual void OnExitPage()
    {
        listeners.RemoveAll();
        // hides the popup that offers to replace a task. While the store covers the notice board, the popup stays, because the player may be buying gems for it
        if (!HubTasksController.IsCoveredByPopup)
            popupRefreshView.HideImmediately();
        Record.MarkAllTasksAsSeen();
        Send(new OnUpdateTasks());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        chestPictureAsset?.Release();
    }

    protected virtual void UpdateMenu()
    {
        refreshTasksTimer.SetTimer(ShownTasks.validUntil);
        TaskBase[] tasks = [.. PlayerTasksFactory.CreateTasks(ShownTasks).OrderByDescending(static task => task.taskSaveData.IsCompleted())];
        for (var index = 0; index < taskTags.Length; index++)
            taskTags[index].UpdateContent(tasks.ElementAtOrDefault(index));
        ArrangeTags(Math.Min(tasks.Length, taskTags.Length));
        noTasksText.SetActive(ShownTasks.tasks.Count == 0);
        UpdateMB();
    }

    void UpdateMB()
    {
        if (ShownTasksConfig is not { } config || !config.HasMysteryBox())
        {
            mbIcon.Object.Parent!.SetActive(false);
            return;
        }

        var isOpen = ShownTasks.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());
        var canOpen = CanOpenChest(ShownTasks, config);
        mbGlow.SetActive(canOpen);
        mbButton.Object.SetActive(canOpen);
        chestText.Object.SetActive(!canOpen);
        chestText.Localize(new(TextTables.HubTasks, isOpen || ShownTasks.tasks.Count == 0 ? "chest_done" : "chest_waits"));
        UpdateLocks(isOpen ? chestLocks.Length
            : Math.Min(ShownTasks.amountCompleted * chestLocks.Length / Math.Max(1, config.amountToChest), chestLocks.Length));
        if (mbLoadedIsOpen != isOpen)
            ShowChestPicture(config.chestMysteryBoxId, isOpen).Forget();
    }

    /// <summary>Shows how many of the chest's locks are still closed. Locks that have opened since the last call shrink and disappear.</summary>
    void UpdateLocks(int openCount)
    {
        for (var index = 0; index < chestLocks.Length; index++)
        {
            var lockObject = chestLocks[index];
            if (shownOpenLockCount >= 0 && index >= shownOpenLockCount && index < openCount)
            {
                Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_LOCK }));
                lockObject.TweenScale(new(0.1f), 0.4f, Ease.BackIn).OnEnd = () => lockObject.SetActive(false);
                continue;
            }

            lockObject.LocalScale = Vector3.One;
            lockObject.SetActive(index >= openCount);
        }

        shownOpenLockCount = openCount;
    }

    /// <summary>Loads the picture of the chest. Shows it only if the chest still needs this picture when loading has finished.</summary>
    async Task ShowChestPicture(string boxId, bool isOpen)
    {
        mbLoadedIsOpen = isOpen;
        chestPictureAsset?.Release();
        if (GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.LoadAssetAsync(isOpen) is not { } requested)
            return;

        chestPictureAsset = requested;
        if (await requested.Load() is { } picture && requested == chestPictureAsset)
            mbIcon.Picture = picture;
    }

    void CollectMB() => collectRunner.RunUnlessBusy(() => GoalRequests.CollectMysteryBox(currentTaskConfig)).Forget();

    internal void OnCompleteTask(TaskBase task) => collectRunner.RunUnlessBusy(() => Record.CompleteTask(currentTaskConfig, task.taskSaveData)).Forget();

    internal void OnRefreshTask(TaskBase task)
    {
        if (ShownTasksConfig is not { } config)
            return;
        popupRefreshView.Fill(config, () => RefreshTask(task).Forget());
        popupRefreshView.Open();
    }

    async Task RefreshTask(TaskBase task)
    {
        try
        {
            await Record.ReplaceTask(task.taskSaveData.id);
        }
        finally
        {
            if (!IsDestroyed)
                popupRefreshView.Close();
            Send(new OnUpdateTasks());
        }
    }
}

/// <summary>The notice board's page for the season tasks.</summary>
public sealed class SeasonTasksPage : TasksPage
{
    protected override TaskConfigType currentTaskConfig => TaskConfigType.SEASON;
}
