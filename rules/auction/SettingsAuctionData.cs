namespace Vantor.SettingsData;

/// <summary>One auction that a pin can start.</summary>
public class SettingsAuctionData : BaseData
{
    public const string ICON_FORMAT = "auction_{0}_icon";

    DatabaseAuctionsScriptable? databaseAuctionsScriptable;

    // kept for the level that was asked for last; replaced as a whole, for the server's players ask at once
    (int Level, Dictionary<string, SettingsItemScriptable?> Items)[] availableAuctionItems = [];

    /// <summary>One of them is drawn.</summary>
    public List<string> sceneIds = [];

    /// <summary>The money with which to come at first.</summary>
    public int suggestPrice;
    public int minSuggestPrice;
    public int maxSuggestPrice;
    public int baseExperience;
    public RequirementData[] playableWhen = [];
    public GameplayType gameplayType;
    public SettingsGuessThePriceData? guessThePrice;
    public SettingsDutchData? dutch;

    /// <summary>What is drawn, one entry for each step of levels.</summary>
    public List<SettingsPoolSpawnData> defaultPoolSpawn = [];
    public List<SettingsExtraPoolSpawnData> extraPoolSpawn = [];

    /// <summary>What to enter costs, by the number of entries.</summary>
    public AuctionEntryCostsData[] entrances = [];
    public float cooldownMins;
    public int maxTrashItems;
    public float ratioOfBoxedItems;
    public int unitAmount;
    public List<SettingsUnitOverrideData> unitOverride = [];

    /// <summary>Taken from the bidders' settings at start-up.</summary>
    public FTUEPreset? ftueBiddingConfig;
    public ItemStateProbability itemState = new();

    /// <summary>A quick look takes the place of the inspection.</summary>
    public bool sneakPeek;

    GlobalAuctionConfig global = new();

    /// <summary>The auction that stands for several; else this one.</summary>
    [JsonIgnore] public SettingsAuctionData parentAuction = null!;

    /// <summary>Links the auction to the settings that it reads.</summary>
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

    /// <summary>The kinds of items that can turn up at a player's level; none as value for one that nobody knows.</summary>
    public Dictionary<string, SettingsItemScriptable?> GetAvailableAuctionItems(int level)
    {
        if (availableAuctionItems is [var known] && known.Level == level)
            return known.Items;
        var items = FindItemIds(level).Distinct().ToDictionary(static id => id, id => databaseAuctionsScriptable?.GetItemById(id));
        availableAuctionItems = [(level, items)];
        return items;
    }

    /// <summary>The highest step that a level reaches; below all of them the first one.</summary>
    public SettingsPoolSpawnData? GetDefaultPool(int level) =>
        defaultPoolSpawn.Where(spawn => spawn.minLevel <= level).Reverse().MaxBy(static spawn => spawn.minLevel) ?? defaultPoolSpawn.FirstOrDefault();

    /// <summary>The money with which somebody of this level comes: his lots may be dearer than the first ones.</summary>
    public int GetSuggestPrice(int level) => GetDefaultPool(level) is { suggestPrice: > 0 and var price } ? price : suggestPrice;

    /// <summary>The range in which that money lies.</summary>
    public InvestmentRange? GetInvestmentRange(int level) => global.GetInvestmentByRange(GetSuggestPrice(level));

    public int GetBaseExperience(int level) => GetDefaultPool(level) is { baseExperience: > 0 and var experience } ? experience : baseExperience;

    IEnumerable<string> FindItemIds(int level)
    {
        var spawns = (GetDefaultPool(level) is not { } spawn ? [] : (SettingsPoolSpawnData[])[spawn]).Concat(extraPoolSpawn.Where(extra => extra.minLevel <= level));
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

    /// <summary>How many steps of levels a player has reached, and the first entry of the highest.</summary>
    public (int Level, SettingsPoolSpawnData? Spawn) GetActivePoolLevel(int playerLevel)
    {
        var reached = defaultPoolSpawn.Where(spawn => spawn.minLevel <= playerLevel).ToList();
        return (reached.Select(static spawn => spawn.minLevel).Distinct().Count(), reached.MaxBy(static spawn => spawn.minLevel));
    }

    public bool IsPlayable(PlayerData player, IAuctionProgress progress, DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
        GetPlayableResults(player, progress, now, ignoreSubTypes).TrueForAll(static result => result.Holds);

    /// <summary>Each requirement's outcome.</summary>
    public List<(RequirementsType Type, bool Holds)> GetPlayableResults(PlayerData player, IAuctionProgress progress, DateTime now,
        IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        var specific = from requirement in playableWhen
                       where requirement.requirementType == EnumType.OTHER
                       let holds = Requirements.CheckIgnoreType(requirement.requirementSubType, ignoreSubTypes) ? true : Check(requirement, progress)
                       where holds is not null
                       select (requirement.requirementSubType, holds.Value);
        return Requirements.JoinSpecificRequirements(Requirements.CheckRequirementsResults(playableWhen, player, now, ignoreSubTypes), specific);
    }

    static bool? Check(RequirementData requirement, IAuctionProgress progress) => requirement.requirementSubType switch
    {
        RequirementsType.COMPLETED_OTHER_PIN_GOALS => progress.HasCompletedPinGoals(requirement.value),
        RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY =>
            Enum.TryParse<Rarity>(requirement.value, out var rarity) && progress.HasCompletedNormalCollection(rarity),
        RequirementsType.ITEM_NOT_IN_CATALOG => !progress.HasDiscoveredItem(requirement.value),
        _ => null,
    };

    RequirementData? LevelRequirement => Array.Find(playableWhen, static one => one.requirementSubType == RequirementsType.LEVEL);

    public bool IsUnlockedByLevel(PlayerStatusData status) => LevelRequirement is { } level && status.CheckRequirement(level);

    /// <summary>One of the stops from coast to coast, not one of the places beside the road.</summary>
    [JsonIgnore] public bool IsOnRoad => id.StartsWith("coast_", StringComparison.Ordinal);

    /// <summary>The level from which on it can be played; -1 without one.</summary>
    public int GetLevel() => LevelRequirement?.GetIntValue() ?? -1;

    public string? GetLevelRequirement() => LevelRequirement?.value;

    public RequirementData? GetStartsInRequirement() =>
        Array.Find(playableWhen, static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    public bool HasHighChanceDropDirtyItems() => itemState.dirty >= global.itemStateRange.minDirtyChance;

    public bool HasHighChanceDropBrokenItems() => itemState.broken >= global.itemStateRange.minBrokenChance;

    public bool IsSpecial() => gameplayType == GameplayType.SPECIAL;

    /// <summary>The energy that the first entry takes; none when it takes none.</summary>
    public int? GetCostEnergy(bool hasDiscount, EconomyConfigData economy)
    {
        var cost = entrances.FirstOrDefault()?.cost.FirstOrDefault(static cost => cost.currencySubType == nameof(CurrencyType.ENERGY));
        return cost is null || !hasDiscount ? cost?.price : (int)MathF.Floor(cost.price - economy.adEnergyDiscount * cost.price);
    }

    /// <summary>The price of an entry after a number of them; none beyond the last step.</summary>
    public AuctionEntryCostsData? GetCostForCurrentNumEntries(int numEntries)
    {
        var index = Array.FindIndex(entrances, entry => entry.numEntries >= numEntries);
        return index < 0 ? null : entrances[entrances[index].numEntries == numEntries ? index : Math.Max(0, index - 1)];
    }

    public int GetLargestNumEntries() => entrances.Max(static entry => entry.numEntries);

    public CostData? GetDutchEntryCost(int index) => dutch?.prices.ElementAtOrDefault(index);
}
