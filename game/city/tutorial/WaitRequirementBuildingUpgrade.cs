namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player can pay for the next minor or major level of a building.</summary>
public class WaitRequirementBuildingUpgrade : WaitRequirementsBase
{
    public SelectedBuildingType selectedBuildingType = SelectedBuildingType.SELECTED_BUILDING_UPGRADING;
    public Type type;

    /// <summary>Building types that can meet this tutorial condition; empty to allow all types.</summary>
    public List<BuildingType> buildingTypeList = [];

    /// <summary>The building that the player has selected in the city, or the one that the upgrade page shows.</summary>
    BuildingSaveData? CheckedBuilding => selectedBuildingType == SelectedBuildingType.SELECTED_BUILDING
        ? GameData.SelectedBuilding.buildingSaveData
        : GameData.UpgradingBuilding.buildingSaveData;

    protected override bool CheckRequirementIsComplete()
    {
        var building = CheckedBuilding;
        var currentLevel = building?.GetBuildingData();
        if (building is null || currentLevel is null)
            return false;

        var isTypeAllowed = buildingTypeList.Count == 0 || buildingTypeList.Contains(building.buildingType);
        if (!isTypeAllowed)
            return false;

        // a major level follows after all minor levels of the current one
        var isNextLevelMinor = building.IsDoingMinorLevels();
        return type == Type.CAN_BUY_MINORS_LEVELS
            ? isNextLevelMinor && CanPayMinorLevelOf(currentLevel)
            : !isNextLevelMinor && CanStartUpgradeTo(currentLevel.GetNextLevelBuilding()?.Data);
    }

    static bool CanPayMinorLevelOf(BuildingData level) => GameData.Wallet.CheckCosts(level.minorLevel!.costData);

    /// <summary>Returns whether the player can pay for a major level and meets its requirements. Returns false if there is no next level.</summary>
    bool CanStartUpgradeTo(BuildingData? nextLevel) =>
        nextLevel is not null
        && GameData.Wallet.CheckCosts(nextLevel.finalCost)
        && GameData.PlayerStatus.CheckRequirements(nextLevel.requirementsData, City);

    public enum SelectedBuildingType
    {
        SELECTED_BUILDING = 0,
        SELECTED_BUILDING_UPGRADING = 1,
    }

    public enum Type
    {
        CAN_BUY_MINORS_LEVELS = 0,
        CAN_BUY_MAJOR_LEVELS = 1,
    }
}
