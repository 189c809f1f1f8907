namespace Vantor.Tutorial.Requirements;

public class WaitRequirementSubPage : WaitRequirementsBase
{
    public string currentSubPage = "";

    protected override bool CheckRequirementIsComplete() => DataContainers.Get<RuntimePagesScriptable>().Data.currentSubPage == currentSubPage;
}
