namespace Vantor;

/// <summary>
/// Checks what needs the player's attention in a building and shows the most urgent result as a badge. Only a few buildings show a large badge at a time.
/// </summary>
public partial class BuildingNotificationsTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <summary>The checks, the most urgent first.</summary>
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    /// <summary>Reloads the building's data when new content is due; null for buildings without such content.</summary>
    public BuildingLoadAgainEndpoint? buildingLoadAgain;

    BuildingBaseNotificationComponent? activeCheck;
    NextUpdateTime nextCheck;
    bool wasEntered, isShown;

    /// <summary>Raised after each check, with whether anything needs the player's attention.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    public bool notificationIsActive => activeCheck is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>The type of the large badge that the building would like to show. NONE if there is nothing new since the player's last visit.</summary>
    public NotificationIndicatorType LargeBadgeType =>
        isShown && activeCheck is { notificationIndicatorType: not NotificationIndicatorType.NONE } check && !IsSeen(check)
            ? check.notificationIndicatorType : NotificationIndicatorType.NONE;

    static Dictionary<(string, Type), int> SeenAmounts => DataContainers.Get<RuntimeOneTimeNotificationsScriptable>().Data.seenCounts;

    protected override void OnCreated()
    {
        checkOnLoadedEndpoints = true;
        base.OnCreated();
        listeners
            .Add<OnPlayerDataChanged>(_ => nextCheck.SetDue())
            .Add<TriggerChangePage>(OnPageChanged);
        CityBadgeManager.Find(World)?.Add(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CityBadgeManager.Find(World)?.Remove(this);
        if (uiBuildingView is { } view)
            Send(new TriggerRemoveNotificationIndicator(view.Object));
    }

    void OnPageChanged(TriggerChangePage change)
    {
        if (!CityPages.IsCityMainPage(change.pageState))
        {
            // all statue squares share one page: only the selected one was entered
            wasEntered |= uiBuildingView?.buildingView is { settingsBuilding: not null } building && change.pageState == building.GetBuildingPage()
                && (DataContainers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding ?? building) == building;
            return;
        }
        if (wasEntered)
            RememberAmounts();
        wasEntered = false;
        ForceUpdateNotification();
    }

    public void SetUIBuildingView(UIBuildingView view)
    {
        uiBuildingView = view;
        ForceUpdateNotification();
    }

    public void OpenBuilding()
    {
        if (uiBuildingView is { buildingView.IsDestroyed: false } view && CanTap)
            view.OnTapBuilding();
    }

    public void ForceUpdateNotification() => CheckActiveNotification();

    public bool CheckHasActiveNotificationType(CityNotificationType type) =>
        Array.Exists(buildingBaseNotificationComponent, one => one.notificationType == type && IsActive(one));

    static bool IsActive(BuildingBaseNotificationComponent one)
    {
        if (one.isVisitNotification != DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
            return false;
        try
        {
            return one.CheckActiveNotification();
        }
        catch (Exception failure)
        {
            // an error in one check must not stop the others
            Log.Exception(failure, one.GetType().Name);
            return false;
        }
    }

    protected override void CheckActiveNotification()
    {
        nextCheck.Clear();
        activeCheck = null;
        foreach (var check in buildingBaseNotificationComponent)
            if (IsActive(check))
                activeCheck ??= check;
            else if (!DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
                SeenAmounts.Remove((BuildingId, check.GetType()));
        OnCheckActiveNotification?.Invoke(notificationIsActive);
        CityBadgeManager.Find(World)?.RequestUpdate();
    }

    /// <summary>Remembers the current numbers, so that the large badge returns only when one of them grows.</summary>
    void RememberAmounts()
    {
        foreach (var check in buildingBaseNotificationComponent)
            if (check.notificationIndicatorType != NotificationIndicatorType.NONE)
                SeenAmounts[(BuildingId, check.GetType())] = IsActive(check) ? check.amount : 0;
    }

    bool IsSeen(BuildingBaseNotificationComponent check)
    {
        var key = (BuildingId, check.GetType());
        if (!SeenAmounts.TryGetValue(key, out var known))
            return false;
        if (check.amount < known)
            SeenAmounts[key] = check.amount;
        return check.amount <= known;
    }

    /// <summary>Schedules a check for a time at which something changes without an answer from the server.</summary>
    public void CheckAgainAt(DateTime? time) => nextCheck.Add(time);

    protected override void OnStep()
    {
        if (nextCheck.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Sets whether the badge may be visible. The building's sign decides this by the building's state.</summary>
    public void SetVisible(bool isShown)
    {
        if (this.isShown == isShown)
            return;
        this.isShown = isShown;
        CityBadgeManager.Find(World)?.RequestUpdate();
    }
}
