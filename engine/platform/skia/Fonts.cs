using System.Reflection.PortableExecutable;
using SkiaSharp;

namespace Engine;

/// <summary>The game's typeface in all its weights. If its file is missing, the system's default typeface is used.</summary>
public static class Fonts
{
    const string FilePath = "fonts/Inter.fonts";

    static readonly Dictionary<string, byte[]> fontFiles = ReadFiles();
    static readonly Font[] fonts = [.. Enum.GetValues<FontWeight>().Select(static weight => new Font(OpenTypeface(weight)))];

    public static IFont GetFont(FontWeight weight) => fonts[(int)weight];

    internal static SKTypeface GetTypeface(FontWeight weight) => fonts[(int)weight].Typeface;

    static SKTypeface OpenTypeface(FontWeight weight)
    {
        if (fontFiles.TryGetValue($"/Assets/Inter-{weight}.ttf", out var bytes) && SKTypeface.FromData(SKData.CreateCopy(bytes)) is { } typeface)
            return typeface;
        Log.Error($"The typeface Inter {weight} is missing in {FilePath}: another one takes its place");
        return SKTypeface.Default;
    }

    /// <summary>Reads the font files from the resource of a .NET library. The resource begins with a header: the header's length, a version, the number of
    /// files, and the name, offset and size of each file. Offsets count from the end of the header.</summary>
    static Dictionary<string, byte[]> ReadFiles()
    {
        var found = new Dictionary<string, byte[]>();
        var path = Path.Combine(AppContext.BaseDirectory, FilePath);
        try
        {
            using var library = new PEReader(System.IO.File.OpenRead(path));
            var directory = library.PEHeaders.CorHeader!.ResourcesDirectory;
            var section = library.GetSectionData(directory.RelativeVirtualAddress);
            var reader = section.GetReader();
            var end = reader.ReadInt32() + reader.Offset;
            var list = reader.Offset + sizeof(int) + section.GetReader(reader.Offset, sizeof(int)).ReadInt32();
            reader.Offset += 2 * sizeof(int);
            for (var left = reader.ReadInt32(); left > 0 && reader.Offset < end; left--)
            {
                var name = reader.ReadSerializedString() ?? "";
                var offset = reader.ReadInt32();
                var size = reader.ReadInt32();
                if (Enum.GetNames<FontWeight>().Any(weight => name.EndsWith($"-{weight}.ttf")))
                    found[name] = section.GetReader(list + offset, size).ReadBytes(size);
            }
        }
        catch (Exception failure) when (failure is IOException or BadImageFormatException or InvalidOperationException or ArgumentOutOfRangeException)
        {
            Log.Error($"{path} can't be read: {failure.Message}");
        }

        return found;
    }

    sealed class Font : IFont
    {
        // letters are measured in this size, and their widths are then scaled to the size of the text
        const float MeasuringSize = 256;

        readonly SKFont font;
        readonly float[] advances = new float[0x250];
        readonly Dictionary<int, float> rareAdvances = [];

        public Font(SKTypeface typeface)
        {
            Typeface = typeface;
            font = new SKFont(typeface, MeasuringSize) { Subpixel = true, Hinting = SKFontHinting.None, LinearMetrics = true };
            CapitalHeightPerFontSize = font.Metrics.CapHeight / MeasuringSize;
        }

        public SKTypeface Typeface { get; }
        public float CapitalHeightPerFontSize { get; }

        public float GetLetterWidthPerFontSize(int codePoint)
        {
            if (codePoint < advances.Length)
                return advances[codePoint] > 0 ? advances[codePoint] : advances[codePoint] = MeasureWidth(codePoint);

            if (!rareAdvances.TryGetValue(codePoint, out var advance))
                rareAdvances[codePoint] = advance = MeasureWidth(codePoint);
            return advance;
        }

        float MeasureWidth(int codePoint) => font.MeasureText(new Rune(codePoint).ToString()) / MeasuringSize;
    }
}
