using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How a new player earns his money: he plays the dearest auction that he can afford, over the server's own lot, and brings home what the car takes.</summary>
static class AuctionSteps
{
    /// <summary>Minutes that each unit takes him, and the way there and back.</summary>
    const double Unit = 1.3, Haul = 0.9;

    public static IEnumerable<HourStep> Steps => [new(60, GoToAuction)];

    static CostData[] EntryOf(SettingsAuctionData auction) => Array.ConvertAll(auction.entrances[0].cost, static cost => new CostData(cost));

    static bool GoToAuction(FirstHour hour)
    {
        var (status, wallet) = (hour.Player.Status, hour.Player.Wallet);
        var choices = hour.Settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(auction => auction.gameplayType == GameplayType.CLASSIC && status.CheckRequirements(auction.playableWhen) && wallet.CheckCosts(EntryOf(auction)) && wallet.sc >= auction.suggestPrice / 2)
            .OrderByDescending(static auction => auction.suggestPrice);
        foreach (var auction in choices)
            if (Enter(hour, auction) is { } lot)
                return Bid(hour, auction, lot);
        return false;
    }

    /// <returns>Null where the way there is still closed, or closed for a while.</returns>
    static AuctionUnitsData? Enter(FirstHour hour, SettingsAuctionData auction) => (AuctionUnitsData?)hour.Ask(EndpointType.GetAuction, null, new()
    {
        ["auctionConfigId"] = auction.id,
        ["pinConfigId"] = hour.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auction.id)!.id,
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
