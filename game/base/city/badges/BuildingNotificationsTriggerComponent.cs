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

    BuildingBaseNotificationComponent? winner;
    NextLook nextLook;
    bool wasEntered, isShown;

    /// <summary>Raised after each check, with whether anything needs the player's attention.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    public bool notificationIsActive => winner is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>The type of the large badge that the building would like to show. NONE if there is nothing new since the player's last visit.</summary>
    public NotificationIndicatorType Call => isShown && winner is { notificationIndicatorType: not NotificationIndicatorType.NONE } check && !IsHeard(check)
        ? check.notificationIndicatorType : NotificationIndicatorType.NONE;

    static Dictionary<(string, Type), int> Heard => Containers.Get<RuntimeOneTimeNotificationsScriptable>().Data.heard;

    protected override void OnCreated()
    {
        checkOnLoadedEndpoints = true;
        base.OnCreated();
        listeners
            .Add<OnRecordsChanged>(_ => nextLook.Hurry())
            .Add<TriggerChangePage>(OnPageChanged);
        CityCalls.Of(World)?.Add(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CityCalls.Of(World)?.Remove(this);
        if (uiBuildingView is { } view)
            Send(new TriggerRemoveNotificationIndicator(view.Object));
    }

    void OnPageChanged(TriggerChangePage change)
    {
        if (!CityPages.IsTown(change.pageState))
        {
            // all statue squares share one page: only the selected one was entered
            wasEntered |= uiBuildingView?.buildingView is { settingsBuilding: not null } building && change.pageState == building.GetBuildingPage()
                && (Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding ?? building) == building;
            return;
        }
        if (wasEntered)
            RememberAll();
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
        if (uiBuildingView is { buildingView.IsDestroyed: false } view && IsAdmitted)
            view.OnTapBuilding();
    }

    public void ForceUpdateNotification() => CheckActiveNotification();

    public bool CheckHasActiveNotificationType(CityNotificationType type) => Array.Exists(buildingBaseNotificationComponent, one => one.notificationType == type && Holds(one));

    static bool Holds(BuildingBaseNotificationComponent one)
    {
        if (one.isVisitNotification != Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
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
        nextLook.Forget();
        winner = null;
        foreach (var check in buildingBaseNotificationComponent)
            if (Holds(check))
                winner ??= check;
            else if (!Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
                Heard.Remove((BuildingId, check.GetType()));
        OnCheckActiveNotification?.Invoke(notificationIsActive);
        CityCalls.Of(World)?.LookAgain();
    }

    /// <summary>Remembers the current numbers, so that the large badge returns only when one of them grows.</summary>
    void RememberAll()
    {
        foreach (var check in buildingBaseNotificationComponent)
            if (check.notificationIndicatorType != NotificationIndicatorType.NONE)
                Heard[(BuildingId, check.GetType())] = Holds(check) ? check.amount : 0;
    }

    bool IsHeard(BuildingBaseNotificationComponent check)
    {
        var key = (BuildingId, check.GetType());
        if (!Heard.TryGetValue(key, out var known))
            return false;
        if (check.amount < known)
            Heard[key] = check.amount;
        return check.amount <= known;
    }

    /// <summary>Schedules a check for a time at which something changes without an answer from the server.</summary>
    public void LookAgainAt(DateTime? time) => nextLook.Add(time);

    protected override void OnStep()
    {
        if (nextLook.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Sets whether the badge may be visible. The building's sign decides this by the building's state.</summary>
    public void Show(bool isShown)
    {
        if (this.isShown == isShown)
            return;
        this.isShown = isShown;
        CityCalls.Of(World)?.LookAgain();
    }
}
