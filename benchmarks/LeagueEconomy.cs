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
        (int Level, int AuctionsPerDay)[] bidders = [(12, 4), (12, 16), (25, 4), (25, 16), (40, 4), (40, 16)];
        return [.. bidders.AsParallel().AsOrdered().Select(static bidder => SimulatePlayer(bidder.Level, bidder.AuctionsPerDay))];
    }

    /// <summary>Simulates the same kind of player several times, and returns the average result.</summary>
    static LeagueResult SimulatePlayer(int level, int auctionsPerDay)
    {
        var results = Enumerable.Range(1, SimulationCount)
            .Select(seed => SimulateWeeks(BenchmarkSettings.Settings, level, auctionsPerDay, seed)).ToArray();
        var average = GetAverage(results, worstLoss: results.Max(static result => result.WorstLoss));
        // "A" stands for the profit of an average auction
        Console.WriteLine($"level {level}, {auctionsPerDay,2} auctions a day: place {average.AveragePosition:0.0} in division {average.Division:0.0}, gains {average.WeeklyProfit:0.0} A a week, loses {average.WorstLoss:0.0} days at most");
        return average;
    }

    static LeagueResult GetAverage(LeagueResult[] results, double worstLoss) => new(
        results.Average(static result => result.AveragePosition),
        results.Average(static result => result.Division),
        results.Average(static result => result.WeeklyProfit),
        worstLoss);

    /// <summary>Simulates many weeks in the league, and returns the average result of the weeks after the player has reached a suitable division.</summary>
    static LeagueResult SimulateWeeks(Settings settings, int level, int auctionsPerDay, int seed)
    {
        using var database = new TemporaryDatabase();
        var player = database.CreatePlayer(seed);
        var matchmaker = new LeagueMatchmaker(settings, LeagueBotSettings.ReadSettings(settings));
        var week = new LeagueWeek(new(2030, 5, 6, 10, 0, 0, DateTimeKind.Utc));
        var divisionNumber = 1;
        var weeklyResults = new List<LeagueResult>();
        for (var weekNumber = 0; weekNumber < WeekCount; weekNumber++)
        {
            var group = JoinGroup(settings, matchmaker, player, week, divisionNumber);
            var position = GetPosition(settings, matchmaker, group, player, level, auctionCount: 7 * auctionsPerDay);
            weeklyResults.Add(CalculateWeek(settings, group, position, level, auctionsPerDay));

            divisionNumber += GetDivisionChange(group, position);
            week = week.NextWeek;
        }

        return GetAverage([.. weeklyResults.Skip(WeeksToSettle)], worstLoss: weeklyResults.Max(static result => result.WorstLoss));
    }

    /// <summary>Lets the player compete in a division for a week. Returns the group with the player and all rivals.</summary>
    static LeagueGroupRecord JoinGroup(Settings settings, LeagueMatchmaker matchmaker, Player player, LeagueWeek week, int divisionNumber)
    {
        var division = week.GetRules(settings).GetDivisionByOrder(divisionNumber)!;
        var groupId = matchmaker.JoinGroupAndGetId(player, week, division, week.Start);
        return player.SharedRecords.Find<LeagueGroupRecord>(groupId)!;
    }

    /// <summary>Returns the player's position at the end of a league week, after the given number of auctions.</summary>
    static int GetPosition(Settings settings, LeagueMatchmaker matchmaker, LeagueGroupRecord group, Player player, int level, int auctionCount)
    {
        var scoreCalculator = matchmaker.CreateScoreCalculator(group.rules);
        var score = GetBestWeeklyScore(settings, scoreCalculator, group.rules.scoreItemAmount, level, auctionCount, player.Random);
        var betterMembers = group.GetRanking(group.end).Count(one => one.Member.id != player.Id && one.Score > score);
        return 1 + betterMembers;
    }

    /// <summary>Calculates what the player has gained or lost in a league week: the rewards for the position, minus the entry price.</summary>
    static LeagueResult CalculateWeek(Settings settings, LeagueGroupRecord group, int position, int level, int auctionsPerDay)
    {
        var rewards = group.Division.GetRewardPerPosition(position).ToLookup(static reward => reward.GetRewardSubType(), static reward => reward.value);
        var coins = rewards[CurrencyType.SC].Sum() - group.Division.registerCostSc;
        var valueOfGems = rewards[CurrencyType.HC].Sum() * settings.GetGemValue(level);
        var auctionProfit = settings.GetAuctionProfit(level);
        var lossInAuctions = -coins / auctionProfit;
        var lossInDays = lossInAuctions / auctionsPerDay;
        return new(position, group.divisionOrder, WeeklyProfit: (coins + valueOfGems) / auctionProfit, WorstLoss: lossInDays);
    }

    /// <summary>Returns 1 if a player with this position rises to the next division after the week, and -1 if the player falls.</summary>
    static int GetDivisionChange(LeagueGroupRecord group, int position) => group.Division.GetPlayerLeagueAllocation(position) switch
    {
        PlayerLeagueAllocation.UP => 1,
        PlayerLeagueAllocation.DOWN => -1,
        _ => 0,
    };

    /// <summary>Returns the score of the best items that the player wins in a week. The player always plays the most expensive auction on the coast.</summary>
    /// <param name="shownItemCount">The number of items that a player can show in the league.</param>
    static int GetBestWeeklyScore(
        Settings settings, LeagueScoreCalculator scoreCalculator, int shownItemCount, int level, int auctionCount, Random random)
    {
        var auction = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.IsOnMainTrail && auction.gameplayType == GameplayType.CLASSIC)
            .Where(auction => Math.Max(1, auction.GetLevel()) <= level)
            .MaxBy(static auction => auction.suggestPrice)!;
        var lots = new AuctionLotFactory(settings).CreateLots(auctionCount, auction, level, random);
        var wonItems = GetWonItems(settings, lots, random);

        var leagueSimulator = new BotLeagueSimulator(settings);
        wonItems.ForEach(item => leagueSimulator.RepairAndAppraiseItem(item, random));
        return scoreCalculator.GetScore(scoreCalculator.FindBestItems(wonItems, shownItemCount));
    }

    static List<RuntimeItemData> GetWonItems(Settings settings, AuctionUnitsData[] lots, Random random)
    {
        var bidder = new SimulatedBidder(settings);
        var averageItemPrice = lots.AverageItemPrice;
        List<RuntimeItemData> wonItems = [];
        foreach (var lot in lots)
        {
            var prices = bidder.BidOnUnits(lot, averageItemPrice, random);
            foreach (var unit in lot.GetWonUnits(prices))
                wonItems.AddRange(unit.items);
        }

        return wonItems;
    }

    /// <param name="WeeklyProfit">The rewards of an average week without the entry price, in coins and gems, measured in profits of average auctions.</param>
    /// <param name="WorstLoss">The coins lost in the worst week, measured in the player's daily earnings.</param>
    sealed record LeagueResult(double AveragePosition, double Division, double WeeklyProfit, double WorstLoss);
}
