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
        BuildingSettings = buildingTargetId.GetBuildingSettings(targetLevelSettings);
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

public class BuildingCheckInitialCost : BuildingCheckRequirementsBase
{
    public override bool CheckRequirementsIsComplete() => GameData.Wallet.CheckCosts(BuildingLevel.initialCost);
}

public class BuildingCheckRequirements : BuildingCheckRequirementsBase
{
    public override bool CheckRequirementsIsComplete() =>
        GameData.PlayerStatus.CheckRequirements(BuildingLevel.requirementsData, GameData.PlayerCity);
}

public class BuildingCheckState : BuildingCheckRequirementsBase
{
    public BuildingStatus buildingStatusCheck;

    public override bool CheckRequirementsIsComplete() =>
        GameData.PlayerCity.buildingsData.Find(one => one.buildingType == BuildingLevel.buildingType)?.cityBuildingStatus == buildingStatusCheck;
}
