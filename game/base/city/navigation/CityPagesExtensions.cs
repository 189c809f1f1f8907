namespace Vantor;

/// <summary>Opens the pages and popups of the city. If a page isn't in the game yet, a popup says "coming soon" instead.</summary>
public static class CityPagesExtensions
{
    extension(CityPages)
    {
        /// <summary>Opens a page. If it isn't in the game yet, returns to the city's page and shows the "coming soon" popup.</summary>
        public static void OpenPage(string pageName)
        {
            if (ScenePages.HasPage(pageName))
            {
                Send(new TriggerChangePage(pageName));
                return;
            }

            HelperCity.GoToCityPage();
            OpenPopup(ComingSoonPopup.PageName);
        }

        /// <summary>Opens a popup. If the popup doesn't exist yet, shows the "coming soon" popup instead.</summary>
        public static void OpenPopup(string pageName) => Send(new TriggerOpenPopup(ScenePages.HasPage(pageName) ? pageName : ComingSoonPopup.PageName));
    }
}
