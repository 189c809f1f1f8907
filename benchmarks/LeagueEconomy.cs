namespace Bench;

/// <summary>Simulates players who bid sensibly and show their best items each week, and calculates which division they reach and what they earn.</summary>
static class LeagueEconomy
{
    const int Lives = 4, WeeksToSettle = 8, Weeks = 20;

    /// <param name="Gain">Rewards of an average week without the entry cost, in coins and gems, measured in average auctions.</param>
    /// <param name="Loss">Coins lost in the worst week, measured in the player's daily earnings.</param>
    sealed record Result(double Place, double Division, double Gain, double Loss);

    static readonly Lazy<Result[]> results = new(PlayAll);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "levels of net worth in a new player's first hour", "", 7,
            static () => LifeFigures.Hours.Value.Max(static life => life.Player.Status.highestLevelNetworth - 1)),
        new("economy", "a sensible bidder's average place in the league after eight weeks, off 5 to 22", "", 0,
            static () => results.Value.Max(static one => FigureTable.GetDistanceFromRange(one.Place, 5, 22))),
        new("economy", "what he loses there in a week, in average auctions", "", 0, static () => results.Value.Max(static one => -one.Gain)),
        new("economy", "the most that he loses, in a day's earnings", "", 1, static () => results.Value.Max(static one => one.Loss)),
    ];

    static Result[] PlayAll()
    {
        var settings = BenchmarkSettings.Settings;
        (int Level, int Auctions)[] bidders = [.. new[] { 12, 25, 40 }.SelectMany(static level => new[] { (level, 4), (level, 16) })];
        return [.. bidders.AsParallel().AsOrdered().Select(bidder =>
        {
            var lives = Enumerable.Range(1, Lives).Select(seed => Play(settings, bidder.Level, bidder.Auctions, seed)).ToArray();
            var usual = new Result(lives.Average(static life => life.Place),
                lives.Average(static life => life.Division), lives.Average(static life => life.Gain), lives.Max(static life => life.Loss));
            Console.WriteLine($"level {bidder.Level}, {bidder.Auctions,2} auctions a day: place {usual.Place:0.0} in division {usual.Division:0.0}, gains {usual.Gain:0.0} A a week, loses {usual.Loss:0.0} days at most");
            return usual;
        })];
    }

    static Result Play(Settings settings, int level, int auctionsADay, int seed)
    {
        var folder = Directory.CreateTempSubdirectory("league-");
        using var store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var (player, groups) = (new Player("ada", store, seed), new LeagueMatchmaker(settings, LeagueBotSettings.Read(settings)));
        var (week, order, played) = (new LeagueWeek(new(2030, 5, 6, 10, 0, 0, DateTimeKind.Utc)), 1, new List<Result>());
        var (auctions, earnings) = (settings.Get<DatabaseAuctionsScriptable>(),
            AuctionProfitEstimator.GetProfit(settings.Get<DatabaseAuctionsScriptable>(), level));
        for (var number = 0; number < Weeks; number++, week = week.Next)
        {
            var group = player.SharedRecords.Find<LeagueGroupRecord>(groups.JoinGroup(player, week,
                week.GetRules(settings).GetDivisionByOrder(order)!, week.Start))!;
            var score = Show(settings, groups.CreateScoring(group.rules), group.rules.scoreItemAmount, level, 7 * auctionsADay, player.Random);
            var place = 1 + group.GetRanking(group.end).Count(one => one.Member.id != player.Id && one.Score > score);
            var prizes = group.Division.GetRewardPerPosition(place).ToLookup(static prize => prize.GetRewardSubType(), static prize => prize.value);
            var coins = prizes[CurrencyType.SC].Sum() - group.Division.registerCostSc;
            played.Add(new(place, order,
                (coins + prizes[CurrencyType.HC].Sum() * AuctionProfitEstimator.GetCoinsPerGem(auctions, level)) / earnings, -coins / earnings / auctionsADay));
            order += group.Division.GetPlayerLeagueAllocation(place) switch { PlayerLeagueAllocation.UP => 1, PlayerLeagueAllocation.DOWN => -1, _ => 0 };
        }
        store.Dispose();
        folder.Delete(recursive: true);
        var settled = played.Skip(WeeksToSettle).ToArray();
        return new(settled.Average(static one => one.Place),
            settled.Average(static one => one.Division), settled.Average(static one => one.Gain), played.Max(static one => one.Loss));
    }

    /// <summary>Returns the score of the best items that the player wins in a week.</summary>
    static int Show(Settings settings, LeagueScoreCalculator scoring, int amount, int level, int auctions, Random random)
    {
        var (lots, bidder, rivals) = (new AuctionLotFactory(settings), new SimulatedBidder(settings), new BotLeagueSimulator(settings));
        var auction = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(auction => auction.IsOnRoad && auction.gameplayType == GameplayType.CLASSIC && Math.Max(1, auction.GetLevel()) <= level)
            .MaxBy(static auction => auction.suggestPrice)!;
        var drawn = Enumerable.Range(0, auctions).Select(_ => lots.Create(auction, level, random, DateTime.UnixEpoch)).ToArray();
        var average = drawn.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
        var finds = drawn.SelectMany(lot => lot.units
            .Zip(bidder.Bid(lot, average, int.MaxValue, random))
            .Where(static one => one.Second > 0)
            .SelectMany(static one => one.First.items)).ToArray();
        Array.ForEach(finds, find => rivals.RestoreItem(find, random));
        return scoring.GetScore(scoring.FindBestItems(finds, amount));
    }
}
