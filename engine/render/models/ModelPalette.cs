namespace Engine;

/// <summary>The colours of a model with a certain skin and look. Each palette has its own row in a texture. Palettes are never removed, because this would
/// change the rows of the others.</summary>
public sealed class ModelPalette
{
    static readonly List<ModelPalette> allPalettes = [];
    static readonly Dictionary<Colour, ModelPalette> singleColourPalettes = [];

    public ModelPalette(PaletteColour[] colours)
    {
        Colours = colours;
        SurfaceKind = FindSurfaceKind(colours);
        lock (allPalettes)
        {
            RowInPaletteTexture = allPalettes.Count;
            allPalettes.Add(this);
        }
    }

    /// <summary>Returns the palette for objects that have only this colour.</summary>
    public static ModelPalette GetSingleColourPalette(Colour colour)
    {
        lock (singleColourPalettes)
        {
            if (singleColourPalettes.TryGetValue(colour, out var knownPalette))
                return knownPalette;

            var palette = new ModelPalette([new PaletteColour(colour)]);
            singleColourPalettes[colour] = palette;
            return palette;
        }
    }

    public PaletteColour[] Colours { get; }

    /// <summary>
    /// The kind of surface that a model with these colours has. If the colours need different kinds, it is the one that takes the most work to draw.
    /// </summary>
    public SurfaceKind SurfaceKind { get; }

    static SurfaceKind FindSurfaceKind(PaletteColour[] colours)
    {
        // only the first colour decides whether a model is transparent
        if (colours.Length > 0 && colours[0].Finish == SurfaceFinish.Soft)
            return SurfaceKind.Soft;
        if (Array.Exists(colours, static colour => colour.Finish == SurfaceFinish.Water))
            return SurfaceKind.Water;
        if (Array.Exists(colours, static colour => colour.Finish == SurfaceFinish.Spotted))
            return SurfaceKind.Spotted;
        return SurfaceKind.Plain;
    }

    /// <summary>The row of the texture in which a graphics device stores this palette.</summary>
    public int RowInPaletteTexture { get; }

    public static int Count
    {
        get
        {
            lock (allPalettes)
                return allPalettes.Count;
        }
    }

    public static ModelPalette GetByRow(int row)
    {
        lock (allPalettes)
            return allPalettes[row];
    }
}
