namespace Vantor.Server;

/// <summary>Creates the units of an auction: the items in them, and the limit up to which each rival bids.</summary>
public sealed class AuctionLotFactory(Settings settings)
{
    /// <summary>The names of the characters who can bid, which excludes the auctioneer.</summary>
    static readonly string[] people =
        [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD)).Select(static one => one.ToString())];

    readonly RivalBidSettings rules = settings.ReadServerData<RivalBidSettings>("lots");
    readonly SettingsDutchAuctionGameplayData falling = settings.Get<SettingsDutchAuctionGameplayScriptable>().Data;
    readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();

    /// <param name="recentItems">The item types in the player's earlier auctions, the latest last.</param>
    /// <param name="weightFactor">The factor by which an item type is more likely than usual; null changes nothing.</param>
    public AuctionUnitsData Create(SettingsAuctionData auction, int level, Random random, DateTime now,
        IReadOnlyList<string>? recentItems = null, Func<string, float>? weightFactor = null)
    {
        var rivals = people.ToArray();
        random.Shuffle(rivals);
        // Guess the Price has no rivals
        Array.Resize(ref rivals, auction.gameplayType == GameplayType.GUESS_THE_PRICE ? 0 : rules.rivals);
        var goods = new LotItemPicker(pools, settings.Get<DatabaseItemsScriptable>(), auction, recentItems ?? [], weightFactor, random);
        return new()
        {
            playerAuctionId = NewPlayerFactory.NewId(),
            createdAt = now,
            guessThePriceReward = auction.guessThePrice?.reward is { } reward
                ? new() { itemConfigId = random.PickWeighted(pools.GetPoolById(reward.poolConfigId)!.items, static item => item.probability).itemConfigId }
                : null,
            units = [.. Enumerable.Range(0, auction.unitAmount)
                .Select(unit => Value(DrawItems(auction, unit, level, goods, random, now), rivals, auction.gameplayType, random))],
        };
    }

    List<RuntimeItemData> DrawItems(SettingsAuctionData auction, int unit, int level, LotItemPicker goods, Random random, DateTime now)
    {
        var own = auction.unitOverride.FindAll(one => one.unit == unit);
        List<string> kinds = [.. own.Select(one => random.PickWeighted(one.items, static item => item.probability).itemConfigId)];
        if (own.Count == 0 && auction.GetDefaultPool(level) is { } spawn)
            Add(spawn);
        foreach (var extra in auction.extraPoolSpawn)
            if (extra.minLevel <= level && random.NextSingle() < extra.probability)
                Add(extra);
        return kinds.ConvertAll(
            kind => ItemFactory.Initialize(new() { itemConfigId = kind, state = DrawState(kind, auction.itemState, random) }, settings, now));

        void Add(SettingsPoolSpawnData spawn)
        {
            var drawn = new Dictionary<string, int>();
            for (var left = random.Next(spawn.minItems, spawn.maxItems + 1); left > 0; left--)
            {
                var open = spawn.pools.FindAll(pool => drawn.GetValueOrDefault(pool.poolConfigId) < pool.maxItems
                    && pools.GetPoolById(pool.poolConfigId) is { enabled: true });
                if (open.Count == 0)
                    return;
                var pool = random.PickWeighted(open, static pool => pool.probability).poolConfigId;
                drawn[pool] = drawn.GetValueOrDefault(pool) + 1;
                if (goods.PickItemType(pool) is { } kind)
                    kinds.Add(kind);
            }
        }
    }

    /// <summary>Puts an item of one of the given types, in normal condition, into the auction. It replaces the item nearest in price, and the rivals adjust
    /// their limits to it.</summary>
    public void AddOneOf(AuctionUnitsData lot, IReadOnlyList<string> kinds, Random random, DateTime now)
    {
        if (kinds.Count == 0)
            return;
        var kind = random.Pick(kinds);
        var piece = ItemFactory.Initialize(new() { itemConfigId = kind }, settings, now);
        var (unit, item) = lot.units.SelectMany(static unit => unit.items.Select(item => (Unit: unit, Item: item)))
            .OrderBy(one => kinds.Contains(one.Item.itemConfigId) ? 0 : 1).ThenBy(one => Math.Abs(one.Item.price - piece.price)).FirstOrDefault();
        if (item is null)
            return;
        if (kinds.Contains(item.itemConfigId))
            piece = ItemFactory.Initialize(new() { itemConfigId = item.itemConfigId }, settings, now);
        Replace(unit, item, piece);
    }

    /// <summary>Puts an item of the given type, in normal condition, into a unit. It replaces the item nearest in price, and the rivals don't raise their
    /// limits for it.</summary>
    public void AddItem(AuctionUnitData unit, string kind, DateTime now)
    {
        var piece = ItemFactory.Initialize(new() { itemConfigId = kind }, settings, now);
        if (unit.items.MinBy(item => Math.Abs(item.price - piece.price)) is { } item)
            Replace(unit, item, piece, mostGrowth: 1);
    }

    /// <summary>Replaces an item in a unit, and scales the opening bid and the rivals' limits with the unit's value.</summary>
    /// <param name="mostGrowth">The highest factor by which bids and limits may grow.</param>
    static void Replace(AuctionUnitData unit, RuntimeItemData item, RuntimeItemData piece, double mostGrowth = double.MaxValue)
    {
        var worth = unit.items.Sum(static one => (double)one.price);
        unit.items[unit.items.IndexOf(item)] = piece;
        var growth = Math.Min(mostGrowth, unit.items.Sum(static one => (double)one.price) / worth);
        unit.initialValue = Math.Max(1, RoundedDown((int)(unit.initialValue * growth)));
        unit.bids = unit.bids.ToDictionary(static bid => bid.Key, bid => (int)(bid.Value * growth));
    }

    /// <summary>Returns a random condition for an item. Vehicle frames are never broken or dirty; they lack parts instead.</summary>
    ItemState DrawState(string kind, ItemStateProbability states, Random random) =>
        settings.Get<DatabaseItemsScriptable>().GetItemById(kind)?.Data.IsFrame() == true ? ItemState.NORMAL
        : random.PickWeighted([ItemState.NORMAL, ItemState.BROKEN, ItemState.DIRTY], states.GetStateProbability);

    /// <summary>Creates a unit, with a random opening bid and random limits for the rivals. The highest limit may be above or below the unit's value.</summary>
    AuctionUnitData Value(List<RuntimeItemData> items, string[] rivals, GameplayType mode, Random random)
    {
        var worth = items.Sum(static item => item.price);
        var limits = random.PickWeighted(rules.highestLimitsOf.GetValueOrDefault(mode) ?? rules.highestLimits, static limit => limit.share);
        var highest = Between(limits.min, limits.max) * worth;
        // a Dutch auction opens at a share of the unit's value, above all limits; others open at a share of the highest limit, which tells the player no more
        // than the rivals' last bid does
        var opening = (int)(mode == GameplayType.DUTCH
            ? Between(falling.startingPricePercentageMin, falling.startingPricePercentageMax) * worth
            : Between(rules.openingMin, rules.openingMax) * highest);
        var leader = random.Next(rivals.Length);
        return new()
        {
            items = items,
            initialValue = Math.Max(1, RoundedDown(opening)),
            bids = rivals.Select((name, index) => (name, (int)(index == leader ? highest : highest * Between(rules.otherLimitsMin, rules.otherLimitsMax))))
                .ToDictionary(),
        };

        float Between(float min, float max) => min + (max - min) * random.NextSingle();
    }

    /// <summary>Rounds down to two significant digits, as an auctioneer would call out a price.</summary>
    static int RoundedDown(int value)
    {
        var unit = 1;
        while (value / unit >= 100)
            unit *= 10;
        return value / unit * unit;
    }
}
