namespace Vantor;

/// <summary>Checks whether a building needs the player's attention, and shows the most urgent reason on a badge above the building.</summary>
public partial class BuildingNotificationsTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <summary>The possible reasons why the building needs the player's attention, the most urgent first. Each component checks one reason.</summary>
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    /// <summary>Reloads the building's data when new content is due; null for buildings that get no new content over time.</summary>
    public BuildingLoadAgainEndpoint? buildingLoadAgain;

    BuildingBaseNotificationComponent? activeCheck;
    NextBadgeUpdateTime nextCheck;
    bool wasEntered, isVisible;

    /// <summary>Raised after each check. The argument tells whether the building needs the player's attention.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    public bool notificationIsActive => activeCheck is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>The type of large badge that suits the current notification. NONE if there is no notification, or if the player has already seen it.</summary>
    public NotificationIndicatorType LargeBadgeType =>
        isVisible && activeCheck is { notificationIndicatorType: not NotificationIndicatorType.NONE } check && !IsSeen(check)
            ? check.notificationIndicatorType : NotificationIndicatorType.NONE;

    static Dictionary<(string, Type), int> SeenNumbers => GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.seenBadgeCounts;

    protected override void OnCreated()
    {
        checkOnLoadedEndpoints = true;
        base.OnCreated();
        listeners
            .Add<OnPlayerDataChanged>(_ => nextCheck.MarkAsDue())
            .Add<TriggerChangePage>(OnPageChanged);
        LargeBadgeSelector.Find(World)?.AddBadge(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        LargeBadgeSelector.Find(World)?.RemoveBadge(this);
        if (uiBuildingView is { } view)
            Send(new TriggerRemoveNotificationIndicator(view.Object));
    }

    void OnPageChanged(TriggerChangePage change)
    {
        if (!CityPages.IsCityMainPage(change.pageState))
        {
            // all statue squares share one page, so this also checks that no other square is selected
            wasEntered |= uiBuildingView?.buildingView is { settingsBuilding: not null } building && change.pageState == building.GetBuildingPage()
                && (GameData.City.SelectedBuilding ?? building) == building;
            return;
        }

        if (wasEntered)
            RememberSeenNumbers();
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
        if (uiBuildingView is { buildingView.IsDestroyed: false } view && CanOpenBuilding)
            view.OnTapBuilding();
    }

    public void ForceUpdateNotification() => CheckActiveNotification();

    public bool CheckHasActiveNotificationType(CityNotificationType type) =>
        Array.Exists(buildingBaseNotificationComponent, check => check.notificationType == type && IsActive(check));

    static bool IsActive(BuildingBaseNotificationComponent check)
    {
        if (check.isVisitNotification != GameData.Player.isVisitingCity)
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
            else if (!GameData.Player.isVisitingCity)
                SeenNumbers.Remove((BuildingId, check.GetType()));
        OnCheckActiveNotification?.Invoke(notificationIsActive);
        LargeBadgeSelector.Find(World)?.RequestUpdate();
    }

    /// <summary>
    /// Remembers the numbers that the badges showed when the player was in the building. A large badge only appears again if its number has grown.
    /// </summary>
    void RememberSeenNumbers()
    {
        foreach (var check in buildingBaseNotificationComponent)
            if (check.notificationIndicatorType != NotificationIndicatorType.NONE)
                SeenNumbers[(BuildingId, check.GetType())] = IsActive(check) ? check.badgeNumber : 0;
    }

    bool IsSeen(BuildingBaseNotificationComponent check)
    {
        var key = (BuildingId, check.GetType());
        if (!SeenNumbers.TryGetValue(key, out var known))
            return false;

        if (check.badgeNumber < known)
            SeenNumbers[key] = check.badgeNumber;
        return check.badgeNumber <= known;
    }

    /// <summary>Schedules a check at the given time. Call this if a notification will begin or change at that time without new data from the server.</summary>
    public void ScheduleCheck(DateTime? time) => nextCheck.AddCandidateTime(time);

    protected override void OnStep()
    {
        if (nextCheck.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Sets whether the building's state allows a badge. A building site never shows one, for example.</summary>
    public void SetBadgeVisible(bool isShown)
    {
        if (this.isVisible == isShown)
            return;
        this.isVisible = isShown;
        LargeBadgeSelector.Find(World)?.RequestUpdate();
    }
}
