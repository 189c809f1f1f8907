namespace Vantor;

/// <summary>Checks whether a building is in a certain activity.</summary>
public abstract class BaseBuildingActivityComponent : Component
{
    public BuildingActivity buildingActivity;

    public abstract bool CheckActivity();
}

/// <summary>Finds out whether a building's workers are busy, and shows it on the building in the city.</summary>
public class BuildingActivityCheckerComponent : Component
{
    public bool checkOnLoadedEndpoints;
    public bool checkOnLoadedRuntimeEndpoints;
    public List<EndpointType> enpointsList = [];
    public BuildingView? buildingView;

    /// <summary>The checks. The first one that applies sets the activity.</summary>
    public BaseBuildingActivityComponent[] baseBuildingsActivityComponent = [];

    readonly Listeners listeners = new();
    BuildingActivity activeBuildingActivity;

    protected override void OnCreated()
    {
        listeners.Add<TriggerChangePage>(change => CheckWhen(change.pageState == CityPages.Main));
        listeners.Add<OnLoadedEndpoints>(_ => CheckWhen(checkOnLoadedEndpoints));
        listeners.Add<OnWebRequestCompleted>(completed => CheckWhen(checkOnLoadedRuntimeEndpoints && enpointsList.Contains(completed.endpoint)));
        listeners.Add<TriggerLevelUpFeedback>(_ => CheckActiveNotification());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void CheckWhen(bool matters)
    {
        if (matters)
            CheckActiveNotification();
    }

    public void SetBuildingView(BuildingView view) => buildingView = view;

    public BuildingActivity GetActiveBuildingActivity() => activeBuildingActivity;

    public void CheckActiveNotification()
    {
        if (buildingView.OrNull() is not { } view)
            return;
        if (view.modelComponent.OrNull() is null)
        {
            StartRoutine(nameof(WaitForModel), WaitForModel(view));
            return;
        }
        try
        {
            activeBuildingActivity = Array.Find(baseBuildingsActivityComponent, Applies)?.buildingActivity ?? BuildingActivity.NONE;
            view.SetBuildingActivity(activeBuildingActivity);
        }
        catch (Exception failure)
        {
            Utils.VtrLogger.LogException(failure);
        }
    }

    IEnumerator WaitForModel(BuildingView view)
    {
        yield return new WaitUntil(() => view.IsDestroyed || view.modelComponent.OrNull() is not null);
        CheckActiveNotification();
    }

    /// <summary>Returns whether a check applies. Buildings are never idle during tutorials, and those in visited cities count as working.</summary>
    static bool Applies(BaseBuildingActivityComponent rule) =>
        !(rule.buildingActivity == BuildingActivity.IDLE && HelperCore.HasTutorial())
        && (rule.CheckActivity() || rule.buildingActivity == BuildingActivity.WORKING && DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity);
}
