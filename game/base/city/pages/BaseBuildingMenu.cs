using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Base class of the pages inside buildings. Loads and fills the page, and returns the player to the city.</summary>
public abstract class BaseBuildingMenu : Component, ILoadPage
{
    public const float TIME_GATE_TRANSITION = 0.8f, TASK_DELAY_AFTER_GATE_TRANSITION = 0.2f;

    public BuildingType buildingType;
    public AddressableScriptableReference<RuntimePlayerCityScriptable> runtimePlayerCity = new();

    /// <summary>Whether closing gates cover the screen when the player leaves.</summary>
    public bool doFadeWhenClose = true;

    /// <summary>Whether the page has a scene of its own. The city's scene is then loaded again when the player leaves.</summary>
    public bool fromOutCity;

    string unloadScene = "";

    /// <summary>The path id of a building that has no type of its own; otherwise empty.</summary>
    public string buildingPath { get; private set; } = "";

    bool isGoingToCity;

    protected static DatabaseBuildingsScriptable Buildings => DataContainers.Get<DatabaseBuildingsScriptable>();

    /// <summary>Loads the content of the page, usually from the server.</summary>
    public abstract Task Load();

    public abstract void FillMenu();

    /// <summary>Returns the first building of this type in the city that is shown; null if there is none.</summary>
    protected virtual BuildingSaveData? GetBuilding(BuildingType type) =>
        type == BuildingType.NONE && buildingPath.Length == 0 ? null : runtimePlayerCity.Value.Data.GetBuildingSaveData(type, buildingPath: buildingPath);

    protected virtual string? GetBuildingId(BuildingType type) => GetBuilding(type)?.playerBuildingId;

    /// <summary>Sets the building to which this page belongs.</summary>
    public void SetBuilding(BuildingType type, string variant) =>
        (buildingType, buildingPath) = (type, type == BuildingType.NONE ? DatabaseBuildingsScriptable.GetBuildingPath(type, variant) : "");

    /// <param name="scene">The scene to unload when the player returns to the city.</param>
    public void SetUnload(string scene) => unloadScene = scene;

    /// <summary>Goes back by one step. On the building's first page, leaves the building.</summary>
    public virtual void Close() => Leave();

    /// <summary>Leaves the building from any of its pages.</summary>
    public virtual void Leave()
    {
        if (fromOutCity)
            CloseAndReturnCityScene();
        else if (doFadeWhenClose)
            CloseWithFade();
        else
            CloseWithoutFade();
    }

    protected virtual void CloseWithoutFade()
    {
        HelperCity.GoToCityPage();
        SendActionBeforeClose();
    }

    protected static void SendActionBeforeClose() => Send(new TriggerActionBeforeCloseBuildingMenu());

    public virtual void Exit() => BackOriginalZoom();

    protected virtual void BackOriginalZoom() => Send(new TriggerChangeSecondaryVirtualCamera());

    public void CloseWithFade() => CloseGates(CloseAfterTransition).Forget();

    /// <summary>Returns from the page's own scene to the city. Further calls are ignored.</summary>
    public void CloseAndReturnCityScene()
    {
        if (isGoingToCity)
            return;
        isGoingToCity = true;
        CloseGates(GoToCityAfterTransition).Forget();
    }

    static async Task CloseGates(Action behindThem)
    {
        HelperCore.StartLoading(LoadingScreenType.GATE_TRANSITION);
        await Wait.Seconds(TIME_GATE_TRANSITION);
        behindThem();
    }

    protected virtual void CloseAfterTransition()
    {
        HelperCity.GoToCityPage();
        OpenGates(SendActionBeforeClose).Forget();
    }

    /// <summary>Opens the gates, so that the city is visible again, and then runs the action.</summary>
    protected static async Task OpenGates(Action next)
    {
        await Wait.Seconds(TASK_DELAY_AFTER_GATE_TRANSITION);
        HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION, forced: true);
        next();
    }

    protected virtual void GoToCityAfterTransition()
    {
        Send(new TriggerUnloadScene(unloadScene, LoadingScreenType.GATE_TRANSITION, changeScenes: false));
        var load = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.GATE_TRANSITION, changeScenes: false);
        LoadSceneCompleteOperation(load);
        Send(load);
    }

    /// <summary>Sets what happens after the city's scene has been loaded. The page itself no longer exists by then.</summary>
    protected virtual void LoadSceneCompleteOperation(TriggerLoadScene load) => AfterLoad(load, static () => { });

    protected static void AfterLoad(TriggerLoadScene load, Action beforeActions)
    {
        load.OnCompleteOperation += () => Finish().Forget();

        async Task Finish()
        {
            HelperCore.FinishLoading(LoadingScreenType.GATE_TRANSITION);
            await Wait.Seconds(TIME_GATE_TRANSITION + TASK_DELAY_AFTER_GATE_TRANSITION);
            beforeActions();
            SendActionBeforeClose();
        }
    }
}

/// <summary>A page that has no content to load.</summary>
public class DefaultBuildingMenu : BaseBuildingMenu
{
    public override Task Load() => Wait.Seconds(1);

    public override void FillMenu() { }
}
