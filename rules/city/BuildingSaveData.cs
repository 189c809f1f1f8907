namespace Vantor.RuntimeData;

/// <summary>One building that a player owns. It is either placed in the city, or kept in the archive until the player places it again.</summary>
public class BuildingSaveData
{
    public bool immobile;
    public GridCell startGridCellPosition;
    public string defaultBuildingId = "";

    /// <summary>The unique id of this building. Requests use it to refer to the building.</summary>
    public string playerBuildingId = "";

    /// <summary>The id of the building in the settings. It is the same for all levels of the building.</summary>
    public string buildingConfigId = "";
    public int level = -1;
    public int minorLevel = -1;
    public int nwValue;
    public BuildingType buildingType;
    public BuildingStatus cityBuildingStatus;
    public string? lotConfigId;

    /// <summary>When the current construction, upgrade or production cycle ends.</summary>
    public DateTime? endDateTime;
    public string? parameterBuilding;

    /// <summary>How many ads have shortened the current construction or upgrade.</summary>
    public int hurryUpAds;

    /// <summary>How many payments have shortened the current construction or upgrade.</summary>
    public int hurryUpHC;
    public int hurryUpHcTotalSpent;
    public DateTime? createDateTime;

    /// <summary>When the income that hasn't been collected yet started to accumulate.</summary>
    public DateTime? collectDataStartTime;

    /// <summary>The settings of the building's current level.</summary>
    [JsonIgnore]
    public SettingsBuildingScriptable? settingsBuildingScriptable;

    public BuildingData? GetBuildingData() => settingsBuildingScriptable?.Data;

    /// <summary>Returns whether the building can be used. This includes damaged buildings, but not ruins or construction sites.</summary>
    public bool IsUsable() => cityBuildingStatus is BuildingStatus.NORMAL or BuildingStatus.MAINTENANCE;

    public bool IsRuinOrConstructionSite() => cityBuildingStatus is BuildingStatus.BROKEN or BuildingStatus.BUILDING;

    /// <summary>Returns the seconds until endDateTime. The result is negative after that time, and 0 if nothing is in progress.</summary>
    public int GetSecondsTimeToEnd(DateTime now) => endDateTime is { } end ? (int)(end - now).TotalSeconds : 0;

    /// <summary>Returns true if no construction, upgrade or production cycle is in progress.</summary>
    public bool CheckEndDateTime(DateTime now) => endDateTime is null || endDateTime < now;

    /// <summary>Returns how many seconds it takes to build the building's current level, minus the seconds until endDateTime.</summary>
    public int GetTotalTimeToBuild(DateTime now) => (GetBuildingData()?.secondsToBuild ?? 0) - GetSecondsTimeToEnd(now);

    public bool IsFirstLevel() => GetBuildingData()?.IsFirstLevel() ?? false;

    /// <summary>Despite its name, only checks whether the building has any levels. To check for the highest level, use <see cref="IsMaxLevel" />.</summary>
    public bool IsLastLevel() => GetBuildingData()?.IsLastLevel() ?? false;

    public bool IsMaxLevel() => GetBuildingData()?.GetNextLevelBuilding() is null;

    public bool HasMajorLevels() => GetBuildingData()?.HasMajorLevels() ?? false;

    public bool HasMinorsLevels() => GetBuildingData()?.HasMinorsLevels() ?? false;

    public int GetNwFromMinorLevels(int minorLevel) => GetBuildingData()?.GetNwFromMinorLevels(minorLevel) ?? 0;

    /// <summary>Checks whether this many more minor levels would complete the small upgrades within the building's current level.</summary>
    public bool FullMinorLevels(int minorIncreased) => minorLevel + minorIncreased >= (GetBuildingData()?.GetLastMinorLevel() ?? 0);

    /// <summary>Returns true if the building's next upgrade is a minor level, a small upgrade within its current level.</summary>
    public bool IsDoingMinorLevels() => HasMinorsLevels() && IsLastLevel() && !FullMinorLevels(0);

    /// <summary>Returns true if the building can be upgraded to another major level, or by a small upgrade within its current level.</summary>
    public bool HasNextUpgrade() => !IsMaxLevel() || IsDoingMinorLevels();

    /// <summary>Returns whether an upgrade is in progress. At the highest level, endDateTime can have another meaning, such as the cycle of a statue.</summary>
    public bool IsUpgradeInProgress() => !IsMaxLevel() && endDateTime is not null;

    /// <summary>Returns how many of the costs and requirements for the next level the player doesn't meet yet.</summary>
    public int GetAmountUnfulfilledRequirementsAndCosts(PlayerWalletData wallet, PlayerStatusData status, PlayerCityData city)
    {
        var nextLevel = GetBuildingData()?.GetNextLevelBuilding()?.Data;
        if (nextLevel is null)
            return 0;

        var missingCosts = nextLevel.finalCost.Count(cost => !wallet.CheckCost(cost));
        var missingRequirements = nextLevel.requirementsData.Count(requirement => !status.CheckRequirement(requirement, city));
        return missingCosts + missingRequirements;
    }

    /// <summary>How much the building earns and how often, or null if it has no income.
    /// Each minor level, a small upgrade within a building level, changes these values.</summary>
    CollectData? Income
    {
        get
        {
            var currentLevel = GetBuildingData();
            return currentLevel?.HasCollect() == true ? currentLevel.GetIncome(minorLevel, roundAmount: true) : null;
        }
    }

    /// <summary>Returns the time at which the player can first collect income. This is the end of the first period.</summary>
    public DateTime? GetCanCollectDateTime() => Income is { } income ? collectDataStartTime?.AddMinutes(income.timeMin) : null;

    public bool CheckCanCollectDateTime(DateTime now) => GetCanCollectDateTime() < now;

    public bool CanCollect(DateTime now) => cityBuildingStatus == BuildingStatus.NORMAL && CheckCanCollectDateTime(now);

    public int? GetTotalSecondsToCollect() => (int?)(Income?.timeMin * 60);

    /// <summary>Returns the seconds since the income could first be collected. The result is negative before that time.</summary>
    public int? GetSecondsToCollect(DateTime now) => (int?)(now - GetCanCollectDateTime())?.TotalSeconds;

    /// <summary>Returns the seconds until the income reaches its maximum.</summary>
    public int? GetSecondsToCapCollect(DateTime now)
    {
        var income = Income;
        if (income is null)
            return null;

        var maximumReachedAt = collectDataStartTime?.AddMinutes(income.timeCapMin);
        return (int?)(maximumReachedAt - now)?.TotalSeconds;
    }

    /// <summary>Returns the income that the building has accumulated so far. Only complete periods count, up to the maximum.</summary>
    public int? GetCurrentCollectValue(DateTime now)
    {
        var income = Income;
        if (income is null || collectDataStartTime is null)
            return null;

        var elapsedSeconds = Math.Truncate((now - collectDataStartTime.Value).TotalSeconds);
        var earningMinutes = Math.Min(elapsedSeconds / 60, income.timeCapMin);
        var completePeriods = Math.Floor(earningMinutes / income.timeMin);
        return (int)Math.Floor(completePeriods * income.amount);
    }

    /// <summary>Resets the accumulated income to 0 after the player has collected it.
    /// The time since the last payment still counts towards the next one, unless the income had reached its maximum.</summary>
    public void RestartIncome(DateTime now)
    {
        var income = Income;
        if (income is null || collectDataStartTime is null)
            return;

        var elapsedMinutes = (now - collectDataStartTime.Value).TotalMinutes;
        var hasReachedMaximum = elapsedMinutes >= income.timeCapMin;
        if (hasReachedMaximum)
        {
            collectDataStartTime = now;
            return;
        }

        var paidPeriods = Math.Floor(elapsedMinutes / income.timeMin);
        collectDataStartTime = collectDataStartTime.Value.AddMinutes(paidPeriods * income.timeMin);
    }

    public int? GetCapCollectValue(BuildingData? buildingData = null, int? minorLevel = null) =>
        (buildingData ?? GetBuildingData())?.GetCapCollectValue(minorLevel ?? this.minorLevel);

    public int? GetIncomePerMinute(BuildingData? buildingData = null, int? minorLevel = null) =>
        (buildingData ?? GetBuildingData())?.GetIncomePerMinute(minorLevel ?? this.minorLevel);

    /// <summary>Returns how much the building earns in an hour, or null if it has no income.
    /// Without arguments, this is for its current level; other arguments show what an upgrade would bring.</summary>
    public int? GetIncomePerHour(BuildingData? buildingData = null, int? minorLevel = null)
    {
        buildingData ??= GetBuildingData();
        if (buildingData is null || !buildingData.HasCollect())
            return null;

        var income = buildingData.GetIncome(minorLevel ?? this.minorLevel, roundAmount: true)!;
        var incomePerMinute = income.amount / income.timeMin;
        return (int)MathF.Floor(incomePerMinute * 60);
    }

    /// <summary>For a statue square: returns whether the player can collect the net worth that its statue has produced.</summary>
    public bool CheckCanCollectStatue(DateTime now) => cityBuildingStatus == BuildingStatus.NORMAL && CheckEndDateTime(now);
}
