namespace Engine;

/// <summary>The appearance of a filled rectangle in the interface, such as a button or a panel. Distances are in units of the canvas.</summary>
public sealed record BoxStyle
{
    public static readonly BoxStyle Plain = new();

    public Colour FillColour { get; init; } = Colour.White;

    /// <summary>The colour at the bottom, if the rectangle has a gradient; null for a single colour.</summary>
    public Colour? GradientBottomColour { get; init; }

    public float CornerRadius { get; init; }

    /// <summary>True if the lower corners are square, as for the head of a panel.</summary>
    public bool RoundsTopOnly { get; init; }

    /// <summary>True if the upper corners are square, as for the foot of a panel.</summary>
    public bool RoundsBottomOnly { get; init; }

    /// <summary>The height of the darker lower edge, which makes a button look raised. It disappears while the button is pressed.</summary>
    public float EdgeHeight { get; init; }

    public Colour EdgeColour { get; init; }
    public float BorderWidth { get; init; }
    public Colour BorderColour { get; init; }

    /// <summary>How strongly the upper half of the rectangle shines, from 0 (not at all) to 1.</summary>
    public float GlossStrength { get; init; }

    /// <summary>The width of the soft shadow.</summary>
    public float ShadowWidth { get; init; }

    public Colour ShadowColour { get; init; } = new(0.1f, 0.12f, 0.2f, 0.28f);
    public float ShadowOffset { get; init; }

    /// <summary>How far the shadow or the border is painted beyond the edges of the rectangle.</summary>
    public float PaintMarginOutsideBox
    {
        get
        {
            if (ShadowWidth <= 0)
                return BorderWidth;

            // the blurred edge of a shadow reaches further than its width
            var blurredWidth = ShadowWidth * 1.6f;
            return blurredWidth + ShadowOffset;
        }
    }
}
