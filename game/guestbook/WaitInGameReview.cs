namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the rating popup isn't open.</summary>
public class WaitInGameReview : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => !DataContainers.Get<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen;
}
