using Engine.Platform;
using SkiaSharp;

namespace Engine;

static class SkiaConversions
{
    public static SKColor ToSkia(this Colour colour) => new(Part(colour.R), Part(colour.G), Part(colour.B), Part(colour.A));

    static byte Part(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);

    public static unsafe SKImage ToImage(this Picture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            using var pixmap = new SKPixmap(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            return SKImage.FromPixelCopy(pixmap);
        }
    }
}
