namespace Vantor.Server;

/// <summary>The stalls of a player's flea markets.</summary>
[PlayerRecord("FleaMarkets")]
public sealed class FleaMarketsRecord : BuildingStatesRecord<FleaMarketBuildingState>;

public sealed class FleaMarketBuildingState : SlottedBuildingState<FleaMarketSlotData>
{
    public DateTime nextResetAt;
    public int dailyResets;
}

/// <summary>Reported when the player has made a successful bargain at the flea market.</summary>
/// <param name="PaidGoods">Everything that the player has paid.</param>
/// <param name="PaidItems">The items that were part of this payment.</param>
public sealed record FleaMarketBargainMadeEvent(IReadOnlyList<FleaMarketBagainOfferData> PaidGoods, IReadOnlyList<RuntimeItemData> PaidItems) : PlayerEvent;
