namespace Bench;

/// <summary>Calculates what the daily gifts and the free season rewards give each day, how long a whole season pass takes, and how soon its relics are
/// found.</summary>
static class SeasonEconomy
{
    const int Bidders = 40, MostAuctions = 60;

    /// <summary>The points for an easy, a medium and a hard task of the season.</summary>
    const int Easy = 20, Medium = 45, Hard = 100;

    static readonly CurrencyType[] fine = [CurrencyType.GLASS, CurrencyType.SLAB, CurrencyType.CEMENT, CurrencyType.GEAR];

    static Settings Settings => BenchmarkSettings.Settings;

    static SeasonPassData Season => Settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(new(2030, 5, 20))!;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "daily gems from gifts and season rewards: distance from 4 to 6", "", 0,
            static () => FigureTable.GetDistanceFromRange(Daily(CurrencyType.HC), 4, 6)),
        new("economy", "daily energy from gifts and season rewards: distance from 8 to 10", "", 0,
            static () => FigureTable.GetDistanceFromRange(Daily(CurrencyType.ENERGY), 8, 10)),
        new("economy", "daily rare materials from gifts and season rewards", "", 2, static () => Daily(fine)),
        new("economy", "days to the last season level, all tasks: distance from 38 to 45", "", 0,
            static () => FigureTable.GetDistanceFromRange(DaysToLast(2 * Easy + 2 * Medium + Hard), 38, 45)),
        new("economy", "days to the last season level, with three tasks a day", "", 59, static () => DaysToLast(Easy + Medium + Hard)),
        new("economy", "auctions until a sensible bidder has all relics of a season", "", 10, AuctionsToRelics),
    ];

    static double Daily(params CurrencyType[] currencies)
    {
        var weeks = Settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards;
        var gifts = weeks.SelectMany(static week => week.dailyRewards).Select(static day => day.reward);
        var seasonRewards = Season.milestones.Select(static milestone => milestone.reward).OfType<RewardValueDataWithString>();
        var dailyAmount = Sum(gifts) / weeks.Sum(static week => (double)week.dailyRewards.Count)
            + Sum(seasonRewards) / (Season.endDate - Season.startDate).TotalDays;
        Console.WriteLine($"{string.Join(", ", currencies)} a day: {dailyAmount:0.0}");
        return dailyAmount;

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
        using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var (player, now) = (new Player("ada", database, seed), Season.startDate);
        new NewPlayerFactory(Settings).EnsureCreated(player, now);
        var (lotFactory, bidder, auctionCount) = (new AuctionLotFactory(Settings), new SimulatedBidder(Settings), 0);
        while (auctionCount < MostAuctions && Season.relicItems.Any(relic => !player.Catalogue.kinds.ContainsKey(relic.itemConfigId)))
        {
            auctionCount++;
            var lot = lotFactory.Create(auction, level, player.Random, now);
            var average = lot.units.SelectMany(static unit => unit.items).Average(static item => item.price);
            player.HideRelics(lot, pinId, lotFactory, Settings, now);
            foreach (var (unit, price) in lot.units.Zip(bidder.Bid(lot, average, int.MaxValue, player.Random)))
                if (price > 0)
                    foreach (var item in unit.items)
                        player.Catalogue.AddItem(item, now);
        }
        database.Dispose();
        folder.Delete(recursive: true);
        return auctionCount;
    }
}
