namespace Engine;

/// <summary>Something that is seen in the interface: it paints itself into its rectangle.</summary>
public abstract class Graphic : Component
{
    Colour tint = Colour.White;

    /// <summary>Multiplied with everything that it paints.</summary>
    public Colour Tint
    {
        get => tint;
        set => Set(ref tint, value);
    }

    /// <summary>Whether touches stop here.</summary>
    public bool RaycastTarget { get; set; } = true;

    /// <summary>Changes the colours of all that it paints: a locked card, a thing that is done.</summary>
    public Material? Material { get; set => Set(ref field, value); }

    /// <summary>Where a band of light stands on it: 0 before its left end, 1 beyond its right one.</summary>
    public float? Light { get; set => Set(ref field, value); }

    /// <summary>Whether the masks of its layer cut it off.</summary>
    public bool Maskable { get; set => Set(ref field, value); } = true;

    /// <summary>Grows each time it must be painted anew.</summary>
    internal int Version { get; private set; }

    /// <summary>It only takes touches: nothing of it can be seen.</summary>
    public virtual bool IsClear => tint.A <= 0;

    /// <summary>How far it paints beyond its rectangle: shadows, outlines.</summary>
    public virtual float Overhang => 0;

    /// <summary>Paints into an area of its own coordinates, y up.</summary>
    public abstract void Paint(IPainter painter, Box2 area);

    /// <summary>Has it painted anew with the next frame.</summary>
    public void Redraw()
    {
        Version++;
        if (Object is not null)
            World.Ui.NoteChange();
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Redraw();
    }

    /// <summary>Like <see cref="Set{T}"/>, for what also changes the size that it would like to have.</summary>
    protected void SetAndMeasure<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Version++;
        if (Object is not null)
            World.Ui.NoteLayoutChange();
    }

    protected internal override void OnEnabled() => World.Ui.NoteLayoutChange();

    protected internal override void OnDisabled() => World.Ui.NoteLayoutChange();
}
