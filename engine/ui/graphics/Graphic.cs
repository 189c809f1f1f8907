namespace Engine;

/// <summary>Base class for everything visible in the interface. It paints itself into its rectangle.</summary>
public abstract class Graphic : Component
{
    Colour tint = Colour.White;

    /// <summary>Multiplied with all colours that it paints.</summary>
    public Colour Tint
    {
        get => tint;
        set => Set(ref tint, value);
    }

    /// <summary>True if it catches touches.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>A change to all colours that it paints, for example for a locked card; null for none.</summary>
    public Material? Material { get; set => Set(ref field, value); }

    /// <summary>The position of a band of light that runs over it, from 0 (left of it) to 1 (right of it); null for none.</summary>
    public float? ShinePosition { get; set => Set(ref field, value); }

    /// <summary>False if the masks in its layer don't cut it off.</summary>
    public bool Maskable { get; set => Set(ref field, value); } = true;

    /// <summary>A number that increases each time it must be painted again.</summary>
    internal int Version { get; private set; }

    /// <summary>True if nothing of it is visible. It can still catch touches.</summary>
    public virtual bool IsInvisible => tint.A <= 0;

    /// <summary>How far it paints beyond its rectangle, for example a shadow or an outline.</summary>
    public virtual float Overhang => 0;

    /// <summary>Paints it into an area of its own coordinates, y up.</summary>
    public abstract void Paint(IPainter painter, Box2 area);

    /// <summary>Lets it be painted again in the next frame.</summary>
    public void Redraw()
    {
        Version++;
        if (Object is not null)
            World.Ui.ReportChange();
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Redraw();
    }

    /// <summary>Sets a field like <see cref="Set{T}"/>, if the size that it needs depends on it too.</summary>
    protected void SetAndMeasure<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Version++;
        if (Object is not null)
            World.Ui.ReportLayoutChange();
    }

    protected internal override void OnEnabled() => World.Ui.ReportLayoutChange();

    protected internal override void OnDisabled() => World.Ui.ReportLayoutChange();
}
