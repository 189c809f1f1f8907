using SkiaSharp;

namespace Engine;

/// <summary>The painting library is several times faster where blue comes first in a pixel, and textures want red first.
/// So it paints with red and blue exchanged, on what it takes for its favourite kind of pixels.</summary>
static class SkiaConversions
{
    public const SKColorType Pixels = SKColorType.Bgra8888;

    public static SKColor ToSkia(this Colour colour) => new(Part(colour.B), Part(colour.G), Part(colour.R), Part(colour.A));

    /// <summary>A filter that mixes the colours by a tint and a share of grey.</summary>
    public static SKColorFilter Filter(Colour tint, float grey, float red, float green, float blue)
    {
        var (colour, r, g, b) = (1 - grey, red * grey, green * grey, blue * grey);
        return SKColorFilter.CreateColorMatrix(
        [
            tint.B * (b + colour), tint.B * g, tint.B * r, 0, 0,
            tint.G * b, tint.G * (g + colour), tint.G * r, 0, 0,
            tint.R * b, tint.R * g, tint.R * (r + colour), 0, 0,
            0, 0, 0, tint.A, 0,
        ]);
    }

    static byte Part(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
