namespace Vantor;

/// <summary>Opens the pages of the city. Pages that don't exist yet are replaced by a popup that says "coming soon".</summary>
public static class CityPagesExtensions
{
    extension(CityPages)
    {
        /// <summary>Opens a page for the selected object. If the page doesn't exist yet, ends the selection and shows the "coming soon" popup.</summary>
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

        /// <summary>Opens a popup. If it doesn't exist yet, shows the "coming soon" popup.</summary>
        public static void OpenPopup(string popup) => Send(new TriggerOpenPopup(ScenePages.Has(popup) ? popup : ComingSoonPopup.PageName));
    }
}
