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
        if (fontFiles.TryGetValue($"/Assets/Inter-{weight}.ttf", out var bytes))
        {
            var typeface = SKTypeface.FromData(SKData.CreateCopy(bytes));
            if (typeface is not null)
                return typeface;
        }

        Log.Error($"The typeface Inter {weight} is missing in {FilePath}: another one takes its place");
        return SKTypeface.Default;
    }

    /// <summary>Reads the font files. They are resources of a .NET library, which is only read as data, and never loaded as code.</summary>
    static Dictionary<string, byte[]> ReadFiles()
    {
        var files = new Dictionary<string, byte[]>();
        var path = Path.Combine(AppContext.BaseDirectory, FilePath);
        try
        {
            using var library = new PEReader(System.IO.File.OpenRead(path));
            var resources = library.PEHeaders.CorHeader!.ResourcesDirectory;
            AddFilesOfResource(library.GetSectionData(resources.RelativeVirtualAddress), files);
        }
        catch (Exception failure) when (failure is IOException or BadImageFormatException or InvalidOperationException or ArgumentOutOfRangeException)
        {
            Log.Error($"{path} can't be read: {failure.Message}");
        }

        return files;
    }

    /// <summary>Adds the font files of the weights that the game uses.</summary>
    static void AddFilesOfResource(PEMemoryBlock resource, Dictionary<string, byte[]> files)
    {
        var reader = resource.GetReader();
        var resourceLength = reader.ReadInt32();
        var resourceEnd = reader.Offset + resourceLength;

        // a header lists the files, which follow after it
        var headerLength = reader.ReadInt32();
        var headerEnd = reader.Offset + headerLength;
        // skips the version
        reader.Offset += sizeof(int);
        var fileCount = reader.ReadInt32();
        for (var index = 0; index < fileCount && reader.Offset < resourceEnd; index++)
        {
            var name = reader.ReadSerializedString() ?? "";
            var distanceFromHeader = reader.ReadInt32();
            var size = reader.ReadInt32();
            var isUsed = Enum.GetNames<FontWeight>().Any(weight => name.EndsWith($"-{weight}.ttf"));
            if (isUsed)
                files[name] = resource.GetReader(headerEnd + distanceFromHeader, size).ReadBytes(size);
        }
    }

    sealed class Font : IFont
    {
        // letters are measured in this size, and their widths are then scaled to the size of the text
        const float MeasuringSize = 256;

        readonly SKFont font;

        /// <summary>The widths of common letters, by their code points; 0 until a letter is measured.</summary>
        readonly float[] commonWidths = new float[0x250];
        readonly Dictionary<int, float> rareWidths = [];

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
            var isCommon = codePoint < commonWidths.Length;
            if (isCommon)
            {
                var isUnknown = commonWidths[codePoint] <= 0;
                if (isUnknown)
                    commonWidths[codePoint] = MeasureWidth(codePoint);
                return commonWidths[codePoint];
            }

            if (!rareWidths.TryGetValue(codePoint, out var width))
            {
                width = MeasureWidth(codePoint);
                rareWidths[codePoint] = width;
            }

            return width;
        }

        float MeasureWidth(int codePoint) => font.MeasureText(new Rune(codePoint).ToString()) / MeasuringSize;
    }
}
