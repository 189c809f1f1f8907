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
                var isLetterNext = index + 1 < glyphs.Count && glyphs[index + 1].CodePoint > ' ';
                AddGlyph(glyph, needsGapAfter: glyph.IsIcon && isLetterNext);
            }
        }
    }

    public List<List<PlacedGlyph>> Lines { get; } = [];

    /// <summary>True if a word was torn apart, because it is wider than a line.</summary>
    public bool HasTornWord { get; private set; }

    /// <summary>Allows the current line to end here with a hyphen. Only the first word of a line needs this, because a later one can move to the next line as
    /// a whole.</summary>
    void AllowHyphen(Glyph softHyphen)
    {
        var canMoveWholeWord = breakIndex > 0 && hyphenAtBreak is null;
        if (canMoveWholeWord)
            return;

        var hyphen = softHyphen with { CodePoint = '-' };
        var hyphenWidth = TextLayout.MeasureGlyph(hyphen, style, fontScale);
        if (currentWidth + hyphenWidth <= maxWidth)
        {
            breakIndex = currentLine.Count;
            hyphenAtBreak = new PlacedGlyph(hyphen, hyphenWidth);
        }
    }

    /// <summary>Adds a letter or an icon to the current line, or to a new one if the current line is full.</summary>
    void AddGlyph(Glyph glyph, bool needsGapAfter)
    {
        var width = TextLayout.MeasureGlyph(glyph, style, fontScale);
        if (needsGapAfter)
            width += glyph.Style.Size * fontScale * GapBetweenIconAndLetter;

        // a space always fits, because it is invisible at the end of a line
        var isSpace = glyph.CodePoint == ' ';
        var isTooWide = !isSpace && currentWidth + width > maxWidth + RoundingTolerance;
        if (style.Wraps && isTooWide && currentLine.Count > 0)
            BreakCurrentLine();

        currentLine.Add(new PlacedGlyph(glyph, width));
        currentWidth += width;

        var canLineEndHere = isSpace || glyph.IsIcon || glyph.CodePoint == '-';
        if (canLineEndHere)
        {
            breakIndex = currentLine.Count;
            hyphenAtBreak = null;
        }
    }

    /// <summary>Ends the current line where it can be broken. What follows there becomes the start of the next line.</summary>
    void BreakCurrentLine()
    {
        var isSingleWord = breakIndex == 0;
        if (isSingleWord)
        {
            // tears the word apart between its last letter that fits and the next one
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
