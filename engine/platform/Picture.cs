using SkiaSharp;

namespace Engine.Platform;

/// <summary>Pixels in memory: red, green, blue, alpha, the uppermost row first, colours multiplied with their alpha.</summary>
public sealed record Picture(int Width, int Height, byte[] Pixels)
{
    public Picture(int width, int height) : this(width, height, new byte[width * height * 4]) { }

    /// <summary>The pixel at a place counted from the upper left corner.</summary>
    public (byte R, byte G, byte B, byte A) this[int x, int y]
    {
        get
        {
            var at = (y * Width + x) * 4;
            return (Pixels[at], Pixels[at + 1], Pixels[at + 2], Pixels[at + 3]);
        }
    }

    /// <summary>The pixels with colours that are not multiplied with their alpha.</summary>
    public byte[] ToStraightAlpha()
    {
        var straight = (byte[])Pixels.Clone();
        for (var at = 0; at < straight.Length; at++)
            if (at % 4 != 3 && straight[at | 3] is var alpha and > 0)
                straight[at] = (byte)Math.Min(255, straight[at] * 255 / alpha);
        return straight;
    }

    public byte[] ToPng() => Pack(static pixmap => pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 5)));

    /// <summary>A fifth of the size, for pictures that are only looked at.</summary>
    byte[] ToWebp() => Pack(static pixmap => pixmap.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, 90)));

    unsafe byte[] Pack(Func<SKPixmap, SKData?> encode)
    {
        fixed (byte* pixels = Pixels)
        {
            using var pixmap = new SKPixmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            using var data = encode(pixmap);
            return data?.ToArray() ?? throw new InvalidOperationException($"a picture of {Width} x {Height} can't be written");
        }
    }

    /// <summary>As WebP when the name ends in .webp, otherwise as PNG.</summary>
    public void Save(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
        File.WriteAllBytes(path, Path.GetExtension(path) == ".webp" ? ToWebp() : ToPng());
    }
}
