namespace Engine;

/// <summary>The colours of one model under one skin and look. Palettes live as long as the game: there is one for each look that was ever seen.</summary>
public sealed class Palette
{
    static readonly List<Palette> all = [];
    static readonly Dictionary<Colour, Palette> plain = [];

    public Palette(PaletteColour[] colours)
    {
        Colours = colours;
        IsSpotted = Array.Exists(colours, static one => one.Finish == Finish.Spotted);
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

    public bool IsSoft => Colours.Length > 0 && Colours[0].Finish == Finish.Soft;

    public bool IsSpotted { get; }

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
