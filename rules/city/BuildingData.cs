namespace Vantor.SettingsData;

/// <summary>One level of a building, with its price, requirements, benefits and rewards.</summary>
public class BuildingData : BaseData
{
    public BuildingType buildingType;

    /// <summary>The asset address of the building's model. The address of its icon is the same with "_icon" at the end.</summary>
    public string addressableId = "";
    public int level;
    public int secondsToBuild;
    public int networth;
    public MinorLevelsData? minorLevel;

    /// <summary>The price of placing the building, or of repairing it if it is broken.</summary>
    public CostData[] initialCost = [];

    /// <summary>The price of upgrading the building to this level.</summary>
    public CostData[] finalCost = [];
    public BenefitData[] benefitsData = [];
    public RewardValueData[] rewardsData = [];
    public RequirementDataWithString[] requirementsData = [];
    public CollectData? collectData;

    /// <summary>The building path that contains this level, that is, the building with all its levels. It is linked at start-up.</summary>
    [JsonIgnore]
    public SettingsBuildingPathScriptable? settingsBuildingPath;

    SettingsBuildingScriptable[] Levels => settingsBuildingPath?.Data.settingsBuildingScriptables ?? [];

    public string GetBuildingPathId() => settingsBuildingPath!.Data.id;

    public GridCell GetSizeBuilding() => settingsBuildingPath!.Data.sizeOnGrid;

    public LimitsBuildingData[] GetLimitsBuildingData() => settingsBuildingPath!.Data.buildingLimits;

    public SettingsBuildingScriptable? GetSpecificLevelBuilding(int level) => settingsBuildingPath?.Data.GetSettingsBuildingByLevel(level);

    public SettingsBuildingScriptable? GetCurrentLevelBuilding() => GetSpecificLevelBuilding(level);

    /// <summary>Returns the next higher level of the building, or null if this is the highest.</summary>
    public SettingsBuildingScriptable? GetNextLevelBuilding() => GetSpecificLevelBuilding(level + 1);

    public SettingsBuildingScriptable? GetBeforeLevelBuilding() => GetSpecificLevelBuilding(level - 1);

    public SettingsBuildingScriptable? GetFirstLevelBuilding() => settingsBuildingPath?.Data.GetFirstLevel();

    public bool IsFirstLevel() => GetFirstLevelBuilding()?.Data.level == level;

    public SettingsBuildingScriptable? GetLastLevelBuilding() => Levels.LastOrDefault();

    /// <summary>Despite its name, only checks whether the building has any levels.
    /// To check for the highest level, use <see cref="BuildingSaveData.IsMaxLevel" />.</summary>
    public bool IsLastLevel() => GetLastLevelBuilding() is not null;

    public bool HasMajorLevels() => Levels.Length > 1;

    public bool HasMoreThanOneLevel() => HasMajorLevels();

    public bool HasMinorsLevels() => minorLevel is { amount: not 0 };

    public bool FullMinorLevels(int current) => minorLevel is null || current >= minorLevel.amount;

    public int GetLastMinorLevel() => minorLevel?.amount ?? 0;

    /// <summary>Returns the value of a benefit at this building level, including the small upgrades within it (minor levels).
    /// It is 0 if the building level itself doesn't have this benefit.</summary>
    public float GetBenefitValue(int currentMinorLevel, BenefitType benefitType)
    {
        var majorBenefit = Array.Find(benefitsData, benefit => benefit.benefitType == benefitType);
        return majorBenefit is null ? 0 : majorBenefit.value + GetMinorBenefitValueByBenefit(currentMinorLevel, benefitType);
    }

    /// <summary>Returns how much the small upgrades within this building level (minor levels) add to a benefit.</summary>
    public float GetMinorBenefitValueByBenefit(int currentMinorLevel, BenefitType benefitType)
    {
        var benefitPerLevel = minorLevel?.GetSpecificBenefitsData(benefitType);
        return benefitPerLevel is null ? 0 : CalculateMinorBenefit(benefitPerLevel, currentMinorLevel);
    }

    static float CalculateMinorBenefit(BenefitData benefitPerLevel, int minorLevels)
    {
        var totalBenefit = benefitPerLevel.value * minorLevels;
        return benefitPerLevel.rounding ? MathF.Floor(totalBenefit) : totalBenefit;
    }

    /// <summary>Returns the benefits that this many minor levels give together, or null if there are none.
    /// Minor levels are small upgrades within this building level.</summary>
    /// <param name="addMajor">True to add the benefits of the building level itself.</param>
    public BenefitData[]? GetAllMinorLevelBenefitByMinorLevel(int minorLevels, bool addMajor)
    {
        if (!HasMinorsLevels() || minorLevels == 0)
            return null;

        List<BenefitData> totals = [];
        foreach (var benefitPerLevel in minorLevel!.benefitsData)
        {
            var totalValue = CalculateMinorBenefit(benefitPerLevel, minorLevels);
            totals.Add(CreateBenefit(benefitPerLevel, totalValue));
        }

        if (addMajor && totals.Count > 0)
            AddMajorBenefits(totals);
        return [.. totals];
    }

    /// <summary>Adds the benefits of the building level itself to those of its minor levels.</summary>
    void AddMajorBenefits(List<BenefitData> totals)
    {
        foreach (var majorBenefit in benefitsData)
        {
            var totalsOfSameType = totals.FindAll(total => total.benefitType == majorBenefit.benefitType);
            if (totalsOfSameType.Count == 0)
                totals.Add(CreateBenefit(majorBenefit, majorBenefit.value));
            foreach (var total in totalsOfSameType)
                total.value += majorBenefit.value;
        }
    }

    /// <summary>Copies a benefit with another value.</summary>
    static BenefitData CreateBenefit(BenefitData original, float value) =>
        new() { benefitType = original.benefitType, rounding = original.rounding, value = value };

    /// <summary>Returns the next minor level that adds a slot, or -1 if there is none. The last minor level is ignored.
    /// Minor levels are small upgrades within this building level.</summary>
    public int GetMinorLevelForNextSlot(int currentMinorLevel)
    {
        var currentSlots = CountSlots(currentMinorLevel);
        var lastMinorLevel = GetLastMinorLevel();
        for (var nextMinorLevel = currentMinorLevel + 1; nextMinorLevel < lastMinorLevel; nextMinorLevel++)
            if (CountSlots(nextMinorLevel) > currentSlots)
                return nextMinorLevel;
        return -1;

        // several minor levels together can add one slot, so only whole slots count
        float CountSlots(int minorLevels) => MathF.Floor(GetMinorBenefitValueByBenefit(minorLevels, BenefitType.SLOTS));
    }

    public int GetNwFromMinorLevels(int minorLevels) => minorLevel?.GetNwFromMinorLevels(minorLevels) ?? 0;

    /// <summary>Returns the lowest level at which the building has at least this amount of a benefit, or int.MaxValue if it never has.</summary>
    public int GetRequiredLevelForBenefit(BenefitType benefitType, float benefitAmount) => Levels
        .Where(building => building.Data.GetBenefitValue(0, benefitType) >= benefitAmount)
        .Select(static building => building.Data.level)
        .DefaultIfEmpty(int.MaxValue)
        .Min();

    /// <summary>Returns the player level that unlocks the building, or int.MaxValue if the settings name no such level.</summary>
    public int GetRequiredLevelForUnlock()
    {
        var requirements = GetFirstLevelBuilding()?.Data.requirementsData ?? [];
        var levelRequirement = Array.Find(requirements, static requirement =>
            requirement.requirementType == EnumType.STATUS && requirement.GetRequirementSubType() == RequirementsType.LEVEL);
        return levelRequirement?.GetIntValue() ?? int.MaxValue;
    }

    /// <summary>Returns the building's next higher level that has this benefit, or null if there is none.</summary>
    public SettingsBuildingScriptable? GetNextLevelBuildingWithTypeBenefit(BenefitType benefitType) =>
        settingsBuildingPath?.Data.GetNextLevelWithTypeBenefit(level, benefitType);

    public bool HasCollect() => collectData is { amount: > 0, collectType: not CurrencyType.NONE, timeMin: > 0, timeCapMin: > 0 };

    public CurrencyType? CollectType => collectData?.collectType;

    /// <summary>Returns how much the building earns and how often. The result is null if the building has no income.</summary>
    public CollectData? GetIncome(int currentMinorLevel, bool roundAmount) => GetCollectDataBenefitsValues(currentMinorLevel, roundAmount);

    /// <summary>Returns how much the building earns and how often, or null if it has no income.
    /// Each minor level, a small upgrade within a building level, changes these values.</summary>
    public CollectData? GetCollectDataBenefitsValues(int currentMinorLevel, bool roundAmount)
    {
        if (collectData is null)
            return null;

        var income = new CollectData
        {
            amount = collectData.amount,
            collectType = collectData.collectType,
            timeMin = collectData.timeMin,
            timeCapMin = collectData.timeCapMin,
        };

        // the field minorLevel says how much each minor level changes the income
        var changePerMinorLevel = HasMinorsLevels() ? minorLevel!.collectData : null;
        if (changePerMinorLevel is null)
            return income;

        income.amount += currentMinorLevel * changePerMinorLevel.amount;
        income.timeMin += currentMinorLevel * changePerMinorLevel.timeMin;
        income.timeCapMin += currentMinorLevel * changePerMinorLevel.timeCapMin;
        if (roundAmount)
            income.amount = MathF.Floor(income.amount);
        return income;
    }

    /// <summary>Returns how much the building earns in a minute, or null if it has no income.</summary>
    public int? GetIncomePerMinute(int minorLevel = 0)
    {
        if (!HasCollect())
            return null;

        var income = GetIncome(minorLevel, roundAmount: false)!;
        return (int)MathF.Floor(income.amount / income.timeMin);
    }

    /// <summary>Returns the most income that the building can accumulate before the player collects it. It is null if the building has no income.</summary>
    public int? GetCapCollectValue(int minorLevel = 0)
    {
        if (!HasCollect())
            return null;

        var income = GetIncome(minorLevel, roundAmount: true)!;
        var completePeriods = MathF.Floor(income.timeCapMin / income.timeMin);
        return (int)MathF.Floor(completePeriods * income.amount);
    }

    /// <summary>Returns the text key for the name of a rental house or a decoration. It is the building's id without the number at the beginning.</summary>
    public string GetDecorationNameKey() => string.Join('_', id.Split('_')[1..]);
}
