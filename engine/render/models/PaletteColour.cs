namespace Engine;

/// <summary>One colour of a palette and how it takes light.</summary>
public readonly record struct PaletteColour(Colour Colour, Finish Finish = Finish.Matt)
{
    /// <summary>Reads "F2DDBE", "F2DDBE/shiny" or "F2DDBE/glow".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out PaletteColour result)
    {
        var slash = text.IndexOf('/');
        var finish = Finish.Matt;
        result = default;
        if (slash >= 0 && !Enum.TryParse(text[(slash + 1)..], ignoreCase: true, out finish))
            return false;
        if (!Colour.TryParse(slash < 0 ? text : text[..slash], out var colour))
            return false;
        result = new PaletteColour(colour, finish);
        return true;
    }
}

public enum Finish
{
    Matt,

    /// <summary>Reflects the sun and the sky: glass, metal, water, varnish.</summary>
    Shiny,

    /// <summary>Shines by itself: lamps, screens.</summary>
    Glow,

    /// <summary>Matt with dark spots.</summary>
    Spotted,

    /// <summary>Light plays on it.</summary>
    Water,

    /// <summary>Without a hard edge, like smoke: what lies behind shines through. All colours of such a model have it.</summary>
    Soft,
}
