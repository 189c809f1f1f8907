namespace Engine;

/// <summary>The condition in which a model is shown. It changes the model's colours and, if the model has shapes for it, its shape.</summary>
public enum ModelLook
{
    Normal,
    Dirty,
    Broken,

    /// <summary>A dark silhouette, for something that the player doesn't know yet.</summary>
    Hidden,
    Maintenance,
    Grey,

    /// <summary>The plain colours, without light and shadow.</summary>
    Unlit,
}

public static class ModelLookExtensions
{
    static readonly Colour silhouette = Colour.FromHex("2A3350"), mud = Colour.FromHex("7A6850"),
        dust = Colour.FromHex("B9B2A6"), primer = Colour.FromHex("E9C46A");

    /// <summary>Returns the name of the model state that belongs to this look; "" for the model's usual state.</summary>
    public static string GetMatchingModelStateName(this ModelLook look) => look switch
    {
        ModelLook.Dirty => "dirty",
        ModelLook.Broken => "broken",
        ModelLook.Maintenance => "maintenance",
        _ => "",
    };

    /// <summary>Changes the colours of a palette to match a look. For example, a dirty model gets muddy colours.</summary>
    public static void RecolourPalette(this ModelLook look, Span<PaletteColour> colours)
    {
        if (look == ModelLook.Normal)
            return;

        foreach (ref var colour in colours)
            colour = look switch
            {
                ModelLook.Dirty => new(Colour.Lerp(FadeToGrey(colour.Colour, 0.35f), mud, 0.3f), SurfaceFinish.Spotted),
                ModelLook.Broken => new(Colour.Lerp(FadeToGrey(colour.Colour, 0.4f), mud, 0.16f), SurfaceFinish.Matt),
                ModelLook.Hidden => new(silhouette, SurfaceFinish.Glow),
                ModelLook.Maintenance => new(Colour.Lerp(Colour.Lerp(FadeToGrey(colour.Colour, 0.8f), dust, 0.45f), primer, 0.22f)),
                ModelLook.Grey => new(FadeToGrey(colour.Colour, 1), colour.Finish),
                // ModelLook.Unlit: a glowing surface has no shadows
                _ => colour with { Finish = SurfaceFinish.Glow },
            };
    }

    static Colour FadeToGrey(Colour colour, float greyness)
    {
        var grey = colour.R * 0.3f + colour.G * 0.59f + colour.B * 0.11f;
        return Colour.Lerp(colour, new Colour(grey, grey, grey, colour.A), greyness);
    }
}
