namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a building of a certain type is selected.</summary>
public class WaitRequirementBuildingSelected : WaitRequirementsBase
{
    public BuildingType buildingType;

    protected override bool CheckRequirementIsComplete() =>
        GameData.City.SelectedBuilding?.GetBuildingType() == buildingType;
}
