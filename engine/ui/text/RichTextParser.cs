namespace Engine;

/// <summary>A letter or an icon of a text, with its formatting.</summary>
/// <param name="CodePoint">The character as a Unicode code point; 0 for an icon.</param>
readonly record struct Glyph(int CodePoint, int IconNumber, GlyphStyle Style);

/// <summary>The part of a letter's formatting that tags in the text can change.</summary>
readonly record struct GlyphStyle(Colour? Colour, (Colour Above, Colour Below)? Gradient, float Size, bool IsBold);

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

    public static List<Glyph> Parse(string text, TextStyle style)
    {
        var glyphs = new List<Glyph>(text.Length);
        var openTags = new Stack<(string Tag, GlyphStyle Before)>();
        var glyphStyle = new GlyphStyle(null, null, style.FontSize, style.Weight == FontWeight.Bold);
        for (var at = 0; at < text.Length;)
        {
            if (style.ReadsTags && text[at] == '<' && text.IndexOf('>', at) is var end and > 0
                && TryApplyTag(text.AsSpan(at + 1, end - at - 1), style, ref glyphStyle, openTags, glyphs))
            {
                at = end + 1;
                continue;
            }

            if (Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var length) != System.Buffers.OperationStatus.Done)
                rune = Rune.ReplacementChar;
            glyphs.Add(new Glyph(rune.Value, 0, glyphStyle));
            at += Math.Max(1, length);
        }

        return glyphs;
    }

    static bool TryApplyTag(ReadOnlySpan<char> tag, TextStyle style, ref GlyphStyle glyphStyle,
        Stack<(string Tag, GlyphStyle Before)> openTags, List<Glyph> glyphs)
    {
        if (tag.StartsWith("/"))
            return TryCloseTag(tag[1..], ref glyphStyle, openTags);

        var equals = tag.IndexOf('=');
        var name = (equals < 0 ? tag.TrimEnd('/') : tag[..equals]).ToString().ToLowerInvariant();
        var value = equals < 0 ? [] : tag[(equals + 1)..].TrimEnd('/').Trim('"');
        switch (name)
        {
            case "br":
                glyphs.Add(new Glyph('\n', 0, glyphStyle));
                return true;
            case "sprite" when int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var icon):
                // -1 means that there is no icon
                if (icon >= 0)
                    glyphs.Add(new Glyph(0, icon, glyphStyle));
                return true;
            case "b":
                Open(glyphStyle with { IsBold = true }, ref glyphStyle);
                return true;
            case "color" when colourNames.TryGetValue(value.ToString(), out var colour) || (value.StartsWith("#") && Colour.TryParse(value, out colour)):
                Open(glyphStyle with { Colour = colour, Gradient = null }, ref glyphStyle);
                return true;
            case "gradient" when RichTextResources.TopToBottomGradientsByName.TryGetValue(value.ToString(), out var gradient):
                Open(glyphStyle with { Gradient = gradient }, ref glyphStyle);
                return true;
            case "size" when TryReadSize(value, style.FontSize, out var size):
                Open(glyphStyle with { Size = size }, ref glyphStyle);
                return true;
            default:
                return false;
        }

        void Open(GlyphStyle next, ref GlyphStyle glyphStyle)
        {
            openTags.Push((name, glyphStyle));
            glyphStyle = next;
        }
    }

    /// <summary>Handles a closing tag: restores the formatting from before the opening tag with this name. Tags that were opened after it end
    /// too.</summary>
    static bool TryCloseTag(ReadOnlySpan<char> name, ref GlyphStyle glyphStyle, Stack<(string Tag, GlyphStyle Before)> openTags)
    {
        if (name is not ("b" or "color" or "gradient" or "size"))
            return false;

        var isOpen = false;
        foreach (var open in openTags)
            isOpen |= name.SequenceEqual(open.Tag);
        while (isOpen && openTags.TryPop(out var closed))
        {
            glyphStyle = closed.Before;
            isOpen = !name.SequenceEqual(closed.Tag);
        }

        return true;
    }

    /// <summary>Reads a font size such as 24 or 80%, or a change of the usual size such as +4 or -20%.</summary>
    static bool TryReadSize(ReadOnlySpan<char> value, float normalSize, out float size)
    {
        var isChange = value.StartsWith("+") || value.StartsWith("-");
        var isShare = value.EndsWith("%");
        var number = value.TrimEnd('%').TrimStart('+');
        size = normalSize;
        if (!float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var amount))
            return false;

        var step = isShare ? normalSize * amount / 100 : amount;
        size = MathF.Max(1, isChange ? normalSize + step : step);
        return true;
    }
}
