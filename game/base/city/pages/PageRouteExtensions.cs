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
            if (GameData.City.BuildingsView.Find(building => building.GetBuildingPage() == pageName) is { } building)
            {
                GameData.City.SetSelectedBuilding(building, true);
                GameData.SelectedBuilding.SetSelectedSaveBuilding(building.buildingSaveData);
                HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, 0);
                await HelperCore.WaitUntil(() => GameData.Pages.currentPage == pageName);
            }
            else if (ScenePages.GetDefinitions(World.Current).Any(plan => plan.Name == pageName && plan.IsPopup))
                CityPages.OpenPopup(pageName);
            else
                CityPages.OpenPage(pageName);
            var loadingScreen = World.Current.Scenes.Find<UILoadingScreen>()!;
            for (var idleSteps = 0; idleSteps < GameTime.StepsPerSecond;
                idleSteps = loadingScreen.dictionaryLoadingScreen.Keys.Any(loadingScreen.IsShow) ? 0 : idleSteps + 1)
                await Wait.NextFrame();
        }
    }
}
