namespace Engine;

/// <summary>A letter or an icon of a text, with its formatting.</summary>
/// <param name="CodePoint">The character as a Unicode code point; 0 for an icon.</param>
/// <param name="IconNumber">The number under which <see cref="RichTextResources.FindIconByNumber"/> finds the icon; 0 for a letter.</param>
readonly record struct Glyph(int CodePoint, int IconNumber, GlyphStyle Style)
{
    public bool IsIcon => CodePoint == 0;
}

/// <summary>The part of a letter's formatting that tags in the text can change.</summary>
/// <param name="Colour">Null for the colour of the whole text.</param>
/// <param name="Gradient">The colours at the top and at the bottom; null for a single colour, or for the gradient of the whole text.</param>
readonly record struct GlyphStyle(Colour? Colour, (Colour Above, Colour Below)? Gradient, float Size, bool IsBold);

/// <summary>A tag that isn't closed yet.</summary>
/// <param name="StyleBefore">The formatting before the tag, which its closing tag restores.</param>
readonly record struct OpenTag(string Name, GlyphStyle StyleBefore);

/// <summary>Parses the tags in a text, such as those for colour and size. Unknown tags are shown as text.</summary>
static class RichTextParser
{
    static readonly Dictionary<string, Colour> colourNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Colour.White,
        ["black"] = Colour.Black,
        ["red"] = Colour.FromHex("E8453C"),
        ["green"] = Colour.FromHex("36A45C"),
        ["blue"] = Colour.FromHex("2C86C4"),
        ["yellow"] = Colour.FromHex("FFD24A"),
        ["orange"] = Colour.FromHex("F08A24"),
        ["purple"] = Colour.FromHex("C63AEE"),
        ["grey"] = Colour.FromHex("8A8F98"),
        ["gray"] = Colour.FromHex("8A8F98"),
    };

    /// <summary>Returns the letters and icons of a text, each with the formatting that the tags before it give it.</summary>
    public static List<Glyph> Parse(string text, TextStyle style)
    {
        var glyphs = new List<Glyph>(text.Length);
        var openTags = new Stack<OpenTag>();
        var glyphStyle = new GlyphStyle(Colour: null, Gradient: null, style.FontSize, IsBold: style.Weight == FontWeight.Bold);
        var position = 0;
        while (position < text.Length)
        {
            if (style.ReadsTags && text[position] == '<')
            {
                // an unknown tag is shown like all other letters
                var tagEnd = text.IndexOf('>', position);
                var isKnownTag = tagEnd > 0 && TryApplyTag(text.AsSpan()[(position + 1)..tagEnd], style, ref glyphStyle, openTags, glyphs);
                if (isKnownTag)
                {
                    position = tagEnd + 1;
                    continue;
                }
            }

            // a letter can consist of two UTF-16 characters; if one of them is missing, this returns the replacement character
            Rune.DecodeFromUtf16(text.AsSpan(position), out var letter, out var length);
            glyphs.Add(new Glyph(letter.Value, IconNumber: 0, glyphStyle));
            position += length;
        }

        return glyphs;
    }

    /// <summary>Changes the formatting as a tag says, or adds its icon or line break to the text. Returns false if the tag is unknown.</summary>
    /// <param name="tag">The tag without its angle brackets, such as size=24 or /size.</param>
    static bool TryApplyTag(ReadOnlySpan<char> tag, TextStyle style, ref GlyphStyle glyphStyle, Stack<OpenTag> openTags, List<Glyph> glyphs)
    {
        if (tag.StartsWith("/"))
            return TryCloseTag(tag[1..], ref glyphStyle, openTags);

        tag = tag.TrimEnd('/');
        var equalsIndex = tag.IndexOf('=');
        var hasValue = equalsIndex >= 0;
        var name = (hasValue ? tag[..equalsIndex] : tag).ToString().ToLowerInvariant();
        var value = hasValue ? tag[(equalsIndex + 1)..].Trim('"') : [];

        switch (name)
        {
            case "br":
                glyphs.Add(new Glyph('\n', IconNumber: 0, glyphStyle));
                return true;
            case "sprite" when int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var iconNumber):
                // -1 means that there is no icon
                if (iconNumber >= 0)
                    glyphs.Add(new Glyph(CodePoint: 0, iconNumber, glyphStyle));
                return true;
        }

        if (FindNewStyle(name, value, glyphStyle, style.FontSize) is not { } newStyle)
            return false;

        openTags.Push(new OpenTag(name, StyleBefore: glyphStyle));
        glyphStyle = newStyle;
        return true;
    }

    /// <summary>Returns the formatting after an opening tag, or null if the tag is unknown.</summary>
    static GlyphStyle? FindNewStyle(string tagName, ReadOnlySpan<char> value, GlyphStyle styleBefore, float usualSize)
    {
        switch (tagName)
        {
            case "b":
                return styleBefore with { IsBold = true };
            case "color" when TryReadColour(value, out var colour):
                return styleBefore with { Colour = colour, Gradient = null };
            case "gradient" when RichTextResources.TopToBottomGradientsByName.TryGetValue(value.ToString(), out var gradient):
                return styleBefore with { Gradient = gradient };
            case "size" when TryReadSize(value, usualSize, out var size):
                return styleBefore with { Size = size };
            default:
                return null;
        }
    }

    /// <summary>Handles a closing tag: restores the formatting from before the opening tag with this name. Tags that were opened after it end
    /// too.</summary>
    static bool TryCloseTag(ReadOnlySpan<char> name, ref GlyphStyle glyphStyle, Stack<OpenTag> openTags)
    {
        if (name is not ("b" or "color" or "gradient" or "size"))
            return false;

        // without an opening tag, the closing tag isn't shown either, but changes nothing
        if (!IsOpen(name, openTags))
            return true;

        OpenTag lastOpenedTag;
        do
        {
            lastOpenedTag = openTags.Pop();
            glyphStyle = lastOpenedTag.StyleBefore;
        }
        while (!name.SequenceEqual(lastOpenedTag.Name));
        return true;
    }

    static bool IsOpen(ReadOnlySpan<char> name, Stack<OpenTag> openTags)
    {
        foreach (var openTag in openTags)
            if (name.SequenceEqual(openTag.Name))
                return true;
        return false;
    }

    /// <summary>Reads a colour by its name, or as a number such as #E8453C.</summary>
    static bool TryReadColour(ReadOnlySpan<char> value, out Colour colour)
    {
        if (colourNames.TryGetValue(value.ToString(), out colour))
            return true;

        return value.StartsWith("#") && Colour.TryParse(value, out colour);
    }

    /// <summary>Reads a font size such as 24 or 80%, or a change of the usual size such as +4 or -20%.</summary>
    static bool TryReadSize(ReadOnlySpan<char> value, float usualSize, out float size)
    {
        size = usualSize;
        var number = value.TrimEnd('%').TrimStart('+');
        if (!float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var amount))
            return false;

        var isPercentage = value.EndsWith("%");
        var isChange = value.StartsWith("+") || value.StartsWith("-");
        var units = isPercentage ? usualSize * amount / 100 : amount;
        var newSize = isChange ? usualSize + units : units;
        size = MathF.Max(1, newSize);
        return true;
    }
}
