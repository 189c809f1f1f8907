namespace Engine;

/// <summary>What graphics paint with. Coordinates are units of the canvas, y up.</summary>
public interface IPainter
{
    /// <param name="pressed">How far the lower edge is closed, 0 to 1.</param>
    void Box(in Box2 area, BoxStyle style, Colour tint, float pressed = 0);

    /// <param name="fill">The share that is shown, where the style fills.</param>
    void Picture(Picture picture, in Box2 area, PictureStyle style, Colour tint, float fill = 1);

    /// <param name="corner">Upper left corner of the laid out text.</param>
    /// <param name="letters">How many letters are shown yet.</param>
    void Text(TextLayout text, Vector2 corner, Colour tint, int letters = int.MaxValue);
}
