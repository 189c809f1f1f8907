namespace Vantor;

/// <summary>Checks for notifications when one of the selected triggers occurs on one of the selected pages.</summary>
public abstract class NotificationsCheckTriggerComponent : Component
{
    /// <summary>The names of the pages on which this component checks for notifications. Empty means all pages.</summary>
    public string[] showOn = [];

    /// <summary>The triggers of a check. Each flag adds one.</summary>
    public bool checkOnUpdate, checkOnEnable, checkOnLoadedEndpoints, checkOnLoadedRuntimeEndpoints;

    /// <summary>The endpoints whose responses start a check if checkOnLoadedRuntimeEndpoints is set.</summary>
    public List<EndpointType> enpointsList = [];

    protected readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        listeners
            .Add<TriggerChangePage>(_ => UpdateIf(showOn.Length > 0))
            .Add<OnLoadedEndpoints>(_ => UpdateIf(checkOnLoadedEndpoints));
        if (checkOnLoadedRuntimeEndpoints)
            listeners.Add<OnWebRequestCompleted>(request => UpdateIf(enpointsList.Contains(request.endpoint)));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => UpdateIf(checkOnEnable);

    protected override void OnStep() => UpdateIf(checkOnUpdate && HelperCore.IsFrameToUpdate());

    /// <summary>Returns whether this component checks for notifications on the current page.</summary>
    public bool CheckCurrentPage() => showOn.Length == 0 || showOn.Contains(GameData.Pages.currentPage);

    void UpdateIf(bool isDue)
    {
        if (isDue)
            UpdateNotification();
    }

    /// <summary>Checks for notifications now, but only on the pages in <see cref="showOn"/>.</summary>
    public void UpdateNotification()
    {
        if (CheckCurrentPage())
            CheckActiveNotification();
    }

    /// <summary>Called when one of the triggers occurs. An override creates, updates or removes its notifications.</summary>
    protected abstract void CheckActiveNotification();
}
