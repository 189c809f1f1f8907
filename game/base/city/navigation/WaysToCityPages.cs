namespace Vantor;

/// <summary>Opens the pages of the city, also those that the game does not have yet.</summary>
public static class WaysToCityPages
{
    extension(CityPages)
    {
        /// <summary>Shows a page for what is selected. One that the game does not have yet says so and leaves the city as it was.</summary>
        public static void Open(string page)
        {
            if (ScenePages.Has(page))
            {
                Send(new TriggerChangePage(page));
                return;
            }
            HelperCity.GoToCityPage();
            OpenPopup(page);
        }

        /// <summary>The same for a popup, which opens over the page.</summary>
        public static void OpenPopup(string popup) => Send(new TriggerOpenPopup(ScenePages.Has(popup) ? popup : ComingSoonPopup.PageName));
    }
}
