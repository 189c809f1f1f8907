namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the rating popup isn't open.</summary>
public class WaitInGameReview : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen;
}
