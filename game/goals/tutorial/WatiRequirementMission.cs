namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: the player's mission has a certain status.</summary>
public class WatiRequirementMission : WaitRequirementsBase
{
    public MissionStatus status = MissionStatus.ONGOING;

    protected override bool CheckRequirementIsComplete() => GameData.PlayerMission.goal > 0 && GameData.PlayerMission.status == status;
}
