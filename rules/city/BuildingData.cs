namespace Vantor.SettingsData;

/// <summary>One level of a building: what it takes and what it gives.</summary>
public class BuildingData : BaseData
{
    public BuildingType buildingType;

    /// <summary>The address of its model; its icon's address ends with "_icon".</summary>
    public string addressableId = "";
    public int level;
    public int secondsToBuild;
    public int networth;
    public MinorLevelsData? minorLevel;

    /// <summary>The price of placing the building, and of repairing it when it is broken.</summary>
    public CostData[] initialCost = [];

    /// <summary>The price of the upgrade that reaches this level.</summary>
    public CostData[] finalCost = [];
    public BenefitData[] benefitsData = [];
    public RewardValueData[] rewardsData = [];
    public RequirementDataWithString[] requirementsData = [];
    public CollectData? collectData;

    /// <summary>The path to which it belongs; linked at start-up.</summary>
    [JsonIgnore] public SettingsBuildingPathScriptable? settingsBuildingPath;

    SettingsBuildingScriptable[] Levels => settingsBuildingPath?.Data.settingsBuildingScriptables ?? [];

    public string GetBuildingPathId() => settingsBuildingPath!.Data.id;

    public GridCell GetSizeBuilding() => settingsBuildingPath!.Data.sizeOnGrid;

    public LimitsBuildingData[] GetLimitsBuildingData() => settingsBuildingPath!.Data.buildingLimits;

    public SettingsBuildingScriptable? GetSpecificLevelBuilding(int level) => settingsBuildingPath?.Data.GetSettingsBuildingByLevel(level);

    public SettingsBuildingScriptable? GetCurrentLevelBuilding() => GetSpecificLevelBuilding(level);

    /// <summary>None at the highest level.</summary>
    public SettingsBuildingScriptable? GetNextLevelBuilding() => GetSpecificLevelBuilding(level + 1);

    public SettingsBuildingScriptable? GetBeforeLevelBuilding() => GetSpecificLevelBuilding(level - 1);

    public SettingsBuildingScriptable? GetFirstLevelBuilding() => settingsBuildingPath?.Data.GetFirstLevel();

    public bool IsFirstLevel() => GetFirstLevelBuilding()?.Data.level == level;

    public SettingsBuildingScriptable? GetLastLevelBuilding() => Levels.LastOrDefault();

    /// <summary>Whether its path has a last level at all; not whether this is it.</summary>
    public bool IsLastLevel() => GetLastLevelBuilding() is not null;

    public bool HasMajorLevels() => Levels.Length > 1;

    public bool HasMoreThanOneLevel() => HasMajorLevels();

    public bool HasMinorsLevels() => minorLevel is { amount: not 0 };

    public bool FullMinorLevels(int current) => minorLevel is null || current >= minorLevel.amount;

    public int GetLastMinorLevel() => minorLevel?.amount ?? 0;

    /// <summary>What the level gives of a benefit; 0 when only its minor levels would.</summary>
    public float GetBenefitValue(int currentMinorLevel, BenefitType benefitType) =>
        Array.Find(benefitsData, benefit => benefit.benefitType == benefitType) is { } major
            ? major.value + GetMinorBenefitValueByBenefit(currentMinorLevel, benefitType)
            : 0;

    public float GetMinorBenefitValueByBenefit(int currentMinorLevel, BenefitType benefitType) =>
        minorLevel?.GetSpecificBenefitsData(benefitType) is { } minor ? MinorValue(minor, currentMinorLevel) : 0;

    static float MinorValue(BenefitData minor, int count) => minor.rounding ? MathF.Floor(minor.value * count) : minor.value * count;

    /// <summary>What the minor levels give together; with <paramref name="addMajor"/> on top of the level's own. None without minor levels.</summary>
    public BenefitData[]? GetAllMinorLevelBenefitByMinorLevel(int count, bool addMajor)
    {
        if (!HasMinorsLevels() || count == 0)
            return null;
        List<BenefitData> sums = [.. minorLevel!.benefitsData.Select(minor => Copy(minor, MinorValue(minor, count)))];
        if (!addMajor || sums.Count == 0)
            return [.. sums];
        foreach (var major in benefitsData)
        {
            var same = sums.FindAll(sum => sum.benefitType == major.benefitType);
            same.ForEach(sum => sum.value += major.value);
            if (same.Count == 0)
                sums.Add(Copy(major, major.value));
        }
        return [.. sums];
    }

    static BenefitData Copy(BenefitData benefit, float value) => new() { benefitType = benefit.benefitType, rounding = benefit.rounding, value = value };

    /// <summary>The next minor level that brings another slot, the last one aside; -1 when none does.</summary>
    public int GetMinorLevelForNextSlot(int currentMinorLevel)
    {
        for (var next = currentMinorLevel + 1; next < GetLastMinorLevel(); next++)
            if (Slots(next) > Slots(currentMinorLevel))
                return next;
        return -1;

        float Slots(int minor) => MathF.Floor(GetMinorBenefitValueByBenefit(minor, BenefitType.SLOTS));
    }

    public int GetNwFromMinorLevels(int count) => minorLevel?.GetNwFromMinorLevels(count) ?? 0;

    /// <summary>The first level that gives as much of a benefit; beyond all levels when none does.</summary>
    public int GetRequiredLevelForBenefit(BenefitType benefitType, float benefitAmount) => Levels
        .Where(building => building.Data.GetBenefitValue(0, benefitType) >= benefitAmount)
        .Select(static building => building.Data.level)
        .DefaultIfEmpty(int.MaxValue)
        .Min();

    /// <summary>The player's level from which on it can be built; beyond all levels when it names none.</summary>
    public int GetRequiredLevelForUnlock() => GetFirstLevelBuilding()?.Data.requirementsData
        .FirstOrDefault(static one => one.requirementType == EnumType.STATUS && one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? int.MaxValue;

    /// <summary>The next higher level that has a benefit.</summary>
    public SettingsBuildingScriptable? GetNextLevelBuildingWithTypeBenefit(BenefitType benefitType) =>
        settingsBuildingPath?.Data.GetNextLevelWithTypeBenefit(level, benefitType);

    public bool HasCollect() => collectData is { amount: > 0, collectType: not CurrencyType.NONE, timeMin: > 0, timeCapMin: > 0 };

    public CurrencyType? CollectType => collectData?.collectType;

    /// <summary>The income with that of the minor levels.</summary>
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
        if (!HasMinorsLevels() || minorLevel!.collectData is not { } minor)
            return income;
        income.amount += currentMinorLevel * minor.amount;
        income.timeMin += currentMinorLevel * minor.timeMin;
        income.timeCapMin += currentMinorLevel * minor.timeCapMin;
        if (roundAmount)
            income.amount = MathF.Floor(income.amount);
        return income;
    }

    /// <summary>None for a building without income.</summary>
    public int? GetIncomePerMinute(int minorLevel = 0) =>
        HasCollect() && GetCollectDataBenefitsValues(minorLevel, false) is { } income ? (int)MathF.Floor(income.amount / income.timeMin) : null;

    /// <summary>The most that gathers while nobody collects: what whole periods give.</summary>
    public int? GetCapCollectValue(int minorLevel = 0) =>
        HasCollect() && GetCollectDataBenefitsValues(minorLevel, true) is { } income
            ? (int)MathF.Floor(MathF.Floor(income.timeCapMin / income.timeMin) * income.amount)
            : null;

    /// <summary>What names the texts of a decoration or rent house: its id without the number in front.</summary>
    public string GetDecorationNameKey() => string.Join('_', id.Split('_')[1..]);
}
