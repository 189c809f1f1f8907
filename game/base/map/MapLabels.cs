namespace Vantor;

/// <summary>What is written on the signs of the map. Each label follows a place of its sign on the screen, and is large enough to be read from afar.</summary>
public sealed class MapLabels : Component
{
    /// <summary>A label has its own size where a metre of its sign takes so many pixels on a screen of the layout's size.</summary>
    const float FullSizeAt = 21;
    const float LayoutHeight = 720;

    /// <summary>The balances at the upper edge, and the room below them in which a label shrinks away.</summary>
    const float TopBar = 84, Fading = 46;

    /// <param name="Frame">Is as large as the sign when that is fully shown.</param>
    readonly record struct Label(SceneObject Shown, SceneObject Place, SceneObject Frame, float Least, float Most);

    readonly List<Label> labels = [];
    readonly List<int> versions = [];
    (View View, Vector2 Screen) seen;

    public static MapLabels Build(SceneObject map)
    {
        var canvas = Canvas.Create("map labels", -50, map);
        // who touches a label means the sign under it
        canvas.Object.Add<CanvasGroup>(static group => group.BlocksRays = false);
        return canvas.Object.Add<MapLabels>();
    }

    /// <summary>An empty label whose lower middle lies on a place.</summary>
    public SceneObject Hang(SceneObject place, SceneObject frame, float least, float most)
    {
        var label = new SceneObject($"label of {place.Name}", Object, rect: true);
        label.Rect!.At(new(0.5f, 0), new(10));
        label.Rect.Pivot = new(0.5f, 0);
        label.Add<Layer>();
        labels.Add(new(label, place, frame, least, most));
        versions.Add(-1);
        return label;
    }

    protected override void OnEnabled()
    {
        // cameras settle at the end of the step, and the labels right behind them
        _ = World.Cameras;
        World.StepEnds += Place;
    }

    protected override void OnDisabled() => World.StepEnds -= Place;

    void Place()
    {
        var now = (World.Cameras.View, World.Ui.ScreenSize);
        for (var index = 0; index < labels.Count; index++)
        {
            var label = labels[index];
            // reading the place makes it count its changes
            var place = label.Place.Position;
            if (now == seen && versions[index] == label.Place.PlacementVersion)
                continue;
            versions[index] = label.Place.PlacementVersion;
            Place(label, place);
        }
        seen = now;
    }

    void Place(in Label label, Vector3 place)
    {
        var (pixel, screen, view) = (World.Cameras.ToScreen(place), World.Ui.ScreenSize, World.Cameras.View);
        var isSeen = pixel.Z > 0 && new Box2(Vector2.Zero, screen).Grow(screen.Y / 3).Contains(new(pixel.X, pixel.Y));
        var metre = LayoutHeight / (2 * MathF.Tan(view.FieldOfView * MathF.PI / 360) * pixel.Z);
        // a sign that beckons keeps its words at their size: new ones would have to be drawn
        var (full, now) = (label.Frame.WorldScale.X, label.Place.WorldScale.X);
        var size = isSeen && full > 0 ? Math.Clamp(full * metre / FullSizeAt, label.Least, label.Most) * MathF.Min(1, now / full) : 0;
        size *= Math.Clamp(((screen.Y - pixel.Y) * LayoutHeight / screen.Y - TopBar) / Fading, 0, 1);
        label.Shown.Position = isSeen ? new(pixel.X, pixel.Y, 0) : Vector3.Zero;
        label.Shown.LocalScale = new(size, size, 1);
    }
}
