namespace Vantor.SettingsData;

/// <summary>The settings of one auction that can be started on the map.</summary>
public class SettingsAuctionData : BaseData
{
    public const string ICON_FORMAT = "auction_{0}_icon";

    DatabaseAuctionsScriptable? databaseAuctionsScriptable;

    /// <summary>The items that can appear at the last requested player level.
    /// Several server threads use this field at once, so the object is always replaced, but never changed.</summary>
    AvailableItems? availableAuctionItems;

    /// <summary>The scenes in which the auction can take place. One of them is chosen at random.</summary>
    public List<string> sceneIds = [];

    /// <summary>The money that a player should bring to the auction. Entries in defaultPoolSpawn can replace it for higher levels.</summary>
    public int suggestPrice;
    public int minSuggestPrice;
    public int maxSuggestPrice;
    public int baseExperience;
    public RequirementData[] playableWhen = [];
    public GameplayType gameplayType;
    public SettingsGuessThePriceData? guessThePrice;
    public SettingsDutchData? dutch;

    /// <summary>The pools from which items are drawn, with one entry for each range of player levels.</summary>
    public List<SettingsPoolSpawnData> defaultPoolSpawn = [];
    public List<SettingsExtraPoolSpawnData> extraPoolSpawn = [];

    /// <summary>The prices of entering the auction. They depend on how often the player has entered before.</summary>
    public AuctionEntryCostsData[] entrances = [];
    public float cooldownMins;
    public int maxTrashItems;
    public float ratioOfBoxedItems;
    public int unitAmount;
    public List<SettingsUnitOverrideData> unitOverride = [];

    /// <summary>The highest bid that rivals are expected to make, if this is one of a new player's first two auctions. Otherwise null.</summary>
    public FTUEPreset? ftueBiddingConfig;
    public ItemStateProbability itemState = new();

    /// <summary>True if the player sees the items only for a few seconds and can't inspect them.</summary>
    public bool sneakPeek;

    GlobalAuctionConfig global = new();

    /// <summary>The parent auction. The device stores under the parent's id how often this auction was played.
    /// By default, an auction is its own parent.</summary>
    [JsonIgnore]
    public SettingsAuctionData parentAuction = null!;

    /// <summary>Links this auction to the other settings that it reads.</summary>
    public void Initialize(DatabaseAuctionsScriptable database, SettingsBidderBotData bidders, GlobalAuctionConfig global)
    {
        databaseAuctionsScriptable = database;
        availableAuctionItems = null;
        ftueBiddingConfig = bidders.GetFTUEPresetByAuctionId(id);
        this.global = global;
        parentAuction = this;
    }

    public SettingsAuctionData SetParentAuctionSettings(SettingsAuctionData parent)
    {
        parentAuction = parent;
        return this;
    }

    /// <summary>Returns the settings of the items that can appear at this player level, by the items' ids.
    /// A value is null if the auction names an item that doesn't exist in the settings.</summary>
    public Dictionary<string, SettingsItemScriptable?> GetAvailableAuctionItems(int level)
    {
        // reads the field only once, because another thread can replace its object at any time
        var lastItems = availableAuctionItems;
        if (lastItems?.PlayerLevel == level)
            return lastItems.ItemsById;

        var itemIds = FindPossibleItemIds(level);
        var itemsById = itemIds.ToDictionary(static id => id, id => databaseAuctionsScriptable?.GetItemById(id));
        availableAuctionItems = new(level, itemsById);
        return itemsById;
    }

    /// <summary>Returns the item pools for a player of this level:
    /// the entry with the highest minimum level that the player has reached, or the first entry if there is none.</summary>
    public SettingsPoolSpawnData? GetDefaultPool(int level)
    {
        var reachedSpawns = defaultPoolSpawn.Where(spawn => spawn.minLevel <= level);
        return reachedSpawns.OrderBy(static spawn => spawn.minLevel).LastOrDefault() ?? defaultPoolSpawn.FirstOrDefault();
    }

    /// <summary>Returns how much money the game advises players of this level to have for this auction's bidding.</summary>
    public int GetSuggestPrice(int level)
    {
        var priceForLevel = GetDefaultPool(level)?.suggestPrice ?? 0;
        return priceForLevel > 0 ? priceForLevel : suggestPrice;
    }

    /// <summary>Returns whether the game suggests a low, medium or high amount of money for this auction.</summary>
    public InvestmentRange? GetInvestmentRange(int level) => global.GetInvestmentByRange(GetSuggestPrice(level));

    public int GetBaseExperience(int level)
    {
        var experienceForLevel = GetDefaultPool(level)?.baseExperience ?? 0;
        return experienceForLevel > 0 ? experienceForLevel : baseExperience;
    }

    /// <summary>Returns the ids of all items that can appear in this auction for players of this level, without duplicates.</summary>
    IEnumerable<string> FindPossibleItemIds(int level)
    {
        List<SettingsItemProbabilityData> items = [];
        foreach (var poolId in FindPossiblePoolIds(level))
        {
            var pool = databaseAuctionsScriptable?.GetPoolById(poolId, auctionId: id);
            if (pool?.enabled == true)
                items.AddRange(pool.items);
        }

        // some storage units have their own items instead of random ones from the pools
        items.AddRange(unitOverride.SelectMany(static unit => unit.items));
        var possibleItems = items.Where(static item => item.probability > 0);
        return possibleItems.Select(static item => item.itemConfigId).Distinct();
    }

    /// <summary>Returns the ids of the item pools from which this auction draws for players of this level, without duplicates.</summary>
    IEnumerable<string> FindPossiblePoolIds(int level)
    {
        var defaultPools = GetDefaultPool(level)?.pools ?? [];
        var extraPools = extraPoolSpawn.Where(extra => extra.minLevel <= level).SelectMany(static extra => extra.pools);

        var possiblePools = defaultPools.Concat(extraPools).Where(static pool => pool.probability > 0);
        return possiblePools.Select(static pool => pool.poolConfigId).Distinct();
    }

    public bool HasOneOfItems(IEnumerable<string> itemConfigIds, int level)
    {
        var available = GetAvailableAuctionItems(level);
        return itemConfigIds.Any(available.ContainsKey);
    }

    /// <summary>Returns how many pool levels of this auction the player has reached, and the item pools of the highest one.
    /// Higher pool levels have better items and require a higher player level.</summary>
    public (int Level, SettingsPoolSpawnData? Spawn) GetActivePoolLevel(int playerLevel)
    {
        var reachedSpawns = defaultPoolSpawn.FindAll(spawn => spawn.minLevel <= playerLevel);
        var reachedPoolLevels = reachedSpawns.DistinctBy(static spawn => spawn.minLevel).Count();
        return (reachedPoolLevels, reachedSpawns.MaxBy(static spawn => spawn.minLevel));
    }

    public bool IsPlayable(PlayerData player, IPlayerProgress progress, DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
        GetPlayableResults(player, progress, now, ignoreSubTypes).TrueForAll(static result => result.Holds);

    /// <summary>Returns for each requirement of this auction whether the player meets it.</summary>
    public List<(RequirementsType Type, bool Holds)> GetPlayableResults(PlayerData player, IPlayerProgress progress, DateTime now,
        IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        var generalResults = RequirementChecker.CheckRequirementsResults(playableWhen, player, now, ignoreSubTypes);

        // the general check doesn't know the requirements that are about the player's progress
        List<(RequirementsType Type, bool Holds)> progressResults = [];
        foreach (var requirement in playableWhen.Where(static requirement => requirement.requirementType == EnumType.OTHER))
        {
            var isIgnored = RequirementChecker.CheckIgnoreType(requirement.requirementSubType, ignoreSubTypes);
            var holds = isIgnored ? true : CheckProgress(requirement, progress);
            if (holds is not null)
                progressResults.Add((requirement.requirementSubType, holds.Value));
        }

        return RequirementChecker.JoinSpecificRequirements(generalResults, progressResults);
    }

    /// <summary>Checks a requirement about the player's goals, collections or items. Returns null for all other requirements.</summary>
    static bool? CheckProgress(RequirementData requirement, IPlayerProgress progress) => requirement.requirementSubType switch
    {
        RequirementsType.COMPLETED_OTHER_PIN_GOALS => progress.HasCompletedMapPinGoals(requirement.value),
        RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY =>
            Enum.TryParse<Rarity>(requirement.value, out var rarity) && progress.HasCompletedCollectionOfRarity(rarity),
        RequirementsType.ITEM_NOT_IN_CATALOG => !progress.HasDiscoveredItem(requirement.value),
        _ => null,
    };

    RequirementData? LevelRequirement => Array.Find(playableWhen, static requirement => requirement.requirementSubType == RequirementsType.LEVEL);

    public bool IsUnlockedByLevel(PlayerStatusData status) => LevelRequirement is { } level && status.CheckRequirement(level);

    /// <summary>True for an auction on the map's main trail, false for the others.</summary>
    [JsonIgnore]
    public bool IsOnMainTrail => id.StartsWith("coast_", StringComparison.Ordinal);

    /// <summary>Returns the player level that this auction requires, or -1 if it requires none.</summary>
    public int GetLevel() => LevelRequirement?.GetIntValue() ?? -1;

    public string? GetLevelRequirement() => LevelRequirement?.value;

    public RequirementData? GetStartsInRequirement() =>
        Array.Find(playableWhen, static requirement => requirement is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    public bool HasHighChanceDropDirtyItems() => itemState.dirty >= global.itemStateRange.minDirtyChance;

    public bool HasHighChanceDropBrokenItems() => itemState.broken >= global.itemStateRange.minBrokenChance;

    public bool IsSpecial() => gameplayType == GameplayType.SPECIAL;

    /// <summary>Returns how much energy it costs to enter this auction for the first time, or null if it costs none.</summary>
    public int? GetCostEnergy(bool hasDiscount, EconomyConfigData economy)
    {
        var firstEntrance = entrances.FirstOrDefault();
        var energyCost = firstEntrance?.cost.FirstOrDefault(static cost => cost.currencySubType == nameof(CurrencyType.ENERGY));
        if (energyCost is null)
            return null;

        var fullPrice = energyCost.price;
        if (!hasDiscount)
            return fullPrice;

        var discount = economy.adEnergyDiscount * fullPrice;
        return (int)MathF.Floor(fullPrice - discount);
    }

    /// <summary>Returns the price of entering for the n-th time since the last cooldown, or null if the player can't enter so often.</summary>
    public AuctionEntryCostsData? GetCostForCurrentNumEntries(int numEntries)
    {
        // the prices are in ascending order, and the last one says how often the player can enter
        var canEnterSoOften = Array.Exists(entrances, price => price.numEntries >= numEntries);
        if (!canEnterSoOften)
            return null;

        // a price applies until the number of the next one is reached; the first price also applies before its own number
        var reachedPrice = Array.FindLast(entrances, price => price.numEntries <= numEntries);
        return reachedPrice ?? entrances[0];
    }

    public int GetLargestNumEntries() => entrances.Max(static entry => entry.numEntries);

    public CostData? GetDutchEntryCost(int index) => dutch?.prices.ElementAtOrDefault(index);

    sealed record AvailableItems(int PlayerLevel, Dictionary<string, SettingsItemScriptable?> ItemsById);
}
