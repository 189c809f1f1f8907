namespace Bench;

/// <summary>Whether the helps that an auction sells are worth their gems.</summary>
static class HelpEconomy
{
    const int Lots = 2000;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a kick's price, in shares of what it gains where it is first sold", "%", 100, PriceOfKick),
        new("economy", "the dearest help in a quiz, in average finds there", "", 1, PriceOfQuizHelp),
    ];

    static Settings Load()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Prepare();
        return settings;
    }

    /// <summary>Throws the richest rival out of each unit and looks what that changes for a sensible bidder.</summary>
    static double PriceOfKick()
    {
        var settings = Load();
        var help = settings.Get<SettingsPowerUpScriptable>().Data.kick;
        var auction = settings.Get<DatabaseAuctionsScriptable>().auctions.First(auction => auction.gameplayType == GameplayType.CLASSIC && auction.GetLevel() >= help.unlockLevel);
        var (lots, bidder, units) = (new Lots(settings), new SensibleBidder(settings), 0);
        var average = auction.suggestPrice * 2.0 / auction.unitAmount / 5;
        var gained = 0.0;
        for (var round = 0; round < Lots; round++)
        {
            var lot = lots.Draw(auction, auction.GetLevel(), new Random(round), DateTime.UnixEpoch);
            var before = Earn(lot, round);
            lot.units.ForEach(static unit => unit.bids.Remove(unit.bids.MaxBy(static bid => bid.Value).Key));
            gained += Earn(lot, round) - before;
            units += lot.units.Count;
        }
        var product = settings.Get<SettingsPowerUpOffersScriptable>().Data.GetOfferForPowerUp("kick")!.gameProductId;
        var offer = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(product)!;
        return 100 * offer.pricing.cost / offer.rewards[0].value * settings.Economy.GetScPerHc(auction.GetLevel()) / (gained / units);

        double Earn(AuctionUnitsData lot, int seed)
        {
            var prices = bidder.Bid(lot, average, int.MaxValue, new Random(seed));
            return lot.units.Select((unit, index) => prices[index] > 0 ? unit.items.Sum(static item => item.price) - prices[index] : 0).Sum();
        }
    }

    static double PriceOfQuizHelp()
    {
        var settings = Load();
        var helps = settings.Get<SettingsPowerUpScriptable>().Data;
        var price = GameplayType.GUESS_THE_PRICE.PowerUpIds.Max(id => helps.GetConfigForPowerUp(id)!.costData.price);
        var (lots, chance) = (new Lots(settings), new Random(5));
        return settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.GUESS_THE_PRICE).Max(auction =>
            price * settings.Economy.GetScPerHc(auction.GetLevel()) / Enumerable.Range(0, Lots).SelectMany(_ => lots.Draw(auction, auction.GetLevel(), chance, DateTime.UnixEpoch).units).Average(static unit => unit.items[0].price));
    }
}
