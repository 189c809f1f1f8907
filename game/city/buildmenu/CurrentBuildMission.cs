namespace Vantor;

/// <summary>The building that the player's current mission asks for.</summary>
static class CurrentBuildMission
{
    static PlayerMissionData Mission => GameData.Get<RuntimePlayerMissionScriptable>().Data;

    /// <summary>
    /// Id of the first level of the building that the player's current mission asks for. null if the mission accepts any house or doesn't ask for a building.
    /// </summary>
    public static string? RequiredBuildingId
    {
        get
        {
            var asksForBuilding = Mission is { status: MissionStatus.ONGOING, type: MissionType.OWN_DECORATION_X_AMOUNT_Y };
            if (!asksForBuilding)
                return null;

            var buildingPathId = DecorationMissionParser.FindRequiredBuildingId(Mission.@params.FirstOrDefault() ?? "");
            if (buildingPathId is null)
                return null;

            var buildingPath = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingPathId);
            return buildingPath?.Data.buildingsData[0].id;
        }
    }

    /// <summary>Character who gives the player's current mission.</summary>
    public static CharacterType MissionGiver =>
        GameData.MissionSettings.GetChapterByOrder(Mission.chapterOrder)?.character ?? CharacterType.NONE;
}
