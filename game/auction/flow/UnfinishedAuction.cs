namespace Vantor;

/// <summary>
/// Tells a player who quits the game what becomes of the running auction: won items are kept as far as the truck has room, everything else is lost.
/// </summary>
sealed class UnfinishedAuction : IUnfinished
{
    public LocalizedText? Outcome => World.Current.Scenes.Find<AuctionGenerator>()?.IsPlaying != true ? null
        : Containers.Get<RuntimeHaulScriptable>().Data.allItems.Count > 0 ? new(Texts.Auction, "quit_with_finds")
        // once the results are shown, quitting loses nothing
        : AuctionReports.HasUnsent ? null : new(Texts.Auction, "quit_auction");
}
