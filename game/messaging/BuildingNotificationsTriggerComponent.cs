namespace Vantor;

/// <summary>Asks whether anything waits for the player in a building, whenever he comes back to the city.</summary>
public class BuildingNotificationsTriggerComponent : Component
{
    public BuildingBaseNotificationComponent[] buildingBaseNotificationComponent = [];

    readonly Listeners listeners = new();

    /// <summary>Hears the result of every check.</summary>
    public event Action<bool>? OnCheckActiveNotification;

    public UIBuildingView? uiBuildingView { get; private set; }

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(change =>
    {
        if (change.pageState == CityPages.Main)
            ForceUpdateNotification();
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetUIBuildingView(UIBuildingView view) => uiBuildingView = view;

    public void OpenBuilding() => uiBuildingView?.OnTapBuilding();

    public void ForceUpdateNotification() => OnCheckActiveNotification?.Invoke(Array.Exists(buildingBaseNotificationComponent, Holds));

    public bool CheckHasActiveNotificationType(CityNotificationType type) => Array.Exists(buildingBaseNotificationComponent, one => one.notificationType == type && Holds(one));

    static bool Holds(BuildingBaseNotificationComponent one) =>
        one.isVisitNotification == Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity && one.CheckActiveNotification();
}
