namespace Vantor;

/// <summary>Shows the texts on the signs of the map. Each label follows its sign on the screen, and stays large enough to be read from far away.</summary>
public sealed class MapSignLabels : Component
{
    /// <summary>
    /// Labels have their normal size when one metre of the map is this many pixels long, on a screen that is <see cref="LayoutHeight"/> pixels high.
    /// </summary>
    const float FullSizePixelsPerMetre = 21;

    /// <summary>The height of the screen, in the unit that this class uses for all lengths on the screen.</summary>
    const float LayoutHeight = 720;

    /// <summary>The height of the top bar, which labels don't cover.</summary>
    const float TopBarHeight = 84;

    /// <summary>The height of the area below the top bar in which labels shrink until they disappear.</summary>
    const float FadeHeight = 46;

    readonly List<Label> labels = [];
    readonly List<int> signVersions = [];
    (CameraView View, Vector2 Screen) lastView;

    public static MapSignLabels Build(SceneObject map)
    {
        var canvas = Canvas.Create("map labels", -50, map);
        // touches pass through a label to the sign below it
        canvas.Object.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return canvas.Object.Add<MapSignLabels>();
    }

    /// <summary>Adds an empty label above a sign. The middle of the label's lower edge lies at the sign's position on the screen.</summary>
    public SceneObject AddLabel(SceneObject sign, SceneObject objectToScaleWith, float minScale, float maxScale)
    {
        var label = new SceneObject($"label of {sign.Name}", Object, rect: true);
        label.Rect!.PlaceAtAnchor(new(0.5f, 0), new(10));
        label.Rect.Pivot = new(0.5f, 0);
        label.Add<CachedUiLayer>();
        labels.Add(new(label, sign, objectToScaleWith, minScale, maxScale));
        signVersions.Add(-1);
        return label;
    }

    protected override void OnEnabled()
    {
        // creates the cameras first, so that they are updated before the labels at the end of each frame
        _ = World.Cameras;
        World.StepEnds += UpdateLabels;
    }

    protected override void OnDisabled() => World.StepEnds -= UpdateLabels;

    void UpdateLabels()
    {
        var now = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        for (var index = 0; index < labels.Count; index++)
        {
            var label = labels[index];
            // reads the position in every frame, because PlacementChangeCount only counts a movement if the position was read since the last one
            var position = label.Sign.Position;
            if (now == lastView && signVersions[index] == label.Sign.PlacementChangeCount)
                continue;
            signVersions[index] = label.Sign.PlacementChangeCount;
            PlaceLabel(label, position);
        }

        lastView = now;
    }

    void PlaceLabel(in Label label, Vector3 position)
    {
        var pixel = World.Cameras.WorldToScreen(position);
        var screen = World.Ui.ScreenSizeInPixels;
        var view = World.Cameras.CurrentView;
        var isSeen = pixel.Z > 0 && new Box2(Vector2.Zero, screen).Grow(screen.Y / 3).Contains(new(pixel.X, pixel.Y));
        var metre = LayoutHeight / (2 * MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * pixel.Z);

        // a label keeps its size while its sign pulses, because a larger text would have to be drawn again
        var full = label.ObjectToScaleWith.WorldScale.X;
        var now = label.Sign.WorldScale.X;
        var size = isSeen && full > 0 ? Math.Clamp(full * metre / FullSizePixelsPerMetre, label.MinScale, label.MaxScale) * MathF.Min(1, now / full) : 0;
        size *= Math.Clamp(((screen.Y - pixel.Y) * LayoutHeight / screen.Y - TopBarHeight) / FadeHeight, 0, 1);
        label.Root.Position = isSeen ? new(pixel.X, pixel.Y, 0) : Vector3.Zero;
        label.Root.LocalScale = new(size, size, 1);
    }

    /// <param name="ObjectToScaleWith">The object whose scale determines the label's size. Unlike the sign's scale, this scale doesn't change while the sign
    /// pulses.</param>
    readonly record struct Label(SceneObject Root, SceneObject Sign, SceneObject ObjectToScaleWith, float MinScale, float MaxScale);
}
