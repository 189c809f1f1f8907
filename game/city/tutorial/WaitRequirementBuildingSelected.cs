namespace Vantor.Tutorial.Requirements;

public class WaitRequirementBuildingSelected : WaitRequirementsBase
{
    public BuildingType buildingType;

    protected override bool CheckRequirementIsComplete() =>
        GameData.City.SelectedBuilding?.GetBuildingType() == buildingType;
}
