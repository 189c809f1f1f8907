namespace Vantor.Tutorial.Requirements;

public class WaitRequirementSubPage : WaitRequirementsBase
{
    public string currentSubPage = "";

    protected override bool CheckRequirementIsComplete() => Containers.Get<RuntimePagesScriptable>().Data.currentSubPage == currentSubPage;
}
