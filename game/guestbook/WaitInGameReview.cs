namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: it is met while the rating popup is closed.</summary>
public class WaitInGameReview : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => !GameData.Get<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen;
}
