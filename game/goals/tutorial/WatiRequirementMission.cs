namespace Vantor.Tutorial.Requirements;

/// <summary>How the player's mission stands.</summary>
public class WatiRequirementMission : WaitRequirementsBase
{
    public MissionStatus status = MissionStatus.ONGOING;

    protected override bool CheckRequirementIsComplete() => Player.playerMission.goal > 0 && Player.playerMission.status == status;
}
