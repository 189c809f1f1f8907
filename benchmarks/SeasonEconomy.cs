namespace Bench;

/// <summary>Calculates what the season's gifts and free floors bring each day, how long a whole season pass takes, and how soon its relics are found.</summary>
static class SeasonEconomy
{
    const int Bidders = 40, MostAuctions = 60;

    /// <summary>Points for an easy, a medium and a hard task of the season.</summary>
    const int Easy = 20, Medium = 45, Hard = 100;

    static readonly CurrencyType[] fine = [CurrencyType.GLASS, CurrencyType.SLAB, CurrencyType.CEMENT, CurrencyType.GEAR];

    static Settings Settings => BenchmarkSettings.Settings;

    static SeasonPassData Season => Settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(new(2030, 5, 20))!;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "gems a day from gifts and free rooms, off 4 to 6", "", 0, static () => FigureTable.GetDistanceFromRange(Daily(CurrencyType.HC), 4, 6)),
        new("economy", "energy a day from gifts and free rooms, off 8 to 10", "", 0,
            static () => FigureTable.GetDistanceFromRange(Daily(CurrencyType.ENERGY), 8, 10)),
        new("economy", "fine materials a day from gifts and free rooms", "", 2, static () => Daily(fine)),
        new("economy", "days to the last floor with all tasks, off 38 to 45", "", 0,
            static () => FigureTable.GetDistanceFromRange(DaysToLast(2 * Easy + 2 * Medium + Hard), 38, 45)),
        new("economy", "days to the last floor with three tasks a day", "", 59, static () => DaysToLast(Easy + Medium + Hard)),
        new("economy", "auctions of a season until a sensible bidder has its relics", "", 10, AuctionsToRelics),
    ];

    static double Daily(params CurrencyType[] currencies)
    {
        var weeks = Settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards;
        var gifts = weeks.SelectMany(static week => week.dailyRewards).Select(static day => day.reward);
        var rooms = Season.milestones.Select(static milestone => milestone.reward).OfType<RewardValueDataWithString>();
        var daily = Sum(gifts) / weeks.Sum(static week => (double)week.dailyRewards.Count) + Sum(rooms) / (Season.endDate - Season.startDate).TotalDays;
        Console.WriteLine($"{string.Join(", ", currencies)} a day: {daily:0.0}");
        return daily;

        double Sum(IEnumerable<RewardValueDataWithString> rewards) =>
            rewards.Where(reward => reward.rewardType != EnumType.MYSTERY_BOX && currencies.Contains(reward.GetRewardSubType()))
                .Sum(static reward => (double)reward.value);
    }

    static double DaysToLast(int pointsADay) => Math.Ceiling((Season.maxPoints - Season.relicItems.Sum(static relic => relic.points)) / (double)pointsADay);

    static double AuctionsToRelics()
    {
        var pin = Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)[0];
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions.Find(one => one.id == pin.auctionsData[0].auctionId)!;
        return new[] { 6, 16, 36 }.Max(level =>
        {
            var average = Enumerable.Range(1, Bidders).Average(seed => Search(pin.id, auction, level, seed));
            Console.WriteLine($"level {level}: the three relics after {average:0.0} auctions");
            return average;
        });
    }

    static int Search(string pinId, SettingsAuctionData auction, int level, int seed)
    {
        var folder = Directory.CreateTempSubdirectory("relics-");
        using var store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var (player, now) = (new Player("ada", store, seed), Season.startDate);
        new NewPlayerFactory(Settings).EnsureCreated(player, now);
        var (lots, bidder, held) = (new AuctionLotFactory(Settings), new SimulatedBidder(Settings), 0);
        while (held < MostAuctions && Season.relicItems.Any(relic => !player.Catalogue.kinds.ContainsKey(relic.itemConfigId)))
        {
            held++;
            var lot = lots.Create(auction, level, player.Random, now);
            var average = lot.units.SelectMany(static unit => unit.items).Average(static item => item.price);
            player.HideRelics(lot, pinId, lots, Settings, now);
            foreach (var (unit, price) in lot.units.Zip(bidder.Bid(lot, average, int.MaxValue, player.Random)))
                if (price > 0)
                    foreach (var item in unit.items)
                        player.Catalogue.AddItem(item, now);
        }
        store.Dispose();
        folder.Delete(recursive: true);
        return held;
    }
}
