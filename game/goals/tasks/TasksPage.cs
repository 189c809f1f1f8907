namespace Vantor.UI;

/// <summary>Base class for pages of the notice board that show tasks as luggage tags on a string, with a chest that is unlocked by completing tasks.</summary>
public abstract partial class TasksPage : Component
{
    public TimerUI refreshTasksTimer = null!;
    public TaskItemView[] tags = [];
    public SceneObject[] locks = [];
    public SceneObject noTasksText = null!, mbGlow = null!;
    public Image mbIcon = null!;
    public ButtonUI mbButton = null!;
    public Text mbText = null!;
    public TaskPopupRefreshView popupRefreshView = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner collecting = new();
    AddressableAsset<Picture>? mbPicture;
    bool? mbLoadedIsOpen;
    int shownOpenLocks = -1;

    protected static PlayerTaskData Record => DataContainers.Get<RuntimePlayerTasksScriptable>().Data;

    /// <summary>The kind of tasks that the page shows.</summary>
    protected abstract TaskConfigType currentTaskConfig { get; }

    protected TasksData Scope => Record.GetTasksDataByType(currentTaskConfig);

    TasksConfig? Config => DataContainers.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(currentTaskConfig);

    public static bool CanOpenChest(TasksData tasks, TasksConfig config) =>
        config.HasMysteryBox() && tasks.CanCollectMysteryBox(config) && !tasks.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());

    protected virtual void OnEnterPage()
    {
        listeners.Add<OnUpdateTasks>(_ => UpdateMenu());
        UpdateMenu();
        foreach (var tag in tags)
            tag.Object.Swing();
    }

    protected virtual void OnExitPage()
    {
        listeners.RemoveAll();
        // hides the popup unless only the store covers the notice board. The player can then still pay after the visit to the store.
        if (!HubTasksController.IsCoveredByPopup)
            popupRefreshView.Hide();
        Record.MarkAllSeen();
        Send(new OnUpdateTasks());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        mbPicture?.Release();
    }

    protected virtual void UpdateMenu()
    {
        refreshTasksTimer.SetTimer(Scope.validUntil);
        TaskBase[] tasks = [.. PlayerTasksFactory.CreateTasks(Scope).OrderByDescending(static task => task.taskSaveData.IsCompleted())];
        for (var index = 0; index < tags.Length; index++)
            tags[index].UpdateContent(tasks.ElementAtOrDefault(index));
        ArrangeTags(Math.Min(tasks.Length, tags.Length));
        noTasksText.SetActive(Scope.tasks.Count == 0);
        UpdateMB();
    }

    void UpdateMB()
    {
        if (Config is not { } config || !config.HasMysteryBox())
        {
            mbIcon.Object.Parent!.SetActive(false);
            return;
        }
        var isOpen = Scope.MysteryBoxCollected(HelperCore.GetCurrentDailyResetDate());
        var canOpen = CanOpenChest(Scope, config);
        mbGlow.SetActive(canOpen);
        mbButton.Object.SetActive(canOpen);
        mbText.Object.SetActive(!canOpen);
        mbText.Localized(new(Texts.HubTasks, isOpen || Scope.tasks.Count == 0 ? "chest_done" : "chest_waits"));
        ShowLocks(isOpen ? locks.Length : Math.Min(Scope.amountCompleted * locks.Length / Math.Max(1, config.amountToChest), locks.Length));
        if (mbLoadedIsOpen != isOpen)
            ShowChest(config.chestMysteryBoxId, isOpen).Forget();
    }

    /// <summary>Shows how many of the chest's locks are still closed. A lock that opens while the page is visible falls off.</summary>
    void ShowLocks(int openCount)
    {
        for (var index = 0; index < locks.Length; index++)
        {
            var lockObject = locks[index];
            if (shownOpenLocks >= 0 && index >= shownOpenLocks && index < openCount)
            {
                Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_LOCK }));
                lockObject.TweenScale(new(0.1f), 0.4f, Ease.BackIn).OnEnd = () => lockObject.SetActive(false);
                continue;
            }
            lockObject.LocalScale = Vector3.One;
            lockObject.SetActive(index >= openCount);
        }
        shownOpenLocks = openCount;
    }

    /// <summary>Loads and shows the picture of the chest. Ignores it if another picture is needed when loading has finished.</summary>
    async Task ShowChest(string boxId, bool isOpen)
    {
        mbLoadedIsOpen = isOpen;
        mbPicture?.Release();
        if (DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.LoadAssetAsync(isOpen) is not { } requested)
            return;
        mbPicture = requested;
        if (await requested.Load() is { } picture && requested == mbPicture)
            mbIcon.Picture = picture;
    }

    void CollectMB() => collecting.Run(() => GoalRequests.CollectMysteryBox(currentTaskConfig)).Forget();

    internal void OnCompleteTask(TaskBase task) => collecting.Run(() => Record.CompleteTask(currentTaskConfig, task.taskSaveData)).Forget();

    internal void OnRefreshTask(TaskBase task)
    {
        if (Config is not { } config)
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
