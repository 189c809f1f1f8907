namespace Vantor.Missions;

public static class MissionFactory
{
    /// <summary>Creates the object that describes a mission. Also works for types of missions that the game doesn't know.</summary>
    public static MissionBase CreateMission(PlayerMissionData record, MissionsChapterData chapter, MissionData mission)
    {
        var newMission = GoalFactory<MissionBase>.CreateGoal(mission.type) ?? new NotImplementedMission();
        return newMission.SetMission(record, chapter, mission);
    }
}
