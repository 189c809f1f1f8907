namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while a certain page or popup is shown.</summary>
public class WaitRequirementPage : WaitRequirementsBase
{
    public PageType pageType;

    /// <summary>True if the requirement isn't met while a popup is open above the page.</summary>
    public bool checkHasPopupOpen;

    /// <summary>The name of the page or popup.</summary>
    public string currentPageState = "";

    protected override bool CheckRequirementIsComplete()
    {
        var pages = GameData.Pages;
        var requiredPage = currentPageState;
        if (pageType == PageType.POPUP)
            return pages.IsTopPopup(requiredPage);

        var isCoveredByPopup = checkHasPopupOpen && pages.HasPopupOpen;
        return pages.currentPage == requiredPage && !isCoveredByPopup;
    }

    public enum PageType
    {
        PAGE = 0,
        POPUP = 1,
    }
}
