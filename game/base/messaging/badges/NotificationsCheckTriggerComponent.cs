namespace Vantor;

/// <summary>Checks for notifications when one of the selected triggers occurs on one of the selected pages.</summary>
public abstract class NotificationsCheckTriggerComponent : Component
{
    /// <summary>The names of the pages on which this component checks for notifications. Empty means all pages.</summary>
    public string[] showOn = [];
    public bool checkOnUpdate, checkOnEnable, checkOnLoadedEndpoints, checkOnLoadedRuntimeEndpoints;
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

    public bool CheckCurrentPage() => showOn.Length == 0 || showOn.Contains(GameData.Pages.currentPage);

    void UpdateIf(bool isDue)
    {
        if (isDue)
            UpdateNotification();
    }

    public void UpdateNotification()
    {
        if (CheckCurrentPage())
            CheckActiveNotification();
    }

    protected abstract void CheckActiveNotification();
}
