namespace Vantor;

/// <summary>
/// Shows signs that float above buildings and other objects in the city. When the camera moves, the signs stay above their objects and change their size.
/// </summary>
public sealed class FloatingSignCanvas : Component
{
    /// <summary>The distance from the camera in metres up to which the player can read small text on a sign.</summary>
    public const float TextReadableDistance = 108;

    const float FullSizeDistance = 62, MinScale = 0.5f, MaxScale = 1.15f;

    /// <summary>How many metres signs rise when the camera moves away. Without this, the signs would cover their buildings.</summary>
    const float MaxRise = 2.4f;

    /// <summary>The distance from the edge of the screen beyond which signs are hidden, as a fraction of the screen's height.</summary>
    const float ScreenMargin = 0.5f;

    /// <summary>The height of the bar at the top of the screen, in interface units. Signs that the bar would cover are hidden.</summary>
    const float TopBarHeight = 76;

    /// <summary>The usual height of a sign in interface units.</summary>
    const float SignHeight = 44;

    readonly List<Sign> signs = [];
    readonly List<Box3> buildings = [];
    readonly Listeners listeners = new();
    (CameraView View, Vector2 Screen) knownView;
    Canvas canvas = null!;
    int placedCount;

    /// <summary>
    /// A version number that grows whenever the player's data changes. The signs above buildings are updated when this number has changed.
    /// </summary>
    public static int SignContentVersion { get; private set; }

    /// <summary>Adds an empty sign that floats above an object.</summary>
    /// <param name="heightAboveTarget">The height of the sign above the object, in metres.</param>
    /// <param name="maxDistance">The distance from the camera in metres beyond which the sign is hidden.</param>
    /// <param name="hidesBehindBuildings">Whether the sign disappears when another building is in front of its object. It would seem to belong to that building
    /// otherwise.</param>
    /// <param name="minScale">The scale at which the sign stops getting smaller when the camera moves away.</param>
    /// <param name="width">The width of the sign, if it must stay within the screen at the sides. 0 if it may leave the screen.</param>
    public static SceneObject AddSign(SceneObject target, float heightAboveTarget,
        float maxDistance = float.MaxValue, bool hidesBehindBuildings = false, float minScale = MinScale, float width = 0)
    {
        var shared = target.World.GetSingleton<DataSharedByFloatingSigns>();
        var signs = shared.SignCanvas.NullIfDestroyed() ?? (shared.SignCanvas = CreateCanvas());
        var sign = new SceneObject($"sign of {target.Name}", signs.Object, rect: true);
        sign.Rect!.PlaceAtAnchor(new(0.5f, 0), new(90));
        sign.Rect.Pivot = new(0.5f, 0);

        // draw the sign into a texture, because it often moves, but rarely changes
        sign.Add<CachedUiLayer>();
        signs.signs.Add(new(sign, target, heightAboveTarget, maxDistance, hidesBehindBuildings, minScale, width));
        signs.placedCount = -1;
        return sign;
    }

    /// <summary>Registers an action that runs whenever signs have moved on the screen.</summary>
    public static void AddSignsMovedListener(World world, Action onMoved) => world.GetSingleton<DataSharedByFloatingSigns>().SignsMoved += onMoved;

    public static void RemoveSignsMovedListener(World world, Action onMoved) => world.GetSingleton<DataSharedByFloatingSigns>().SignsMoved -= onMoved;

    /// <summary>Hides signs that a button of the open page covers.</summary>
    /// <param name="isCovered">Returns whether there is a button at this pixel.</param>
    public static void HideSignsUnderButtons(World world, Func<Vector2, bool> isCovered) =>
        world.GetSingleton<DataSharedByFloatingSigns>().IsButtonAtPixel = isCovered;

    /// <summary>Returns the object to which the sign at this pixel belongs, also if a page covers the sign. Returns null if there is no sign.</summary>
    public static SceneObject? FindSignTarget(World world, Vector2 pixel)
    {
        List<SceneObject> hits = [];
        world.Ui.Input.FindElementsAt(pixel, hits);
        foreach (var hit in hits)
            for (var part = hit; part is not null; part = part.Parent)
                if (part.Parent?.Get<FloatingSignCanvas>() is { } parentSigns)
                    return parentSigns.signs.Find(sign => sign.Root == part).Target;
        return null;
    }

    /// <summary>Creates the canvas that contains all floating signs. It is drawn below the pages.</summary>
    public static FloatingSignCanvas CreateCanvas()
    {
        var canvas = Canvas.Create("city signs", -50);
        canvas.Object.Add<CityBuildingRootTag>();

        // let the signs ignore touches while the player drags the view, because the movement would stop at a sign otherwise
        var group = canvas.Object.Add<CanvasGroup>();
        canvas.Object.Add<UICityCameraLock>(cameraLock =>
        {
            cameraLock.canvasToLockUI = group;
            cameraLock.lockInCameraState = CameraState.MOVE;
        });
        var signs = canvas.Object.Add<FloatingSignCanvas>(floatingSigns => floatingSigns.canvas = canvas);
        canvas.World.GetSingleton<DataSharedByFloatingSigns>().SignCanvas = signs;
        return signs;
    }

    protected override void OnEnabled()
    {
        // World.Cameras also registers for StepEnds when it is first used; use it here, so that the cameras move before UpdatePositions places the signs
        _ = World.Cameras;
        World.StepEnds += UpdatePositions;
        listeners.Add<OnPlayerDataChanged>(static _ => SignContentVersion++);
    }

    protected override void OnDisabled()
    {
        World.StepEnds -= UpdatePositions;
        listeners.RemoveAll();
    }

    void UpdatePositions()
    {
        var currentView = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        var hasUnusedSigns = false;
        var hasMoved = currentView != knownView || placedCount != signs.Count;
        if (currentView != knownView || placedCount < 0)
            BuildingOcclusionCalculator.CollectBuildingBoxes(buildings);
        for (var index = 0; index < signs.Count; index++)
        {
            var sign = signs[index];
            if (sign.Target.IsDestroyed || sign.Root.IsDestroyed)
                hasUnusedSigns = true;
            else if ((currentView != knownView || placedCount < 0 || index >= placedCount) && sign.Root.IsActiveSelf)
                UpdatePositions(sign);
        }

        knownView = currentView;
        placedCount = signs.Count;
        if (hasUnusedSigns)
            RemoveUnusedSigns();
        if (hasMoved)
            World.GetSingleton<DataSharedByFloatingSigns>().SignsMoved?.Invoke();
    }

    /// <summary>
    /// Returns where on the screen a sign above an object appears. X and Y are pixels and may be outside the screen. Z is the distance from the camera.
    /// </summary>
    public static Vector3 GetScreenPosition(SceneObject target, float heightAboveTarget)
    {
        var cameras = target.World.Cameras;
        var position = target.Position + new Vector3(0, heightAboveTarget, 0);
        position.Y += MaxRise * Math.Clamp(cameras.WorldToScreen(position).Z / FullSizeDistance - 1, 0, 1);
        return cameras.WorldToScreen(position);
    }

    void UpdatePositions(in Sign sign)
    {
        var (root, target, height, maxDistance, hidesBehindBuildings, minScale, width) = sign;
        var pixel = GetScreenPosition(target, height);
        var screen = World.Ui.ScreenSizeInPixels;
        var isVisible = pixel.Z > 0 && pixel.Z < maxDistance && new Box2(Vector2.Zero, screen).Grow(screen.Y * ScreenMargin).Contains(new(pixel.X, pixel.Y))
            && !(hidesBehindBuildings
                && BuildingOcclusionCalculator.IsViewBlocked(buildings, World.Cameras.CurrentView.Position, target.Position + new Vector3(0, height, 0)));
        var scale = isVisible ? Math.Clamp(FullSizeDistance / pixel.Z, minScale, MaxScale) : 0;
        if (pixel.Y > screen.Y - (TopBarHeight + SignHeight * scale) * canvas.PixelsPerUnit
            || scale > 0 && World.GetSingleton<DataSharedByFloatingSigns>().IsButtonAtPixel
                ?.Invoke(new(pixel.X, pixel.Y + SignHeight / 2 * scale * canvas.PixelsPerUnit)) == true)
            scale = 0;
        var halfWidth = MathF.Min(width / 2 * scale * canvas.PixelsPerUnit, screen.X / 2);
        var x = width > 0 ? Math.Clamp(pixel.X, halfWidth, screen.X - halfWidth) : pixel.X;
        root.Position = isVisible ? new(x, pixel.Y, 0) : Vector3.Zero;
        root.LocalScale = new(scale, scale, 1);
    }

    /// <summary>Hides or shows all floating signs. They are hidden while a menu is open that shows a single building.</summary>
    public static void SetSignsHidden(World world, bool isHidden)
    {
        // also ignore taps on hidden signs
        if (world.GetSingleton<DataSharedByFloatingSigns>().SignCanvas.NullIfDestroyed()?.Object.Get<CanvasGroup>() is { } group)
        {
            group.Alpha = isHidden ? 0 : 1;
            group.IsInteractable = !isHidden;
        }
    }

    void RemoveUnusedSigns()
    {
        foreach (var (root, target, _, _, _, _, _) in signs)
            if (target.IsDestroyed)
                root.Destroy();
        signs.RemoveAll(static sign => sign.Root.IsDestroyed);
        placedCount = -1;
    }

    /// <summary>Sets how high a sign floats above its object, in metres.</summary>
    public static void SetSignHeight(SceneObject sign, float height)
    {
        if (sign.Parent?.Get<FloatingSignCanvas>() is not { } signs || signs.signs.FindIndex(other => other.Root == sign) is not (>= 0 and var index))
            return;
        signs.signs[index] = signs.signs[index] with { Height = height };
        signs.placedCount = -1;
    }

    /// <summary>Makes all signs update their positions at the end of this frame. Call this after showing a sign that was hidden.</summary>
    public static void RequestPositionUpdate(SceneObject sign) => sign.Parent?.Get<FloatingSignCanvas>()?.placedCount = -1;

    /// <summary>Data that all floating signs share.</summary>
    sealed class DataSharedByFloatingSigns
    {
        public FloatingSignCanvas? SignCanvas;
        public Action? SignsMoved;
        public Func<Vector2, bool>? IsButtonAtPixel;
    }

    readonly record struct Sign(SceneObject Root, SceneObject Target, float Height, float MaxDistance, bool HidesBehindBuildings, float MinScale, float Width);
}
