namespace Vantor.Tutorial.Requirements;

/// <summary>The doors open in the auction by which newcomers learn to look.</summary>
public class WaitRequirementAuctionId : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => Containers.Get<RuntimeGameplayScriptable>().Data.selectedAuction.id == Settings.tutorialValues.secondAuctionFtue
        && Containers.Get<RuntimePagesScriptable>().Data.currentPage is (AuctionPages.CameraAnimation or AuctionPages.Transition or AuctionPages.Inspect);
}
