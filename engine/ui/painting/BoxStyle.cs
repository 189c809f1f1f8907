namespace Engine;

/// <summary>How a box looks. Distances are units of its canvas.</summary>
public sealed record BoxStyle
{
    public static readonly BoxStyle Plain = new();

    public Colour Fill { get; init; } = Colour.White;

    /// <summary>The colour at the lower end, when it runs into another.</summary>
    public Colour? FillBelow { get; init; }

    public float Radius { get; init; }

    /// <summary>Keeps the lower corners square: heads of panels.</summary>
    public bool RoundTopOnly { get; init; }

    /// <summary>Keeps the upper corners square: feet of panels.</summary>
    public bool RoundBottomOnly { get; init; }

    /// <summary>The darker lower edge on which the box stands; it closes when the box is pressed.</summary>
    public float Edge { get; init; }

    public Colour EdgeColour { get; init; }
    public float Border { get; init; }
    public Colour BorderColour { get; init; }

    /// <summary>How strongly light shines on the upper half.</summary>
    public float Gloss { get; init; }

    /// <summary>Width of the soft shadow.</summary>
    public float Shadow { get; init; }

    public Colour ShadowColour { get; init; } = new(0.1f, 0.12f, 0.2f, 0.28f);
    public float ShadowDrop { get; init; }

    public float Overhang => Shadow > 0 ? Shadow * 1.6f + ShadowDrop : Border;
}
