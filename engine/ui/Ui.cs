namespace Engine;

/// <summary>The interface of a world: its canvases, their layouts, drawing and input.</summary>
public sealed class Ui
{
    readonly List<Canvas> canvases = [];
    readonly LayoutUpdater layoutUpdater = new();
    Vector2 screenSize = Canvas.ReferenceSize;

    internal Ui(World world)
    {
        Input = new UiInput(world);
        Renderer = new UiRenderer(this);
        world.StepEnds += UpdateLayouts;
    }

    /// <summary>All canvases that are switched on, the lowest first.</summary>
    public IReadOnlyList<Canvas> Canvases => canvases;

    public UiInput Input { get; }

    /// <summary>The part of the interface that draws the canvases.</summary>
    public UiRenderer Renderer { get; }

    /// <summary>A number that increases whenever something changes that may be visible.</summary>
    public int AppearanceChangeCount { get; private set; }

    /// <summary>A number that increases whenever something changes that may affect sizes or positions in a layout.</summary>
    internal int LayoutChangeCount { get; private set; }

    /// <summary>The size of the drawn area in pixels.</summary>
    public Vector2 ScreenSizeInPixels
    {
        get => screenSize;
        set
        {
            if (screenSize == value || value.X < 1 || value.Y < 1)
                return;

            screenSize = value;
            foreach (var canvas in canvases)
                canvas.FitToScreen();
        }
    }

    /// <summary>True if the game's window is taller than wide.</summary>
    public bool IsScreenTall => screenSize.Y > screenSize.X;

    /// <summary>Screen pixels per unit of the interface. Divide the movement of a finger by it, so that the same gesture counts equally in each size of the
    /// window.</summary>
    public float PixelsPerUnit => MathF.Min(screenSize.X / Canvas.ReferenceSize.X, screenSize.Y / Canvas.ReferenceSize.Y);

    /// <summary>The part of the screen, in pixels, that no notch or rounded corner of the device covers. Null if that is the whole screen.</summary>
    public Box2? SafeArea { get; set; }

    /// <summary>Reports that something looks different, so that it is drawn again.</summary>
    public void ReportChange() => AppearanceChangeCount++;

    /// <summary>Reports that something may need another size or position, so that the layouts are calculated again.</summary>
    public void ReportLayoutChange()
    {
        AppearanceChangeCount++;
        LayoutChangeCount++;
    }

    /// <summary>Updates all layouts now. This also happens at the end of each step.</summary>
    public void UpdateLayouts() => layoutUpdater.Update(this);

    internal void Add(Canvas canvas)
    {
        canvases.Add(canvas);
        Sort();
    }

    internal void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        ReportChange();
    }

    /// <summary>Sorts the canvases by their <see cref="Canvas.SortOrder"/>, in which they are drawn.</summary>
    internal void Sort()
    {
        // an insertion sort, because it keeps the order of canvases that have the same SortOrder
        for (var index = 1; index < canvases.Count; index++)
        {
            // moves the canvas down until the one below it isn't higher
            for (var at = index; at > 0 && canvases[at - 1].SortOrder > canvases[at].SortOrder; at--)
                (canvases[at - 1], canvases[at]) = (canvases[at], canvases[at - 1]);
        }

        ReportChange();
    }
}
