namespace Vantor;

/// <summary>Shows the texts on the signs of the map. Each label follows its sign on the screen, and stays large enough to be read from far away.</summary>
public sealed class MapLabels : Component
{
    /// <summary>A label is shown in its original size when a metre at its sign takes up this many pixels, on a screen of the height below.</summary>
    const float FullSizePixelsPerMetre = 21;
    const float LayoutHeight = 720;

    /// <summary>The height of the top bar, and of the area below it in which labels shrink until they disappear.</summary>
    const float TopBar = 84, FadeHeight = 46;

    /// <param name="Frame">An object that always has the scale of the fully visible sign.</param>
    readonly record struct Label(SceneObject Root, SceneObject Anchor, SceneObject Frame, float MinScale, float MaxScale);

    readonly List<Label> labels = [];
    readonly List<int> versions = [];
    (View View, Vector2 Screen) seen;

    public static MapLabels Build(SceneObject map)
    {
        var canvas = Canvas.Create("map labels", -50, map);
        // touches pass through a label to the sign below it
        canvas.Object.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return canvas.Object.Add<MapLabels>();
    }

    /// <summary>Adds an empty label whose lower edge is centred on an object.</summary>
    public SceneObject AddLabel(SceneObject place, SceneObject frame, float least, float most)
    {
        var label = new SceneObject($"label of {place.Name}", Object, rect: true);
        label.Rect!.PlaceAt(new(0.5f, 0), new(10));
        label.Rect.Pivot = new(0.5f, 0);
        label.Add<TextureLayer>();
        labels.Add(new(label, place, frame, least, most));
        versions.Add(-1);
        return label;
    }

    protected override void OnEnabled()
    {
        // creates the cameras first, so that they are updated at the end of a step before the labels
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
            // must be read first, because reading it updates PlacementVersion
            var place = label.Anchor.Position;
            if (now == seen && versions[index] == label.Anchor.PlacementVersion)
                continue;
            versions[index] = label.Anchor.PlacementVersion;
            Place(label, place);
        }
        seen = now;
    }

    void Place(in Label label, Vector3 place)
    {
        var (pixel, screen, view) = (World.Cameras.ToScreen(place), World.Ui.ScreenSize, World.Cameras.View);
        var isSeen = pixel.Z > 0 && new Box2(Vector2.Zero, screen).Grow(screen.Y / 3).Contains(new(pixel.X, pixel.Y));
        var metre = LayoutHeight / (2 * MathF.Tan(view.FieldOfView * MathF.PI / 360) * pixel.Z);
        // a label doesn't grow with a sign that pulses, because its text would have to be drawn again
        var (full, now) = (label.Frame.WorldScale.X, label.Anchor.WorldScale.X);
        var size = isSeen && full > 0 ? Math.Clamp(full * metre / FullSizePixelsPerMetre, label.MinScale, label.MaxScale) * MathF.Min(1, now / full) : 0;
        size *= Math.Clamp(((screen.Y - pixel.Y) * LayoutHeight / screen.Y - TopBar) / FadeHeight, 0, 1);
        label.Root.Position = isSeen ? new(pixel.X, pixel.Y, 0) : Vector3.Zero;
        label.Root.LocalScale = new(size, size, 1);
    }
}
