namespace Bench;

/// <summary>Simulates players who bid sensibly and show their best items each week. Calculates which division they reach and how much they earn.</summary>
static class LeagueEconomy
{
    const int SimulationCount = 4, WeeksToSettle = 8, WeekCount = 20;

    static readonly Lazy<LeagueResult[]> results = new(SimulateAllPlayers);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "net worth levels that new players reach in the first hour", "", 7,
            static () => ProgressFigures.FirstHours.Value.Max(static simulation => simulation.Player.Status.highestLevelNetworth - 1)),
        new("economy", "sensible bidder's league position: distance from 5 to 22", "", 0,
            static () => results.Value.Max(static one => FigureRunner.GetDistanceFromRange(one.AveragePosition, 5, 22))),
        new("economy", "loss in an average league week, in profits of average auctions", "", 0,
            static () => results.Value.Max(static one => -one.WeeklyProfit)),
        new("economy", "loss in the worst league week, in daily earnings", "", 1, static () => results.Value.Max(static one => one.WorstLoss)),
    ];

    static LeagueResult[] SimulateAllPlayers()
    {
        var settings = BenchmarkSettings.Settings;
        (int Level, int Auctions)[] bidders = [.. new[] { 12, 25, 40 }.SelectMany(static level => new[] { (level, 4), (level, 16) })];
        return [.. bidders.AsParallel().AsOrdered().Select(bidder =>
        {
            var simulatedResults = Enumerable.Range(1, SimulationCount).Select(seed => SimulateWeeks(settings, bidder.Level, bidder.Auctions, seed)).ToArray();
            var usual = new LeagueResult(simulatedResults.Average(static result => result.AveragePosition),
                simulatedResults.Average(static result => result.Division), simulatedResults.Average(static result => result.WeeklyProfit),
                simulatedResults.Max(static result => result.WorstLoss));
            Console.WriteLine($"level {bidder.Level}, {bidder.Auctions,2} auctions a day: place {usual.AveragePosition:0.0} in division {usual.Division:0.0}, gains {usual.WeeklyProfit:0.0} A a week, loses {usual.WorstLoss:0.0} days at most");
            return usual;
        })];
    }

    static LeagueResult SimulateWeeks(Settings settings, int level, int auctionsPerDay, int seed)
    {
        var folder = Directory.CreateTempSubdirectory("league-");
        using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var player = new Player("ada", database, seed);
        var matchmaker = new LeagueMatchmaker(settings, LeagueBotSettings.ReadSettings(settings));
        var week = new LeagueWeek(new(2030, 5, 6, 10, 0, 0, DateTimeKind.Utc));
        var divisionOrder = 1;
        var weeklyResults = new List<LeagueResult>();
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var earnings = AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level);
        for (var number = 0; number < WeekCount; number++, week = week.NextWeek)
        {
            var group = player.SharedRecords.Find<LeagueGroupRecord>(matchmaker.JoinGroupAndGetId(player, week,
                week.GetRules(settings).GetDivisionByOrder(divisionOrder)!, week.Start))!;
            var score = GetBestWeeklyScore(settings,
                matchmaker.CreateScoreCalculator(group.rules), group.rules.scoreItemAmount, level, 7 * auctionsPerDay, player.Random);
            var position = 1 + group.GetRanking(group.end).Count(one => one.Member.id != player.Id && one.Score > score);
            var rewards = group.Division.GetRewardPerPosition(position).ToLookup(static prize => prize.GetRewardSubType(), static prize => prize.value);
            var coins = rewards[CurrencyType.SC].Sum() - group.Division.registerCostSc;
            weeklyResults.Add(new(position, divisionOrder,
                (coins + rewards[CurrencyType.HC].Sum() * AuctionProfitEstimator.EstimateCoinValueOfGem(auctions, level)) / earnings,
                -coins / earnings / auctionsPerDay));
            divisionOrder += group.Division.GetPlayerLeagueAllocation(position) switch
            {
                PlayerLeagueAllocation.UP => 1,
                PlayerLeagueAllocation.DOWN => -1,
                _ => 0,
            };
        }

        database.Dispose();
        folder.Delete(recursive: true);
        var settledResults = weeklyResults.Skip(WeeksToSettle).ToArray();
        return new(settledResults.Average(static one => one.AveragePosition),
            settledResults.Average(static one => one.Division),
            settledResults.Average(static one => one.WeeklyProfit), weeklyResults.Max(static one => one.WorstLoss));
    }

    /// <summary>Returns the score of the best items that the player wins in a week.</summary>
    static int GetBestWeeklyScore(Settings settings, LeagueScoreCalculator scoreCalculator, int itemCount, int level, int auctions, Random random)
    {
        var lotFactory = new AuctionLotFactory(settings);
        var bidder = new SimulatedBidder(settings);
        var leagueSimulator = new BotLeagueSimulator(settings);
        var auction = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(auction => auction.IsOnCoastRoad && auction.gameplayType == GameplayType.CLASSIC && Math.Max(1, auction.GetLevel()) <= level)
            .MaxBy(static auction => auction.suggestPrice)!;
        var createdLots = Enumerable.Range(0, auctions).Select(_ => lotFactory.CreateLot(auction, level, random, DateTime.UnixEpoch)).ToArray();
        var average = createdLots.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
        var wonItems = createdLots.SelectMany(lot => lot.units
            .Zip(bidder.BidOnUnits(lot, average, int.MaxValue, random))
            .Where(static one => one.Second > 0)
            .SelectMany(static one => one.First.items)).ToArray();
        Array.ForEach(wonItems, item => leagueSimulator.RepairAndAppraiseItem(item, random));
        return scoreCalculator.GetScore(scoreCalculator.FindBestItems(wonItems, itemCount));
    }

    /// <param name="WeeklyProfit">The rewards of an average week without the entry price, in coins and gems, measured in profits of average auctions.</param>
    /// <param name="WorstLoss">The coins lost in the worst week, measured in the player's daily earnings.</param>
    sealed record LeagueResult(double AveragePosition, double Division, double WeeklyProfit, double WorstLoss);
}
