using Vantor.Missions;

namespace Vantor.RuntimeData;

/// <summary>Creates the objects that describe the player's missions.</summary>
public static class PlayerMissionExtensions
{
    extension(PlayerMissionData record)
    {
        /// <summary>Creates the object that describes the player's current mission. Returns null if the mission's chapter is unknown.</summary>
        public MissionBase? CreateMission()
        {
            var chapter = GameData.MissionSettings.GetChapterByOrder(record.chapterOrder);
            if (chapter is null)
                return null;

            // the server's record of the mission lacks some values, which are taken from the settings
            var missionSettings = chapter.GetMissionData(record.missionOrder);
            var mission = new MissionData
            {
                id = missionSettings?.id ?? "",
                rewardId = missionSettings?.rewardId ?? "",
                isHard = missionSettings?.isHard ?? false,

                order = record.missionOrder,
                type = record.type,
                temporaryPin = record.temporaryPin,
                @params = record.@params,
                goal = record.goal,
                contextLocalization = record.contextLocalization,
            };
            return MissionFactory.CreateMission(record, chapter, mission);
        }

        public MissionBase CreateMission(MissionsChapterData chapter, MissionData mission) => MissionFactory.CreateMission(record, chapter, mission);
    }
}
