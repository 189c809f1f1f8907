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
        foreach (var (pin, auction) in ChooseAuctions(simulation))
        {
            if (EnterAuction(simulation, auction, pin.id) is not { } lot)
                continue;

            var hadReachedGoals = HasReachedGoals(simulation, pin);
            var isFinished = BidAndFinish(simulation, auction, lot);
            if (!hadReachedGoals && HasReachedGoals(simulation, pin))
                simulation.AddToDiary($"the road leads on from {pin.id}");
            return isFinished;
        }

        return false;
    }

    /// <summary>Returns the auctions that the player can afford, in the order in which the player tries to enter them.</summary>
    static (GameplayPinData Pin, SettingsAuctionData Auction)[] ChooseAuctions(SimulatedPlayer simulation)
    {
        var level = simulation.Player.Status.level;
        return [.. MapPlayerActions.GetOpenAuctions(simulation)
            .Where(one => MapPlayerActions.IsUnlocked(simulation, one.Pin) && CanAfford(simulation, one.Auction))
            .OrderByDescending(one => GoalPlayerActions.IsMissionFor(simulation, one.Pin))
            .ThenByDescending(one => one.Pin.progressionPinNumber > 0 && !HasReachedGoals(simulation, one.Pin))
            .ThenByDescending(one => one.Auction.GetSuggestPrice(level))];
    }

    /// <summary>Returns whether the player can pay the entry, and has at least half of the suggested money for the bidding.</summary>
    static bool CanAfford(SimulatedPlayer simulation, SettingsAuctionData auction)
    {
        var wallet = simulation.Player.Wallet;
        return wallet.CheckCosts(GetEntryCost(auction)) && wallet.Coins >= auction.GetSuggestPrice(simulation.Player.Status.level) / 2;
    }

    static bool HasReachedGoals(SimulatedPlayer simulation, GameplayPinData pin) => simulation.Player.GetOrAddPinState(pin.id).hasCompletedGoals;

    /// <summary>Plays the first auction of the tutorial, which has low bids.</summary>
    public static void PlayFirstAuction(SimulatedPlayer simulation)
    {
        var tutorialSettings = simulation.Settings.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues;
        var auction = simulation.Settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(tutorialSettings.firstAuctionFtue)!;
        var lot = EnterAuction(simulation, auction, pinId: "") ?? throw new InvalidOperationException("the garage is closed");
        BidAndFinish(simulation, auction, lot);
    }

    /// <returns>The auction's storage units; null if the server refuses the entry.</returns>
    static AuctionUnitsData? EnterAuction(SimulatedPlayer simulation, SettingsAuctionData auction, string pinId) =>
        (AuctionUnitsData?)simulation.SendRequest(EndpointType.GetAuction, null, new()
        {
            ["auctionConfigId"] = auction.id,
            ["pinConfigId"] = pinId,
        });

    /// <summary>Bids on all storage units and takes the won items home. Returns false if the server refuses the result.</summary>
    static bool BidAndFinish(SimulatedPlayer simulation, SettingsAuctionData auction, AuctionUnitsData lot)
    {
        var auctionAtLevel = new AuctionAtLevel(auction, simulation.Player.Status.level);
        var expectedValue = (double)auctionAtLevel.SuggestedMoney * auctionAtLevel.ExpectedValueFactor;
        var bidder = new SimulatedBidder(simulation.Settings);
        var prices = bidder.BidOnUnits(lot, expectedValue / lot.Items.Count(), simulation.Player.Wallet.Coins, simulation.Player.Random);

        var previousExperience = simulation.GetExperience();
        var isFinished = simulation.TryRequest(EndpointType.PostFinishAuction, CreateFinishRequest(lot, prices, bidder),
            TravelMinutes + MinutesPerUnit * auction.unitAmount);

        simulation.AuctionCount++;
        simulation.AuctionExperience = simulation.GetExperience() - previousExperience;
        simulation.ReservedCoins = Math.Max(simulation.ReservedCoins, auctionAtLevel.SuggestedMoney * 2 / 3);
        simulation.HandleNewItems();
        return isFinished;
    }

    /// <summary>Creates the request that ends an auction. The player wants to take all won items home, the most valuable ones first.</summary>
    static FinishAuctionRequest CreateFinishRequest(AuctionUnitsData lot, int[] prices, SimulatedBidder bidder)
    {
        var wonUnits = lot.units.Where((_, index) => prices[index] > 0);
        var wonItems = wonUnits.SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        return new()
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
            unitsFinalBids = [.. prices],
            chosenItemsData = [.. wonItems.Select(static item => item.playerItemId)],
            biddersProfits = bidder.GetRivalProfits(lot, prices),
        };
    }
}
