namespace Vantor.Helper;

/// <summary>Fills the upgrade menus of buildings.</summary>
public static partial class HelperCity
{
    /// <summary>Returns whether the player meets the requirements for a building of this type.</summary>
    public static bool IsOpenToPlayer(BuildingType building) =>
        DataContainers.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(building) is { } first
        && Player.playerStatus.CheckRequirements(first.Data.requirementsData, Player.currentCity);

    /// <summary>Returns whether the building has a next level and belongs to the player.</summary>
    public static bool ShouldShowUpgradeButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetSettingsBuildingByLevel(currentLevel + 1) is not null;

    /// <summary>Returns whether the building has reached its highest level and belongs to the player.</summary>
    public static bool ShouldShowBenefitsButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetLastLevel()?.Data.level == currentLevel;

    /// <summary>Returns whether the player meets the requirements for the next level of the selected building.</summary>
    public static bool GetHasMajorUpgradeNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status) =>
        status is not null && selected?.buildingSaveData?.GetBuildingData()?.GetNextLevelBuilding()?.Data is { } next
        && status.CheckRequirements(next.requirementsData, Player.currentCity);

    /// <summary>
    /// Returns whether the player can upgrade the selected building. While minor levels are left, the player must be able to pay for the next one.
    /// </summary>
    public static bool GetHasUpgradeWithMinorNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status, PlayerWalletData? wallet) =>
        status is not null && selected?.buildingSaveData is { } building && building.GetBuildingData() is { } level && level.GetNextLevelBuilding() is not null
            && building.HasMinorsLevels() && !building.FullMinorLevels(0)
                ? wallet?.CheckCosts(level.minorLevel!.costData) ?? false
                : GetHasMajorUpgradeNotification(selected, status);

    /// <summary>Passes all prices of a level to the rows. Each row shows only its own currency.</summary>
    public static void FillUpgradeCosts(BuildingData level, CostBuildingView[] rows, bool canShowGoButton)
    {
        foreach (var cost in level.finalCost)
            foreach (var row in rows)
                row.FillCostView(cost, showCurrentAmount: true, canShowGoButton);
    }

    /// <summary>Passes the first two requirements that the player doesn't meet to the rows. Each row shows only its own.</summary>
    public static void FillUpgradeRequirements(BuildingData level, RequirementBuildingView[] rows,
        Action? goToBuilding, bool canShowGoButton, bool goToBuildingDirectly)
    {
        foreach (var requirement in level.requirementsData.Where(static one => !Player.playerStatus.CheckRequirement(one, Player.currentCity)).Take(2))
            foreach (var row in rows)
                row.FillRequirementView(requirement, showCurrentAmount: true, goToBuilding, canShowGoButton, goToBuildingDirectly);
    }

    // --- limits for buildings of the same type

    public static LimitsBuildingData? GetMinLimitBuildingData(LimitsBuildingData[] limits) => limits.MinBy(static limit => limit.amount);

    public static LimitsBuildingData? GetNextLimitBuildingData(LimitsBuildingData current, LimitsBuildingData[] limits) =>
        Array.Find(limits, limit => limit.amount > current.amount);
}
