namespace Vantor;

/// <summary>What a mission means that asks for a building from the catalogue of the city.</summary>
public static class DecorationGoal
{
    /// <summary>The path of the building; none for any house that pays rent. Some are named by their first building.</summary>
    public static string? FindPath(string parameter) =>
        parameter.Length == 0 || parameter.Contains("renthouse", StringComparison.Ordinal) ? null
        : parameter.Contains("006_skate_lane", StringComparison.Ordinal) ? "decoration_recreation_path"
        : parameter.Contains("030_square_v_1_new", StringComparison.Ordinal) ? "decoration_square_path"
        : parameter;
}
