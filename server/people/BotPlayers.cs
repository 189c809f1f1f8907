using System.Collections.Frozen;

namespace Vantor.Server;

/// <summary>The made-up players, who appear in rankings and as neighbours. A few of them are read from a file. The names, faces, levels and cities of the other
/// 5,000 aren't stored, but calculated from a number and the date, and are the same on every machine.</summary>
public sealed class BotPlayers
{
    readonly BotPlayer[] allBots;
    readonly FrozenDictionary<string, BotPlayer> botsById;

    public BotPlayers(Settings settings)
    {
        var factory = new BotPlayerFactory(settings);
        NeighbourBots = factory.CreateNeighbourBots();

        // gives each player a random rank by net worth
        var ranksByNumber = Enumerable.Range(1, BotPlayerFactory.RandomBotCount).ToArray();
        RandomExtensions.CreateSeededRandom("places").Shuffle(ranksByNumber);
        var randomBots = ranksByNumber.Select((rank, number) => factory.CreateRandomBot(number, rank));

        allBots = [.. NeighbourBots, .. randomBots];
        botsById = allBots.ToFrozenDictionary(static bot => bot.Id);
    }

    /// <summary>The made-up players whom every player knows from the start. They never change.</summary>
    public IReadOnlyList<BotPlayer> NeighbourBots { get; }

    public BotPlayer? FindBot(string id) => botsById.GetValueOrDefault(id);

    public IEnumerable<BotPlayer> FindRichestBots(int count, DateTime now) => allBots.OrderByDescending(bot => bot.GetNetworth(now)).Take(count);

    /// <summary>Returns random made-up players with a level in the given range. Returns fewer than requested if there aren't enough.</summary>
    public List<BotPlayer> PickRandomBots(int count, Range levelRange, Random random, DateTime now, IReadOnlySet<string>? excludedIds = null) =>
        PickRandomBots(count, levelRange, auctionsPerWeekRange: null, random, now, excludedIds);

    /// <summary>Returns random made-up players with a level and a number of auctions in the given ranges. Returns fewer than requested if there aren't
    /// enough.</summary>
    /// <param name="auctionsPerWeekRange">The allowed number of auctions per week; null for any number.</param>
    public List<BotPlayer> PickRandomBots(int count, Range levelRange, Range? auctionsPerWeekRange, Random random, DateTime now,
        IReadOnlySet<string>? excludedIds = null)
    {
        var matchingBots = Array.FindAll(allBots, bot =>
            IsInRange(bot.GetLevel(now), levelRange)
            && (auctionsPerWeekRange is null || IsInRange(bot.AuctionsPerWeek, auctionsPerWeekRange.Value))
            && excludedIds?.Contains(bot.Id) != true);
        random.Shuffle(matchingBots);
        return [.. matchingBots.Take(count)];
    }

    /// <summary>Returns whether the range contains the value. Both ends belong to the range.</summary>
    static bool IsInRange(int value, Range range) => value >= range.Start.Value && value <= range.End.Value;
}
