namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has just entered the auction that teaches how to inspect items.</summary>
public class WaitRequirementAuctionId : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        GameData.Gameplay.selectedAuction.id == GameData.TutorialSettings.tutorialValues.secondAuctionFtue
        && GameData.Pages.currentPage
            is (AuctionPageNames.CameraAnimation or AuctionPageNames.Transition or AuctionPageNames.Inspect);
}
