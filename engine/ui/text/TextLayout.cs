namespace Engine;

/// <summary>A piece of a line in which everything has the same look: letters, or a single icon.</summary>
/// <param name="X">Distance from the left edge of the text's area.</param>
/// <param name="Baseline">Distance from the top of the text.</param>
/// <param name="FirstLetterIndex">The number of letters in the text before this piece.</param>
public readonly record struct TextRun(string Letters, Picture? Icon, float X, float Baseline,
    float Width, float Size, FontWeight Weight, Colour Colour, Colour BottomColour, int FirstLetterIndex);

/// <summary>A text that is divided into lines, ready to be painted.</summary>
public sealed class TextLayout
{
    const float IconSize = 1.25f;

    /// <summary>The space after an icon, and the additional space if a letter follows directly, both as a fraction of the font size.</summary>
    const float IconGap = 0.1f, LetterGap = 0.15f;

    /// <summary>Marks where a word may be hyphenated. It is only visible if a line ends there.</summary>
    const char SoftHyphen = '\u00ad';

    TextLayout(TextStyle style, List<TextRun> runs, Vector2 size, int letters, float scale) =>
        (Style, Runs, Size, LetterCount, FontSizeMultiplier) = (style, runs, size, letters, scale);

    public TextStyle Style { get; }
    public IReadOnlyList<TextRun> Runs { get; }

    /// <summary>The size of all lines together.</summary>
    public Vector2 Size { get; }

    /// <summary>The number of letters and icons in the text.</summary>
    public int LetterCount { get; }

    /// <summary>The factor by which the text was shrunk to fit; 1 if it wasn't.</summary>
    public float FontSizeMultiplier { get; }

    /// <summary>Lays out a text in an area of this size. Without a size, the text takes as much space as it needs.</summary>
    public static TextLayout Create(string text, TextStyle style, Vector2? availableSize = null)
    {
        var width = availableSize?.X ?? float.PositiveInfinity;
        var height = availableSize?.Y ?? float.PositiveInfinity;
        var glyphs = RichTextParser.Parse(text, style);
        var scale = 1f;
        var lines = BreakIntoLines(glyphs, style, scale, width, out var isTorn);
        var minScale = style.MinFontSize > 0 ? MathF.Min(1, style.MinFontSize / style.FontSize) : 1;
        while (scale > minScale && (isTorn || !FitsInArea(lines, style, scale, width, height)))
        {
            scale = MathF.Max(minScale, scale - 0.04f);
            lines = BreakIntoLines(glyphs, style, scale, width, out isTorn);
        }

        if (style.Shortens && !FitsInArea(lines, style, scale, width, height))
            ShortenLines(lines, style, scale, width, height);
        else if (style.Align == TextAlign.Centre && lines.Count is > 1 and <= 4)
            lines = BalanceLines(lines, glyphs, style, scale, width);
        return PlaceRuns(lines, style, scale, availableSize?.X, glyphs.Count);
    }

    static float GetLineHeight(TextStyle style, float scale) => style.FontSize * scale * style.LineHeightFactor;

    static bool FitsInArea(List<List<PlacedGlyph>> lines, TextStyle style, float scale, float width, float height) =>
        lines.Count * GetLineHeight(style, scale) <= height + GetLineHeight(style, scale) * 0.25f
        && lines.TrueForAll(line => GetLineWidth(line) <= width + 0.5f);

    static float GetLineWidth(List<PlacedGlyph> line)
    {
        var width = 0f;
        var trailing = 0f;
        foreach (var (glyph, advance) in line)
        {
            width += advance;
            trailing = glyph.CodePoint == ' ' ? trailing + advance : 0;
        }
        return width - trailing;
    }

    static float MeasureGlyph(in Glyph glyph, TextStyle style, float scale) => glyph.CodePoint == 0
        ? glyph.Style.Size * scale * (IconSize + IconGap)
        : Fonts.GetFont(GetWeight(glyph, style)).GetLetterWidthPerFontSize(glyph.CodePoint) * glyph.Style.Size * scale;

    static FontWeight GetWeight(in Glyph glyph, TextStyle style) => glyph.Style.IsBold ? FontWeight.Bold : style.Weight;

    /// <summary>Divides a text into lines, at spaces and after hyphens. A word is only torn apart if it is wider than the area.</summary>
    /// <param name="isTorn">True if a word was torn apart.</param>
    static List<List<PlacedGlyph>> BreakIntoLines(List<Glyph> glyphs, TextStyle style, float scale, float width, out bool isTorn)
    {
        isTorn = false;
        var lines = new List<List<PlacedGlyph>> { new() };
        var used = 0f;
        var breakAt = 0;
        PlacedGlyph? hyphen = null;
        for (var index = 0; index < glyphs.Count; index++)
        {
            var line = lines[^1];
            var glyph = glyphs[index];
            if (glyph.CodePoint == SoftHyphen)
            {
                // hyphenates a word only if the line has no other place to break; otherwise, the whole word moves to the next line
                var dash = glyph with { CodePoint = '-' };
                if ((breakAt == 0 || hyphen is not null)
                    && new PlacedGlyph(dash, MeasureGlyph(dash, style, scale)) is var placed && used + placed.Width <= width)
                {
                    breakAt = line.Count;
                    hyphen = placed;
                }

                continue;
            }

            if (glyph.CodePoint == '\n')
            {
                lines.Add([]);
                used = 0;
                breakAt = 0;
                hyphen = null;
                continue;
            }

            var advance = MeasureGlyph(glyph, style, scale);
            if (glyph.CodePoint == 0 && index + 1 < glyphs.Count && glyphs[index + 1].CodePoint > ' ')
                advance += glyph.Style.Size * scale * LetterGap;
            if (style.Wraps && used + advance > width + 0.01f && glyph.CodePoint != ' ' && line.Count > 0)
            {
                isTorn |= breakAt == 0;
                var at = breakAt > 0 ? breakAt : line.Count;
                var rest = line.GetRange(at, line.Count - at);
                line.RemoveRange(at, line.Count - at);
                if (hyphen is { } end)
                    line.Add(end);
                lines.Add(rest);
                line = rest;
                used = rest.Sum(static placed => placed.Width);
                breakAt = 0;
                hyphen = null;
            }

            line.Add(new PlacedGlyph(glyph, advance));
            used += advance;
            if (glyph.CodePoint is ' ' or '-' or 0)
            {
                breakAt = line.Count;
                hyphen = null;
            }
        }

        return lines;
    }

    /// <summary>Makes the lines of a centred text about equally long, so that the last line isn't a single short word. A text with line breaks of its own isn't
    /// changed.</summary>
    static List<List<PlacedGlyph>> BalanceLines(List<List<PlacedGlyph>> lines, List<Glyph> glyphs, TextStyle style, float scale, float width)
    {
        if (glyphs.Exists(static glyph => glyph.CodePoint == '\n'))
            return lines;

        for (var fraction = 0.55f; fraction < 0.96f; fraction += 0.05f)
        {
            var narrowerLines = BreakIntoLines(glyphs, style, scale, width * fraction, out _);
            if (narrowerLines.Count == lines.Count && narrowerLines.SkipLast(1).All(static line => line[^1].Glyph.CodePoint == ' '))
                return narrowerLines;
        }

        return lines;
    }

    static void ShortenLines(List<List<PlacedGlyph>> lines, TextStyle style, float scale, float width, float height)
    {
        var maxLines = Math.Max(1, (int)((height + GetLineHeight(style, scale) * 0.25f) / GetLineHeight(style, scale)));
        var isCut = lines.Count > maxLines;
        if (isCut)
            lines.RemoveRange(maxLines, lines.Count - maxLines);
        for (var index = 0; index < lines.Count; index++)
        {
            var line = lines[index];
            if (line.Count == 0 || (GetLineWidth(line) <= width + 0.5f && !(isCut && index == lines.Count - 1)))
                continue;
            var dots = new Glyph('…', 0, line[^1].Glyph.Style);
            var dotsWidth = MeasureGlyph(dots, style, scale);
            while (line.Count > 0 && (GetLineWidth(line) + dotsWidth > width || line[^1].Glyph.CodePoint == ' '))
                line.RemoveAt(line.Count - 1);
            line.Add(new PlacedGlyph(dots, dotsWidth));
        }
    }

    static TextLayout PlaceRuns(List<List<PlacedGlyph>> lines, TextStyle style, float scale, float? availableWidth, int letters)
    {
        var runs = new List<TextRun>(lines.Count);
        var height = GetLineHeight(style, scale);
        var widest = lines.Max(GetLineWidth);
        var font = Fonts.GetFont(style.Weight);
        var builder = new StringBuilder();
        var first = 0;
        for (var row = 0; row < lines.Count; row++)
        {
            var line = lines[row];
            var spare = (availableWidth ?? widest) - GetLineWidth(line);
            var x = style.Align switch { TextAlign.Centre => spare / 2, TextAlign.Right => spare, _ => 0 };

            // centres the capital letters in the height of the line
            var baseline = row * height + (height + font.CapitalHeightPerFontSize * style.FontSize * scale) / 2;
            for (var at = 0; at < line.Count;)
            {
                var (glyph, width) = line[at];
                var size = glyph.Style.Size * scale;
                var (above, below) = glyph.Style.Gradient
                    ?? (glyph.Style.Colour is { } colour ? (colour, colour) : (style.Colour, style.GradientBottomColour ?? style.Colour));
                var next = at + 1;
                if (glyph.CodePoint != 0)
                {
                    builder.Clear().Append(new Rune(glyph.CodePoint).ToString());
                    for (; next < line.Count && line[next].Glyph.CodePoint != 0 && line[next].Glyph.Style == glyph.Style; next++)
                    {
                        builder.Append(new Rune(line[next].Glyph.CodePoint).ToString());
                        width += line[next].Width;
                    }
                }

                runs.Add(new TextRun(glyph.CodePoint == 0 ? "" : builder.ToString(),
                    glyph.CodePoint == 0 ? RichTextResources.FindIconByNumber(glyph.IconNumber) : null,
                    x, baseline, width, size, GetWeight(glyph, style), above, below, first));
                first += next - at;
                x += width;
                at = next;
            }
        }

        return new TextLayout(style, runs, new Vector2(widest, lines.Count * height), letters, scale);
    }

    /// <summary>Returns the width and height of an icon in a text with this font size.</summary>
    public static float GetIconSize(float fontSize) => fontSize * IconSize;

    readonly record struct PlacedGlyph(Glyph Glyph, float Width);
}
