namespace Vantor.Helper;

/// <summary>What a building's menus offer.</summary>
public static partial class HelperCity
{
    /// <summary>Whether the player has come far enough to have a building of this type at work.</summary>
    public static bool IsOpenToPlayer(BuildingType building) =>
        Containers.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(building) is { } first && Player.playerStatus.CheckRequirements(first.Data.requirementsData, Player.currentCity);

    /// <summary>Whether a building can rise further and is the player's own.</summary>
    public static bool ShouldShowUpgradeButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetSettingsBuildingByLevel(currentLevel + 1) is not null;

    /// <summary>Whether a building has reached its top and is the player's own.</summary>
    public static bool ShouldShowBenefitsButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetLastLevel()?.Data.level == currentLevel;

    /// <summary>Whether the player has come far enough for the selected building's next level.</summary>
    public static bool GetHasMajorUpgradeNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status) =>
        status is not null && selected?.buildingSaveData?.GetBuildingData()?.GetNextLevelBuilding()?.Data is { } next && status.CheckRequirements(next.requirementsData, Player.currentCity);

    /// <summary>The same where small steps come first: then one of them has to be affordable.</summary>
    public static bool GetHasUpgradeWithMinorNotification(SelectedSaveBuildingData? selected, PlayerStatusData? status, PlayerWalletData? wallet) =>
        status is not null && selected?.buildingSaveData is { } building && building.GetBuildingData() is { } level && level.GetNextLevelBuilding() is not null
            && building.HasMinorsLevels() && !building.FullMinorLevels(0)
                ? wallet?.CheckCosts(level.minorLevel!.costData) ?? false
                : GetHasMajorUpgradeNotification(selected, status);

    /// <summary>Offers each price of a level to the rows; each shows its own currency.</summary>
    public static void FillUpgradeCosts(BuildingData level, CostBuildingView[] rows, bool canShowGoButton)
    {
        foreach (var cost in level.finalCost)
            foreach (var row in rows)
                row.FillCostView(cost, showCurrentAmount: true, canShowGoButton);
    }

    /// <summary>The same for the first two requirements that the player does not meet.</summary>
    public static void FillUpgradeRequirements(BuildingData level, RequirementBuildingView[] rows, Action? goToBuilding, bool canShowGoButton, bool goToBuildingDirectly)
    {
        foreach (var requirement in level.requirementsData.Where(static one => !Player.playerStatus.CheckRequirement(one, Player.currentCity)).Take(2))
            foreach (var row in rows)
                row.FillRequirementView(requirement, showCurrentAmount: true, goToBuilding, canShowGoButton, goToBuildingDirectly);
    }

    // --- how many of a kind a player may own

    public static LimitsBuildingData? GetMinLimitBuildingData(LimitsBuildingData[] limits) => limits.MinBy(static limit => limit.amount);

    public static LimitsBuildingData? GetNextLimitBuildingData(LimitsBuildingData current, LimitsBuildingData[] limits) => Array.Find(limits, limit => limit.amount > current.amount);
}
