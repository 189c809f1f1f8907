namespace Vantor.Server;

/// <summary>Draws what is in the units of an auction, and who bids on them up to which price.</summary>
public sealed class Lots(Settings settings)
{
    /// <summary>The one who holds the hammer doesn't bid.</summary>
    static readonly string[] people = [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD)).Select(static one => one.ToString())];

    readonly LotRules rules = settings.ReadOwn<LotRules>("lots");
    readonly SettingsDutchAuctionGameplayData falling = settings.Get<SettingsDutchAuctionGameplayScriptable>().Data;
    readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();

    /// <param name="lately">What the player had in his lots before, the last one last.</param>
    /// <param name="favour">How many times more often than usual a kind comes.</param>
    public AuctionUnitsData Draw(SettingsAuctionData auction, int level, Random chance, DateTime now, IReadOnlyList<string>? lately = null, Func<string, float>? favour = null)
    {
        var rivals = people.ToArray();
        chance.Shuffle(rivals);
        // the quiz has no rivals
        Array.Resize(ref rivals, auction.gameplayType == GameplayType.GUESS_THE_PRICE ? 0 : rules.rivals);
        var goods = new LotGoods(pools, settings.Get<DatabaseItemsScriptable>(), auction, lately ?? [], favour, chance);
        return new()
        {
            playerAuctionId = NewPlayers.NewId(),
            createdAt = now,
            guessThePriceReward = auction.guessThePrice?.reward is { } reward
                ? new() { itemConfigId = chance.PickWeighted(pools.GetPoolById(reward.poolConfigId)!.items, static item => item.probability).itemConfigId }
                : null,
            units = [.. Enumerable.Range(0, auction.unitAmount).Select(unit => Value(DrawItems(auction, unit, level, goods, chance, now), rivals, auction.gameplayType, chance))],
        };
    }

    List<RuntimeItemData> DrawItems(SettingsAuctionData auction, int unit, int level, LotGoods goods, Random chance, DateTime now)
    {
        var own = auction.unitOverride.FindAll(one => one.unit == unit);
        List<string> kinds = [.. own.Select(one => chance.PickWeighted(one.items, static item => item.probability).itemConfigId)];
        if (own.Count == 0 && auction.GetDefaultPool(level) is { } spawn)
            Add(spawn);
        foreach (var extra in auction.extraPoolSpawn)
            if (extra.minLevel <= level && chance.NextSingle() < extra.probability)
                Add(extra);
        return kinds.ConvertAll(kind => Items.Complete(new() { itemConfigId = kind, state = DrawState(kind, auction.itemState, chance) }, settings, now));

        void Add(SettingsPoolSpawnData spawn)
        {
            var drawn = new Dictionary<string, int>();
            for (var left = chance.Next(spawn.minItems, spawn.maxItems + 1); left > 0; left--)
            {
                var open = spawn.pools.FindAll(pool => drawn.GetValueOrDefault(pool.poolConfigId) < pool.maxItems && pools.GetPoolById(pool.poolConfigId) is { enabled: true });
                if (open.Count == 0)
                    return;
                var pool = chance.PickWeighted(open, static pool => pool.probability).poolConfigId;
                drawn[pool] = drawn.GetValueOrDefault(pool) + 1;
                if (goods.Draw(pool) is { } kind)
                    kinds.Add(kind);
            }
        }
    }

    /// <summary>Lets a lot hold one of some kinds, whole and clean. It takes the place of the find that is nearest in price, and the rivals know it.</summary>
    public void Promise(AuctionUnitsData lot, IReadOnlyList<string> kinds, Random chance, DateTime now)
    {
        if (kinds.Count == 0)
            return;
        var kind = chance.Pick(kinds);
        var piece = Items.Complete(new() { itemConfigId = kind }, settings, now);
        var (unit, item) = lot.units.SelectMany(static unit => unit.items.Select(item => (Unit: unit, Item: item)))
            .OrderBy(one => kinds.Contains(one.Item.itemConfigId) ? 0 : 1).ThenBy(one => Math.Abs(one.Item.price - piece.price)).FirstOrDefault();
        if (item is null)
            return;
        if (kinds.Contains(item.itemConfigId))
            piece = Items.Complete(new() { itemConfigId = item.itemConfigId }, settings, now);
        Replace(unit, item, piece);
    }

    /// <summary>Lets a unit hold a find of some kind, whole and clean, in the place of the one that is nearest in price. No rival offers more for it.</summary>
    public void PutIn(AuctionUnitData unit, string kind, DateTime now)
    {
        var piece = Items.Complete(new() { itemConfigId = kind }, settings, now);
        if (unit.items.MinBy(item => Math.Abs(item.price - piece.price)) is { } item)
            Replace(unit, item, piece, mostGrowth: 1);
    }

    /// <summary>The rivals know it.</summary>
    /// <param name="mostGrowth">How much more they offer at most.</param>
    static void Replace(AuctionUnitData unit, RuntimeItemData item, RuntimeItemData piece, double mostGrowth = double.MaxValue)
    {
        var worth = unit.items.Sum(static one => (double)one.price);
        unit.items[unit.items.IndexOf(item)] = piece;
        var growth = Math.Min(mostGrowth, unit.items.Sum(static one => (double)one.price) / worth);
        unit.initialValue = Math.Max(1, RoundedDown((int)(unit.initialValue * growth)));
        unit.bids = unit.bids.ToDictionary(static bid => bid.Key, bid => (int)(bid.Value * growth));
    }

    /// <summary>A frame is always whole: its parts are what it lacks.</summary>
    ItemState DrawState(string kind, ItemStateProbability states, Random chance) =>
        settings.Get<DatabaseItemsScriptable>().GetItemById(kind)?.Data.IsFrame() == true ? ItemState.NORMAL
        : chance.PickWeighted([ItemState.NORMAL, ItemState.BROKEN, ItemState.DIRTY], states.GetStateProbability);

    /// <summary>Some units are worth more than any rival pays, others less: who looks, knows.</summary>
    AuctionUnitData Value(List<RuntimeItemData> items, string[] rivals, GameplayType mode, Random chance)
    {
        var worth = items.Sum(static item => item.price);
        var limits = chance.PickWeighted(rules.highestLimitsOf.GetValueOrDefault(mode) ?? rules.highestLimits, static limit => limit.share);
        var highest = Between(limits.min, limits.max) * worth;
        // prices fall from above every limit, or rise from below: there the first call tells nothing of the worth that the rivals' last bid doesn't tell
        var opening = (int)(mode == GameplayType.DUTCH ? Between(falling.startingPricePercentageMin, falling.startingPricePercentageMax) * worth : Between(rules.openingMin, rules.openingMax) * highest);
        var leader = chance.Next(rivals.Length);
        return new()
        {
            items = items,
            initialValue = Math.Max(1, RoundedDown(opening)),
            bids = rivals.Select((name, index) => (name, (int)(index == leader ? highest : highest * Between(rules.otherLimitsMin, rules.otherLimitsMax)))).ToDictionary(),
        };

        float Between(float min, float max) => min + (max - min) * chance.NextSingle();
    }

    /// <summary>To two digits, as somebody would call it out.</summary>
    static int RoundedDown(int value)
    {
        var unit = 1;
        while (value / unit >= 100)
            unit *= 10;
        return value / unit * unit;
    }
}
