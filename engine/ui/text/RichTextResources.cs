namespace Engine;

/// <summary>The icons and the colour gradients that texts can contain. There are none until the game adds them.</summary>
public static class RichTextResources
{
    public static Func<int, Picture?> FindIconByNumber { get; set; } = static _ => null;

    /// <summary>Named pairs of colours, top and bottom, for the gradient tag in texts.</summary>
    public static Dictionary<string, (Colour Above, Colour Below)> TopToBottomGradientsByName { get; } = new(StringComparer.OrdinalIgnoreCase);
}
