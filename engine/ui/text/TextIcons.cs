namespace Engine;

/// <summary>The small pictures that stand inside texts, by number. The game hands them in once.</summary>
public static class TextIcons
{
    public static Func<int, Picture?> Find { get; set; } = static _ => null;

    /// <summary>Named pairs of colours, upper and lower, that texts may ask for.</summary>
    public static Dictionary<string, (Colour Above, Colour Below)> Gradients { get; } = new(StringComparer.OrdinalIgnoreCase);
}
