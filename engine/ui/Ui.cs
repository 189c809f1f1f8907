namespace Engine;

/// <summary>All of the interface: its canvases, their layout, how they are drawn and touched.</summary>
public sealed class Ui
{
    readonly List<Canvas> canvases = [];
    readonly Layouts layouts = new();
    Vector2 screenSize = Canvas.Reference;

    internal Ui(World world)
    {
        Pointers = new Pointers(world);
        Composer = new Composer(this);
        world.StepEnds += Settle;
    }

    /// <summary>The canvases that are on, the lowest first.</summary>
    public IReadOnlyList<Canvas> Canvases => canvases;

    public Pointers Pointers { get; }

    /// <summary>Turns the canvases into pictures.</summary>
    public Composer Composer { get; }

    /// <summary>Grows with everything that can change what is seen.</summary>
    public int Changes { get; private set; }

    /// <summary>Grows with everything that can change sizes and places of a layout.</summary>
    internal int LayoutChanges { get; private set; }

    /// <summary>The drawn area in pixels.</summary>
    public Vector2 ScreenSize
    {
        get => screenSize;
        set
        {
            if (screenSize == value || value.X < 1 || value.Y < 1)
                return;
            screenSize = value;
            foreach (var canvas in canvases)
                canvas.Fit();
        }
    }

    /// <summary>The pixels that no notch or rounded corner of the device covers; none while that is the whole screen.</summary>
    public Box2? SafeArea { get; set; }

    /// <summary>Something looks different now.</summary>
    public void NoteChange() => Changes++;

    /// <summary>Something may need another size or place now.</summary>
    public void NoteLayoutChange()
    {
        Changes++;
        LayoutChanges++;
    }

    /// <summary>Brings all layouts up to date; the step does it by itself at its end.</summary>
    public void Settle() => layouts.Settle(this);

    internal void Add(Canvas canvas)
    {
        canvases.Add(canvas);
        Sort();
    }

    internal void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        NoteChange();
    }

    internal void Sort()
    {
        // stable, so that equal numbers keep the order in which they came
        for (var index = 1; index < canvases.Count; index++)
            for (var at = index; at > 0 && canvases[at - 1].SortOrder > canvases[at].SortOrder; at--)
                (canvases[at - 1], canvases[at]) = (canvases[at], canvases[at - 1]);
        NoteChange();
    }
}
