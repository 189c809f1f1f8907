using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>The actions by which a simulated player trades. The player opens the dumpster's free bin each day, and buys materials at the flea market for the
/// full price.</summary>
static class TradingPlayerActions
{
    const double VisitMinutes = 0.3, BargainMinutes = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(62, OpenFreeBin), new(63, BuyMaterials)];

    static bool OpenFreeBin(SimulatedPlayer simulation) =>
        simulation.FindWorkingBuildingId(BuildingType.DUMPSTER) is not null
        && simulation.GetState<DailyVisits>().TryStartVisit(BuildingType.DUMPSTER, simulation.Now)
        && simulation.SendRequest(EndpointType.GetPlayerDumpster, null, []) is not null
        && simulation.TryRequest(EndpointType.PostCollectDumpsterReward,
            new SearchDumpsterRequest { attempt = 1, currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.FREE }, VisitMinutes);

    static bool BuyMaterials(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.FLEAMARKET) is not { } building
            || !simulation.GetState<DailyVisits>().TryStartVisit(BuildingType.FLEAMARKET, simulation.Now)
            || simulation.SendRequest(EndpointType.GetFleaMarketFair, null, new HeaderDictionary { ["playerBuildingId"] = building })
                is not ResponseFleaMarket { playerFleaMarket: { } market })
            return false;

        simulation.PassMinutes(VisitMinutes);
        foreach (var stall in market.slots.Where(static stall => stall is { IsOpen: true, offer: [{ bargainType: EnumType.MATERIAL }] }).ToArray())
        {
            var price = (int)MathF.Ceiling(stall.CalculateBargainValue(stall.offer!,
                simulation.Settings.Get<SettingsFleaMarketScriptable>().Data, simulation.Settings.Get<DatabaseItemsScriptable>(), null));
            if (simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, price)]))
                simulation.TryRequest(EndpointType.PostFleaMarketAttemptBargain, new BargainAtFleaMarketRequest
                {
                    playerBuildingId = building, offerId = stall.offerId,
                    bargain = [new() { bargainType = EnumType.CURRENCY, bargainSubType = $"{CurrencyType.SC}", amount = price }],
                }, BargainMinutes);
        }

        return true;
    }

    /// <summary>Remembers when the player may visit each place again.</summary>
    sealed class DailyVisits(Settings settings)
    {
        readonly Settings settings = settings;
        readonly Dictionary<BuildingType, DateTime> nextVisitTimes = [];

        /// <summary>Returns true for the first visit to a place on each day.</summary>
        public bool TryStartVisit(BuildingType building, DateTime now)
        {
            if (nextVisitTimes.GetValueOrDefault(building) > now)
                return false;
            nextVisitTimes[building] = settings.GetNextDayStart(now);
            return true;
        }
    }
}
