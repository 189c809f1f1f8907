namespace Engine;

/// <summary>A colour of a palette, and how its surface reflects light.</summary>
public readonly record struct PaletteColour(Colour Colour, SurfaceFinish Finish = SurfaceFinish.Matt)
{
    /// <summary>Reads "F2DDBE", "F2DDBE/shiny" or "F2DDBE/glow".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out PaletteColour result)
    {
        var slash = text.IndexOf('/');
        var finish = SurfaceFinish.Matt;
        result = default;
        if (slash >= 0 && !Enum.TryParse(text[(slash + 1)..], ignoreCase: true, out finish))
            return false;
        if (!Colour.TryParse(slash < 0 ? text : text[..slash], out var colour))
            return false;

        result = new PaletteColour(colour, finish);
        return true;
    }
}

public enum SurfaceFinish
{
    Matt,

    /// <summary>Reflects the sun and the sky, like glass, metal, water and varnish.</summary>
    Shiny,

    /// <summary>Gives off light itself, like lamps and screens, so that shadows don't darken it.</summary>
    Glow,

    /// <summary>Matt with dark spots.</summary>
    Spotted,

    /// <summary>Reflects the sun and the sky, and shows a moving net of light.</summary>
    Water,

    /// <summary>For objects like smoke, which become transparent towards their edge. A model is drawn in this way if its first colour has this
    /// finish.</summary>
    Soft,
}
