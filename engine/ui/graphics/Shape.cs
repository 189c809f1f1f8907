namespace Engine;

/// <summary>A box: panels, buttons, cards, pills, discs.</summary>
public sealed class Shape : Graphic
{
    BoxStyle style = BoxStyle.Plain;
    float pressed;

    public BoxStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>How far its lower edge is closed: 0 stands out, 1 is pressed flat.</summary>
    public float Pressed
    {
        get => pressed;
        set => Set(ref pressed, value);
    }

    /// <summary>Any part of it looks like any other.</summary>
    internal bool IsOneColour => style is { FillBelow: null, Radius: 0, Edge: 0, Border: 0, Gloss: 0, Shadow: 0 };

    public override bool IsClear => base.IsClear || style is { Fill.A: <= 0, FillBelow: null, Edge: 0, Border: 0, Gloss: 0, Shadow: 0 };

    public override float Overhang => style.Overhang;

    public override void Paint(IPainter painter, Box2 area) => painter.Box(area, style, Tint, pressed);
}
