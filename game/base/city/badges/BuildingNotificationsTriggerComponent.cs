namespace Vantor;

/// <summary>Asks what waits for the player in a building, and shows the most urgent of it: aloud while few buildings call, else as a whisper.</summary>
public partial class BuildingNotificationsTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <summary>In the order of their urgency.</summary>
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    /// <summary>Has the record loaded when something new is due; none for buildings where nothing comes by itself.</summary>
    public BuildingLoadAgainEndpoint? buildingLoadAgain;

    BuildingBaseNotificationComponent? winner;
    NextLook nextLook;
    bool wasEntered, isShown;

    /// <summary>Hears the result of every check.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    public bool notificationIsActive => winner is not null;

    public string BuildingId => uiBuildingView?.buildingView.GetPlayerBuildingId() ?? "";

    /// <summary>What would call, if there is room for one more.</summary>
    public NotificationIndicatorType Call => isShown && winner is { notificationIndicatorType: not NotificationIndicatorType.NONE } test && !IsHeard(test)
        ? test.notificationIndicatorType : NotificationIndicatorType.NONE;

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
            // squares share their page: only the chosen one was entered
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
            // one broken record silences nobody else
            Log.Exception(failure, one.GetType().Name);
            return false;
        }
    }

    protected override void CheckActiveNotification()
    {
        nextLook.Forget();
        winner = null;
        foreach (var test in buildingBaseNotificationComponent)
            if (Holds(test))
                winner ??= test;
            else if (!Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
                Heard.Remove((BuildingId, test.GetType()));
        OnCheckActiveNotification?.Invoke(notificationIsActive);
        CityCalls.Of(World)?.LookAgain();
    }

    /// <summary>What the player has left undone in the building needs no further call until there is more of it.</summary>
    void RememberAll()
    {
        foreach (var test in buildingBaseNotificationComponent)
            if (test.notificationIndicatorType != NotificationIndicatorType.NONE)
                Heard[(BuildingId, test.GetType())] = Holds(test) ? test.amount : 0;
    }

    bool IsHeard(BuildingBaseNotificationComponent test)
    {
        var key = (BuildingId, test.GetType());
        if (!Heard.TryGetValue(key, out var known))
            return false;
        if (test.amount < known)
            Heard[key] = test.amount;
        return test.amount <= known;
    }

    /// <summary>Something ends then without a word from the server.</summary>
    public void LookAgainAt(DateTime? time) => nextLook.Add(time);

    protected override void OnStep()
    {
        if (nextLook.IsDue)
            CheckActiveNotification();
    }

    /// <summary>Belongs to a sign that is switched on and off with its building's state.</summary>
    public void Show(bool isShown)
    {
        if (this.isShown == isShown)
            return;
        this.isShown = isShown;
        CityCalls.Of(World)?.LookAgain();
    }
}
