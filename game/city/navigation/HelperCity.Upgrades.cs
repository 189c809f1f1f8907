using Vantor.RuntimeData;
using Vantor.SettingsData;

namespace Vantor.Helper;

/// <summary>What a building's menus offer.</summary>
public static partial class HelperCity
{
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

    // --- how many of a kind a player may own

    public static LimitsBuildingData? GetMinLimitBuildingData(LimitsBuildingData[] limits) => limits.MinBy(static limit => limit.amount);

    public static LimitsBuildingData? GetNextLimitBuildingData(LimitsBuildingData current, LimitsBuildingData[] limits) => Array.Find(limits, limit => limit.amount > current.amount);
}
