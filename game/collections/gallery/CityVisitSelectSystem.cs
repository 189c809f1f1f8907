namespace Vantor;

/// <summary>Opens the gallery when the player taps it in a visited city. The other buildings can't be entered on a visit.</summary>
public sealed class CityVisitSelectSystem : Component
{
    const string GalleryScene = "GalleryScene";

    readonly Listeners listeners = new();
    readonly SingleTaskRunner visitRunner = new();

    protected override void OnCreated() => listeners.Add<TriggerVisitBuilding>(visit => OnTapBuildingDuringVisit(visit.BuildingView));

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnTapBuildingDuringVisit(BuildingView building)
    {
        var isOpenGallery = building.GetBuildingType() == BuildingType.GALLERY && building.GetBuildingStatus() == BuildingStatus.NORMAL;
        if (!isOpenGallery)
            return;

        if (World.Scenes.Names.Contains(GalleryScene))
            visitRunner.RunUnlessBusy(EnterGalleryVisitMode).Forget();
        else
            CityPages.OpenPopup(ComingSoonPopup.PageName);
        building.DoTapFeedback();
    }

    /// <summary>Loads the galleries of the visited player, and opens the first one.</summary>
    async Task EnterGalleryVisitMode()
    {
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        var isRepeatedVisit = visit.hasVisitedGallery;
        await GameData.Galleries.LoadOtherGalleryAsync(visit.playerId, isUncounted: isRepeatedVisit);
        if (GameData.Galleries.othersGalleryData.Count == 0)
        {
            VtrLogger.LogException("Tried to visit gallery but player does not have one, should never happen.");
            return;
        }

        visit.hasVisitedGallery = true;

        // opens a page without buttons, so that the player can't leave the visited city before the loading screen appears
        Send(new TriggerChangePage(CityPages.Transition));

        // waits until the scene is loaded, because a second tap in the meantime would load it twice
        await ShowGalleryInsteadOfCity();
    }

    static Task ShowGalleryInsteadOfCity()
    {
        var loadingScreen = HelperGallery.GetGalleryLoadingType(GalleryType.Visit);

        // only hides the city, which stays in memory until the player returns from the gallery
        Send(new TriggerUnloadScene(GameSceneNames.City, loadingScreen, changeScenes: false));

        var load = new TriggerLoadScene(GalleryScene, LoadSceneMode.Additive, isFirstLoad: false, loadingScreen, changeScenes: false);
        Send(load);
        return load.Task;
    }
}
