namespace Vantor.Tutorial.Requirements;

public class WaitRequirementSubPage : WaitRequirementsBase
{
    public string currentSubPage = "";

    protected override bool CheckRequirementIsComplete() => GameData.Pages.currentSubPage == currentSubPage;
}
