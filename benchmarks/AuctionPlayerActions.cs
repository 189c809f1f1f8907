namespace Bench;

/// <summary>The actions by which a simulated player earns money in auctions. Auctions that a mission asks for come first, then the next one on the road, then
/// the most expensive one that is affordable.</summary>
static class AuctionPlayerActions
{
    /// <summary>The minutes that the player needs for each storage unit, and for the way there and back.</summary>
    const double MinutesPerUnit = 1.3, TravelMinutes = 0.9;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(60, PlayAuction)];

    static CostData[] GetEntryCost(SettingsAuctionData auction) => Array.ConvertAll(auction.entrances[0].cost, static cost => new CostData(cost));

    /// <summary>Plays the first of the chosen auctions that the server lets the player enter.</summary>
    public static bool PlayAuction(SimulatedPlayer simulation)
    {
        foreach (var (pin, auction) in ChooseAuctions(simulation))
        {
            if (EnterAuction(simulation, auction, pin.id) is not { } lot)
                continue;

            var hadReachedGoals = HasReachedGoals(simulation, pin);
            var isFinished = BidAndFinish(simulation, auction, lot);
            var hasOpenedNextPin = !hadReachedGoals && HasReachedGoals(simulation, pin);
            if (hasOpenedNextPin)
                simulation.AddToDiary($"the road leads on from {pin.id}");
            return isFinished;
        }

        return false;
    }

    /// <summary>Returns the auctions that the player can afford, in the order in which the player tries to enter them.</summary>
    static (GameplayPinData Pin, SettingsAuctionData Auction)[] ChooseAuctions(SimulatedPlayer simulation)
    {
        var level = simulation.Player.Status.level;
        var affordableAuctions = MapPlayerActions.GetOpenAuctions(simulation)
            .Where(one => MapPlayerActions.IsUnlocked(simulation, one.Pin) && CanAfford(simulation, one.Auction));
        return [.. affordableAuctions
            .OrderByDescending(one => GoalPlayerActions.IsMissionFor(simulation, one.Pin))
            .ThenByDescending(one => IsNextOnRoad(simulation, one.Pin))
            .ThenByDescending(one => one.Auction.GetSuggestPrice(level))];
    }

    /// <summary>Returns whether the player must still reach the goals of this map pin to open the next pin on the main road.</summary>
    static bool IsNextOnRoad(SimulatedPlayer simulation, GameplayPinData pin) => pin.IsMainTrail() && !HasReachedGoals(simulation, pin);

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
        (AuctionUnitsData?)simulation.SendRequest(EndpointType.GetAuction, headers: new()
        {
            ["auctionConfigId"] = auction.id,
            ["pinConfigId"] = pinId,
        });

    /// <summary>Bids on all storage units and takes the won items home. Returns false if the server refuses the result.</summary>
    static bool BidAndFinish(SimulatedPlayer simulation, SettingsAuctionData auction, AuctionUnitsData lot)
    {
        var auctionAtLevel = new AuctionAtLevel(auction, simulation.Player.Status.level);
        var expectedLotValue = (double)auctionAtLevel.SuggestedMoney * auctionAtLevel.ExpectedValueFactor;
        var expectedItemValue = expectedLotValue / lot.Items.Count();
        var bidder = new SimulatedBidder(simulation.Settings);
        var prices = bidder.BidOnUnits(lot, expectedItemValue, simulation.Player.Random, money: simulation.Player.Wallet.Coins);

        // the car may be too small for all won items, so the player loads the most valuable ones first
        var wonItems = lot.GetWonUnits(prices).SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        var previousExperience = simulation.GetExperience();
        var isFinished = simulation.TryRequest(EndpointType.PostFinishAuction, bidder.CreateFinishRequest(lot, prices, wonItems),
            minutes: TravelMinutes + MinutesPerUnit * auction.unitAmount);

        simulation.AuctionCount++;
        simulation.AuctionExperience = simulation.GetExperience() - previousExperience;
        simulation.ReserveCoinsForBidding(auctionAtLevel.SuggestedMoney * 2 / 3);
        simulation.HandleNewItems();
        return isFinished;
    }
}
