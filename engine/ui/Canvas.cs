namespace Engine;

/// <summary>The root of a part of the interface. It covers the whole screen, and divides it into 1280 x 720 units, however many pixels the screen
/// has.</summary>
public sealed class Canvas : Component
{
    public static readonly Vector2 ReferenceSize = new(1280, 720);

    /// <summary>The layer number of all objects on canvases that cover the screen.</summary>
    public const int ScreenLayer = 5;

    int sortOrder;
    Vector2 sizeInUnits = ReferenceSize;

    /// <summary>Canvases with higher numbers are drawn above those with lower ones.</summary>
    public int SortOrder
    {
        get => sortOrder;
        set
        {
            sortOrder = value;
            World.Ui.Sort();
        }
    }

    /// <summary>The smallest width and height of the canvas in units. If the screen has other proportions, the canvas is larger in one direction.</summary>
    public Vector2 SizeInUnits
    {
        get => sizeInUnits;
        set
        {
            sizeInUnits = value;
            FitToScreen();
        }
    }

    /// <summary>Screen pixels per unit.</summary>
    public float PixelsPerUnit => Object.WorldScale.X;

    /// <summary>Creates a canvas over the whole screen.</summary>
    public static Canvas Create(string name, int sortOrder = 0, SceneObject? parent = null)
    {
        var canvas = new SceneObject(name, parent, rect: true) { Layer = ScreenLayer }.Add<Canvas>();
        canvas.SortOrder = sortOrder;
        return canvas;
    }

    protected internal override void OnEnabled()
    {
        World.Ui.Add(this);
        FitToScreen();
    }

    protected internal override void OnDisabled() => World.Ui.Remove(this);

    /// <summary>Adapts the canvas to the size of the screen. Does nothing for a canvas inside another one.</summary>
    internal void FitToScreen()
    {
        if (Object?.Rect is null)
            return;

        var isInsideOtherCanvas = Object.Parent?.Rect is not null;
        if (isInsideOtherCanvas)
            return;

        var screenSize = World.Ui.ScreenSizeInPixels;
        var pixelsPerUnit = MathF.Min(screenSize.X / sizeInUnits.X, screenSize.Y / sizeInUnits.Y);
        Object.LocalScale = new Vector3(pixelsPerUnit, pixelsPerUnit, 1);

        var centre = new Vector2(0.5f);
        Rect.PlaceAtAnchor(centre, size: screenSize / pixelsPerUnit);
        Object.Position = new Vector3(screenSize / 2, 0);
    }
}
