namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while a certain part of a page, such as a tab, is open.</summary>
public class WaitRequirementSubPage : WaitRequirementsBase
{
    public string currentSubPage = "";

    protected override bool CheckRequirementIsComplete() => GameData.Pages.currentSubPage == currentSubPage;
}
