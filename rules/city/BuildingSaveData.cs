namespace Vantor.RuntimeData;

/// <summary>One building of a player, in the city or in the archive.</summary>
public class BuildingSaveData
{
    public bool immobile;
    public GridCell startGridCellPosition;
    public string defaultBuildingId = "";

    /// <summary>The very building; every operation names it.</summary>
    public string playerBuildingId = "";

    /// <summary>The building's path.</summary>
    public string buildingConfigId = "";
    public int level = -1;
    public int minorLevel = -1;
    public int nwValue;
    public BuildingType buildingType;
    public BuildingStatus cityBuildingStatus;
    public string? lotConfigId;

    /// <summary>The end of the construction, upgrade or cycle that runs.</summary>
    public DateTime? endDateTime;
    public string? parameterBuilding;

    /// <summary>Ads that have hurried what runs.</summary>
    public int hurryUpAds;

    /// <summary>Payments that have hurried what runs.</summary>
    public int hurryUpHC;
    public int hurryUpHcTotalSpent;
    public DateTime? createDateTime;

    /// <summary>Since when income has been gathering.</summary>
    public DateTime? collectDataStartTime;

    /// <summary>Its level's settings, looked up by path and level.</summary>
    [JsonIgnore] public SettingsBuildingScriptable? settingsBuildingScriptable;

    public BuildingData? GetBuildingData() => settingsBuildingScriptable?.Data;

    /// <summary>Neither a ruin nor under construction; a damaged one works.</summary>
    public bool IsAtWork() => cityBuildingStatus is BuildingStatus.NORMAL or BuildingStatus.MAINTENANCE;

    /// <summary>Below 0 once the end has passed; 0 when nothing runs.</summary>
    public int GetSecondsTimeToEnd(DateTime now) => endDateTime is { } end ? (int)(end - now).TotalSeconds : 0;

    /// <summary>Nothing runs any more.</summary>
    public bool CheckEndDateTime(DateTime now) => endDateTime is not { } end || end < now;

    /// <summary>The time that its construction or upgrade has taken so far.</summary>
    public int GetTotalTimeToBuild(DateTime now) => (GetBuildingData()?.secondsToBuild ?? 0) - GetSecondsTimeToEnd(now);

    public bool IsFirstLevel() => GetBuildingData()?.IsFirstLevel() ?? false;

    /// <summary>Whether its path has a last level at all; for the highest level see <see cref="IsMaxLevel"/>.</summary>
    public bool IsLastLevel() => GetBuildingData()?.IsLastLevel() ?? false;

    public bool IsMaxLevel() => GetBuildingData()?.GetNextLevelBuilding() is null;

    public bool HasMajorLevels() => GetBuildingData()?.HasMajorLevels() ?? false;

    public bool HasMinorsLevels() => GetBuildingData()?.HasMinorsLevels() ?? false;

    public int GetNwFromMinorLevels(int minorLevel) => GetBuildingData()?.GetNwFromMinorLevels(minorLevel) ?? 0;

    /// <summary>Whether all minor levels are reached when so many more are bought.</summary>
    public bool FullMinorLevels(int minorIncreased) => minorLevel + minorIncreased >= (GetBuildingData()?.GetLastMinorLevel() ?? 0);

    /// <summary>Minor levels come next, not the next major one.</summary>
    public bool IsDoingMinorLevels() => HasMinorsLevels() && IsLastLevel() && !FullMinorLevels(0);

    /// <summary>It can still rise, by a level or by a small step.</summary>
    public bool HasNextStep() => !IsMaxLevel() || IsDoingMinorLevels();

    /// <summary>What has no next level may wait for something else, as a statue does.</summary>
    public bool IsUpgradeInProgress() => !IsMaxLevel() && endDateTime is not null;

    /// <summary>How many costs and requirements keep it from its next level.</summary>
    public int GetAmountUnfulfilledRequirementsAndCosts(PlayerWalletData wallet, PlayerStatusData status, PlayerCityData city) =>
        GetBuildingData()?.GetNextLevelBuilding()?.Data is { } next
            ? next.finalCost.Count(cost => !wallet.CheckCost(cost)) + next.requirementsData.Count(requirement => !status.CheckRequirement(requirement, city))
            : 0;

    /// <summary>What it earns with its minor levels; none for a building without income.</summary>
    CollectData? Income => GetBuildingData() is { } data && data.HasCollect() ? data.GetCollectDataBenefitsValues(minorLevel, true) : null;

    /// <summary>When the first period of income ends.</summary>
    public DateTime? GetCanCollectDateTime() => Income is { } income ? collectDataStartTime?.AddMinutes(income.timeMin) : null;

    public bool CheckCanCollectDateTime(DateTime now) => GetCanCollectDateTime() < now;

    public bool CanCollect(DateTime now) => cityBuildingStatus == BuildingStatus.NORMAL && CheckCanCollectDateTime(now);

    public int? GetTotalSecondsToCollect() => (int?)(Income?.timeMin * 60);

    /// <summary>Below 0 before the income can be collected.</summary>
    public int? GetSecondsToCollect(DateTime now) => (int?)(now - GetCanCollectDateTime())?.TotalSeconds;

    /// <summary>Until no more income is stored.</summary>
    public int? GetSecondsToCapCollect(DateTime now) =>
        Income is { } income ? (int?)(collectDataStartTime?.AddMinutes(income.timeCapMin) - now)?.TotalSeconds : null;

    /// <summary>The income that has gathered: whole periods, up to the cap.</summary>
    public int? GetCurrentCollectValue(DateTime now)
    {
        if (Income is not { } income || collectDataStartTime is not { } start)
            return null;
        var minutes = Math.Min(Math.Truncate((now - start).TotalSeconds) / 60, income.timeCapMin);
        return (int)Math.Floor(Math.Floor(minutes / income.timeMin) * income.amount);
    }

    /// <summary>Income gathers anew after it was collected. What had begun of a further period is kept, unless the store was full.</summary>
    public void RestartIncome(DateTime now)
    {
        if (Income is not { } income || collectDataStartTime is not { } start)
            return;
        var minutes = (now - start).TotalMinutes;
        collectDataStartTime = minutes >= income.timeCapMin ? now : start.AddMinutes(Math.Floor(minutes / income.timeMin) * income.timeMin);
    }

    public int? GetCapCollectValue(BuildingData? buildingData = null, int? minorLevel = null) =>
        (buildingData ?? GetBuildingData())?.GetCapCollectValue(minorLevel ?? this.minorLevel);

    public int? GetIncomePerMinute(BuildingData? buildingData = null, int? minorLevel = null) =>
        (buildingData ?? GetBuildingData())?.GetIncomePerMinute(minorLevel ?? this.minorLevel);

    public int? GetIncomePerHour(BuildingData? buildingData = null, int? minorLevel = null) =>
        (buildingData ?? GetBuildingData()) is { } data && data.HasCollect() && data.GetCollectDataBenefitsValues(minorLevel ?? this.minorLevel, true) is { } income
            ? (int)MathF.Floor(income.amount / income.timeMin * 60)
            : null;

    /// <summary>Whether the statue on this square has brought its net worth.</summary>
    public bool CheckCanCollectStatue(DateTime now) => cityBuildingStatus == BuildingStatus.NORMAL && CheckEndDateTime(now);
}
