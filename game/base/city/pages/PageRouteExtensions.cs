namespace Vantor;

/// <summary>Opens pages of the city for the command line option <c>--page</c>, with which developers look at a single page.</summary>
public static class PageRouteExtensions
{
    extension(PageRoute)
    {
        /// <summary>
        /// Opens the page with this name and waits until it has loaded. The page of a building is opened by entering that building.
        /// </summary>
        public static async Task OpenPageAndWaitUntilLoaded(string pageName)
        {
            var buildingWithPage = GameData.City.BuildingsView.Find(building => building.GetBuildingPage() == pageName);
            var isPopup = ScenePages.GetDefinitions(World.Current).Any(page => page.Name == pageName && page.IsPopup);
            if (buildingWithPage is not null)
                await EnterBuilding(buildingWithPage);
            else if (isPopup)
                CityPages.OpenPopup(pageName);
            else
                CityPages.OpenPage(pageName);

            await WaitForEndOfLoadingScreens();
        }
    }

    static async Task EnterBuilding(BuildingView building)
    {
        GameData.City.SetSelectedBuilding(building, changeCityStatus: true);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(building.buildingSaveData);
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, cameraTime: 0);

        var pageName = building.GetBuildingPage();
        await HelperCore.WaitUntil(() => GameData.Pages.currentPage == pageName);
    }

    /// <summary>Waits until no loading screen has been visible for a whole second, because several can follow one another.</summary>
    static async Task WaitForEndOfLoadingScreens()
    {
        var loadingScreen = World.Current.Scenes.Find<UILoadingScreen>()!;
        var stepsWithoutLoading = 0;
        while (stepsWithoutLoading < GameTime.StepsPerSecond)
        {
            await Wait.NextFrame();
            var isLoading = loadingScreen.dictionaryLoadingScreen.Keys.Any(loadingScreen.IsShow);
            stepsWithoutLoading = isLoading ? 0 : stepsWithoutLoading + 1;
        }
    }
}
