using System.Runtime.InteropServices;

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
    /// <summary>The width and height of an icon, as a fraction of the font size.</summary>
    const float IconSize = 1.25f;

    /// <summary>The space after an icon, as a fraction of the font size.</summary>
    const float IconGap = 0.1f;

    /// <summary>By how much a text that doesn't fit is shrunk in one step, as a fraction of its normal size.</summary>
    const float ShrinkStep = 0.04f;

    /// <summary>How far the last line may reach below the text's area, as a fraction of the line's height.</summary>
    const float AllowedLineOverflow = 0.25f;

    /// <summary>How far a line may reach beyond the width of the text's area, in units.</summary>
    const float AllowedWidthOverflow = 0.5f;

    /// <summary>The lines of a centred text get about equally long if there are at most this many.</summary>
    const int MaxBalancedLines = 4;

    TextLayout(TextStyle style, List<TextRun> runs, Vector2 size, int letterCount, float fontScale)
    {
        Style = style;
        Runs = runs;
        Size = size;
        LetterCount = letterCount;
        FontSizeMultiplier = fontScale;
    }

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
        var (lines, fontScale) = ShrinkUntilTextFits(glyphs, style, width, height);

        var mustShorten = style.Shortens && !FitsInArea(lines, style, fontScale, width, height);
        if (mustShorten)
            ShortenLines(lines, style, fontScale, width, height);
        else if (style.Align == TextAlign.Centre && lines.Count is > 1 and <= MaxBalancedLines)
            lines = BalanceLines(lines, glyphs, style, fontScale, width);

        var runs = PlaceRuns(lines, style, fontScale, availableSize?.X);
        var size = new Vector2(GetWidestLineWidth(lines), lines.Count * GetLineHeight(style, fontScale));
        return new TextLayout(style, runs, size, glyphs.Count, fontScale);
    }

    /// <summary>Divides a text into lines, with the largest font size at which it fits in the area. If it doesn't fit at any allowed size, uses the smallest
    /// one.</summary>
    static (List<List<PlacedGlyph>> Lines, float FontScale) ShrinkUntilTextFits(List<Glyph> glyphs, TextStyle style, float width, float height)
    {
        var fontScale = 1f;
        var minFontScale = style.MinFontSize > 0 ? MathF.Min(1, style.MinFontSize / style.FontSize) : 1;
        var brokenText = new TextLineBreaker(glyphs, style, fontScale, width);
        while (fontScale > minFontScale)
        {
            var fits = !brokenText.HasTornWord && FitsInArea(brokenText.Lines, style, fontScale, width, height);
            if (fits)
                break;

            fontScale = MathF.Max(minFontScale, fontScale - ShrinkStep);
            brokenText = new TextLineBreaker(glyphs, style, fontScale, width);
        }

        return (brokenText.Lines, fontScale);
    }

    static float GetLineHeight(TextStyle style, float fontScale) => style.FontSize * fontScale * style.LineHeightFactor;

    static bool FitsInArea(List<List<PlacedGlyph>> lines, TextStyle style, float fontScale, float width, float height)
    {
        var lineHeight = GetLineHeight(style, fontScale);
        var fitsInHeight = lines.Count * lineHeight <= height + lineHeight * AllowedLineOverflow;
        return fitsInHeight && lines.TrueForAll(line => GetLineWidth(line) <= width + AllowedWidthOverflow);
    }

    static float GetWidestLineWidth(List<List<PlacedGlyph>> lines) => lines.Max(GetLineWidth);

    /// <summary>Returns the width of a line without the spaces at its end.</summary>
    static float GetLineWidth(List<PlacedGlyph> line)
    {
        var width = 0f;
        var widthOfLastSpaces = 0f;
        foreach (var (glyph, glyphWidth) in line)
        {
            width += glyphWidth;
            widthOfLastSpaces = glyph.CodePoint == ' ' ? widthOfLastSpaces + glyphWidth : 0;
        }

        return width - widthOfLastSpaces;
    }

    /// <summary>Returns the width that a letter takes in a line, or an icon with the space after it.</summary>
    internal static float MeasureGlyph(in Glyph glyph, TextStyle style, float fontScale)
    {
        if (glyph.IsIcon)
            return glyph.Style.Size * fontScale * (IconSize + IconGap);

        var font = Fonts.GetFont(GetWeight(glyph, style));
        return font.GetLetterWidthPerFontSize(glyph.CodePoint) * glyph.Style.Size * fontScale;
    }

    static FontWeight GetWeight(in Glyph glyph, TextStyle style) => glyph.Style.IsBold ? FontWeight.Bold : style.Weight;

    /// <summary>Makes the lines of a centred text about equally long, so that the last line isn't a single short word. A text with line breaks of its own isn't
    /// changed.</summary>
    static List<List<PlacedGlyph>> BalanceLines(List<List<PlacedGlyph>> lines, List<Glyph> glyphs, TextStyle style, float fontScale, float width)
    {
        if (glyphs.Exists(static glyph => glyph.CodePoint == '\n'))
            return lines;

        // makes the lines as narrow as possible without needing more of them; tries 55 % of the width first, and 95 % last
        for (var widthFraction = 0.55f; widthFraction < 0.96f; widthFraction += 0.05f)
        {
            var narrowerLines = new TextLineBreaker(glyphs, style, fontScale, width * widthFraction).Lines;
            if (narrowerLines.Count == lines.Count && narrowerLines.SkipLast(1).All(EndsBetweenWords))
                return narrowerLines;
        }

        return lines;
    }

    static bool EndsBetweenWords(List<PlacedGlyph> line) => line[^1].Glyph.CodePoint == ' ';

    /// <summary>Removes the lines that are below the text's area, and the ends of those that are too wide. "…" shows where something is missing.</summary>
    static void ShortenLines(List<List<PlacedGlyph>> lines, TextStyle style, float fontScale, float width, float height)
    {
        var lineHeight = GetLineHeight(style, fontScale);
        var allowedHeight = height + lineHeight * AllowedLineOverflow;
        var maxLineCount = Math.Max(1, (int)(allowedHeight / lineHeight));
        var hasRemovedLines = lines.Count > maxLineCount;
        if (hasRemovedLines)
            lines.RemoveRange(maxLineCount, lines.Count - maxLineCount);

        for (var index = 0; index < lines.Count; index++)
        {
            var line = lines[index];
            if (line.Count == 0)
                continue;

            var fitsInWidth = GetLineWidth(line) <= width + AllowedWidthOverflow;
            var isBeforeRemovedLines = hasRemovedLines && index == lines.Count - 1;
            if (!fitsInWidth || isBeforeRemovedLines)
                EndWithDots(line, style, fontScale, width);
        }
    }

    /// <summary>Adds "…" to a line, and removes as many letters before it as necessary.</summary>
    static void EndWithDots(List<PlacedGlyph> line, TextStyle style, float fontScale, float width)
    {
        var dots = new Glyph('…', IconNumber: 0, line[^1].Glyph.Style);
        var dotsWidth = MeasureGlyph(dots, style, fontScale);
        while (line.Count > 0)
        {
            var fitsWithDots = GetLineWidth(line) + dotsWidth <= width;
            var endsWithSpace = line[^1].Glyph.CodePoint == ' ';
            if (fitsWithDots && !endsWithSpace)
                break;

            line.RemoveAt(line.Count - 1);
        }

        line.Add(new PlacedGlyph(dots, dotsWidth));
    }

    /// <summary>Divides the lines into pieces with the same look, and calculates where each of them is painted.</summary>
    /// <param name="availableWidth">The width in which the lines are aligned; null for the width of the widest one.</param>
    static List<TextRun> PlaceRuns(List<List<PlacedGlyph>> lines, TextStyle style, float fontScale, float? availableWidth)
    {
        var runs = new List<TextRun>(lines.Count);
        var alignedWidth = availableWidth ?? GetWidestLineWidth(lines);
        var lineHeight = GetLineHeight(style, fontScale);
        var capitalHeight = Fonts.GetFont(style.Weight).CapitalHeightPerFontSize * style.FontSize * fontScale;
        var letterIndex = 0;
        for (var row = 0; row < lines.Count; row++)
        {
            var line = lines[row];
            var lineStart = GetLineStart(style.Align, unusedWidth: alignedWidth - GetLineWidth(line));

            // centres the capital letters in the height of the line
            var baseline = row * lineHeight + (lineHeight + capitalHeight) / 2;

            AddRunsOfLine(runs, line, style, fontScale, lineStart, baseline, letterIndex);
            letterIndex += line.Count;
        }

        return runs;
    }

    /// <summary>Adds the pieces of a line from left to right.</summary>
    /// <param name="x">Where the first piece begins.</param>
    /// <param name="letterIndex">The number of letters and icons in the lines above.</param>
    static void AddRunsOfLine(List<TextRun> runs, List<PlacedGlyph> line, TextStyle style, float fontScale, float x, float baseline, int letterIndex)
    {
        ReadOnlySpan<PlacedGlyph> remainingGlyphs = CollectionsMarshal.AsSpan(line);
        while (!remainingGlyphs.IsEmpty)
        {
            var glyphCount = CountGlyphsInFirstRun(remainingGlyphs);
            var run = CreateRun(remainingGlyphs[..glyphCount], style, fontScale, x, baseline, letterIndex);
            runs.Add(run);

            x += run.Width;
            letterIndex += glyphCount;
            remainingGlyphs = remainingGlyphs[glyphCount..];
        }
    }

    /// <summary>Returns the distance from the left edge of the text's area to the first letter of a line.</summary>
    static float GetLineStart(TextAlign align, float unusedWidth) => align switch
    {
        TextAlign.Centre => unusedWidth / 2,
        TextAlign.Right => unusedWidth,
        _ => 0,
    };

    /// <summary>Returns how many glyphs can be painted together: a single icon, or all letters up to the next icon or other formatting.</summary>
    static int CountGlyphsInFirstRun(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        var first = glyphs[0].Glyph;
        if (first.IsIcon)
            return 1;

        var count = 1;
        while (count < glyphs.Length && !glyphs[count].Glyph.IsIcon && glyphs[count].Glyph.Style == first.Style)
            count++;
        return count;
    }

    /// <summary>Creates a piece of a line from letters with the same look, or from a single icon.</summary>
    static TextRun CreateRun(ReadOnlySpan<PlacedGlyph> glyphs, TextStyle style, float fontScale, float x, float baseline, int firstLetterIndex)
    {
        var first = glyphs[0].Glyph;
        var icon = first.IsIcon ? RichTextResources.FindIconByNumber(first.IconNumber) : null;
        var (topColour, bottomColour) = GetColours(first.Style, style);

        var letters = new StringBuilder(glyphs.Length);
        var width = 0f;
        foreach (var (glyph, glyphWidth) in glyphs)
        {
            width += glyphWidth;
            if (!glyph.IsIcon)
                letters.Append(new Rune(glyph.CodePoint).ToString());
        }

        return new TextRun(letters.ToString(), icon, x, baseline, width,
            Size: first.Style.Size * fontScale, GetWeight(first, style), topColour, bottomColour, firstLetterIndex);
    }

    /// <summary>Returns the colours at the top and at the bottom of a letter. Those of tags in the text replace those of the whole text.</summary>
    static (Colour Top, Colour Bottom) GetColours(in GlyphStyle glyphStyle, TextStyle textStyle)
    {
        if (glyphStyle.Gradient is { } gradient)
            return gradient;
        if (glyphStyle.Colour is { } colour)
            return (colour, colour);

        return (textStyle.Colour, textStyle.GradientBottomColour ?? textStyle.Colour);
    }

    /// <summary>Returns the width and height of an icon in a text with this font size.</summary>
    public static float GetIconSize(float fontSize) => fontSize * IconSize;
}
