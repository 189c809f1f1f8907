using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>The actions by which a simulated player trades. The player opens the dumpster's free bin each day, and buys materials at the flea market for the
/// full price.</summary>
static class TradingPlayerActions
{
    const double Look = 0.3, Bargain = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(62, Dig), new(63, Haggle)];

    /// <summary>Remembers when the player may visit each place again.</summary>
    sealed class DailyVisits(Settings settings)
    {
        readonly Settings settings = settings;
        readonly Dictionary<BuildingType, DateTime> next = [];

        /// <summary>Returns true for the first visit to a place on each day.</summary>
        public bool Begin(BuildingType building, DateTime now)
        {
            if (next.GetValueOrDefault(building) > now)
                return false;
            next[building] = settings.GetNextReset(now);
            return true;
        }
    }

    static bool Dig(SimulatedPlayer simulation) =>
        simulation.FindWorkingBuildingId(BuildingType.DUMPSTER) is not null && simulation.GetState<DailyVisits>().Begin(BuildingType.DUMPSTER, simulation.Now)
        && simulation.SendRequest(EndpointType.GetPlayerDumpster, null, []) is not null
        && simulation.TryRequest(EndpointType.PostCollectDumpsterReward,
            new CollectDumpsterRequest { attempt = 1, currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.FREE }, Look);

    static bool Haggle(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.FLEAMARKET) is not { } building
            || !simulation.GetState<DailyVisits>().Begin(BuildingType.FLEAMARKET, simulation.Now)
            || simulation.SendRequest(EndpointType.GetFleaMarketFair, null, new HeaderDictionary { ["playerBuildingId"] = building })
                is not ResponseFleaMarket { playerFleaMarket: { } market })
            return false;
        simulation.PassMinutes(Look);
        foreach (var stall in market.slots.Where(static stall => stall is { IsOpen: true, offer: [{ bargainType: EnumType.MATERIAL }] }).ToArray())
        {
            var price = (int)MathF.Ceiling(stall.CalculateBargainValue(stall.offer!,
                simulation.Settings.Get<SettingsFleaMarketScriptable>().Data, simulation.Settings.Get<DatabaseItemsScriptable>(), null));
            if (simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, price)]))
                simulation.TryRequest(EndpointType.PostFleaMarketAttemptBargain, new FleaMarketBargainRequest
                {
                    playerBuildingId = building, offerId = stall.offerId,
                    bargain = [new() { bargainType = EnumType.CURRENCY, bargainSubType = $"{CurrencyType.SC}", amount = price }],
                }, Bargain);
        }
        return true;
    }
}
