namespace Engine;

/// <summary>The colours of one model under one skin and look. Palettes live as long as the game: there is one for each look that was ever seen.</summary>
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

    /// <summary>The palette of things that have a single colour.</summary>
    public static Palette Of(Colour colour)
    {
        lock (plain)
            return plain.TryGetValue(colour, out var known) ? known : plain[colour] = new Palette([new PaletteColour(colour)]);
    }

    public PaletteColour[] Colours { get; }

    /// <summary>What the dearest of its colours takes.</summary>
    public SurfaceKind Kind { get; }

    static SurfaceKind FindKind(PaletteColour[] colours) =>
        colours is [{ Finish: Finish.Soft }, ..] ? SurfaceKind.Soft
        : Array.Exists(colours, static one => one.Finish == Finish.Water) ? SurfaceKind.Water
        : Array.Exists(colours, static one => one.Finish == Finish.Spotted) ? SurfaceKind.Spotted
        : SurfaceKind.Plain;

    /// <summary>Its number, by which a device finds the colours that it has taken over.</summary>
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
