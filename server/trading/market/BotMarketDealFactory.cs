namespace Vantor.Server;

/// <summary>Creates the market deals that made-up players offer. These deals aren't stored, but calculated from the player and the date.</summary>
public sealed class BotMarketDealFactory(Settings settings)
{
    /// <summary>How many made-up players offer deals to a player, and by how many levels they may differ from the player.</summary>
    const int BotCount = 66, MaxLevelDifference = 5;

    const int MinHours = 6, MaxHours = 24;

    /// <summary>The fraction of deals that end early, as if another player had accepted them.</summary>
    const double EarlyEndProbability = 0.3;

    /// <summary>With this probability for each hour, a deal is almost certainly accepted within a day.</summary>
    const double HighHourlyProbability = 0.2;

    /// <summary>With this probability for each hour, every second deal is accepted within four days.</summary>
    const double LowHourlyProbability = 0.0072;

    readonly TradedItemPicker itemPicker = new(settings);

    /// <summary>Returns the deals that are open to the player now, the newest first.</summary>
    public List<NegotiationSaveData> GetOpenDeals(Player player, TypeNegotiation type, DateTime now) => GetOpenDeals(player, type, now, player.Status.level);

    /// <summary>Returns the deals that the player would see now at the given level, the newest first.</summary>
    public List<NegotiationSaveData> GetOpenDeals(Player player, TypeNegotiation type, DateTime now, int playerLevel)
    {
        // the same player always sees the deals of the same made-up players
        var random = RandomExtensions.CreateSeededRandom($"market {player.Id}");
        var bots = settings.Bots.PickRandomBots(BotCount, GetSimilarLevels(playerLevel), random, now);

        // each of them starts one deal a day, which can last until the next day
        var today = now.Date;
        var yesterday = today.AddDays(-1);
        var deals = new List<NegotiationSaveData>();
        foreach (var bot in bots)
        {
            deals.Add(CreateDeal(bot, type, today, playerLevel));
            deals.Add(CreateDeal(bot, type, yesterday, playerLevel));
        }

        return [.. deals.Where(deal => deal.startDateTime <= now && deal.endDateTime > now).OrderByDescending(static deal => deal.startDateTime)];
    }

    static Range GetSimilarLevels(int playerLevel) => Math.Max(1, playerLevel - MaxLevelDifference)..(playerLevel + MaxLevelDifference);

    /// <summary>Returns the level that the player had when the deal was shown. It is part of the deal's id. If the id contains no level, or one that the player
    /// hasn't reached, returns the player's current level.</summary>
    public static int ReadPlayerLevelFromDealId(string dealId, Player player)
    {
        var currentLevel = player.Status.level;
        var lastWord = dealId.AsSpan(dealId.LastIndexOf(' ') + 1);
        var hasLevel = int.TryParse(lastWord, NumberStyles.None, CultureInfo.InvariantCulture, out var level);
        return hasLevel && level < currentLevel ? Math.Max(1, level) : currentLevel;
    }

    /// <summary>Creates the deal that a made-up player starts on this day. The result is the same at every call.</summary>
    NegotiationSaveData CreateDeal(BotPlayer bot, TypeNegotiation type, DateTime day, int playerLevel)
    {
        var id = $"{bot.Id} {type} {day:yyyy-MM-dd} {playerLevel}";
        var random = RandomExtensions.CreateSeededRandom(id);
        var isOffer = type == TypeNegotiation.OFFER;

        var itemType = random.Pick(itemPicker.GetTradableItems(playerLevel));
        var appraisalStatus = isOffer ? ItemValueCalculator.AppraisalStatusAfterTrade : AppraisalStatus.NONE;
        var item = settings.Get<DatabaseItemsScriptable>().CreateRuntimeItem($"{id} item", itemType.id, day, appraisalStatus: appraisalStatus);

        // made-up players sell for 110 to 150 % of the normal price, and pay only 90 to 110 %, so that buying and reselling brings no profit
        var priceFactor = isOffer ? 1.1 + 0.4 * random.NextDouble() : 0.9 + 0.2 * random.NextDouble();
        var price = Math.Max(1, (int)(priceFactor * item.price));

        const int minutesPerDay = 24 * 60;
        var start = day.AddMinutes(random.Next(minutesPerDay));
        return new(type, item, Currencies.CreateCost(CurrencyType.SC, price), taxValue: 0)
        {
            negotiationId = id,
            userId = bot.Id,
            username = bot.Username,
            avatarIndex = bot.AvatarIndex,
            startDateTime = start,
            endDateTime = start + DrawDuration(random),
        };
    }

    /// <summary>Returns how long a deal lasts. Some deals end early, as if another player had accepted them.</summary>
    static TimeSpan DrawDuration(Random random)
    {
        var duration = TimeSpan.FromHours(MinHours + (MaxHours - MinHours) * random.NextDouble());
        var endsEarly = random.NextDouble() < EarlyEndProbability;
        return endsEarly ? duration * random.NextDouble() : duration;
    }

    /// <summary>Returns a made-up player who accepts the deal in the given hour; null if none does. Whether one accepts depends only on the deal and the hour,
    /// so it is the same at every call.</summary>
    public BotPlayer? FindAcceptingBot(Player player, NegotiationSaveData deal, DateTime acceptanceHour)
    {
        var random = RandomExtensions.CreateSeededRandom($"{deal.negotiationId} {acceptanceHour:yyyy-MM-dd HH}");
        var priceToValueRatio = (double)deal.negotiationValue!.price / Math.Max(1, deal.itemData!.price);
        var isAccepted = random.NextDouble() < GetHourlyAcceptProbability(deal.negotiationType, priceToValueRatio);
        if (!isAccepted)
            return null;

        var bots = settings.Bots.PickRandomBots(count: 1, GetSimilarLevels(player.Status.level), random, acceptanceHour);
        return bots.FirstOrDefault();
    }

    /// <summary>Returns the probability that a made-up player accepts a real player's deal within an hour.</summary>
    /// <param name="priceToValueRatio">The deal's price, as a factor of the item's normal price.</param>
    public static double GetHourlyAcceptProbability(TypeNegotiation type, double priceToValueRatio) =>
        type == TypeNegotiation.OFFER ? GetHourlyBuyProbability(priceToValueRatio) : GetHourlySellProbability(priceToValueRatio);

    /// <summary>Returns the probability that a made-up player buys an offered item within an hour. It is high up to 1.2 times the item's normal price, low at
    /// 1.3 times, and 0 from 1.5 times on.</summary>
    static double GetHourlyBuyProbability(double priceToValueRatio)
    {
        if (priceToValueRatio > 1.3)
            return LowHourlyProbability * Math.Max(0, (1.5 - priceToValueRatio) / 0.2);

        return InterpolateProbability((1.3 - priceToValueRatio) / 0.1);
    }

    /// <summary>Returns the probability that a made-up player sells a requested item within an hour. It is 0 below the item's normal price, low at this price,
    /// and high from 1.3 times on.</summary>
    static double GetHourlySellProbability(double priceToValueRatio)
    {
        if (priceToValueRatio < 1)
            return 0;

        return InterpolateProbability((priceToValueRatio - 1) / 0.3);
    }

    /// <summary>Returns a probability that rises exponentially from the low one at position 0 to the high one at position 1, and no further.</summary>
    static double InterpolateProbability(double position) =>
        Math.Min(HighHourlyProbability, LowHourlyProbability * Math.Pow(HighHourlyProbability / LowHourlyProbability, position));
}
