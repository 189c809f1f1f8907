namespace Vantor.Missions;

public static class MissionFactory
{
    public static MissionBase CreateMission(PlayerMissionData record, MissionsChapterData chapter, MissionData mission) =>
        (GoalKinds<MissionBase>.Make(mission.type) ?? new NotImplementedMission()).Fill(record, chapter, mission);
}
