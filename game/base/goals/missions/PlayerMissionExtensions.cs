using Vantor.Missions;

namespace Vantor.RuntimeData;

/// <summary>Creates the objects that describe the player's missions.</summary>
public static class PlayerMissionExtensions
{
    extension(PlayerMissionData record)
    {
        /// <summary>
        /// Returns the player's current mission, or null if its chapter is unknown. Values from the server take precedence over the settings.
        /// </summary>
        public MissionBase? CreateMission()
        {
            var chapter = GameData.MissionSettings.GetChapterByOrder(record.chapterOrder);
            if (chapter is null)
                return null;

            var missionSettings = chapter.GetMissionData(record.missionOrder);
            var mission = new MissionData
            {
                id = missionSettings?.id ?? "",
                order = record.missionOrder,
                rewardId = missionSettings?.rewardId ?? "",
                isHard = missionSettings?.isHard ?? false,
                type = record.type,
                temporaryPin = record.temporaryPin,
                @params = record.@params,
                goal = record.goal,
                contextLocalization = record.contextLocalization,
            };
            return record.CreateMission(chapter, mission);
        }

        public MissionBase CreateMission(MissionsChapterData chapter, MissionData mission) => MissionFactory.CreateMission(record, chapter, mission);
    }
}
