namespace Vantor.Helper;

/// <summary>Decides what menus show about a building's upgrade, and fills their rows.</summary>
public static partial class HelperCity
{
    const int MaxShownRequirements = 2;

    /// <summary>Returns whether the player meets the requirements for the first level of this type of building.</summary>
    public static bool IsBuildingAvailable(BuildingType buildingType) =>
        GameData.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(buildingType) is { } firstLevel
        && GameData.PlayerStatus.CheckRequirements(firstLevel.Data.requirementsData, GameData.PlayerCity);

    /// <summary>Returns whether the building belongs to the player and has another level above the current one.</summary>
    public static bool ShouldShowUpgradeButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetSettingsBuildingByLevel(currentLevel + 1) is not null;

    /// <summary>
    /// Returns whether the building belongs to the player and has reached its highest level. Menus then replace the upgrade button with a button that shows the
    /// building's benefits.
    /// </summary>
    public static bool ShouldShowBenefitsButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetLastLevel()?.Data.level == currentLevel;

    /// <summary>Returns whether the player meets the requirements for the next level of the selected building.</summary>
    public static bool GetHasMajorUpgradeNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status)
    {
        var nextLevel = selected?.buildingSaveData?.GetBuildingData()?.GetNextLevelBuilding();
        if (status is null || nextLevel is null)
            return false;

        return status.CheckRequirements(nextLevel.Data.requirementsData, GameData.PlayerCity);
    }

    /// <summary>
    /// Returns whether the upgrade button shows a badge, because the player can upgrade the building now. Some buildings need several minor levels before each
    /// major level.
    /// </summary>
    public static bool GetHasUpgradeWithMinorNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status, PlayerWalletData? wallet)
    {
        if (status is null)
            return false;

        var building = selected?.buildingSaveData;
        if (building?.GetBuildingData() is { } majorLevel && NeedsMinorLevel(building, majorLevel))
        {
            var minorLevelCosts = majorLevel.minorLevel!.costData;
            return wallet is not null && wallet.CheckCosts(minorLevelCosts);
        }

        return GetHasMajorUpgradeNotification(selected, status);
    }

    /// <summary>Returns whether the building needs another minor level before it can reach its next major level.</summary>
    static bool NeedsMinorLevel(BuildingSaveData building, BuildingData majorLevel) =>
        majorLevel.GetNextLevelBuilding() is not null && building.HasMinorsLevels() && !building.FullMinorLevels(minorIncreased: 0);

    /// <summary>Shows the costs of a building's level in the given rows. Each row shows only one currency.</summary>
    public static void FillUpgradeCosts(BuildingData level, CostBuildingView[] rows, bool canShowGoButton)
    {
        foreach (var cost in level.finalCost)
            foreach (var row in rows)
                row.FillCostView(cost, showCurrentAmount: true, canShowGoButton);
    }

    /// <summary>
    /// Shows up to two requirements that the player doesn't meet. Each of the given rows accepts one kind of requirement, and ignores the others.
    /// </summary>
    /// <param name="goToBuilding">Called when the player taps a row's button to go to the required building.</param>
    public static void FillUpgradeRequirements(BuildingData level, RequirementBuildingView[] rows,
        Action? goToBuilding, bool canShowGoButton, bool goToBuildingDirectly)
    {
        var unmetRequirements = level.requirementsData
            .Where(static requirement => !GameData.PlayerStatus.CheckRequirement(requirement, GameData.PlayerCity));
        foreach (var requirement in unmetRequirements.Take(MaxShownRequirements))
            foreach (var row in rows)
                row.FillRequirementView(requirement, showCurrentAmount: true, goToBuilding, canShowGoButton, goToBuildingDirectly);
    }

    // --- limits for buildings of the same type

    /// <summary>Returns the limit with the smallest number of buildings.</summary>
    public static LimitsBuildingData? GetMinLimitBuildingData(LimitsBuildingData[] limits) => limits.MinBy(static limit => limit.amount);

    /// <summary>Returns the limit with the next higher number of buildings, or null if there is none.</summary>
    public static LimitsBuildingData? GetNextLimitBuildingData(LimitsBuildingData current, LimitsBuildingData[] limits) =>
        Array.Find(limits, limit => limit.amount > current.amount);
}
