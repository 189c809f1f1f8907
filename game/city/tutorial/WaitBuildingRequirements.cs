namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: all checks for one level of a building succeed.</summary>
public class WaitBuildingRequirements : WaitRequirementsBase
{
    public BuildingTargetId buildingTargetId = new();
    public int targetLevelSettings = 1;
    public List<BuildingCheckRequirementsBase> buildingChecksRequerimentsBase = [];

    public BuildingData? BuildingSettings { get; private set; }

    public override void Initialize(WaitRequirements requirements)
    {
        BuildingSettings = buildingTargetId.FindBuildingSettings(targetLevelSettings);
        buildingChecksRequerimentsBase.ForEach(check => check.Initialize(this));
    }

    protected override bool CheckRequirementIsComplete() =>
        BuildingSettings is not null && buildingChecksRequerimentsBase.TrueForAll(static check => check.CheckRequirementsIsComplete());
}

/// <summary>Base of the conditions that a tutorial checks for one level of a building, such as whether the player can pay for it.</summary>
public abstract class BuildingCheckRequirementsBase
{
    protected BuildingData BuildingLevel { get; private set; } = null!;

    public void Initialize(WaitBuildingRequirements owner) => BuildingLevel = owner.BuildingSettings!;
    public abstract bool CheckRequirementsIsComplete();
}

/// <summary>Tutorial condition: the player can pay for the building.</summary>
public class BuildingCheckInitialCost : BuildingCheckRequirementsBase
{
    public override bool CheckRequirementsIsComplete() => GameData.Wallet.CheckCosts(BuildingLevel.initialCost);
}

/// <summary>Tutorial condition: the player meets the building's requirements.</summary>
public class BuildingCheckRequirements : BuildingCheckRequirementsBase
{
    public override bool CheckRequirementsIsComplete() =>
        GameData.PlayerStatus.CheckRequirements(BuildingLevel.requirementsData, GameData.PlayerCity);
}

/// <summary>Tutorial condition: the player's building is in a certain state, for example a ruin.</summary>
public class BuildingCheckState : BuildingCheckRequirementsBase
{
    public BuildingStatus buildingStatusCheck;

    public override bool CheckRequirementsIsComplete()
    {
        var building = GameData.PlayerCity.buildingsData.Find(building => building.buildingType == BuildingLevel.buildingType);
        return building?.cityBuildingStatus == buildingStatusCheck;
    }
}
