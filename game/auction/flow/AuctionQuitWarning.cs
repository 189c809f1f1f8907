namespace Vantor;

/// <summary>
/// Tells a player who quits the game what becomes of the running auction: the truck brings home the won items that fit, and the others
/// are sold. If nothing was won yet, the entry fee is lost.
/// </summary>
sealed class AuctionQuitWarning : IQuitWarning
{
    public LocalizedText? WarningText => World.Current.Scenes.Find<AuctionGenerator>()?.IsAuctionRunning != true ? null
        : GameData.Haul.allItems.Count > 0 ? new(TextTables.Auction, "quit_with_finds")
        // once the report is stored, the auction is over and quitting loses nothing
        : AuctionReportSender.HasUnsentReport ? null : new(TextTables.Auction, "quit_auction");
}
