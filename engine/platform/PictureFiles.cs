using SkiaSharp;

namespace Engine.Platform;

/// <summary>Functions that read pictures from files.</summary>
public static class PictureFiles
{
    /// <summary>The largest accepted width and height. A damaged file of a few bytes can claim to hold billions of pixels.</summary>
    const int MaxSide = 8192;

    /// <summary>Opens a PNG, JPEG or WebP file. Returns null and logs an error if it can't be read. The pixels are read
    /// later, each time they are needed, so the file must stay where it is.</summary>
    public static Picture? Load(string path)
    {
        try
        {
            using var codec = OpenCodec(File.ReadAllBytes(path));
            return new Picture(codec.Info.Width, codec.Info.Height, path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            LogFailure(path, failure);
            return null;
        }
    }

    public static unsafe Picture Decode(ReadOnlySpan<byte> fileBytes)
    {
        using var codec = OpenCodec(fileBytes);
        var picture = new Picture(codec.Info.Width, codec.Info.Height);
        fixed (byte* pixels = picture.Pixels)
            Decode(codec, picture, (nint)pixels);
        return picture;
    }

    /// <summary>Reads the pixels of a picture's file into memory. If the file has become unreadable, logs an error and makes all pixels transparent.</summary>
    /// <param name="target">The address in memory to which the pixels are written.</param>
    internal static unsafe void ReadPixels(Picture picture, nint target)
    {
        try
        {
            using var codec = OpenCodec(File.ReadAllBytes(picture.FilePath!));
            Decode(codec, picture, target);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            var byteCount = picture.Width * picture.Height * 4;
            new Span<byte>((void*)target, byteCount).Clear();
            LogFailure(picture.FilePath!, failure);
        }
    }

    static void LogFailure(string path, Exception failure) => Log.Error($"The picture {path} can't be read: {failure.Message}");

    /// <summary>Reads the header of a picture file. Throws an exception if it is no picture, or too large.</summary>
    static SKCodec OpenCodec(ReadOnlySpan<byte> fileBytes)
    {
        using var data = SKData.CreateCopy(fileBytes);
        var codec = SKCodec.Create(data) ?? throw new InvalidDataException("it is no picture that we know");

        var width = codec.Info.Width;
        var height = codec.Info.Height;
        if (width > MaxSide || height > MaxSide)
        {
            codec.Dispose();
            throw new InvalidDataException($"it is too large ({width} x {height})");
        }

        return codec;
    }

    /// <summary>Writes the pixels of an opened file to an address in memory.</summary>
    static void Decode(SKCodec codec, Picture picture, nint target)
    {
        var result = codec.GetPixels(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), target);
        // a file whose end is missing still shows its first part
        if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
            throw new InvalidDataException($"it is damaged ({result})");
    }
}
