namespace Vantor;

/// <summary>
/// Tells a player who quits the game what becomes of the running auction: the truck brings home the won items that fit, and the others
/// are sold. If nothing was won yet, the entry fee is lost.
/// </summary>
sealed class AuctionQuitWarning : IQuitWarning
{
    public LocalizedText? WarningText
    {
        get
        {
            if (!AuctionGenerator.IsAnyAuctionRunning)
                return null;
            if (GameData.Haul.allItems.Count > 0)
                return new(TextTables.Auction, "quit_with_finds");

            // if nothing was won, the report is only stored when the bidding is over. Quitting then loses nothing
            return AuctionReportSender.HasUnsentReport ? null : new(TextTables.Auction, "quit_auction");
        }
    }
}
