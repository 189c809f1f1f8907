using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Base of the pages inside buildings: what they show, and the way back to the city.</summary>
public abstract class BaseBuildingMenu : Component, ILoadPage
{
    public const float TIME_GATE_TRANSITION = 0.8f, TASK_DELAY_AFTER_GATE_TRANSITION = 0.2f;

    public BuildingType buildingType;
    public AddressableScriptableReference<RuntimePlayerCityScriptable> runtimePlayerCity = new();

    /// <summary>Leaves behind closing gates.</summary>
    public bool doFadeWhenClose = true;

    /// <summary>The page has a scene of its own, and the city's is loaded again on the way back.</summary>
    public bool fromOutCity;

    string unloadScene = "";

    /// <summary>The path of a building that has no type of its own.</summary>
    public string buildingPath { get; private set; } = "";

    bool isGoingToCity;

    protected static DatabaseBuildingsScriptable Buildings => Containers.Get<DatabaseBuildingsScriptable>();

    /// <summary>Gets what the page shows, usually from the server.</summary>
    public abstract Task Load();

    public abstract void FillMenu();

    /// <summary>The first building of a type in the city in view.</summary>
    protected virtual BuildingSaveData? GetBuilding(BuildingType type) =>
        type == BuildingType.NONE && buildingPath.Length == 0 ? null : runtimePlayerCity.Value.Data.GetBuildingSaveData(type, buildingPath: buildingPath);

    protected virtual string? GetBuildingId(BuildingType type) => GetBuilding(type)?.playerBuildingId;

    /// <summary>Says whose inside it is, as it was registered.</summary>
    public void Belong(BuildingType type, string variant) =>
        (buildingType, buildingPath) = (type, type == BuildingType.NONE ? DatabaseBuildingsScriptable.GetBuildingPath(type, variant) : "");

    /// <param name="scene">Unloaded on the way back.</param>
    public void SetUnload(string scene) => unloadScene = scene;

    /// <summary>One step back; from the building's first page, out of it.</summary>
    public virtual void Close() => Leave();

    /// <summary>Leaves the building, wherever in it the player stands.</summary>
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

    /// <summary>A second tap while the city is on its way changes nothing.</summary>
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

    /// <summary>Shows the city again, and what comes next.</summary>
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

    /// <summary>Says what follows once the city's scene is there. The page itself is gone by then.</summary>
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

/// <summary>A page without content of its own.</summary>
public class DefaultBuildingMenu : BaseBuildingMenu
{
    public override Task Load() => Wait.Seconds(1);

    public override void FillMenu() { }
}
