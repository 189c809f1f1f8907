namespace Vantor;

/// <summary>Runs the groups of initialisation systems one after another, and shows their progress.</summary>
public class LoadingInitializationController : Component
{
    const float SECONDS_TO_DISABLE_BAR = 0.3f;
    const float SECONDS_TO_SHOW_WAITING = 4;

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

        var running = Array.FindIndex(initializationGroups, static group => !group.hasCompleted);
        if (running >= 0)
        {
            ShowProgress(running, initializationGroups[running].groupName);
            UpdateGroup(initializationGroups[running]);
            return;
        }

        ShowProgress(initializationGroups.Length, "");
        hasCompleted = true;

        // hides the progress bar only after the next scene has been loaded
        EventManager.Instance.AddListenerOnce<OnSceneLoaded>(_ =>
        {
            loadingBar.Object.GetInParents<CanvasGroup>()?.TweenAlpha(0, SECONDS_TO_DISABLE_BAR);
            CallLater(SECONDS_TO_DISABLE_BAR, HideBar);
        });
        OnInitializationComplete.Invoke();
    }

    void HideBar()
    {
        loadingBar.SetActiveBar(false);
        supportButton.SetActive(false);
    }

    void ShowProgress(int completeGroups, string groupTextKey)
    {
        if (shownGroupCount == completeGroups)
            return;

        shownGroupCount = completeGroups;
        var progress = initializationGroups.Length == 0 ? 1 : (float)completeGroups / initializationGroups.Length;
        loadingBar.SetTargetFillValue(progress, force: completeGroups == initializationGroups.Length);
        loadingBar.SetText(HelperConvertAndFormat.FormatPercent((int)MathF.Round(progress * 100)));
        groupNameText.Content = groupTextKey.Length == 0 ? "" : StringTables.Get(TextTables.StartUp, groupTextKey);
    }

    void UpdateGroup(InitializableSystemGroup group)
    {
        if (!group.hasStarted)
        {
            group.hasStarted = true;
            group.startTime = (float)World.Time.ScaledSeconds;
            foreach (var system in group.systems)
                system.StartInitialization();
        }

        if (group.systems.Exists(static system => !system.status.Data.hasCompletedInitialization))
        {
            if (reportedLateGroup != group && !group.waitsForPlayer && World.Time.ScaledSeconds - group.startTime > SECONDS_TO_SHOW_WAITING)
            {
                reportedLateGroup = group;
                groupNameText.Content = StringTables.Get(TextTables.StartUp, "start_waiting");
            }

            return;
        }

        group.endTime = (float)World.Time.ScaledSeconds;
        group.hasCompleted = true;
    }
}
