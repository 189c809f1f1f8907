namespace Vantor;

/// <summary>Checks whether a building needs the player's attention, and shows the most urgent reason on a badge above the building.</summary>
public partial class BuildingNotificationsTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <summary>The possible reasons why the building needs the player's attention, the most urgent first. Each component checks one reason.</summary>
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    /// <summary>Reloads the building's data when new content is due; null for buildings that get no new content over time.</summary>
    public BuildingLoadAgainEndpoint? buildingLoadAgain;

    /// <summary>The check that has found the most urgent notification; null if there is no notification.</summary>
    BuildingBaseNotificationComponent? activeCheck;
    NextBadgeUpdateTime nextCheckTime;

    /// <summary>Whether the player has entered the building since the city's page was last open.</summary>
    bool wasEntered;

    /// <summary>Whether the building's state allows a badge.</summary>
    bool isVisible;

    /// <summary>Raised after each check. The argument tells whether the building needs the player's attention.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    BuildingBaseNotificationComponent[] NotificationChecks => buildingBaseNotificationComponent;

    public bool notificationIsActive => activeCheck is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>The type of large badge that suits the current notification. NONE if there is no notification, or if the player has already seen it.</summary>
    public NotificationIndicatorType LargeBadgeType
    {
        get
        {
            if (!isVisible || activeCheck is null)
                return NotificationIndicatorType.NONE;

            LowerSeenNumber(activeCheck);
            return IsSeen(activeCheck) ? NotificationIndicatorType.NONE : activeCheck.notificationIndicatorType;
        }
    }

    /// <summary>The number that each badge showed when the player was last in its building.</summary>
    static Dictionary<(string BuildingId, Type CheckType), int> SeenNumbers =>
        GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.seenBadgeCounts;

    protected override void OnCreated()
    {
        // the base class then also checks for notifications each time the player's data has been loaded
        checkOnLoadedEndpoints = true;
        base.OnCreated();

        // after a change of the player's data, OnStep checks soon
        listeners
            .Add<OnPlayerDataChanged>(_ => nextCheckTime.MarkAsDue())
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

    /// <summary>Updates the badge when the player returns to the city's page. After a visit to the building, its current notifications count as seen.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        var isInCity = CityPages.IsCityMainPage(change.pageState);
        if (!isInCity)
        {
            if (IsPageOfThisBuilding(change.pageState))
                wasEntered = true;
            return;
        }

        if (wasEntered)
            MarkNotificationsAsSeen();
        wasEntered = false;
        ForceUpdateNotification();
    }

    bool IsPageOfThisBuilding(string page)
    {
        var building = uiBuildingView?.buildingView;
        if (building?.settingsBuilding is null || page != building.GetBuildingPage())
            return false;

        // all statue squares share one page. It belongs to another square if that one is selected
        var selectedBuilding = GameData.City.SelectedBuilding;
        return selectedBuilding is null || selectedBuilding == building;
    }

    /// <summary>Sets the sign of the building to which the badge belongs.</summary>
    public void SetUIBuildingView(UIBuildingView view)
    {
        uiBuildingView = view;
        ForceUpdateNotification();
    }

    /// <summary>Has the same effect as a tap on the building, which normally opens the building's menu.</summary>
    public void OpenBuilding()
    {
        if (uiBuildingView is { buildingView.IsDestroyed: false } sign && CanOpenBuilding)
            sign.OnTapBuilding();
    }

    public void ForceUpdateNotification() => CheckActiveNotification();

    public bool CheckHasActiveNotificationType(CityNotificationType type) =>
        Array.Exists(NotificationChecks, check => check.notificationType == type && IsActive(check));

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

    /// <summary>Finds the most urgent reason why the building needs the player's attention, and requests an update of the badge.</summary>
    protected override void CheckActiveNotification()
    {
        // the checks schedule the next time again
        nextCheckTime.Clear();

        // the most urgent check comes first
        activeCheck = null;
        foreach (var check in NotificationChecks)
        {
            if (!IsActive(check))
                MarkNextOneAsNew(check);
            else if (activeCheck is null)
                activeCheck = check;
        }

        var needsAttention = notificationIsActive;
        OnCheckActiveNotification?.Invoke(needsAttention);
        LargeBadgeSelector.Find(World)?.RequestUpdate();
    }

    /// <summary>
    /// Remembers the numbers that the badges showed when the player was in the building. A large badge only appears again if its number has grown.
    /// </summary>
    void MarkNotificationsAsSeen()
    {
        foreach (var check in NotificationChecks)
        {
            var canShowLargeBadge = check.notificationIndicatorType != NotificationIndicatorType.NONE;
            if (!canShowLargeBadge)
                continue;

            var currentNumber = IsActive(check) ? check.badgeNumber : 0;
            SeenNumbers[(BuildingId, check.GetType())] = currentNumber;
        }
    }

    /// <summary>Call this when a notification is over. The next one of its kind is then new to the player, whatever number it has.</summary>
    void MarkNextOneAsNew(BuildingBaseNotificationComponent check)
    {
        // during a visit to another player's city, the notifications of the player's own buildings are inactive, but not over
        if (!GameData.Player.isVisitingCity)
            SeenNumbers.Remove((BuildingId, check.GetType()));
    }

    /// <summary>Remembers the notification's number if it has become lower. When it then grows again, the notification is new.</summary>
    void LowerSeenNumber(BuildingBaseNotificationComponent check)
    {
        var key = (BuildingId, check.GetType());
        if (SeenNumbers.TryGetValue(key, out var seenNumber) && check.badgeNumber < seenNumber)
            SeenNumbers[key] = check.badgeNumber;
    }

    /// <summary>Returns whether the notification's number hasn't grown since the player was in the building.</summary>
    bool IsSeen(BuildingBaseNotificationComponent check) =>
        SeenNumbers.TryGetValue((BuildingId, check.GetType()), out var seenNumber) && check.badgeNumber <= seenNumber;

    /// <summary>Schedules a check at the given time. Call this if a notification will begin or change at that time without new data from the server.</summary>
    public void ScheduleCheck(DateTime? time) => nextCheckTime.AddCandidateTime(time);

    protected override void OnStep()
    {
        if (nextCheckTime.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Sets whether the building's state allows a badge. A building site never shows one, for example.</summary>
    public void SetBadgeAllowed(bool isVisible)
    {
        if (this.isVisible == isVisible)
            return;

        this.isVisible = isVisible;
        LargeBadgeSelector.Find(World)?.RequestUpdate();
    }
}
