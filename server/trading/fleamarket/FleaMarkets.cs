namespace Vantor.Server;

/// <summary>The stalls of a player's flea markets.</summary>
[PlayerRecord("FleaMarkets")]
public sealed class PlayerFleaMarkets : BuildingPlaces<FleaMarketPlace>;

public sealed class FleaMarketPlace : SlottedPlace<FleaMarketSlotData>
{
    public DateTime nextResetAt;
    public int dailyResets;
}

/// <summary>The player haggled for something, and got it.</summary>
/// <param name="Paid">What he gave for it.</param>
/// <param name="Items">The finds among that.</param>
public sealed record BargainStruck(IReadOnlyList<FleaMarketBagainOfferData> Paid, IReadOnlyList<RuntimeItemData> Items) : Fact;
