namespace Vantor;

/// <summary>Reads from a mission's parameter which building the player must place.</summary>
public static class DecorationMissionParser
{
    /// <summary>Returns the id of the building that the player must place, or null if any rental house counts for the mission.</summary>
    public static string? FindRequiredBuildingId(string missionParameter)
    {
        if (missionParameter.Length == 0 || missionParameter.Contains("renthouse", StringComparison.Ordinal))
            return null;

        // instead of a building, a mission can name one of these two upgrade levels
        if (missionParameter.Contains("006_skate_lane", StringComparison.Ordinal))
            return "decoration_recreation_path";
        if (missionParameter.Contains("030_square_v_1_new", StringComparison.Ordinal))
            return "decoration_square_path";

        return missionParameter;
    }
}
