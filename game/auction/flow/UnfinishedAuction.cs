namespace Vantor;

/// <summary>What was won comes home by itself, as far as the truck takes it; the rest of the auction is lost.</summary>
sealed class UnfinishedAuction : IUnfinished
{
    public LocalizedText? Outcome => World.Current.Scenes.Find<AuctionGenerator>()?.IsPlaying != true ? null
        : new(Texts.Auction, Containers.Get<RuntimeHaulScriptable>().Data.allItems.Count > 0 ? "quit_with_finds" : "quit_auction");
}
