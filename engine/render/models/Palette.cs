namespace Engine;

/// <summary>The colours of a model with a certain skin and look. Palettes are never removed, because graphics devices refer to them by their
/// row.</summary>
public sealed class Palette
{
    static readonly List<Palette> all = [];
    static readonly Dictionary<Colour, Palette> plain = [];

    public Palette(PaletteColour[] colours)
    {
        Colours = colours;
        Kind = FindKind(colours);
        lock (all)
        {
            Row = all.Count;
            all.Add(this);
        }
    }

    /// <summary>Returns the palette for objects that have only this colour.</summary>
    public static Palette ForColour(Colour colour)
    {
        lock (plain)
            return plain.TryGetValue(colour, out var known) ? known : plain[colour] = new Palette([new PaletteColour(colour)]);
    }

    public PaletteColour[] Colours { get; }

    /// <summary>The kind of surface for which these colours are drawn. If they need different kinds, it is the most expensive one.</summary>
    public SurfaceKind Kind { get; }

    static SurfaceKind FindKind(PaletteColour[] colours) =>
        colours is [{ Finish: Finish.Soft }, ..] ? SurfaceKind.Soft
        : Array.Exists(colours, static one => one.Finish == Finish.Water) ? SurfaceKind.Water
        : Array.Exists(colours, static one => one.Finish == Finish.Spotted) ? SurfaceKind.Spotted
        : SurfaceKind.Plain;

    /// <summary>The row of the texture in which a graphics device stores this palette.</summary>
    public int Row { get; }

    public static int Count
    {
        get
        {
            lock (all)
                return all.Count;
        }
    }

    public static Palette At(int row)
    {
        lock (all)
            return all[row];
    }
}
