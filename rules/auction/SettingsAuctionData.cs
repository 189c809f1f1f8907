namespace Vantor.SettingsData;

/// <summary>The settings of one auction that can be started on the map.</summary>
public class SettingsAuctionData : BaseData
{
    public const string ICON_FORMAT = "auction_{0}_icon";

    DatabaseAuctionsScriptable? databaseAuctionsScriptable;

    // Caches the items that can appear at the last requested player level.
    // Several server threads use this field at once, so the whole array is replaced instead of changed.
    (int Level, Dictionary<string, SettingsItemScriptable?> Items)[] availableAuctionItems = [];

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
        availableAuctionItems = [];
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
        if (availableAuctionItems is [var known] && known.Level == level)
            return known.Items;

        var items = FindPossibleItemIds(level).Distinct().ToDictionary(static id => id, id => databaseAuctionsScriptable?.GetItemById(id));
        availableAuctionItems = [(level, items)];
        return items;
    }

    /// <summary>Returns the item pools for a player of this level:
    /// the entry with the highest minimum level that the player has reached, or the first entry if there is none.</summary>
    public SettingsPoolSpawnData? GetDefaultPool(int level) =>
        defaultPoolSpawn.Where(spawn => spawn.minLevel <= level).Reverse().MaxBy(static spawn => spawn.minLevel) ?? defaultPoolSpawn.FirstOrDefault();

    /// <summary>Returns how much money the game advises players of this level to have for this auction's bidding.</summary>
    public int GetSuggestPrice(int level) => GetDefaultPool(level) is { suggestPrice: > 0 and var price } ? price : suggestPrice;

    /// <summary>Returns whether the game suggests a low, medium or high amount of money for this auction.</summary>
    public InvestmentRange? GetInvestmentRange(int level) => global.GetInvestmentByRange(GetSuggestPrice(level));

    public int GetBaseExperience(int level) => GetDefaultPool(level) is { baseExperience: > 0 and var experience } ? experience : baseExperience;

    IEnumerable<string> FindPossibleItemIds(int level)
    {
        var spawns = (GetDefaultPool(level) is not { } spawn ? [] : (SettingsPoolSpawnData[])[spawn])
            .Concat(extraPoolSpawn.Where(extra => extra.minLevel <= level));
        return spawns.SelectMany(static spawn => spawn.pools)
            .Where(static pool => pool.probability > 0)
            .Select(static pool => pool.poolConfigId).Distinct()
            .Select(pool => databaseAuctionsScriptable?.GetPoolById(pool, id))
            .Where(static pool => pool is { enabled: true })
            .SelectMany(static pool => pool!.items)
            .Concat(unitOverride.SelectMany(static unit => unit.items))
            .Where(static item => item.probability > 0)
            .Select(static item => item.itemConfigId);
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
        var reached = defaultPoolSpawn.Where(spawn => spawn.minLevel <= playerLevel).ToList();
        return (reached.Select(static spawn => spawn.minLevel).Distinct().Count(), reached.MaxBy(static spawn => spawn.minLevel));
    }

    public bool IsPlayable(PlayerData player, IPlayerProgress progress, DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
        GetPlayableResults(player, progress, now, ignoreSubTypes).TrueForAll(static result => result.Holds);

    /// <summary>Returns for each requirement of this auction whether the player meets it.</summary>
    public List<(RequirementsType Type, bool Holds)> GetPlayableResults(PlayerData player, IPlayerProgress progress, DateTime now,
        IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        var specific = from requirement in playableWhen
                       where requirement.requirementType == EnumType.OTHER
                       let holds = RequirementChecker.CheckIgnoreType(requirement.requirementSubType, ignoreSubTypes) ? true : Check(requirement, progress)
                       where holds is not null
                       select (requirement.requirementSubType, holds.Value);
        return RequirementChecker.JoinSpecificRequirements(RequirementChecker.CheckRequirementsResults(playableWhen, player, now, ignoreSubTypes), specific);
    }

    static bool? Check(RequirementData requirement, IPlayerProgress progress) => requirement.requirementSubType switch
    {
        RequirementsType.COMPLETED_OTHER_PIN_GOALS => progress.HasCompletedMapPinGoals(requirement.value),
        RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY =>
            Enum.TryParse<Rarity>(requirement.value, out var rarity) && progress.HasCompletedCollectionOfRarity(rarity),
        RequirementsType.ITEM_NOT_IN_CATALOG => !progress.HasDiscoveredItem(requirement.value),
        _ => null,
    };

    RequirementData? LevelRequirement => Array.Find(playableWhen, static one => one.requirementSubType == RequirementsType.LEVEL);

    public bool IsUnlockedByLevel(PlayerStatusData status) => LevelRequirement is { } level && status.CheckRequirement(level);

    /// <summary>True for a stop on the map's road from coast to coast, false for the places beside the road.</summary>
    [JsonIgnore]
    public bool IsOnCoastRoad => id.StartsWith("coast_", StringComparison.Ordinal);

    /// <summary>Returns the player level that this auction requires, or -1 if it requires none.</summary>
    public int GetLevel() => LevelRequirement?.GetIntValue() ?? -1;

    public string? GetLevelRequirement() => LevelRequirement?.value;

    public RequirementData? GetStartsInRequirement() =>
        Array.Find(playableWhen, static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    public bool HasHighChanceDropDirtyItems() => itemState.dirty >= global.itemStateRange.minDirtyChance;

    public bool HasHighChanceDropBrokenItems() => itemState.broken >= global.itemStateRange.minBrokenChance;

    public bool IsSpecial() => gameplayType == GameplayType.SPECIAL;

    /// <summary>Returns how much energy it costs to enter this auction for the first time, or null if it costs none.</summary>
    public int? GetCostEnergy(bool hasDiscount, EconomyConfigData economy)
    {
        var cost = entrances.FirstOrDefault()?.cost.FirstOrDefault(static cost => cost.currencySubType == nameof(CurrencyType.ENERGY));
        return cost is null || !hasDiscount ? cost?.price : (int)MathF.Floor(cost.price - economy.adEnergyDiscount * cost.price);
    }

    /// <summary>Returns the price of entering for the n-th time since the last cooldown, or null if the player can't enter so often.</summary>
    public AuctionEntryCostsData? GetCostForCurrentNumEntries(int numEntries)
    {
        var index = Array.FindIndex(entrances, entry => entry.numEntries >= numEntries);
        return index < 0 ? null : entrances[entrances[index].numEntries == numEntries ? index : Math.Max(0, index - 1)];
    }

    public int GetLargestNumEntries() => entrances.Max(static entry => entry.numEntries);

    public CostData? GetDutchEntryCost(int index) => dutch?.prices.ElementAtOrDefault(index);
}
