using Vantor.Missions;

namespace Vantor.RuntimeData;

/// <summary>Creates the objects that describe the player's missions.</summary>
public static class PlayerMissionExtensions
{
    static SettingsMissionsData Settings => GameData.Get<SettingsMissionsScriptable>().Data;

    extension(PlayerMissionData record)
    {
        /// <summary>
        /// Returns the player's current mission, or null if its chapter is unknown. Values from the server take precedence over the settings.
        /// </summary>
        public MissionBase? CreateMission()
        {
            if (Settings.GetChapterByOrder(record.chapterOrder) is not { } chapter)
                return null;

            var missionSettings = chapter.GetMissionData(record.missionOrder);
            return record.CreateMission(chapter, new()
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
            });
        }

        public MissionBase CreateMission(MissionsChapterData chapter, MissionData mission) => MissionFactory.CreateMission(record, chapter, mission);
    }
}
