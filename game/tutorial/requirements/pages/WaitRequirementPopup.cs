namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while a certain popup is open and no other popup covers it.</summary>
public class WaitRequirementPopup : WaitRequirementsBase
{
    public string popupName = "";

    protected override bool CheckRequirementIsComplete() => GameData.Pages.IsTopPopup(popupName);
}
