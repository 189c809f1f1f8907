namespace Engine;

/// <summary>The icons and the colour gradients that texts can contain. The game sets them once, at its start.</summary>
public static class RichTextResources
{
    public static Func<int, Picture?> FindIconByNumber { get; set; } = static _ => null;

    /// <summary>Named pairs of colours, top and bottom, for the gradient tag in texts.</summary>
    public static Dictionary<string, (Colour Above, Colour Below)> TopToBottomGradientsByName { get; } = new(StringComparer.OrdinalIgnoreCase);
}
