namespace Engine;

/// <summary>A letter or an icon in a line, with the width that it takes there.</summary>
readonly record struct PlacedGlyph(Glyph Glyph, float Width);

/// <summary>Divides a text into lines, at spaces, icons and hyphens. A word is only torn apart if it is wider than a line can be.</summary>
sealed class TextLineBreaker
{
    /// <summary>Marks where a word may be hyphenated. It is only visible if a line ends there.</summary>
    const char SoftHyphen = '\u00ad';

    /// <summary>The additional space between an icon and a letter that directly follows it, as a fraction of the font size.</summary>
    const float GapBetweenIconAndLetter = 0.15f;

    /// <summary>How much wider than allowed a line may be because of rounding errors, in units.</summary>
    const float RoundingTolerance = 0.01f;

    readonly TextStyle style;
    readonly float fontScale;
    readonly float maxWidth;

    List<PlacedGlyph> currentLine = [];
    float currentWidth;

    /// <summary>How many glyphs of the current line stay in it if the next one doesn't fit. 0 if there is no place where the line can end.</summary>
    int breakIndex;

    /// <summary>The hyphen that becomes visible if the line ends at <see cref="breakIndex"/>. Null if it would end at a space, an icon or a usual
    /// hyphen.</summary>
    PlacedGlyph? hyphenAtBreak;

    /// <summary>Divides a text into <see cref="Lines"/>.</summary>
    /// <param name="fontScale">The factor by which the font size of the style is shrunk.</param>
    public TextLineBreaker(List<Glyph> glyphs, TextStyle style, float fontScale, float maxWidth)
    {
        this.style = style;
        this.fontScale = fontScale;
        this.maxWidth = maxWidth;

        Lines.Add(currentLine);
        for (var index = 0; index < glyphs.Count; index++)
        {
            var glyph = glyphs[index];
            if (glyph.CodePoint == SoftHyphen)
                AllowHyphen(glyph);
            else if (glyph.CodePoint == '\n')
                StartLine([]);
            else
            {
                var isBeforeLetter = index + 1 < glyphs.Count && glyphs[index + 1].CodePoint > ' ';
                AddGlyph(glyph, isBeforeLetter);
            }
        }
    }

    public List<List<PlacedGlyph>> Lines { get; } = [];

    /// <summary>True if a word was torn apart, because it is wider than a line.</summary>
    public bool HasTornWord { get; private set; }

    /// <summary>Allows the current line to end here with a hyphen. If the line can also end between two words, the whole word moves to the next line
    /// instead.</summary>
    void AllowHyphen(Glyph softHyphen)
    {
        var canEndBetweenWords = breakIndex > 0 && hyphenAtBreak is null;
        if (canEndBetweenWords)
            return;

        var hyphen = softHyphen with { CodePoint = '-' };
        var hyphenWidth = TextLayout.MeasureGlyph(hyphen, style, fontScale);
        if (currentWidth + hyphenWidth <= maxWidth)
        {
            breakIndex = currentLine.Count;
            hyphenAtBreak = new PlacedGlyph(hyphen, hyphenWidth);
        }
    }

    void AddGlyph(Glyph glyph, bool isBeforeLetter)
    {
        var width = TextLayout.MeasureGlyph(glyph, style, fontScale);
        if (glyph.IsIcon && isBeforeLetter)
            width += glyph.Style.Size * fontScale * GapBetweenIconAndLetter;

        // a space stays in its line even if it doesn't fit, because it is invisible there
        var isTooWide = currentWidth + width > maxWidth + RoundingTolerance && glyph.CodePoint != ' ';
        if (style.Wraps && isTooWide && currentLine.Count > 0)
            BreakCurrentLine();

        currentLine.Add(new PlacedGlyph(glyph, width));
        currentWidth += width;
        if (glyph.IsIcon || glyph.CodePoint is ' ' or '-')
        {
            breakIndex = currentLine.Count;
            hyphenAtBreak = null;
        }
    }

    /// <summary>Ends the current line where it can be broken. What follows there becomes the start of the next line.</summary>
    void BreakCurrentLine()
    {
        // the line contains a single word, which must be torn apart
        if (breakIndex == 0)
        {
            HasTornWord = true;
            breakIndex = currentLine.Count;
        }

        var movedCount = currentLine.Count - breakIndex;
        var movedGlyphs = currentLine.GetRange(breakIndex, movedCount);
        currentLine.RemoveRange(breakIndex, movedCount);
        if (hyphenAtBreak is { } hyphen)
            currentLine.Add(hyphen);
        StartLine(movedGlyphs);
    }

    void StartLine(List<PlacedGlyph> firstGlyphs)
    {
        Lines.Add(firstGlyphs);
        currentLine = firstGlyphs;
        currentWidth = firstGlyphs.Sum(static glyph => glyph.Width);
        breakIndex = 0;
        hyphenAtBreak = null;
    }
}
