namespace Engine;

/// <summary>A colour of a palette, and how its surface reflects light.</summary>
public readonly record struct PaletteColour(Colour Colour, SurfaceFinish Finish = SurfaceFinish.Matt)
{
    /// <summary>Reads "F2DDBE", "F2DDBE/shiny" or "F2DDBE/glow".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out PaletteColour result)
    {
        result = default;
        var finish = SurfaceFinish.Matt;
        var slashIndex = text.IndexOf('/');
        if (slashIndex >= 0)
        {
            if (!Enum.TryParse(text[(slashIndex + 1)..], ignoreCase: true, out finish))
                return false;
            text = text[..slashIndex];
        }

        if (!Colour.TryParse(text, out var colour))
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
