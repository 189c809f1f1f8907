namespace Engine;

/// <summary>A box with various styles, for panels, buttons, cards and discs.</summary>
public sealed class BoxGraphic : Graphic
{
    BoxStyle style = BoxStyle.Plain;
    float pressed;

    public BoxStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>How far the box is pressed: at 0 its lower edge is fully visible, at 1 not at all.</summary>
    public float Pressed
    {
        get => pressed;
        set => Set(ref pressed, value);
    }

    /// <summary>True if the box is a plain area of a single colour.</summary>
    internal bool IsOneColour => style is { FillBelow: null, Radius: 0, Edge: 0, Border: 0, Gloss: 0, Shadow: 0 };

    public override bool IsInvisible => base.IsInvisible || style is { Fill.A: <= 0, FillBelow: null, Edge: 0, Border: 0, Gloss: 0, Shadow: 0 };

    public override float Overhang => style.Overhang;

    public override void Paint(IPainter painter, Box2 area) => painter.Box(area, style, Tint, pressed);
}
