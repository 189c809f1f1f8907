namespace Vantor.Server;

/// <summary>An auction is over.</summary>
/// <param name="Won">What was in the units that the player bought.</param>
/// <param name="Profit">What these are worth beyond their price.</param>
public sealed record AuctionFinished(string AuctionId, string PinId, int UnitsWon, IReadOnlyList<RuntimeItemData> Won, int Profit) : Fact
{
    /// <summary>What of it the player took home.</summary>
    public IReadOnlyList<RuntimeItemData> Hauled { get; init; } = [];

    /// <summary>The player's place among the bidders by what they earned; 1 is the first.</summary>
    public int Place { get; init; } = 1;
}
