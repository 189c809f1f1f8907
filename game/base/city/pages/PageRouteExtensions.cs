namespace Vantor;

/// <summary>Opens pages of the city for the command line option <c>--page</c>, with which developers look at a single page.</summary>
public static class PageRouteExtensions
{
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    extension(PageRoute)
    {
        /// <summary>
        /// Opens the page with this name and waits until it has loaded. The page of a building is opened by entering that building.
        /// </summary>
        public static async Task OpenPageAndWaitUntilLoaded(string pageName)
        {
            if (City.BuildingsView.Find(building => building.GetBuildingPage() == pageName) is { } building)
            {
                City.SetSelectedBuilding(building, true);
                DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building.buildingSaveData);
                HelperCity.EnterBuilding(City, DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data, 0);
                await HelperCore.WaitUntil(() => Pages.currentPage == pageName);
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
