namespace Engine;

/// <summary>The drawing functions that graphics of the interface use to paint themselves. Coordinates are in units of the canvas, y up.</summary>
public interface IPainter
{
    /// <summary>Paints a filled rectangle, such as the background of a button.</summary>
    /// <param name="pressedFraction">How far the rectangle's button is pressed, from 0 to 1.</param>
    void PaintBox(in Box2 area, BoxStyle style, Colour tint, float pressedFraction = 0);

    /// <summary>Paints a picture.</summary>
    /// <param name="visibleFraction">The visible fraction of the picture, if its style has a <see cref="PictureStyle.PartialFillDirection"/>.</param>
    void PaintPicture(Picture picture, in Box2 area, PictureStyle style, Colour tint, float visibleFraction = 1);

    /// <summary>Paints a text.</summary>
    /// <param name="topLeft">The upper left corner of the text.</param>
    /// <param name="visibleLetterCount">How many letters are visible.</param>
    void PaintText(TextLayout text, Vector2 topLeft, Colour tint, int visibleLetterCount = int.MaxValue);
}
