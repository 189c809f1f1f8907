namespace Vantor;

/// <summary>Checks whether a building needs the player's attention, and shows the most urgent reason on a badge above the building.</summary>
public partial class BuildingNotificationsTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <summary>The checks of this building, the most urgent first.</summary>
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    /// <summary>Reloads the building's data when new content is due; null for buildings that get no new content over time.</summary>
    public BuildingLoadAgainEndpoint? buildingLoadAgain;

    BuildingBaseNotificationComponent? activeCheck;
    NextUpdateTime nextCheck;
    bool wasEntered, isShown;

    /// <summary>Raised after each check. The argument tells whether the building needs the player's attention.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    public bool notificationIsActive => activeCheck is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>The type of large badge that suits the current notification. NONE if there is no notification, or if the player has already seen it.</summary>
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
            // all statue squares share one page, so only count this square as entered if it was the selected one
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
        Array.Exists(buildingBaseNotificationComponent, check => check.notificationType == type && IsActive(check));

    static bool IsActive(BuildingBaseNotificationComponent check)
    {
        if (check.isVisitNotification != DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
            return false;
        try
        {
            return check.CheckActiveNotification();
        }
        catch (Exception failure)
        {
            // log the error of this check, so that the other checks still run
            Log.Exception(failure, check.GetType().Name);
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

    /// <summary>Remembers the numbers that the player has seen in the building. The large badge returns only when one of them grows.</summary>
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

    /// <summary>Schedules another check. Needed if a notification begins or changes at a known time, without a new answer from the server.</summary>
    public void CheckAgainAt(DateTime? time) => nextCheck.Add(time);

    protected override void OnStep()
    {
        if (nextCheck.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Sets whether the badge may be visible, which depends on the building's state: a building site has none, for example.</summary>
    public void SetVisible(bool isShown)
    {
        if (this.isShown == isShown)
            return;
        this.isShown = isShown;
        CityBadgeManager.Find(World)?.RequestUpdate();
    }
}
