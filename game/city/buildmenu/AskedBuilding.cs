namespace Vantor;

/// <summary>What the player is asked to place in town just now.</summary>
static class AskedBuilding
{
    static PlayerMissionData Mission => Containers.Get<RuntimePlayerMissionScriptable>().Data;

    /// <summary>Its first level, as the build menu names it; none for any house, and while he is asked for something else.</summary>
    public static string? Id => Mission is { status: MissionStatus.ONGOING, type: MissionType.OWN_DECORATION_X_AMOUNT_Y } mission && DecorationGoal.FindPath(mission.@params.FirstOrDefault() ?? "") is { } path
        ? Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(path)?.Data.buildingsData[0].id
        : null;

    /// <summary>Whoever asks for it.</summary>
    public static CharacterType Asker => Containers.Get<SettingsMissionsScriptable>().Data.GetChapterByOrder(Mission.chapterOrder)?.character ?? CharacterType.NONE;
}
