namespace Vantor.Server;

/// <summary>Creates the storage units of an auction: the items in them, and the highest bid of each rival.</summary>
public sealed class AuctionLotFactory(Settings settings)
{
    /// <summary>The names of all characters who can bid: everybody except the auctioneer.</summary>
    static readonly string[] bidderNames =
        [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD)).Select(static one => one.ToString())];

    readonly RivalBidSettings bidSettings = settings.ReadServerData<RivalBidSettings>("lots");
    readonly SettingsDutchAuctionGameplayData dutchSettings = settings.Get<SettingsDutchAuctionGameplayScriptable>().Data;
    readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();

    /// <param name="recentItems">The item types from the player's earlier auctions. The latest are last.</param>
    /// <param name="getWeightFactor">Returns the factor by which an item type is more likely than usual; null changes nothing.</param>
    /// <param name="excludedBidder">A character who doesn't bid in this auction; NONE excludes nobody.</param>
    public AuctionUnitsData CreateLot(SettingsAuctionData auction, int playerLevel, Random random, DateTime now,
        IReadOnlyList<string>? recentItems = null, Func<string, float>? getWeightFactor = null, CharacterType excludedBidder = CharacterType.NONE)
    {
        var rivals = Array.FindAll(bidderNames, name => name != $"{excludedBidder}");
        random.Shuffle(rivals);

        // removes the rivals beyond the allowed number; Guess the Price has no rivals at all
        Array.Resize(ref rivals, auction.gameplayType == GameplayType.GUESS_THE_PRICE ? 0 : bidSettings.rivals);
        var itemPicker = new AuctionItemPicker(pools, settings.Get<DatabaseItemsScriptable>(), auction, recentItems ?? [], getWeightFactor, random);
        return new()
        {
            playerAuctionId = NewPlayerFactory.CreateRandomObjectId(),
            createdAt = now,
            guessThePriceReward = auction.guessThePrice?.reward is { } reward
                ? new() { itemConfigId = random.PickWeighted(pools.GetPoolById(reward.poolConfigId)!.items, static item => item.probability).itemConfigId }
                : null,
            units = [.. Enumerable.Range(0, auction.unitAmount)
                .Select(unit => CreateUnit(DrawItems(auction, unit, playerLevel, itemPicker, random, now), rivals, auction.gameplayType, random))],
        };
    }

    List<RuntimeItemData> DrawItems(SettingsAuctionData auction, int unitIndex, int playerLevel, AuctionItemPicker itemPicker, Random random, DateTime now)
    {
        var overrides = auction.unitOverride.FindAll(one => one.unit == unitIndex);
        List<string> itemConfigIds = [.. overrides.Select(one => random.PickWeighted(one.items, static item => item.probability).itemConfigId)];
        if (overrides.Count == 0 && auction.GetDefaultPool(playerLevel) is { } spawn)
            AddFromPools(spawn);
        foreach (var extra in auction.extraPoolSpawn)
            if (extra.minLevel <= playerLevel && random.NextSingle() < extra.probability)
                AddFromPools(extra);
        return itemConfigIds.ConvertAll(
            id => ItemFactory.InitializeNewItem(new() { itemConfigId = id, state = DrawState(id, auction.itemState, random) }, settings, now));

        void AddFromPools(SettingsPoolSpawnData spawn)
        {
            var countByPool = new Dictionary<string, int>();
            for (var remaining = random.Next(spawn.minItems, spawn.maxItems + 1); remaining > 0; remaining--)
            {
                var availablePools = spawn.pools.FindAll(pool => countByPool.GetValueOrDefault(pool.poolConfigId) < pool.maxItems
                    && pools.GetPoolById(pool.poolConfigId) is { enabled: true });
                if (availablePools.Count == 0)
                    return;

                var pool = random.PickWeighted(availablePools, static pool => pool.probability).poolConfigId;
                countByPool[pool] = countByPool.GetValueOrDefault(pool) + 1;
                if (itemPicker.PickItemConfigId(pool) is { } itemConfigId)
                    itemConfigIds.Add(itemConfigId);
            }
        }
    }

    /// <summary>Makes sure that the auction contains an item of one of these types, in normal condition. If a new item is needed, it replaces the item nearest
    /// in price. The rivals' bids then change with the value of the storage unit.</summary>
    public void EnsureLotContainsOneOf(AuctionUnitsData lot, IReadOnlyList<string> itemConfigIds, Random random, DateTime now)
    {
        if (itemConfigIds.Count == 0)
            return;

        var itemConfigId = random.Pick(itemConfigIds);
        var newItem = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
        var (unit, item) = lot.units.SelectMany(static unit => unit.items.Select(item => (Unit: unit, Item: item)))
            .OrderBy(one => itemConfigIds.Contains(one.Item.itemConfigId) ? 0 : 1).ThenBy(one => Math.Abs(one.Item.price - newItem.price)).FirstOrDefault();
        if (item is null)
            return;

        if (itemConfigIds.Contains(item.itemConfigId))
            newItem = ItemFactory.InitializeNewItem(new() { itemConfigId = item.itemConfigId }, settings, now);
        ReplaceItem(unit, item, newItem);
    }

    /// <summary>Puts an item of this type, in normal condition, into a storage unit. It replaces the item nearest in price. The rivals' bids for the unit
    /// don't rise.</summary>
    public void PutItemIntoStorageUnit(AuctionUnitData storageUnit, string itemConfigId, DateTime now)
    {
        var newItem = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
        if (storageUnit.items.MinBy(item => Math.Abs(item.price - newItem.price)) is { } item)
            ReplaceItem(storageUnit, item, newItem, maxGrowth: 1);
    }

    /// <summary>Replaces an item in a storage unit. The opening bid and the highest bids of the rivals change in proportion to the unit's value.</summary>
    /// <param name="maxGrowth">The highest factor by which these bids may grow.</param>
    static void ReplaceItem(AuctionUnitData unit, RuntimeItemData item, RuntimeItemData newItem, double maxGrowth = double.MaxValue)
    {
        var oldValue = unit.items.Sum(static one => (double)one.price);
        unit.items[unit.items.IndexOf(item)] = newItem;
        var growth = Math.Min(maxGrowth, unit.items.Sum(static one => (double)one.price) / oldValue);
        unit.initialValue = Math.Max(1, RoundDownPrice((int)(unit.initialValue * growth)));
        unit.bids = unit.bids.ToDictionary(static bid => bid.Key, bid => (int)(bid.Value * growth));
    }

    /// <summary>Returns a random condition for an item. Vehicle frames are never broken or dirty; they lack parts instead.</summary>
    ItemState DrawState(string itemConfigId, ItemStateProbability probabilities, Random random) =>
        settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)?.Data.IsFrame() == true ? ItemState.NORMAL
        : random.PickWeighted([ItemState.NORMAL, ItemState.BROKEN, ItemState.DIRTY], probabilities.GetStateProbability);

    /// <summary>
    /// Creates a storage unit. Chooses at random the opening bid, and how much each rival bids at most. The rivals may bid more or less than the unit is worth.
    /// </summary>
    AuctionUnitData CreateUnit(List<RuntimeItemData> items, string[] rivals, GameplayType gameplayType, Random random)
    {
        var unitValue = items.Sum(static item => item.price);
        var limits = random.PickWeighted(bidSettings.highestLimitsOf.GetValueOrDefault(gameplayType) ?? bidSettings.highestLimits, static limit => limit.share);
        var highest = Between(limits.min, limits.max) * unitValue;

        // A Dutch auction opens at a price above the highest bids of all rivals, and this price then falls.
        // Other auctions open at a fraction of the highest amount that a rival bids, so that the opening bid doesn't reveal the storage unit's value.
        var opening = (int)(gameplayType == GameplayType.DUTCH
            ? Between(dutchSettings.startingPricePercentageMin, dutchSettings.startingPricePercentageMax) * unitValue
            : Between(bidSettings.openingMin, bidSettings.openingMax) * highest);
        var leader = random.Next(rivals.Length);
        return new()
        {
            items = items,
            initialValue = Math.Max(1, RoundDownPrice(opening)),
            bids = rivals.Select((name, index) => (name,
                (int)(index == leader ? highest : highest * Between(bidSettings.otherLimitsMin, bidSettings.otherLimitsMax))))
                .ToDictionary(),
        };

        float Between(float min, float max) => min + (max - min) * random.NextSingle();
    }

    /// <summary>Rounds a price down to two significant digits, as an auctioneer would call it out.</summary>
    static int RoundDownPrice(int value)
    {
        var unit = 1;
        while (value / unit >= 100)
            unit *= 10;
        return value / unit * unit;
    }
}
