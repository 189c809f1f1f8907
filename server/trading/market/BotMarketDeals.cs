namespace Vantor.Server;

/// <summary>Creates the market deals of made-up players. They aren't stored, but calculated from the player and the date.</summary>
public sealed class BotMarketDeals(Settings settings)
{
    /// <summary>How many made-up players offer deals to a player, and how much their levels may differ from the player's.</summary>
    const int Circle = 66, Near = 5;

    const int Shortest = 6, Longest = 24;

    /// <summary>The share of deals that end early, as if another player had accepted them.</summary>
    const double Taken = 0.3;

    readonly TradedItemPicker goods = new(settings);

    /// <summary>Returns the deals that are open now, the newest first.</summary>
    public List<NegotiationSaveData> Find(Player player, TypeNegotiation type, DateTime now) => Find(player, type, now, player.Status.level);

    /// <summary>Returns the deals that are open now for a player of the given level, the newest first.</summary>
    public List<NegotiationSaveData> Find(Player player, TypeNegotiation type, DateTime now, int level)
    {
        var people = settings.Bots.PickRandom(Circle, Math.Max(1, level - Near)..(level + Near), null,
            RandomExtensions.CreateRandom($"market {player.Id}"), now);
        return [.. people.SelectMany(bot => (DateTime[])[now.Date, now.Date.AddDays(-1)], (bot, day) => Make(bot, type, day, level))
            .Where(deal => deal.startDateTime <= now && deal.endDateTime > now).OrderByDescending(static deal => deal.startDateTime)];
    }

    /// <summary>Returns the level that the player had when the deal was shown, which is part of the deal's id. If the id contains none, returns the player's
    /// current level.</summary>
    public static int GetLevel(string id, Player player) =>
        int.TryParse(id.AsSpan(id.LastIndexOf(' ') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var level) && level < player.Status.level
            ? Math.Max(1, level)
            : player.Status.level;

    NegotiationSaveData Make(BotPlayer bot, TypeNegotiation type, DateTime day, int level)
    {
        var id = $"{bot.Id} {type} {day:yyyy-MM-dd} {level}";
        var random = RandomExtensions.CreateRandom(id);
        var item = settings.Get<DatabaseItemsScriptable>().CreateRuntimeItem($"{id} item", random.Pick(goods.GetItemTypes(level)).id, day,
            appraisalStatus: type == TypeNegotiation.OFFER ? ItemValueCalculator.TradedItemStatus : AppraisalStatus.NONE);
        // made-up players sell for more than they pay, so that buying and reselling brings no profit
        var share = type == TypeNegotiation.OFFER ? 1.1 + 0.4 * random.NextDouble() : 0.9 + 0.2 * random.NextDouble();
        var start = day.AddMinutes(random.Next(24 * 60));
        var length = TimeSpan.FromHours(Shortest + (Longest - Shortest) * random.NextDouble());
        if (random.NextDouble() < Taken)
            length *= random.NextDouble();
        return new(type, item, Currencies.CreateCost(CurrencyType.SC, Math.Max(1, (int)(share * item.price))), 0)
        {
            negotiationId = id,
            userId = bot.Id,
            username = bot.Username,
            avatarIndex = bot.AvatarIndex,
            startDateTime = start,
            endDateTime = start + length,
        };
    }

    /// <summary>Returns a made-up player who accepts the deal in the given hour; null if none does. The result depends only on the deal and the hour, so asking
    /// again never changes it.</summary>
    public BotPlayer? FindAcceptingBot(Player player, NegotiationSaveData deal, DateTime hour)
    {
        var random = RandomExtensions.CreateRandom($"{deal.negotiationId} {hour:yyyy-MM-dd HH}");
        var share = (double)deal.negotiationValue!.price / Math.Max(1, deal.itemData!.price);
        if (random.NextDouble() >= GetAcceptProbability(deal.negotiationType, share))
            return null;
        var level = player.Status.level;
        return settings.Bots.PickRandom(1, Math.Max(1, level - Near)..(level + Near), null, random, hour).FirstOrDefault();
    }

    /// <summary>Returns the probability that a deal is accepted within an hour.</summary>
    /// <param name="share">The deal's price, as a factor of the item's normal price.</param>
    public static double GetAcceptProbability(TypeNegotiation type, double share)
    {
        // "soon" means almost certainly within a day, "late" means every second deal within four days
        const double soon = 0.2, late = 0.0072;
        var eagerness = type == TypeNegotiation.OFFER ? (1.3 - share) / 0.1 : (share - 1) / 0.3;
        return eagerness >= 0 ? Math.Min(soon, late * Math.Pow(soon / late, eagerness))
            : type == TypeNegotiation.OFFER ? late * Math.Max(0, (1.5 - share) / 0.2)
            : 0;
    }
}
