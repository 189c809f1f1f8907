using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>The actions by which a simulated player trades. The player opens the dumpster's free bin each day, and buys materials at the flea market for the
/// full price.</summary>
static class TradingPlayerActions
{
    const double VisitMinutes = 0.3, BargainMinutes = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(62, OpenFreeBin), new(63, BuyMaterials)];

    static bool OpenFreeBin(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.DUMPSTER) is null
            || !simulation.GetState<DailyVisits>().TryStartVisit(BuildingType.DUMPSTER, simulation.Now))
            return false;

        // the first request of a day fills the bins
        var areBinsFilled = simulation.SendRequest(EndpointType.GetPlayerDumpster) is not null;
        var openFreeBin = new SearchDumpsterRequest { attempt = 1, currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.FREE };
        return areBinsFilled && simulation.TryRequest(EndpointType.PostCollectDumpsterReward, openFreeBin, VisitMinutes);
    }

    static bool BuyMaterials(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.FLEAMARKET) is not { } playerBuildingId
            || !simulation.GetState<DailyVisits>().TryStartVisit(BuildingType.FLEAMARKET, simulation.Now))
            return false;

        var headers = new HeaderDictionary { ["playerBuildingId"] = playerBuildingId };
        var response = (ResponseFleaMarket?)simulation.SendRequest(EndpointType.GetFleaMarketFair, headers: headers);
        if (response?.playerFleaMarket is not { } market)
            return false;

        simulation.PassMinutes(VisitMinutes);
        var materialStalls = market.slots.Where(static stall => stall is { IsOpen: true, offer: [{ bargainType: EnumType.MATERIAL }] }).ToArray();
        foreach (var stall in materialStalls)
            BuyForFullPrice(simulation, stall, playerBuildingId);
        return true;
    }

    static void BuyForFullPrice(SimulatedPlayer simulation, FleaMarketSlotData stall, string playerBuildingId)
    {
        var marketSettings = simulation.Settings.Get<SettingsFleaMarketScriptable>().Data;
        var items = simulation.Settings.Get<DatabaseItemsScriptable>();
        var offerValue = stall.CalculateBargainValue(stall.offer!, marketSettings, items, giverInventory: null);
        var price = (int)MathF.Ceiling(offerValue);
        if (!simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, price)]))
            return;

        var request = new BargainAtFleaMarketRequest
        {
            playerBuildingId = playerBuildingId,
            offerId = stall.offerId,
            bargain = [new() { bargainType = EnumType.CURRENCY, bargainSubType = $"{CurrencyType.SC}", amount = price }],
        };
        simulation.TryRequest(EndpointType.PostFleaMarketAttemptBargain, request, BargainMinutes);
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
