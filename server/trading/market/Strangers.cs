namespace Vantor.Server;

/// <summary>What the people of the wide world offer and look for. All of it is worked out from who they are and the hour.</summary>
public sealed class Strangers(Settings settings)
{
    /// <summary>Of so many people a player hears, near his own level.</summary>
    const int Circle = 66, Near = 5;

    const int Shortest = 6, Longest = 24;

    /// <summary>How many deals end because somebody else agrees.</summary>
    const double Taken = 0.3;

    readonly Goods goods = new(settings);

    /// <summary>The deals that stand now, the newest first.</summary>
    public List<NegotiationSaveData> Find(Player player, TypeNegotiation type, DateTime now) => Find(player, type, now, player.Status.level);

    /// <summary>The same as the player saw them at a lower level.</summary>
    public List<NegotiationSaveData> Find(Player player, TypeNegotiation type, DateTime now, int level)
    {
        var people = settings.People.Choose(Circle, Math.Max(1, level - Near)..(level + Near), null, Chance.Of($"market {player.Id}"), now);
        return [.. people.SelectMany(person => (DateTime[])[now.Date, now.Date.AddDays(-1)], (person, day) => Make(person, type, day, level))
            .Where(deal => deal.startDateTime <= now && deal.endDateTime > now).OrderByDescending(static deal => deal.startDateTime)];
    }

    /// <summary>At which level the player saw a deal; his own for an id that says nothing of it.</summary>
    public static int LevelOf(string id, Player player) =>
        int.TryParse(id.AsSpan(id.LastIndexOf(' ') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var level) && level < player.Status.level ? Math.Max(1, level) : player.Status.level;

    NegotiationSaveData Make(Person person, TypeNegotiation type, DateTime day, int level)
    {
        var id = $"{person.Id} {type} {day:yyyy-MM-dd} {level}";
        var chance = Chance.Of(id);
        var item = settings.Get<DatabaseItemsScriptable>().CreateRuntimeItem($"{id} item", chance.Pick(goods.Of(level)).id, day, appraisalStatus: type == TypeNegotiation.OFFER ? ItemValue.Known : AppraisalStatus.NONE);
        // strangers sell dear and buy cheap, so that nobody lives on going to and fro
        var share = type == TypeNegotiation.OFFER ? 1.1 + 0.4 * chance.NextDouble() : 0.9 + 0.2 * chance.NextDouble();
        var start = day.AddMinutes(chance.Next(24 * 60));
        var length = TimeSpan.FromHours(Shortest + (Longest - Shortest) * chance.NextDouble());
        if (chance.NextDouble() < Taken)
            length *= chance.NextDouble();
        return new(type, item, Currencies.CreateCost(CurrencyType.SC, Math.Max(1, (int)(share * item.price))), 0)
        {
            negotiationId = id,
            userId = person.Id,
            username = person.Username,
            avatarIndex = person.AvatarIndex,
            startDateTime = start,
            endDateTime = start + length,
        };
    }

    /// <summary>Somebody who agrees to the player's deal in an hour; null when nobody does. Each hour is drawn once and for all, so that placing it anew gains nothing.</summary>
    public Person? FindTaker(Player player, NegotiationSaveData deal, DateTime hour)
    {
        var chance = Chance.Of($"{deal.negotiationId} {hour:yyyy-MM-dd HH}");
        var share = (double)deal.negotiationValue!.price / Math.Max(1, deal.itemData!.price);
        if (chance.NextDouble() >= GetChance(deal.negotiationType, share))
            return null;
        var level = player.Status.level;
        return settings.People.Choose(1, Math.Max(1, level - Near)..(level + Near), null, chance, hour).FirstOrDefault();
    }

    /// <summary>How likely somebody agrees within an hour.</summary>
    /// <param name="share">The price, in shares of the find's own.</param>
    public static double GetChance(TypeNegotiation type, double share)
    {
        // within a day; every second one within four days
        const double soon = 0.2, late = 0.0072;
        var eagerness = type == TypeNegotiation.OFFER ? (1.3 - share) / 0.1 : (share - 1) / 0.3;
        return eagerness >= 0 ? Math.Min(soon, late * Math.Pow(soon / late, eagerness))
            : type == TypeNegotiation.OFFER ? late * Math.Max(0, (1.5 - share) / 0.2)
            : 0;
    }
}
