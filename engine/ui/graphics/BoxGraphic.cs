namespace Engine;

/// <summary>A filled rectangle that can have round corners, a border and a shadow. Used for panels, buttons, cards and discs.</summary>
public sealed class BoxGraphic : Graphic
{
    BoxStyle style = BoxStyle.Plain;
    float pressedFraction;

    public BoxStyle Style
    {
        get => style;
        set => SetAndRedraw(ref style, value);
    }

    /// <summary>How far this rectangle is pressed, if it belongs to a button: at 0 its raised lower edge is fully visible, at 1 not at all.</summary>
    public float PressedFraction
    {
        get => pressedFraction;
        set => SetAndRedraw(ref pressedFraction, value);
    }

    /// <summary>True if this is a plain rectangle of a single colour.</summary>
    internal bool IsOneColour => style is { GradientBottomColour: null, CornerRadius: 0, EdgeHeight: 0, BorderWidth: 0, GlossStrength: 0, ShadowWidth: 0 };

    public override bool IsInvisible =>
        base.IsInvisible || style is { FillColour.A: <= 0, GradientBottomColour: null, EdgeHeight: 0, BorderWidth: 0, GlossStrength: 0, ShadowWidth: 0 };

    public override float PaintMarginOutsideRect => style.PaintMarginOutsideBox;

    public override void Paint(IPainter painter, Box2 area) => painter.PaintBox(area, style, Tint, pressedFraction);
}
