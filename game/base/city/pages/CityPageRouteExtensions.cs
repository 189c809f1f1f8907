namespace Vantor;

/// <summary>Opens pages of the city for the command line option <c>--page</c>.</summary>
public static class CityPageRouteExtensions
{
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    extension(PageRoute)
    {
        /// <summary>Opens a page by its name and waits until it has loaded. If the page is inside a building, enters the building.</summary>
        public static async Task Open(string page)
        {
            if (City.BuildingsView.Find(building => building.GetBuildingPage() == page) is { } building)
            {
                City.SetSelectedBuilding(building, true);
                DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building.buildingSaveData);
                HelperCity.EnterBuilding(City, DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data, 0);
                await HelperCore.WaitUntil(() => Pages.currentPage == page);
            }
            else if (ScenePages.GetDefinitions(World.Current).Any(plan => plan.Name == page && plan.IsPopup))
                CityPages.OpenPopup(page);
            else
                CityPages.Open(page);
            var screens = World.Current.Scenes.Find<UILoadingScreen>()!;
            for (var quiet = 0; quiet < GameTime.StepsPerSecond; quiet = screens.dictionaryLoadingScreen.Keys.Any(screens.IsShow) ? 0 : quiet + 1)
                await Wait.NextFrame();
        }
    }
}
