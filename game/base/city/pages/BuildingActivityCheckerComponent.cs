namespace Vantor;

/// <summary>Base class of checks whether a building's workers are doing a certain activity. Each feature has subclasses for its building.</summary>
public abstract class BaseBuildingActivityComponent : Component
{
    public BuildingActivity buildingActivity;

    public abstract bool CheckActivity();
}

/// <summary>Checks whether a building's workers are busy, and shows the result above the building in the city.</summary>
public class BuildingActivityCheckerComponent : Component
{
    public bool checkOnLoadedEndpoints;
    public bool checkOnLoadedRuntimeEndpoints;
    public List<EndpointType> enpointsList = [];
    public BuildingView? buildingView;

    /// <summary>The checks that find out what the building's workers are doing. The result comes from the first check that succeeds.</summary>
    public BaseBuildingActivityComponent[] baseBuildingsActivityComponent = [];

    readonly Listeners listeners = new();
    BuildingActivity activeBuildingActivity;

    protected override void OnCreated()
    {
        listeners.Add<TriggerChangePage>(change => CheckIf(change.pageState == CityPages.Main));
        listeners.Add<OnLoadedEndpoints>(_ => CheckIf(checkOnLoadedEndpoints));
        listeners.Add<OnWebRequestCompleted>(completed => CheckIf(checkOnLoadedRuntimeEndpoints && enpointsList.Contains(completed.endpoint)));
        listeners.Add<TriggerLevelUpFeedback>(_ => CheckActiveNotification());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void CheckIf(bool shouldCheck)
    {
        if (shouldCheck)
            CheckActiveNotification();
    }

    public void SetBuildingView(BuildingView view) => buildingView = view;

    public BuildingActivity GetActiveBuildingActivity() => activeBuildingActivity;

    public void CheckActiveNotification()
    {
        if (buildingView.NullIfDestroyed() is not { } view)
            return;

        if (view.modelComponent.NullIfDestroyed() is null)
        {
            StartRoutine(nameof(WaitForModel), WaitForModel(view));
            return;
        }

        try
        {
            activeBuildingActivity = Array.Find(baseBuildingsActivityComponent, Succeeds)?.buildingActivity ?? BuildingActivity.NONE;
            view.SetBuildingActivity(activeBuildingActivity);
        }
        catch (Exception failure)
        {
            Utils.VtrLogger.LogException(failure);
        }
    }

    IEnumerator WaitForModel(BuildingView view)
    {
        yield return new WaitUntil(() => view.IsDestroyed || view.modelComponent.NullIfDestroyed() is not null);
        CheckActiveNotification();
    }

    /// <summary>
    /// Returns whether a check succeeds. A check for idle workers always fails during a tutorial.
    /// A check for busy workers always succeeds in the cities of other players.
    /// </summary>
    static bool Succeeds(BaseBuildingActivityComponent check) =>
        !(check.buildingActivity == BuildingActivity.IDLE && HelperCore.HasTutorial())
        && (check.CheckActivity()
            || check.buildingActivity == BuildingActivity.WORKING && GameData.Player.isVisitingCity);
}
