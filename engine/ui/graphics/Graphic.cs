namespace Engine;

/// <summary>Base class for visible parts of the interface, such as texts and pictures. A graphic paints itself into its rectangle.</summary>
public abstract class Graphic : Component
{
    Colour tint = Colour.White;

    /// <summary>A colour by which all colours of the graphic are multiplied.</summary>
    public Colour Tint
    {
        get => tint;
        set => SetAndRedraw(ref tint, value);
    }

    /// <summary>True if the graphic catches touches. Otherwise they reach the objects behind it.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>A change to all colours of the graphic, for example for a locked card; null for none.</summary>
    public ColourEffect? ColourEffect { get; set => SetAndRedraw(ref field, value); }

    /// <summary>The position of a band of light that runs over the graphic, from 0 (just left of it) to 1 (just right of it); null for none.</summary>
    public float? ShinePosition { get; set => SetAndRedraw(ref field, value); }

    /// <summary>False if the graphic stays visible outside the masks of its layer.</summary>
    public bool IsCutByMasks { get; set => SetAndRedraw(ref field, value); } = true;

    /// <summary>A number that increases each time the graphic must be painted again.</summary>
    internal int PaintVersion { get; private set; }

    /// <summary>True if nothing of the graphic is visible. It can still catch touches.</summary>
    public virtual bool IsInvisible => tint.A <= 0;

    /// <summary>How far the graphic paints beyond its rectangle, for example a shadow or an outline.</summary>
    public virtual float PaintMarginOutsideRect => 0;

    /// <summary>Paints the graphic into an area, which is given in the graphic's own coordinates, y up.</summary>
    public abstract void Paint(IPainter painter, Box2 area);

    /// <summary>Makes sure that the graphic is painted again in the next frame.</summary>
    public void Redraw()
    {
        PaintVersion++;
        if (Object is not null) // a new component has no object yet
            World.Ui.ReportChange();
    }

    /// <summary>Sets a field on which only the look of the graphic depends, and paints the graphic again if the value is new.</summary>
    protected void SetAndRedraw<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        Redraw();
    }

    /// <summary>Sets a field on which the size of the graphic depends. Besides painting the graphic again, this updates the layouts.</summary>
    protected void SetAndUpdateLayouts<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        PaintVersion++;
        if (Object is not null) // a new component has no object yet
            World.Ui.ReportLayoutChange();
    }

    protected internal override void OnEnabled() => World.Ui.ReportLayoutChange();

    protected internal override void OnDisabled() => World.Ui.ReportLayoutChange();
}
