namespace Engine;

/// <summary>The root of a part of the interface. Its rectangle covers the screen, in units of a 1280 x 720 screen.</summary>
public sealed class Canvas : Component
{
    public static readonly Vector2 Reference = new(1280, 720);

    /// <summary>The layer of everything that lies over the screen.</summary>
    public const int ScreenLayer = 5;

    int sortOrder;
    Vector2 resolution = Reference;

    /// <summary>Canvases with a higher number lie above those with a lower one.</summary>
    public int SortOrder
    {
        get => sortOrder;
        set
        {
            sortOrder = value;
            World.Ui.Sort();
        }
    }

    /// <summary>The screen in whose units it counts.</summary>
    public Vector2 Resolution
    {
        get => resolution;
        set
        {
            resolution = value;
            Fit();
        }
    }

    /// <summary>Pixels for each unit.</summary>
    public float ScaleFactor => Object.WorldScale.X;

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
        Fit();
    }

    protected internal override void OnDisabled() => World.Ui.Remove(this);

    /// <summary>Covers the screen again after its size has changed. A canvas inside another one keeps its own place.</summary>
    internal void Fit()
    {
        if (Object?.Rect is null || Object.Parent?.Rect is not null)
            return;
        var screen = World.Ui.ScreenSize;
        var scale = MathF.Min(screen.X / resolution.X, screen.Y / resolution.Y);
        Object.LocalScale = new Vector3(scale, scale, 1);
        Rect.At(new Vector2(0.5f), screen / scale);
        Object.Position = new Vector3(screen / 2, 0);
    }
}
