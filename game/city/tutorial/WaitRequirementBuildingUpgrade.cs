namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player can pay for the next minor or major level of a building.</summary>
public class WaitRequirementBuildingUpgrade : WaitRequirementsBase
{
    public SelectedBuildingType selectedBuildingType = SelectedBuildingType.SELECTED_BUILDING_UPGRADING;
    public Type type;

    /// <summary>Building types that can meet this tutorial condition; empty to allow all types.</summary>
    public List<BuildingType> buildingTypeList = [];

    protected override bool CheckRequirementIsComplete()
    {
        var building = selectedBuildingType == SelectedBuildingType.SELECTED_BUILDING
            ? GameData.SelectedBuilding.buildingSaveData
            : GameData.UpgradingBuilding.buildingSaveData;
        if (building?.GetBuildingData() is not { } level || buildingTypeList.Count > 0 && !buildingTypeList.Contains(building.buildingType))
            return false;

        var hasMinorLevels = building.HasMinorsLevels() && (!building.IsLastLevel() || !building.FullMinorLevels(0));
        if (type == Type.CAN_BUY_MINORS_LEVELS)
            return hasMinorLevels && GameData.Wallet.CheckCosts(level.minorLevel!.costData);

        return !hasMinorLevels && level.GetNextLevelBuilding()?.Data is { } next && GameData.Wallet.CheckCosts(next.finalCost)
            && GameData.PlayerStatus.CheckRequirements(next.requirementsData, City);
    }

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
