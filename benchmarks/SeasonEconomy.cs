namespace Bench;

/// <summary>Calculates what the daily gifts and the free season rewards give each day, how long a whole season pass takes, and how soon its relics are
/// found.</summary>
static class SeasonEconomy
{
    const int SimulationCount = 40, MaxAuctions = 60;

    /// <summary>The points for an easy, a medium and a hard task of the season.</summary>
    const int EasyPoints = 20, MediumPoints = 45, HardPoints = 100;

    /// <summary>A low, a medium and a high player level at which the search for relics is simulated.</summary>
    static readonly int[] relicLevels = [6, 16, 36];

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

    /// <summary>Returns how much of these currencies a player gets on an average day from the daily gifts and the free season rewards.</summary>
    static double GetDailyAmount(params CurrencyType[] currencies)
    {
        // there is one gift for each day
        var giftWeeks = Settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards;
        var gifts = giftWeeks.SelectMany(static week => week.dailyRewards).Select(static day => day.reward).ToArray();
        var giftsPerDay = GetTotal(gifts) / gifts.Length;

        var seasonRewards = Season.milestones.Select(static milestone => milestone.reward).OfType<RewardValueDataWithString>();
        var seasonRewardsPerDay = GetTotal(seasonRewards) / (Season.endDate - Season.startDate).TotalDays;

        var dailyAmount = giftsPerDay + seasonRewardsPerDay;
        Console.WriteLine($"{string.Join(", ", currencies)} a day: {dailyAmount:0.0}");
        return dailyAmount;

        double GetTotal(IEnumerable<RewardValueDataWithString> rewards) =>
            rewards.Where(reward => reward.rewardType != EnumType.MYSTERY_BOX && currencies.Contains(reward.GetRewardSubType()))
                .Sum(static reward => (double)reward.value);
    }

    static double GetDaysToLastLevel(int pointsADay) =>
        Math.Ceiling((Season.maxPoints - Season.relicItems.Sum(static relic => relic.points)) / (double)pointsADay);

    /// <summary>Returns how many auctions it takes on average to find all relics of the season, at the level at which it takes longest.</summary>
    static double GetAuctionsToFindRelics()
    {
        var pin = Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.SEASON)[0];
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions.Find(auction => auction.id == pin.auctionsData[0].auctionId)!;
        return relicLevels.Max(level =>
        {
            var average = Enumerable.Range(1, SimulationCount).Average(seed => CountAuctionsToFindRelics(pin.id, auction, level, seed));
            Console.WriteLine($"level {level}: the three relics after {average:0.0} auctions");
            return average;
        });
    }

    static int CountAuctionsToFindRelics(string pinId, SettingsAuctionData auction, int level, int seed)
    {
        using var database = new TemporaryDatabase();
        var player = database.CreatePlayer(seed);
        new NewPlayerFactory(Settings).CreatePlayerIfMissing(player, Season.startDate);
        var lotFactory = new AuctionLotFactory(Settings);
        var auctionCount = 0;
        while (auctionCount < MaxAuctions && IsRelicMissing(player))
        {
            auctionCount++;
            var lot = lotFactory.CreateLot(auction, level, player.Random, Season.startDate);
            PlayAuction(player, lot, pinId, lotFactory);
        }

        return auctionCount;
    }

    static bool IsRelicMissing(Player player) =>
        Season.relicItems.Any(relic => !player.DiscoveredItemCatalog.kinds.ContainsKey(relic.itemConfigId));

    /// <summary>Hides relics in the storage units, lets the player bid, and adds the won items to the player's catalog.</summary>
    static void PlayAuction(Player player, AuctionUnitsData lot, string pinId, AuctionLotFactory lotFactory)
    {
        // the player knows the average price without the relics
        var averageItemPrice = lot.AverageItemPrice;
        player.AddHiddenRelics(lot, pinId, lotFactory, Settings, Season.startDate);
        var prices = new SimulatedBidder(Settings).BidOnUnits(lot, averageItemPrice, player.Random);
        foreach (var unit in lot.GetWonUnits(prices))
            unit.items.ForEach(item => player.DiscoveredItemCatalog.AddItem(item, Season.startDate));
    }
}
