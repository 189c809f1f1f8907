using SkiaSharp;

namespace Engine.Platform;

/// <summary>Reads pictures from files.</summary>
public static class PictureFiles
{
    /// <summary>A file of a few bytes can claim to hold billions of pixels.</summary>
    const int LongestSide = 8192;

    /// <summary>The picture in a PNG, JPEG or WebP file; null, with the reason in the log, when it can't be read.</summary>
    public static Picture? Load(string path)
    {
        try
        {
            return Read(File.ReadAllBytes(path));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"The picture {path} can't be read: {failure.Message}");
            return null;
        }
    }

    public static unsafe Picture Read(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("it is no picture that we know");
        if (codec.Info.Width > LongestSide || codec.Info.Height > LongestSide)
            throw new InvalidDataException($"it is too large ({codec.Info.Width} x {codec.Info.Height})");
        var picture = new Picture(codec.Info.Width, codec.Info.Height);
        fixed (byte* pixels = picture.Pixels)
        {
            var result = codec.GetPixels(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                throw new InvalidDataException($"it is damaged ({result})");
        }
        return picture;
    }
}
