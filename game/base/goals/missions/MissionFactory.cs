namespace Vantor.Missions;

public static class MissionFactory
{
    public static MissionBase CreateMission(PlayerMissionData record, MissionsChapterData chapter, MissionData mission) =>
        (GoalFactory<MissionBase>.CreateGoal(mission.type) ?? new NotImplementedMission()).SetMission(record, chapter, mission);
}
