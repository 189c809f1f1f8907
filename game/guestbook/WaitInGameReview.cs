namespace Vantor.Tutorial.Requirements;

/// <summary>Nobody is being asked how he likes the game.</summary>
public class WaitInGameReview : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen;
}
