namespace Bench;

/// <summary>Calculates what the daily gifts and the free season rewards give each day, how long a whole season pass takes, and how soon its relics are
/// found.</summary>
static class SeasonEconomy
{
    const int SimulationCount = 40, MaxAuctions = 60;

    /// <summary>The points for an easy, a medium and a hard task of the season.</summary>
    const int EasyPoints = 20, MediumPoints = 45, HardPoints = 100;

    static readonly CurrencyType[] rareMaterials = [CurrencyType.GLASS, CurrencyType.SLAB, CurrencyType.CEMENT, CurrencyType.GEAR];

    static Settings Settings => BenchmarkSettings.Settings;

    static SeasonPassData Season => Settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(new(2030, 5, 20))!;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "daily gems from gifts and season rewards: distance from 4 to 6", "", 0,
            static () => FigureRunner.GetDistanceFromRange(GetDailyAmount(CurrencyType.HC), 4, 6)),
        new("economy", "daily energy from gifts and season rewards: distance from 8 to 10", "", 0,
            static () => FigureRunner.GetDistanceFromRange(GetDailyAmount(CurrencyType.ENERGY), 8, 10)),
        new("economy", "daily rare materials from gifts and season rewards", "", 2, static () => GetDailyAmount(rareMaterials)),
        new("economy", "days to the last season level, all tasks: distance from 38 to 45", "", 0,
            static () => FigureRunner.GetDistanceFromRange(GetDaysToLastLevel(2 * EasyPoints + 2 * MediumPoints + HardPoints), 38, 45)),
        new("economy", "days to the last season level, with three tasks a day", "", 59,
            static () => GetDaysToLastLevel(EasyPoints + MediumPoints + HardPoints)),
        new("economy", "auctions until a sensible bidder has all relics of a season", "", 10, GetAuctionsToFindRelics),
    ];

    static double GetDailyAmount(params CurrencyType[] currencies)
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

    static double GetDaysToLastLevel(int pointsADay) =>
        Math.Ceiling((Season.maxPoints - Season.relicItems.Sum(static relic => relic.points)) / (double)pointsADay);

    static double GetAuctionsToFindRelics()
    {
        var pin = Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)[0];
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions.Find(one => one.id == pin.auctionsData[0].auctionId)!;
        return new[] { 6, 16, 36 }.Max(level =>
        {
            var average = Enumerable.Range(1, SimulationCount).Average(seed => CountAuctionsToFindRelics(pin.id, auction, level, seed));
            Console.WriteLine($"level {level}: the three relics after {average:0.0} auctions");
            return average;
        });
    }

    static int CountAuctionsToFindRelics(string pinId, SettingsAuctionData auction, int level, int seed)
    {
        var folder = Directory.CreateTempSubdirectory("relics-");
        using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var player = new Player("ada", database, seed);
        var now = Season.startDate;
        new NewPlayerFactory(Settings).CreatePlayerIfMissing(player, now);
        var lotFactory = new AuctionLotFactory(Settings);
        var bidder = new SimulatedBidder(Settings);
        var auctionCount = 0;
        while (auctionCount < MaxAuctions && Season.relicItems.Any(relic => !player.DiscoveredItemCatalog.kinds.ContainsKey(relic.itemConfigId)))
        {
            auctionCount++;
            var lot = lotFactory.CreateLot(auction, level, player.Random, now);
            var average = lot.units.SelectMany(static unit => unit.items).Average(static item => item.price);
            player.AddHiddenRelics(lot, pinId, lotFactory, Settings, now);
            foreach (var (unit, price) in lot.units.Zip(bidder.BidOnUnits(lot, average, int.MaxValue, player.Random)))
                if (price > 0)
                    foreach (var item in unit.items)
                        player.DiscoveredItemCatalog.AddItem(item, now);
        }

        database.Dispose();
        folder.Delete(recursive: true);
        return auctionCount;
    }
}
