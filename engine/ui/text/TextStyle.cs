namespace Engine;

/// <summary>How a text is set. Sizes are units of the canvas.</summary>
public sealed record TextStyle
{
    public static readonly TextStyle Default = new();

    public float Size { get; init; } = 18;

    /// <summary>How small the text may become to fit its room; 0 keeps its size.</summary>
    public float MinSize { get; init; }

    public FontWeight Weight { get; init; } = FontWeight.SemiBold;
    public Colour Colour { get; init; } = Colour.Black;

    /// <summary>The colour at the lower end of the letters, when it runs into another.</summary>
    public Colour? ColourBelow { get; init; }

    public Colour? Outline { get; init; }
    public float OutlineWidth { get; init; } = 2;

    /// <summary>Distance of the outline's lower shadow, which lifts letters off a coloured ground.</summary>
    public float Lift { get; init; }

    public TextAlign Align { get; init; } = TextAlign.Left;
    public TextRow Row { get; init; } = TextRow.Middle;

    /// <summary>Breaks lines at the width of its room.</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>Ends what does not fit with "…".</summary>
    public bool Shortens { get; init; } = true;

    public float LineHeight { get; init; } = 1.22f;

    /// <summary>Off for what players have typed: it is shown letter by letter as it stands.</summary>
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

public enum TextRow
{
    Top,
    Middle,
    Bottom,
}
