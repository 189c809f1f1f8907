using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>The actions by which a simulated player earns money in auctions. Auctions that a mission asks for come first, then the next one on the road, then
/// the most expensive one that is affordable.</summary>
static class AuctionPlayerActions
{
    /// <summary>The minutes that the player needs for each storage unit, and for the way there and back.</summary>
    const double MinutesPerUnit = 1.3, TravelMinutes = 0.9;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(60, PlayAuction)];

    static CostData[] GetEntryCost(SettingsAuctionData auction) => Array.ConvertAll(auction.entrances[0].cost, static cost => new CostData(cost));

    public static bool PlayAuction(SimulatedPlayer simulation)
    {
        var wallet = simulation.Player.Wallet;
        var choices = MapPlayerActions.GetOpenAuctions(simulation)
            .Where(one => MapPlayerActions.IsUnlocked(simulation, one.Pin) && wallet.CheckCosts(GetEntryCost(one.Auction))
                && wallet.Coins >= one.Auction.GetSuggestPrice(simulation.Player.Status.level) / 2)
            .OrderByDescending(one => GoalPlayerActions.IsMissionFor(simulation, one.Pin))
            .ThenByDescending(one => one.Pin.progressionPinNumber > 0 && !simulation.Player.GetOrAddPinState(one.Pin.id).hasCompletedGoals)
            .ThenByDescending(one => one.Auction.GetSuggestPrice(simulation.Player.Status.level));
        foreach (var (pin, auction) in choices.ToArray())
            if (EnterAuction(simulation, auction, pin.id) is { } lot)
            {
                var wasReached = simulation.Player.GetOrAddPinState(pin.id).hasCompletedGoals;
                var isPlayed = BidAndFinish(simulation, auction, lot);
                if (!wasReached && simulation.Player.GetOrAddPinState(pin.id).hasCompletedGoals)
                    simulation.AddToDiary($"the road leads on from {pin.id}");
                return isPlayed;
            }
        return false;
    }

    /// <summary>Plays the first auction of the tutorial, which has low bids.</summary>
    public static void PlayFirstAuction(SimulatedPlayer simulation)
    {
        var auction = simulation.Settings.Get<DatabaseAuctionsScriptable>()
            .GetAuctionById(simulation.Settings.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.firstAuctionFtue)!;
        BidAndFinish(simulation, auction, EnterAuction(simulation, auction, "") ?? throw new InvalidOperationException("the garage is closed"));
    }

    /// <returns>The auction's storage units; null if the server refuses the entry.</returns>
    static AuctionUnitsData? EnterAuction(SimulatedPlayer simulation, SettingsAuctionData auction, string pinId) =>
        (AuctionUnitsData?)simulation.SendRequest(EndpointType.GetAuction, null, new()
        {
            ["auctionConfigId"] = auction.id,
            ["pinConfigId"] = pinId,
        });

    static bool BidAndFinish(SimulatedPlayer simulation, SettingsAuctionData auction, AuctionUnitsData lot)
    {
        var step = new AuctionAtLevel(auction, simulation.Player.Status.level);
        var money = step.SuggestedMoney;
        var known = simulation.GetExperience();
        var average = (double)money * step.ExpectedValueFactor / lot.units.Sum(static unit => unit.items.Count);
        var bidder = new SimulatedBidder(simulation.Settings);
        var prices = bidder.BidOnUnits(lot, average, simulation.Player.Wallet.Coins, simulation.Player.Random);
        var won = lot.units.Where((_, index) => prices[index] > 0).SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        var isPlayed = simulation.TryRequest(EndpointType.PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
            unitsFinalBids = [.. prices],
            chosenItemsData = [.. won.Select(static item => item.playerItemId)],
            biddersProfits = bidder.GetRivalProfits(lot, prices),
        }, TravelMinutes + MinutesPerUnit * auction.unitAmount);
        simulation.AuctionCount++;
        simulation.AuctionExperience = simulation.GetExperience() - known;
        simulation.ReservedCoins = Math.Max(simulation.ReservedCoins, money * 2 / 3);
        simulation.HandleNewItems();
        return isPlayed;
    }
}
