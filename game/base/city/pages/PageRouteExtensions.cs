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
            if (buildingWithPage is not null)
                await EnterBuilding(buildingWithPage);
            else if (IsPopup(pageName))
                CityPages.OpenPopup(pageName);
            else
                CityPages.OpenPage(pageName);

            await WaitForEndOfLoadingScreens();
        }
    }

    static bool IsPopup(string pageName) => ScenePages.GetDefinitions(World.Current).Any(page => page.Name == pageName && page.IsPopup);

    /// <summary>Lets the player enter a building, and waits until the building's page is open.</summary>
    static async Task EnterBuilding(BuildingView building)
    {
        building.SetupSelection();
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, cameraTime: 0);

        var pageName = building.GetBuildingPage();
        await HelperCore.WaitUntil(() => GameData.Pages.currentPage == pageName);
    }

    /// <summary>Waits until no loading screen has been visible for a whole second, because several can follow one another.</summary>
    static async Task WaitForEndOfLoadingScreens()
    {
        var loadingScreens = World.Current.Scenes.Find<UILoadingScreen>()!;
        var framesWithoutLoading = 0;
        while (framesWithoutLoading < GameTime.StepsPerSecond)
        {
            await Wait.NextFrame();
            var allTypes = loadingScreens.dictionaryLoadingScreen.Keys;
            var isAnyVisible = allTypes.Any(loadingScreens.IsShow);
            framesWithoutLoading = isAnyVisible ? 0 : framesWithoutLoading + 1;
        }
    }
}
