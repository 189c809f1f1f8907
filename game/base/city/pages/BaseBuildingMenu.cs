using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>
/// Base class of the pages that open when the player enters a building. Loads the page's content, and later takes the player back to the city.
/// </summary>
public abstract class BaseBuildingMenu : Component, ILoadPage
{
    public const float TIME_GATE_TRANSITION = 0.8f, TASK_DELAY_AFTER_GATE_TRANSITION = 0.2f;

    public BuildingType buildingType;
    public AddressableScriptableReference<RuntimePlayerCityScriptable> runtimePlayerCity = new();

    /// <summary>Whether an animation of closing gates covers the screen when the player leaves the building.</summary>
    public bool doFadeWhenClose = true;

    /// <summary>
    /// True if the page is shown in a building's 3D room, which is a scene of its own. When the player leaves the room, the game returns to the city's scene.
    /// </summary>
    public bool fromOutCity;

    string unloadScene = "";

    /// <summary>The building's id, such as "lighthouse_path", if it has no <see cref="buildingType"/> of its own; otherwise empty.</summary>
    public string buildingPath { get; private set; } = "";

    bool isGoingToCity;

    protected static DatabaseBuildingsScriptable BuildingDatabase => GameData.Get<DatabaseBuildingsScriptable>();

    /// <summary>
    /// Called each time the player enters the building, before the page is shown. An override requests the data that <see cref="FillMenu"/> needs, usually from
    /// the server. The page appears when the returned task has finished. If the task fails, the player returns to the city.
    /// </summary>
    public abstract Task Load();

    /// <summary>Called each time the page appears, after <see cref="Load"/> has finished. An override shows the loaded data on the page.</summary>
    public abstract void FillMenu();

    /// <summary>
    /// Returns the first building of this type in the city that is shown. Null if there is none. Override this method if the player can have several buildings
    /// of the type, so that it returns the one whose page is open.
    /// </summary>
    protected virtual BuildingSaveData? GetBuilding(BuildingType type)
    {
        var isBuildingUnknown = type == BuildingType.NONE && buildingPath.Length == 0;
        return isBuildingUnknown ? null : runtimePlayerCity.Value.Data.GetBuildingSaveData(type, buildingPath: buildingPath);
    }

    protected virtual string? GetBuildingId(BuildingType type) => GetBuilding(type)?.playerBuildingId;

    /// <summary>Sets the building for which this page is shown.</summary>
    /// <param name="variant">Distinguishes buildings of the same type, such as "aircraft". For the type NONE, this is the building's id without "_path", such
    /// as "lighthouse".</param>
    public void SetBuilding(BuildingType type, string variant)
    {
        buildingType = type;
        buildingPath = type == BuildingType.NONE ? DatabaseBuildingsScriptable.GetBuildingPath(type, variant) : "";
    }

    /// <param name="scene">The name of the scene that is unloaded when the player returns to the city.</param>
    public void SetUnload(string scene) => unloadScene = scene;

    /// <summary>
    /// Called when the player taps the back button. Leaves the building. Menus with several pages override this method to return to the previous page first.
    /// </summary>
    public virtual void Close() => LeaveBuilding();

    /// <summary>Returns to the city, whatever page is open in the building. An override can first finish what the player has begun.</summary>
    public virtual void LeaveBuilding()
    {
        var isOutsideCityScene = fromOutCity;
        if (isOutsideCityScene)
            CloseAndReturnCityScene();
        else if (doFadeWhenClose)
            CloseWithFade();
        else
            CloseWithoutFade();
    }

    /// <summary>Shows the city immediately, without an animation that covers the screen.</summary>
    protected virtual void CloseWithoutFade()
    {
        HelperCity.GoToCityPage();
        ReportReturnToCity();
    }

    /// <summary>
    /// Reports that the player is back in the city. This also starts the action that was to run after leaving the building, such as going to another one.
    /// </summary>
    protected static void ReportReturnToCity() => Send(new TriggerActionBeforeCloseBuildingMenu());

    /// <summary>
    /// Called each time the page disappears. Moves the camera back from the building. An override hides or resets what <see cref="FillMenu"/> has shown, and
    /// also calls this base method.
    /// </summary>
    public virtual void Exit() => BackOriginalZoom();

    protected virtual void BackOriginalZoom() => HelperCore.ReturnToMainCamera();

    /// <summary>Returns to the city behind an animation of closing gates.</summary>
    public void CloseWithFade() => CloseGates(CloseAfterTransition).Forget();

    /// <summary>Returns from the building's own scene to the city's scene. Does nothing if this has already begun.</summary>
    public void CloseAndReturnCityScene()
    {
        if (isGoingToCity)
            return;

        isGoingToCity = true;
        CloseGates(GoToCityAfterTransition).Forget();
    }

    /// <summary>Covers the screen with closing gates, and then runs the action.</summary>
    static async Task CloseGates(Action onClosed)
    {
        HelperCore.StartLoading(LoadingScreenType.GATE_TRANSITION);
        await Wait.Seconds(TIME_GATE_TRANSITION);
        onClosed();
    }

    /// <summary>Called while closed gates cover the screen. Opens the city's page behind them, and then opens the gates.</summary>
    protected virtual void CloseAfterTransition()
    {
        HelperCity.GoToCityPage();
        OpenGates(ReportReturnToCity).Forget();
    }

    /// <summary>Opens the gates that cover the screen, so that the city is visible again, and then runs the action.</summary>
    protected static async Task OpenGates(Action onOpened)
    {
        await Wait.Seconds(TASK_DELAY_AFTER_GATE_TRANSITION);
        HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION, forced: true);
        onOpened();
    }

    /// <summary>Called while closed gates cover the screen. Replaces the building's scene by the city's scene.</summary>
    protected virtual void GoToCityAfterTransition()
    {
        Send(new TriggerUnloadScene(unloadScene, LoadingScreenType.GATE_TRANSITION, changeScenes: false));
        var load = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: false,
            LoadingScreenType.GATE_TRANSITION, changeScenes: false);
        LoadSceneCompleteOperation(load);
        Send(load);
    }

    /// <summary>
    /// Called before the city's scene is loaded. An override calls <see cref="RunAfterCityLoad"/> with an action for the time after that. This page has been
    /// destroyed by then, so the action must not use it.
    /// </summary>
    protected virtual void LoadSceneCompleteOperation(TriggerLoadScene load) => RunAfterCityLoad(load, onCityShown: static () => { });

    /// <summary>When the city's scene has been loaded, opens the gates that cover the screen, and then runs the action.</summary>
    protected static void RunAfterCityLoad(TriggerLoadScene load, Action onCityShown)
    {
        load.OnCompleteOperation += () => ShowCity().Forget();

        async Task ShowCity()
        {
            // open the gates that cover the screen
            HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION);
            await Wait.Seconds(TIME_GATE_TRANSITION + TASK_DELAY_AFTER_GATE_TRANSITION);

            onCityShown();
            ReportReturnToCity();
        }
    }
}

/// <summary>A building's page that has no content to load.</summary>
public class DefaultBuildingMenu : BaseBuildingMenu
{
    public override Task Load() => Wait.Seconds(1);

    public override void FillMenu() { }
}
