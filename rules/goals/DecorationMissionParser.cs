namespace Vantor;

/// <summary>Finds out which building a mission wants the player to place.</summary>
public static class DecorationMissionParser
{
    /// <summary>Returns the id of the building path, or null if any rental house counts. Some missions name a single building instead of its path.</summary>
    public static string? FindBuildingPathId(string parameter) =>
        parameter.Length == 0 || parameter.Contains("renthouse", StringComparison.Ordinal) ? null
        : parameter.Contains("006_skate_lane", StringComparison.Ordinal) ? "decoration_recreation_path"
        : parameter.Contains("030_square_v_1_new", StringComparison.Ordinal) ? "decoration_square_path"
        : parameter;
}
