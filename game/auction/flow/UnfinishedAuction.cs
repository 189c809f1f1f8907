namespace Vantor;

/// <summary>What was won comes home by itself, as far as the truck takes it; the rest of the auction is lost.</summary>
sealed class UnfinishedAuction : IUnfinished
{
    public LocalizedText? Outcome => World.Current.Scenes.Find<AuctionGenerator>()?.IsPlaying != true ? null
        : Containers.Get<RuntimeHaulScriptable>().Data.allItems.Count > 0 ? new(Texts.Auction, "quit_with_finds")
        // whoever stands before its results has seen it to its end
        : AuctionReports.HasUnsent ? null : new(Texts.Auction, "quit_auction");
}
