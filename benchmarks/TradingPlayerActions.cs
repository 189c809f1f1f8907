using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How a simulated player trades: opens the dumpster's free bin each day, and buys materials from the stalls at the full price.</summary>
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
        public bool Begin(BuildingType where, DateTime now)
        {
            if (next.GetValueOrDefault(where) > now)
                return false;
            next[where] = settings.GetNextReset(now);
            return true;
        }
    }

    static bool Dig(SimulatedPlayer life) =>
        life.FindWorkingBuildingId(BuildingType.DUMPSTER) is not null && life.GetState<DailyVisits>().Begin(BuildingType.DUMPSTER, life.Now)
        && life.SendRequest(EndpointType.GetPlayerDumpster, null, []) is not null
        && life.TryRequest(EndpointType.PostCollectDumpsterReward,
            new CollectDumpsterRequest { attempt = 1, currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.FREE }, Look);

    static bool Haggle(SimulatedPlayer life)
    {
        if (life.FindWorkingBuildingId(BuildingType.FLEAMARKET) is not { } building || !life.GetState<DailyVisits>().Begin(BuildingType.FLEAMARKET, life.Now)
            || life.SendRequest(EndpointType.GetFleaMarketFair, null, new HeaderDictionary { ["playerBuildingId"] = building })
                is not ResponseFleaMarket { playerFleaMarket: { } market })
            return false;
        life.PassMinutes(Look);
        foreach (var stall in market.slots.Where(static stall => stall is { IsOpen: true, offer: [{ bargainType: EnumType.MATERIAL }] }).ToArray())
        {
            var price = (int)MathF.Ceiling(stall.CalculateBargainValue(stall.offer!,
                life.Settings.Get<SettingsFleaMarketScriptable>().Data, life.Settings.Get<DatabaseItemsScriptable>(), null));
            if (life.CanAfford([Currencies.CreateCost(CurrencyType.SC, price)]))
                life.TryRequest(EndpointType.PostFleaMarketAttemptBargain, new FleaMarketBargainRequest
                {
                    playerBuildingId = building, offerId = stall.offerId,
                    bargain = [new() { bargainType = EnumType.CURRENCY, bargainSubType = $"{CurrencyType.SC}", amount = price }],
                }, Bargain);
        }
        return true;
    }
}
