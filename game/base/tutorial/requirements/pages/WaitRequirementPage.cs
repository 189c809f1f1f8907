namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while a certain page or popup is shown.</summary>
public class WaitRequirementPage : WaitRequirementsBase
{
    public PageType pageType;

    /// <summary>True if the requirement isn't met while a popup is open above the page.</summary>
    public bool checkHasPopupOpen;
    public string currentPageState = "";

    protected override bool CheckRequirementIsComplete()
    {
        var pages = GameData.Pages;
        return pageType == PageType.POPUP ? pages.IsTopPopup(currentPageState) : pages.currentPage == currentPageState
            && !(checkHasPopupOpen && pages.HasPopupOpen);
    }

    public enum PageType
    {
        PAGE = 0,
        POPUP = 1,
    }
}
