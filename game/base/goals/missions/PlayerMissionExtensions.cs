using Vantor.Missions;

namespace Vantor.RuntimeData;

/// <summary>What the game does with the player's mission.</summary>
public static class PlayerMissionExtensions
{
    static SettingsMissionsData Settings => Containers.Get<SettingsMissionsScriptable>().Data;

    extension(PlayerMissionData record)
    {
        /// <summary>The mission as it is shown; none when nobody knows its chapter. What the server says of it wins over the settings.</summary>
        public MissionBase? CreateMission()
        {
            if (Settings.GetChapterByOrder(record.chapterOrder) is not { } chapter)
                return null;
            var known = chapter.GetMissionData(record.missionOrder);
            return record.CreateMission(chapter, new()
            {
                id = known?.id ?? "",
                order = record.missionOrder,
                rewardId = known?.rewardId ?? "",
                isHard = known?.isHard ?? false,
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
