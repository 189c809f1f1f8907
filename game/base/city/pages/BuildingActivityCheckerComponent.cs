namespace Vantor;

/// <summary>Base class of checks whether a building's workers are doing a certain activity. Each feature has subclasses for its building.</summary>
public abstract class BaseBuildingActivityComponent : Component
{
    /// <summary>The activity that this component checks.</summary>
    public BuildingActivity buildingActivity;

    /// <summary>Returns whether the building's workers are doing <see cref="buildingActivity"/> now.</summary>
    public abstract bool CheckActivity();
}

/// <summary>Checks whether a building's workers are busy, and shows the result above the building in the city.</summary>
public class BuildingActivityCheckerComponent : Component
{
    /// <summary>Whether to check again whenever the game has loaded data in advance.</summary>
    public bool checkOnLoadedEndpoints;

    /// <summary>Whether to check again after each request to one of the endpoints in <see cref="enpointsList"/>.</summary>
    public bool checkOnLoadedRuntimeEndpoints;
    public List<EndpointType> enpointsList = [];
    public BuildingView? buildingView;

    /// <summary>The checks that find out what the building's workers are doing. The result comes from the first check that succeeds.</summary>
    public BaseBuildingActivityComponent[] baseBuildingsActivityComponent = [];

    readonly Listeners listeners = new();
    BuildingActivity activeBuildingActivity;

    protected override void OnCreated()
    {
        listeners
            .Add<TriggerChangePage>(change => CheckIf(change.pageState == CityPages.Main))
            .Add<OnLoadedEndpoints>(_ => CheckIf(checkOnLoadedEndpoints))
            .Add<OnWebRequestCompleted>(request => CheckIf(checkOnLoadedRuntimeEndpoints && enpointsList.Contains(request.endpoint)))
            .Add<TriggerLevelUpFeedback>(_ => ShowWorkersActivity());
    }

    void CheckIf(bool isDue)
    {
        if (isDue)
            ShowWorkersActivity();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetBuildingView(BuildingView view) => buildingView = view;

    public BuildingActivity GetActiveBuildingActivity() => activeBuildingActivity;

    public void ShowWorkersActivity() => CheckActiveNotification();

    /// <summary>Shows above the building what its workers are doing. If the building's model isn't loaded yet, waits for it first.</summary>
    public void CheckActiveNotification()
    {
        var view = buildingView.NullIfDestroyed();
        if (view is null)
            return;

        var isModelLoaded = view.modelComponent.NullIfDestroyed() is not null;
        if (isModelLoaded)
            ShowCurrentActivity(view);
        else
            StartRoutine(nameof(WaitForModel), WaitForModel(view));
    }

    void ShowCurrentActivity(BuildingView view)
    {
        try
        {
            // there is one check for each activity, and the first one that succeeds counts
            var successfulCheck = Array.Find(baseBuildingsActivityComponent, Succeeds);
            activeBuildingActivity = successfulCheck?.buildingActivity ?? BuildingActivity.NONE;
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
        ShowWorkersActivity();
    }

    /// <summary>
    /// Returns whether a check succeeds. A check for idle workers always fails during a tutorial.
    /// A check for busy workers always succeeds in the cities of other players.
    /// </summary>
    static bool Succeeds(BaseBuildingActivityComponent check)
    {
        if (check.buildingActivity == BuildingActivity.IDLE && HelperCore.HasTutorial())
            return false;

        return check.CheckActivity()
            || check.buildingActivity == BuildingActivity.WORKING && GameData.Player.isVisitingCity;
    }
}
