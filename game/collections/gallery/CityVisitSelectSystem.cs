namespace Vantor;

/// <summary>Opens the gallery when the player taps it in a visited city. The other buildings can't be entered on a visit.</summary>
public sealed class CityVisitSelectSystem : Component
{
    readonly Listeners listeners = new();
    readonly SingleTaskRunner visitRunner = new();

    protected override void OnCreated() => listeners.Add<TriggerVisitBuilding>(visit => OnTapBuildingDuringVisit(visit.BuildingView));

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnTapBuildingDuringVisit(BuildingView building)
    {
        var isOpenGallery = building.GetBuildingType() == BuildingType.GALLERY && building.GetBuildingStatus() == BuildingStatus.NORMAL;
        if (!isOpenGallery)
            return;

        // without the scene of galleries, a popup says that they will come later
        var canShowGalleries = World.Scenes.Names.Contains(GalleryPageNames.SceneName);
        if (canShowGalleries)
            visitRunner.RunUnlessBusy(EnterGalleryVisitMode).Forget();
        else
            CityPages.OpenPopup(ComingSoonPopup.PageName);
        building.DoTapFeedback();
    }

    /// <summary>Loads the galleries of the visited player, and opens the first one.</summary>
    async Task EnterGalleryVisitMode()
    {
        // if the player has already been in this gallery since arriving in the city, the server doesn't count another visit
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        await GameData.Galleries.LoadOtherGalleryAsync(visit.playerId, isUncounted: visit.hasVisitedGallery);
        if (GameData.Galleries.othersGalleryData.Count == 0)
        {
            VtrLogger.LogException("Tried to visit gallery but player does not have one, should never happen.");
            return;
        }

        visit.hasVisitedGallery = true;

        // opens a page without buttons, so that the player can't leave the visited city before the loading screen appears
        Send(new TriggerChangePage(CityPages.EmptyPage));

        // waits until the scene is loaded, because a second tap in the meantime would load it twice
        await ShowGalleryInsteadOfCity();
    }

    /// <summary>Hides the city, and loads the scene of galleries. The city stays in memory, and is shown again when the player returns.</summary>
    static Task ShowGalleryInsteadOfCity()
    {
        const bool removesCityFromMemory = false;
        var loadingScreen = HelperGallery.GetGalleryLoadingType(GalleryType.Visit);

        var hideCity = new TriggerUnloadScene(GameSceneNames.City, loadingScreen, changeScenes: removesCityFromMemory);
        Send(hideCity);

        var load = new TriggerLoadScene(GalleryPageNames.SceneName, LoadSceneMode.Additive, isFirstLoad: false,
            loadingScreen, changeScenes: removesCityFromMemory);
        Send(load);
        return load.Task;
    }
}
