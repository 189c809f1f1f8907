using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How a new player earns his money: he plays the next stop of the road, else the dearest auction that he can afford, over the server's own lot, and brings home what the car takes.</summary>
static class AuctionSteps
{
    /// <summary>Minutes that each unit takes him, and the way there and back.</summary>
    const double Unit = 1.3, Haul = 0.9;

    public static IEnumerable<HourStep> Steps => [new(60, GoToAuction)];

    static CostData[] EntryOf(SettingsAuctionData auction) => Array.ConvertAll(auction.entrances[0].cost, static cost => new CostData(cost));

    static bool GoToAuction(FirstHour hour)
    {
        var wallet = hour.Player.Wallet;
        var choices = MapSteps.GetOpenAuctions(hour)
            .Where(one => MapSteps.IsFree(hour, one.Pin) && wallet.CheckCosts(EntryOf(one.Auction)) && wallet.sc >= one.Auction.suggestPrice / 2)
            .OrderByDescending(one => one.Pin.progressionPinNumber > 0 && !hour.Player.OwnPin(one.Pin.id).hasCompletedGoals).ThenByDescending(static one => one.Auction.suggestPrice);
        foreach (var (pin, auction) in choices.ToArray())
            if (Enter(hour, auction, pin.id) is { } lot)
            {
                var wasReached = hour.Player.OwnPin(pin.id).hasCompletedGoals;
                var isPlayed = Bid(hour, auction, lot);
                if (!wasReached && hour.Player.OwnPin(pin.id).hasCompletedGoals)
                    hour.Note($"the road leads on from {pin.id}");
                return isPlayed;
            }
        return false;
    }

    /// <returns>Null where the way there is still closed, or closed for a while.</returns>
    static AuctionUnitsData? Enter(FirstHour hour, SettingsAuctionData auction, string pinId) => (AuctionUnitsData?)hour.Ask(EndpointType.GetAuction, null, new()
    {
        ["auctionConfigId"] = auction.id,
        ["pinConfigId"] = pinId,
    });

    static bool Bid(FirstHour hour, SettingsAuctionData auction, AuctionUnitsData lot)
    {
        var average = auction.suggestPrice * 2.0 / lot.units.Sum(static unit => unit.items.Count);
        var prices = new SensibleBidder(hour.Settings).Bid(lot, average, hour.Player.Wallet.sc, hour.Player.Chance);
        var won = lot.units.Where((_, index) => prices[index] > 0).SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        var isPlayed = hour.Try(EndpointType.PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
            unitsFinalBids = [.. prices],
            chosenItemsData = [.. won.Select(static item => item.playerItemId)],
        }, Haul + Unit * auction.unitAmount);
        hour.ComeHome();
        return isPlayed;
    }
}
