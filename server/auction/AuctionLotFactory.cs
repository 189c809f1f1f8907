namespace Vantor.Server;

/// <summary>Creates the storage units of an auction: the items in them, and the highest bid of each rival.</summary>
public sealed class AuctionLotFactory(Settings settings)
{
    /// <summary>The names of all characters who can bid: everybody except the auctioneer.</summary>
    static readonly string[] bidderNames =
    [
        .. Enum.GetValues<CharacterType>()
            .Where(static character => character is not (CharacterType.NONE or CharacterType.JARROD))
            .Select(static character => character.ToString())
    ];

    readonly RivalBidSettings bidSettings = settings.ReadServerData<RivalBidSettings>("lots");
    readonly SettingsDutchAuctionGameplayData dutchSettings = settings.Get<SettingsDutchAuctionGameplayScriptable>().Data;
    readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();
    readonly DatabaseItemsScriptable itemDatabase = settings.Get<DatabaseItemsScriptable>();

    /// <summary>Creates all storage units of an auction, with random items and rivals.</summary>
    /// <param name="recentItems">The item types from the player's earlier auctions. The latest are last.</param>
    /// <param name="getWeightFactor">Returns the factor by which an item type is more likely than usual; null changes nothing.</param>
    /// <param name="excludedBidder">A character who doesn't bid in this auction; NONE excludes nobody.</param>
    public AuctionUnitsData CreateLot(SettingsAuctionData auction, int playerLevel, Random random, DateTime now,
        IReadOnlyList<string>? recentItems = null, Func<string, float>? getWeightFactor = null, CharacterType excludedBidder = CharacterType.NONE)
    {
        var rivals = ChooseRivals(auction.gameplayType, excludedBidder, random);
        var lot = new AuctionUnitsData
        {
            playerAuctionId = NewPlayerFactory.CreateRandomObjectId(),
            createdAt = now,
            guessThePriceReward = DrawBonusItem(auction, random),
        };

        var itemPicker = new AuctionItemPicker(pools, itemDatabase, auction, recentItems ?? [], getWeightFactor, random);
        for (var unitIndex = 0; unitIndex < auction.unitAmount; unitIndex++)
        {
            var items = DrawItems(auction, unitIndex, playerLevel, itemPicker, random, now);
            lot.units.Add(CreateUnit(items, rivals, auction.gameplayType, random));
        }

        // the cabinets on the quiz's stage become larger from left to right, so the items do, too
        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            lot.units = [.. lot.units.OrderBy(GetSizeOfFirstItem)];
        return lot;
    }

    int GetSizeOfFirstItem(AuctionUnitData unit) => itemDatabase.GetItemById(unit.items[0].itemConfigId)!.Data.size;

    /// <summary>Returns the names of the characters who bid in this auction, in random order. Guess the Price has no rivals at all.</summary>
    string[] ChooseRivals(GameplayType gameplayType, CharacterType excludedBidder, Random random)
    {
        var possibleRivals = Array.FindAll(bidderNames, name => name != $"{excludedBidder}");
        random.Shuffle(possibleRivals);
        return gameplayType == GameplayType.GUESS_THE_PRICE ? [] : possibleRivals[..bidSettings.rivals];
    }

    /// <summary>Returns the item that the player gets for enough correct guesses; null if the auction has no such bonus.</summary>
    GuessThePriceRewardData? DrawBonusItem(SettingsAuctionData auction, Random random)
    {
        var reward = auction.guessThePrice?.reward;
        if (reward is null)
            return null;

        var possibleItems = pools.GetPoolById(reward.poolConfigId)!.items;
        return new() { itemConfigId = random.PickWeighted(possibleItems, static item => item.probability).itemConfigId };
    }

    /// <summary>Creates the items of one storage unit.</summary>
    List<RuntimeItemData> DrawItems(SettingsAuctionData auction, int unitIndex, int playerLevel, AuctionItemPicker itemPicker, Random random, DateTime now)
    {
        var items = new List<RuntimeItemData>();
        foreach (var itemConfigId in DrawItemTypes(auction, unitIndex, playerLevel, itemPicker, random))
        {
            var state = DrawState(itemConfigId, auction.itemState, random);
            items.Add(ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = state }, settings, now));
        }

        return items;
    }

    /// <summary>Chooses the types of the items in one storage unit at random.</summary>
    List<string> DrawItemTypes(SettingsAuctionData auction, int unitIndex, int playerLevel, AuctionItemPicker itemPicker, Random random)
    {
        // some units have their own list of items, which replaces the auction's usual item pools
        var itemConfigIds = new List<string>();
        var overrides = auction.unitOverride.FindAll(entry => entry.unit == unitIndex);
        foreach (var entry in overrides)
            itemConfigIds.Add(random.PickWeighted(entry.items, static item => item.probability).itemConfigId);

        var defaultPools = auction.GetDefaultPool(playerLevel);
        if (overrides.Count == 0 && defaultPools is not null)
            itemConfigIds.AddRange(DrawFromPools(defaultPools, itemPicker, random));

        // players of higher levels can find additional items
        foreach (var extraPools in auction.extraPoolSpawn)
        {
            var isUnlocked = extraPools.minLevel <= playerLevel;
            if (!isUnlocked)
                continue;

            var hasExtraItems = random.NextSingle() < extraPools.probability;
            if (hasExtraItems)
                itemConfigIds.AddRange(DrawFromPools(extraPools, itemPicker, random));
        }

        return itemConfigIds;
    }

    /// <summary>Returns a random number of item types from these item pools. Each pool has a limit for the number of its items.</summary>
    List<string> DrawFromPools(SettingsPoolSpawnData spawn, AuctionItemPicker itemPicker, Random random)
    {
        var itemConfigIds = new List<string>();
        var drawCountByPool = new Dictionary<string, int>();
        var drawCount = random.Next(spawn.minItems, spawn.maxItems + 1);
        for (var draw = 0; draw < drawCount; draw++)
        {
            // enabled pools that haven't reached their limit yet
            var availablePools = spawn.pools.FindAll(pool =>
                drawCountByPool.GetValueOrDefault(pool.poolConfigId) < pool.maxItems && pools.GetPoolById(pool.poolConfigId) is { enabled: true });
            if (availablePools.Count == 0)
                break;

            var poolConfigId = random.PickWeighted(availablePools, static pool => pool.probability).poolConfigId;
            drawCountByPool[poolConfigId] = drawCountByPool.GetValueOrDefault(poolConfigId) + 1;
            var itemConfigId = itemPicker.PickItemConfigId(poolConfigId);
            if (itemConfigId is not null)
                itemConfigIds.Add(itemConfigId);
        }

        return itemConfigIds;
    }

    /// <summary>Makes sure that the auction contains an item of one of these types, in normal condition. If a new item is needed, it replaces the item nearest
    /// in price. The rivals' bids then change with the value of the storage unit.</summary>
    public void EnsureLotContainsOneOf(AuctionUnitsData lot, IReadOnlyList<string> itemConfigIds, Random random, DateTime now)
    {
        if (itemConfigIds.Count == 0)
            return;

        var newItem = CreateItemInNormalCondition(random.Pick(itemConfigIds), now);
        var itemsByPriceDifference = lot.units
            .SelectMany(static unit => unit.items)
            .OrderBy(item => Math.Abs(item.price - newItem.price))
            .ToList();

        // if the auction already contains such an item, only its condition changes
        var suitableItem = itemsByPriceDifference.Find(item => itemConfigIds.Contains(item.itemConfigId));
        if (suitableItem is not null)
            ReplaceItem(FindUnit(lot, suitableItem), suitableItem, CreateItemInNormalCondition(suitableItem.itemConfigId, now));
        else if (itemsByPriceDifference.Count > 0)
            ReplaceItem(FindUnit(lot, itemsByPriceDifference[0]), itemsByPriceDifference[0], newItem);
    }

    static AuctionUnitData FindUnit(AuctionUnitsData lot, RuntimeItemData item) => lot.units.First(unit => unit.items.Contains(item));

    RuntimeItemData CreateItemInNormalCondition(string itemConfigId, DateTime now) =>
        ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);

    /// <summary>Puts an item of this type, in normal condition, into a storage unit. It replaces the item nearest in price. The rivals' bids for the unit
    /// don't rise.</summary>
    public void PutItemIntoStorageUnit(AuctionUnitData storageUnit, string itemConfigId, DateTime now)
    {
        var newItem = CreateItemInNormalCondition(itemConfigId, now);
        var replacedItem = storageUnit.items.MinBy(item => Math.Abs(item.price - newItem.price));
        if (replacedItem is not null)
            ReplaceItem(storageUnit, replacedItem, newItem, maxGrowth: 1);
    }

    /// <summary>Replaces an item in a storage unit. The opening bid and the highest bids of the rivals change in proportion to the unit's value.</summary>
    /// <param name="maxGrowth">The highest factor by which these bids may grow.</param>
    static void ReplaceItem(AuctionUnitData unit, RuntimeItemData replacedItem, RuntimeItemData newItem, double maxGrowth = double.MaxValue)
    {
        var oldValue = GetTotalPrice(unit);
        unit.items[unit.items.IndexOf(replacedItem)] = newItem;
        var growth = Math.Min(maxGrowth, GetTotalPrice(unit) / oldValue);

        unit.initialValue = Math.Max(1, RoundDownPrice((int)(unit.initialValue * growth)));
        unit.bids = unit.bids.ToDictionary(static bid => bid.Key, bid => (int)(bid.Value * growth));
    }

    static double GetTotalPrice(AuctionUnitData unit) => unit.items.Sum(static item => (double)item.price);

    /// <summary>Returns a random condition for an item. Vehicle frames are never broken or dirty; they lack parts instead.</summary>
    ItemState DrawState(string itemConfigId, ItemStateProbability probabilities, Random random)
    {
        var isFrame = itemDatabase.GetItemById(itemConfigId)?.Data.IsFrame() == true;
        return isFrame ? ItemState.NORMAL : random.PickWeighted([ItemState.NORMAL, ItemState.BROKEN, ItemState.DIRTY], probabilities.GetStateProbability);
    }

    /// <summary>
    /// Creates a storage unit. Chooses at random the opening bid, and how much each rival bids at most. The rivals may bid more or less than the unit is worth.
    /// </summary>
    AuctionUnitData CreateUnit(List<RuntimeItemData> items, string[] rivals, GameplayType gameplayType, Random random)
    {
        var unitValue = items.Sum(static item => item.price);
        var limitRanges = bidSettings.highestLimitsOf.GetValueOrDefault(gameplayType) ?? bidSettings.highestLimits;
        var limitRange = random.PickWeighted(limitRanges, static range => range.share);
        var highestLimit = DrawBetween(limitRange.min, limitRange.max, random) * unitValue;
        var openingBid = DrawOpeningBid(gameplayType, unitValue, highestLimit, random);

        // one rival bids up to the highest limit, and all others up to a fraction of it
        var limitByRival = new Dictionary<string, int>();
        var leaderIndex = random.Next(rivals.Length);
        for (var index = 0; index < rivals.Length; index++)
        {
            var limitFactor = index == leaderIndex ? 1 : DrawBetween(bidSettings.otherLimitsMin, bidSettings.otherLimitsMax, random);
            limitByRival.Add(rivals[index], (int)(highestLimit * limitFactor));
        }

        return new() { items = items, initialValue = Math.Max(1, RoundDownPrice(openingBid)), bids = limitByRival };
    }

    /// <summary>Chooses the price at which the bidding starts.</summary>
    /// <param name="highestLimit">The highest amount that any rival bids.</param>
    int DrawOpeningBid(GameplayType gameplayType, int unitValue, float highestLimit, Random random)
    {
        // a Dutch auction opens at a high price, which then falls
        if (gameplayType == GameplayType.DUTCH)
        {
            var valueFactor = DrawBetween(dutchSettings.startingPricePercentageMin, dutchSettings.startingPricePercentageMax, random);
            return (int)(valueFactor * unitValue);
        }

        // depends on the highest bid instead of the storage unit's value, so that the player can't calculate the value
        var limitFraction = DrawBetween(bidSettings.openingMin, bidSettings.openingMax, random);
        return (int)(limitFraction * highestLimit);
    }

    static float DrawBetween(float min, float max, Random random) => min + (max - min) * random.NextSingle();

    /// <summary>Rounds a price down to two significant digits, as an auctioneer would call it out.</summary>
    static int RoundDownPrice(int price)
    {
        var unit = 1;
        while (price / unit >= 100)
            unit *= 10;
        return price / unit * unit;
    }
}
