namespace Engine;

/// <summary>The appearance of a text. Sizes are in units of the canvas.</summary>
public sealed record TextStyle
{
    public static readonly TextStyle Default = new();

    public float FontSize { get; init; } = 18;

    /// <summary>The smallest font size to which the text may shrink to fit into its area; 0 if it must not shrink.</summary>
    public float MinFontSize { get; init; }

    public FontWeight Weight { get; init; } = FontWeight.SemiBold;
    public Colour Colour { get; init; } = Colour.Black;

    /// <summary>The colour at the bottom of the letters, if they have a gradient; null for a single colour.</summary>
    public Colour? GradientBottomColour { get; init; }

    public Colour? OutlineColour { get; init; }
    public float OutlineWidth { get; init; } = 2;

    /// <summary>How far below the letters their outline is repeated, which makes them look raised.</summary>
    public float OutlineDrop { get; init; }

    public TextAlign Align { get; init; } = TextAlign.Left;
    public TextVerticalAlign VerticalAlign { get; init; } = TextVerticalAlign.Middle;

    /// <summary>True if the text is broken into lines at the width of its area.</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>True if a text that doesn't fit ends with "…".</summary>
    public bool Shortens { get; init; } = true;

    public float LineHeightFactor { get; init; } = 1.22f;

    /// <summary>False if tags are shown like all other letters. Use this for texts that players have typed.</summary>
    public bool ReadsTags { get; init; } = true;
}

public enum FontWeight
{
    Regular,
    Medium,
    SemiBold,
    Bold,
}

public enum TextAlign
{
    Left,
    Centre,
    Right,
}

public enum TextVerticalAlign
{
    Top,
    Middle,
    Bottom,
}
