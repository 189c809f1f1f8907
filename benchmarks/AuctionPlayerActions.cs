using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>
/// How a simulated player earns money. Auctions that a goal asks for come first, then the next stop on the map, then the most expensive one that is affordable.
/// </summary>
static class AuctionPlayerActions
{
    /// <summary>Minutes that a unit takes, and minutes for the way there and back.</summary>
    const double MinutesPerUnit = 1.3, TravelMinutes = 0.9;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(60, PlayAuction)];

    static CostData[] GetEntryCost(SettingsAuctionData auction) => Array.ConvertAll(auction.entrances[0].cost, static cost => new CostData(cost));

    public static bool PlayAuction(SimulatedPlayer life)
    {
        var wallet = life.Player.Wallet;
        var choices = MapPlayerActions.GetOpenAuctions(life)
            .Where(one => MapPlayerActions.IsUnlocked(life, one.Pin) && wallet.CheckCosts(GetEntryCost(one.Auction))
                && wallet.sc >= one.Auction.GetSuggestPrice(life.Player.Status.level) / 2)
            .OrderByDescending(one => GoalPlayerActions.IsMissionFor(life, one.Pin))
            .ThenByDescending(one => one.Pin.progressionPinNumber > 0 && !life.Player.GetPinState(one.Pin.id).hasCompletedGoals)
            .ThenByDescending(one => one.Auction.GetSuggestPrice(life.Player.Status.level));
        foreach (var (pin, auction) in choices.ToArray())
            if (Enter(life, auction, pin.id) is { } lot)
            {
                var wasReached = life.Player.GetPinState(pin.id).hasCompletedGoals;
                var isPlayed = Bid(life, auction, lot);
                if (!wasReached && life.Player.GetPinState(pin.id).hasCompletedGoals)
                    life.AddToDiary($"the road leads on from {pin.id}");
                return isPlayed;
            }
        return false;
    }

    /// <summary>Plays the first auction of the tutorial, which has low bids.</summary>
    public static void PlayFirstAuction(SimulatedPlayer life)
    {
        var auction = life.Settings.Get<DatabaseAuctionsScriptable>()
            .GetAuctionById(life.Settings.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.firstAuctionFtue)!;
        Bid(life, auction, Enter(life, auction, "") ?? throw new InvalidOperationException("the garage is closed"));
    }

    /// <returns>The auction's lot, or null if the server refuses entry.</returns>
    static AuctionUnitsData? Enter(SimulatedPlayer life, SettingsAuctionData auction, string pinId) =>
        (AuctionUnitsData?)life.SendRequest(EndpointType.GetAuction, null, new()
        {
            ["auctionConfigId"] = auction.id,
            ["pinConfigId"] = pinId,
        });

    static bool Bid(SimulatedPlayer life, SettingsAuctionData auction, AuctionUnitsData lot)
    {
        var (money, known) = (auction.GetSuggestPrice(life.Player.Status.level), life.GetExperience());
        var average = money * 2.0 / lot.units.Sum(static unit => unit.items.Count);
        var prices = new SimulatedBidder(life.Settings).Bid(lot, average, life.Player.Wallet.sc, life.Player.Random);
        var won = lot.units.Where((_, index) => prices[index] > 0).SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        var isPlayed = life.TryRequest(EndpointType.PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
            unitsFinalBids = [.. prices],
            chosenItemsData = [.. won.Select(static item => item.playerItemId)],
        }, TravelMinutes + MinutesPerUnit * auction.unitAmount);
        life.AuctionCount++;
        life.AuctionExperience = life.GetExperience() - known;
        life.ReservedCoins = Math.Max(life.ReservedCoins, money * 2 / 3);
        life.HandleNewItems();
        return isPlayed;
    }
}
