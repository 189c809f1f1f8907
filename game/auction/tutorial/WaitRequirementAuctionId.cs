namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has just entered the auction that teaches how to inspect items.</summary>
public class WaitRequirementAuctionId : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        DataContainers.Get<RuntimeGameplayScriptable>().Data.selectedAuction.id == Settings.tutorialValues.secondAuctionFtue
        && DataContainers.Get<RuntimePagesScriptable>().Data.currentPage
            is (AuctionPageNames.CameraAnimation or AuctionPageNames.Transition or AuctionPageNames.Inspect);
}
