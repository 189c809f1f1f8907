namespace Vantor;

/// <summary>Shows the texts on the signs of the map. Each label follows its sign on the screen, and stays large enough to be read from far away.</summary>
public sealed class MapSignLabels : Component
{
    /// <summary>
    /// Labels have their normal size when one metre of the map is this many pixels long, on a screen that is <see cref="LayoutHeight"/> pixels high.
    /// </summary>
    const float FullSizePixelsPerMetre = 21;

    /// <summary>
    /// Names disappear when one metre of the map is shorter than the first number of pixels, and have their full size from the second number on. In between,
    /// they shrink. Otherwise, they would overlap when the player sees the whole map.
    /// </summary>
    const float MinPixelsPerMetreForNames = 8, FullPixelsPerMetreForNames = 8.8f;

    /// <summary>The height of the screen, in the unit that this class uses for all lengths on the screen.</summary>
    const float LayoutHeight = 720;

    /// <summary>The height of the top bar, which labels don't cover.</summary>
    const float TopBarHeight = 84;

    /// <summary>The height of the area below the top bar in which labels shrink until they disappear.</summary>
    const float FadeHeight = 46;

    /// <summary>Stands in <see cref="lastPlacementChangeCounts"/> for a label that hasn't been placed yet.</summary>
    const int NeverPlaced = -1;

    readonly List<Label> labels = [];

    /// <summary>The <see cref="SceneObject.PlacementChangeCount"/> that each sign had when its label was placed last.</summary>
    readonly List<int> lastPlacementChangeCounts = [];

    /// <summary>The camera's view and the size of the screen when the labels were updated last.</summary>
    (CameraView View, Vector2 Screen) lastView;

    public static MapSignLabels Build(SceneObject map)
    {
        var canvas = Canvas.Create("map labels", -50, map);
        // touches pass through a label to the sign below it
        canvas.Object.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return canvas.Object.Add<MapSignLabels>();
    }

    /// <summary>Adds an empty label above a sign. The middle of the label's lower edge lies at the sign's position on the screen.</summary>
    /// <param name="objectToScaleWith">The label's size depends on the scale of this object. It must not change its scale when the sign pulses.</param>
    /// <param name="minScale">The smallest size of the label, relative to its normal size. Used when the map is seen from far away.</param>
    /// <param name="maxScale">The largest size of the label, relative to its normal size.</param>
    /// <param name="isName">True if the label disappears when the map is seen from far away.</param>
    public SceneObject AddLabel(SceneObject sign, SceneObject objectToScaleWith, float minScale, float maxScale, bool isName = false)
    {
        var label = new SceneObject($"label of {sign.Name}", Object, rect: true);
        label.Rect!.PlaceAtAnchor(Anchor.Bottom, size: new(10));
        label.Add<CachedUiLayer>();
        labels.Add(new(label, sign, objectToScaleWith, minScale, maxScale, isName));
        lastPlacementChangeCounts.Add(NeverPlaced);
        return label;
    }

    protected override void OnEnabled()
    {
        // creates the cameras first, so that they are updated before the labels at the end of each frame
        _ = World.Cameras;
        World.StepEnds += UpdateLabels;
    }

    protected override void OnDisabled() => World.StepEnds -= UpdateLabels;

    /// <summary>Places the labels of all signs that have moved on the screen since the last frame.</summary>
    void UpdateLabels()
    {
        var currentView = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        var hasViewChanged = currentView != lastView;
        for (var index = 0; index < labels.Count; index++)
        {
            var label = labels[index];
            var changeCount = label.Sign.PlacementChangeCount;
            var hasSignMoved = changeCount != lastPlacementChangeCounts[index];
            if (hasViewChanged || hasSignMoved)
            {
                lastPlacementChangeCounts[index] = changeCount;
                PlaceLabel(label);
            }
        }

        lastView = currentView;
    }

    /// <summary>Moves a label to its sign on the screen, and scales it. Hides it if the sign is behind the camera or far outside the screen.</summary>
    void PlaceLabel(in Label label)
    {
        // X and Y are the sign's position on the screen, and Z is its distance from the camera
        var signPixel = World.Cameras.WorldToScreen(label.Sign.Position);
        var distance = signPixel.Z;
        var isInFrontOfCamera = distance > 0;
        if (!isInFrontOfCamera || !IsOnOrNearScreen(new(signPixel.X, signPixel.Y)))
        {
            HideLabel(label);
            return;
        }

        var scale = GetScale(label, distance) * GetScaleNearTopBar(signPixel.Y);
        var hasFixedSize = label.MinScale == label.MaxScale;
        if (!hasFixedSize)
            scale *= EnlargementInHighWindow;

        // names shrink and disappear when the map is seen from far away
        if (label.IsName)
            scale *= Maths.InverseLerp(MinPixelsPerMetreForNames, FullPixelsPerMetreForNames, GetPixelsPerMetre(distance));

        label.Root.Position = new(signPixel.X, signPixel.Y, 0);
        label.Root.LocalScale = new(scale, scale, 1);
    }

    /// <summary>
    /// 1 in a wide window. In a higher one, the signs are larger compared with the interface, and this value enlarges their labels in the same way.
    /// </summary>
    float EnlargementInHighWindow => MathF.Max(1, Rect.Height / LayoutHeight);

    /// <summary>Returns whether a label at this point can be visible. The label of a sign beside the screen can still reach into the screen.</summary>
    bool IsOnOrNearScreen(Vector2 pixel)
    {
        var screen = World.Ui.ScreenSizeInPixels;
        return new Box2(Vector2.Zero, screen).Grow(screen.Y / 3).Contains(pixel);
    }

    static void HideLabel(in Label label)
    {
        label.Root.Position = Vector3.Zero;
        label.Root.LocalScale = new(0, 0, 1);
    }

    /// <summary>Returns the scale of a label at this distance from the camera. 1 is the normal size.</summary>
    float GetScale(in Label label, float distance)
    {
        var normalSignScale = label.ObjectToScaleWith.WorldScale.X;
        if (normalSignScale <= 0)
            return 0;

        // a label that is far away is smaller, but must stay readable
        var scaleAtDistance = normalSignScale * GetPixelsPerMetre(distance) / FullSizePixelsPerMetre;
        var readableScale = Math.Clamp(scaleAtDistance, label.MinScale, label.MaxScale);

        // if an animation makes the sign smaller than normal, its label shrinks too. It never grows, because a larger text would have to be drawn again
        var animationScale = MathF.Min(1, label.Sign.WorldScale.X / normalSignScale);
        return readableScale * animationScale;
    }

    /// <summary>Returns how long a metre at this distance from the camera is on a screen that is <see cref="LayoutHeight"/> pixels high.</summary>
    float GetPixelsPerMetre(float distance)
    {
        var halfFieldOfView = World.Cameras.CurrentView.VerticalFieldOfViewDegrees * MathF.PI / 360;
        var visibleMetres = 2 * MathF.Tan(halfFieldOfView) * distance;
        return LayoutHeight / visibleMetres;
    }

    /// <summary>Returns 0 for a label under the top bar and 1 for a label far below it. Between them, the label shrinks.</summary>
    float GetScaleNearTopBar(float pixelY) => Math.Clamp((GetTopBarPixelY(World) - pixelY) / (FadeHeight * World.Ui.PixelsPerUnit), 0, 1);

    /// <summary>Returns the height of the top bar's lower edge above the lower edge of the screen, in pixels.</summary>
    public static float GetTopBarPixelY(World world) => world.Ui.ScreenSizeInPixels.Y - TopBarHeight * world.Ui.PixelsPerUnit;

    /// <param name="ObjectToScaleWith">The object whose scale determines the label's size. Unlike the sign's scale, this scale doesn't change while the sign
    /// pulses.</param>
    readonly record struct Label(SceneObject Root, SceneObject Sign, SceneObject ObjectToScaleWith, float MinScale, float MaxScale, bool IsName);
}
