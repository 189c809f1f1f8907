namespace Vantor.Server;

/// <summary>Reported when the player has finished an auction.</summary>
/// <param name="WonItems">The items in the units that the player won.</param>
/// <param name="Profit">The value of these items minus the price that the player paid; may be negative.</param>
public sealed record AuctionFinishedEvent(string AuctionId, string PinId, int UnitsWon, IReadOnlyList<RuntimeItemData> WonItems, int Profit) : PlayerEvent
{
    /// <summary>The won items that the player took home. The others were sold.</summary>
    public IReadOnlyList<RuntimeItemData> HauledItems { get; init; } = [];

    /// <summary>The player's rank among the bidders by profit; 1 is the best.</summary>
    public int ProfitRankAmongBidders { get; init; } = 1;
}
