using SkiaSharp;

namespace Engine.Platform;

/// <summary>An image: red, green, blue and alpha of each pixel, top row first. Colours are premultiplied with alpha.</summary>
public sealed class Picture
{
    readonly WeakReference<byte[]> cachedPixels = new(null!);
    readonly byte[]? pixels;

    public Picture(int width, int height, byte[] pixels) => (Width, Height, this.pixels) = (width, height, pixels);

    public Picture(int width, int height) : this(width, height, new byte[width * height * 4]) { }

    internal Picture(int width, int height, string file) => (Width, Height, FilePath) = (width, height, file);

    public int Width { get; }

    public int Height { get; }

    /// <summary>The file from which the pixels are read each time they are needed; null if they are kept in memory.</summary>
    internal string? FilePath { get; }

    public unsafe byte[] Pixels
    {
        get
        {
            if (pixels is not null)
                return pixels;
            if (cachedPixels.TryGetTarget(out var cached))
                return cached;

            var readPixels = new byte[Width * Height * 4];
            fixed (byte* start = readPixels)
                PictureFiles.ReadPixels(this, (nint)start);
            cachedPixels.SetTarget(readPixels);
            return readPixels;
        }
    }

    /// <summary>The colour of a pixel, counted from the upper left corner.</summary>
    public (byte R, byte G, byte B, byte A) this[int x, int y]
    {
        get
        {
            var at = (y * Width + x) * 4;
            return (Pixels[at], Pixels[at + 1], Pixels[at + 2], Pixels[at + 3]);
        }
    }

    /// <summary>Returns all pixels, converted to colours that aren't premultiplied with alpha.</summary>
    public byte[] ToStraightAlpha()
    {
        var straight = (byte[])Pixels.Clone();
        for (var pixel = 0; pixel < straight.Length; pixel += 4)
        {
            var alpha = straight[pixel + 3];
            if (alpha == 0)
                continue;

            for (var component = pixel; component < pixel + 3; component++)
                straight[component] = (byte)Math.Min(255, straight[component] * 255 / alpha);
        }

        return straight;
    }

    public byte[] ToPng() => Encode(static pixmap => pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 5)));

    /// <summary>Returns the picture as a WebP file. That loses some detail, but takes a fifth of the space of a PNG.</summary>
    byte[] ToWebp() => Encode(static pixmap => pixmap.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, 90)));

    unsafe byte[] Encode(Func<SKPixmap, SKData?> encode)
    {
        fixed (byte* pixels = Pixels)
        {
            using var pixmap = new SKPixmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            using var fileData = encode(pixmap);
            if (fileData is null)
                throw new InvalidOperationException($"a picture of {Width} x {Height} can't be written");
            return fileData.ToArray();
        }
    }

    /// <summary>Saves the picture as WebP if the name ends in .webp, otherwise as PNG. Creates the folder if it is missing.</summary>
    public void Save(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);

        var isWebp = Path.GetExtension(path) == ".webp";
        System.IO.File.WriteAllBytes(path, isWebp ? ToWebp() : ToPng());
    }
}
