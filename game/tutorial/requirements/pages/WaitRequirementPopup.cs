namespace Vantor.Tutorial.Requirements;

public class WaitRequirementPopup : WaitRequirementsBase
{
    public string popupName = "";

    protected override bool CheckRequirementIsComplete() => GameData.Pages.IsTopPopup(popupName);
}
