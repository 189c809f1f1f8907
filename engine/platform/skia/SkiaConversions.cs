using SkiaSharp;

namespace Engine;

/// <summary>Converts values of the engine for the Skia library. Skia paints several times faster if blue is the first byte of each pixel. Textures need red
/// there, so Skia gets all colours with red and blue swapped.</summary>
static class SkiaConversions
{
    public const SKColorType PixelFormat = SKColorType.Bgra8888;

    public static SKColor ToSkia(this Colour colour) => new(ToByte(colour.B), ToByte(colour.G), ToByte(colour.R), ToByte(colour.A));

    /// <summary>Returns a filter that multiplies colours by a tint, and fades them to grey (0: not at all, 1: completely). The last three parameters
    /// say how much red, green and blue contribute to the grey.</summary>
    public static SKColorFilter CreateColourFilter(Colour tint, float greyness, float redWeight, float greenWeight, float blueWeight)
    {
        // each component keeps a share of itself, and gets the rest from the grey, which is mixed from red, green and blue
        var ownShare = 1 - greyness;
        var redShare = redWeight * greyness;
        var greenShare = greenWeight * greyness;
        var blueShare = blueWeight * greyness;

        // one row for each component; blue comes before green and red, because Skia gets all colours with red and blue swapped
        return SKColorFilter.CreateColorMatrix(
        [
            tint.B * (blueShare + ownShare), tint.B * greenShare, tint.B * redShare, 0, 0,
            tint.G * blueShare, tint.G * (greenShare + ownShare), tint.G * redShare, 0, 0,
            tint.R * blueShare, tint.R * greenShare, tint.R * (redShare + ownShare), 0, 0,
            0, 0, 0, tint.A, 0,
        ]);
    }

    public static SKRect ToSkia(this Box2 box) => new(box.Min.X, box.Min.Y, box.Max.X, box.Max.Y);

    public static SKMatrix ToSkia(this Matrix3x2 matrix) => new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);

    static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
