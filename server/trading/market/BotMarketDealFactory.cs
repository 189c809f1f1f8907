namespace Vantor.Server;

/// <summary>Creates the market deals that made-up players offer. These deals aren't stored, but calculated from the player and the date.</summary>
public sealed class BotMarketDealFactory(Settings settings)
{
    /// <summary>How many made-up players offer deals to a player, and by how many levels they may differ from the player.</summary>
    const int BotCount = 66, MaxLevelDifference = 5;

    const int MinHours = 6, MaxHours = 24;

    /// <summary>The fraction of deals that end early, as if another player had accepted them.</summary>
    const double EarlyEndProbability = 0.3;

    readonly TradedItemPicker itemPicker = new(settings);

    /// <summary>Returns the deals that are open to the player now, the newest first.</summary>
    public List<NegotiationSaveData> GetOpenDeals(Player player, TypeNegotiation type, DateTime now) => GetOpenDeals(player, type, now, player.Status.level);

    /// <summary>Returns the deals that are open now to a player of the given level, the newest first.</summary>
    public List<NegotiationSaveData> GetOpenDeals(Player player, TypeNegotiation type, DateTime now, int playerLevelAtDealCreation)
    {
        var bots = settings.Bots.PickRandomBots(BotCount,
            Math.Max(1, playerLevelAtDealCreation - MaxLevelDifference)..(playerLevelAtDealCreation + MaxLevelDifference), null,
            RandomExtensions.CreateSeededRandom($"market {player.Id}"), now);
        return [.. bots.SelectMany(bot => (DateTime[])[now.Date, now.Date.AddDays(-1)], (bot, day) => CreateDeal(bot, type, day, playerLevelAtDealCreation))
            .Where(deal => deal.startDateTime <= now && deal.endDateTime > now).OrderByDescending(static deal => deal.startDateTime)];
    }

    /// <summary>Returns the level that the player had when the deal was shown. It is part of the deal's id. If the id contains no level, returns the player's
    /// current one.</summary>
    public static int GetPlayerLevelAtDealCreation(string dealId, Player player) =>
        int.TryParse(dealId.AsSpan(dealId.LastIndexOf(' ') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var level) && level < player.Status.level
            ? Math.Max(1, level)
            : player.Status.level;

    NegotiationSaveData CreateDeal(BotPlayer bot, TypeNegotiation type, DateTime day, int level)
    {
        var id = $"{bot.Id} {type} {day:yyyy-MM-dd} {level}";
        var random = RandomExtensions.CreateSeededRandom(id);
        var item = settings.Get<DatabaseItemsScriptable>().CreateRuntimeItem($"{id} item", random.Pick(itemPicker.GetTradableItems(level)).id, day,
            appraisalStatus: type == TypeNegotiation.OFFER ? ItemValueCalculator.AppraisalStatusAfterTrade : AppraisalStatus.NONE);

        // made-up players sell for a higher price than they pay, so that buying and reselling brings no profit
        var priceFactor = type == TypeNegotiation.OFFER ? 1.1 + 0.4 * random.NextDouble() : 0.9 + 0.2 * random.NextDouble();
        var start = day.AddMinutes(random.Next(24 * 60));
        var duration = TimeSpan.FromHours(MinHours + (MaxHours - MinHours) * random.NextDouble());
        if (random.NextDouble() < EarlyEndProbability)
            duration *= random.NextDouble();
        return new(type, item, Currencies.CreateCost(CurrencyType.SC, Math.Max(1, (int)(priceFactor * item.price))), 0)
        {
            negotiationId = id,
            userId = bot.Id,
            username = bot.Username,
            avatarIndex = bot.AvatarIndex,
            startDateTime = start,
            endDateTime = start + duration,
        };
    }

    /// <summary>Returns a made-up player who accepts the deal in the given hour; null if none does. Whether one accepts depends only on the deal and the hour,
    /// so it is the same at every call.</summary>
    public BotPlayer? FindAcceptingBot(Player player, NegotiationSaveData deal, DateTime acceptanceHour)
    {
        var random = RandomExtensions.CreateSeededRandom($"{deal.negotiationId} {acceptanceHour:yyyy-MM-dd HH}");
        var priceFactor = (double)deal.negotiationValue!.price / Math.Max(1, deal.itemData!.price);
        if (random.NextDouble() >= GetHourlyAcceptProbability(deal.negotiationType, priceFactor))
            return null;

        var level = player.Status.level;
        return settings.Bots.PickRandomBots(1, Math.Max(1, level - MaxLevelDifference)..(level + MaxLevelDifference), null, random, acceptanceHour)
            .FirstOrDefault();
    }

    /// <summary>Returns the probability that a deal is accepted within an hour.</summary>
    /// <param name="priceToValueRatio">The deal's price, as a factor of the item's normal price.</param>
    public static double GetHourlyAcceptProbability(TypeNegotiation type, double priceToValueRatio)
    {
        // probabilities for one hour: with the high one, a deal is almost certainly accepted within a day; with the low one, every second deal is accepted
        // within four days
        const double highProbability = 0.2, lowProbability = 0.0072;
        var eagerness = type == TypeNegotiation.OFFER ? (1.3 - priceToValueRatio) / 0.1 : (priceToValueRatio - 1) / 0.3;
        return eagerness >= 0 ? Math.Min(highProbability, lowProbability * Math.Pow(highProbability / lowProbability, eagerness))
            : type == TypeNegotiation.OFFER ? lowProbability * Math.Max(0, (1.5 - priceToValueRatio) / 0.2)
            : 0;
    }
}
