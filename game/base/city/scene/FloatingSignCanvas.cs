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

    /// <summary>The height of the bar at the top of the screen, in interface units. Signs that the bar would cover are moved below it, or hidden if they are
    /// too far above.</summary>
    const float TopBarHeight = 76, MaxShiftBelowTopBar = 70;

    /// <summary>The usual height of a sign in interface units.</summary>
    const float SignHeight = 44;

    readonly List<Sign> signs = [];

    /// <summary>The bounding boxes of all buildings, which can hide signs.</summary>
    readonly List<Box3> buildings = [];
    readonly Listeners listeners = new();

    /// <summary>The camera's view and the size of the screen when the signs were placed last.</summary>
    (CameraView View, Vector2 Screen) knownView;
    Canvas canvas = null!;

    /// <summary>The only object whose signs are visible; null for all.</summary>
    SceneObject? onlyTarget;

    /// <summary>Whether a sign has been added, removed or changed since the signs were placed last.</summary>
    bool arePositionsOutdated;

    /// <summary>
    /// A version number that grows whenever the player's data changes. The signs above buildings are updated when this number has changed.
    /// </summary>
    public static int PlayerDataVersion { get; private set; }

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
        var signCanvas = target.World.GetSingleton<DataSharedByFloatingSigns>().SignCanvas.NullIfDestroyed() ?? CreateCanvas();
        var sign = new SceneObject($"sign of {target.Name}", signCanvas.Object, rect: true);
        sign.Rect!.PlaceAtAnchor(new(0.5f, 0), new(90));
        sign.Rect.Pivot = new(0.5f, 0);

        // draw the sign into a texture, because it often moves, but rarely changes
        sign.Add<CachedUiLayer>();
        signCanvas.signs.Add(new(sign, target, heightAboveTarget, maxDistance, hidesBehindBuildings, minScale, width));
        signCanvas.arePositionsOutdated = true;
        return sign;
    }

    /// <summary>Registers an action that runs whenever signs have moved on the screen.</summary>
    public static void AddSignsMovedListener(World world, Action onMoved) => world.GetSingleton<DataSharedByFloatingSigns>().SignsMovedListeners += onMoved;

    public static void RemoveSignsMovedListener(World world, Action onMoved) => world.GetSingleton<DataSharedByFloatingSigns>().SignsMovedListeners -= onMoved;

    /// <summary>Hides signs that a button of the open page covers.</summary>
    /// <param name="isCovered">Returns whether there is a button at this pixel.</param>
    public static void HideSignsUnderButtons(World world, Func<Vector2, bool> isCovered) =>
        world.GetSingleton<DataSharedByFloatingSigns>().IsButtonAtPixel = isCovered;

    /// <summary>Returns the object to which the sign at this pixel belongs, also if a page covers the sign. Returns null if there is no sign.</summary>
    public static SceneObject? FindSignTarget(World world, Vector2 pixel)
    {
        List<SceneObject> elements = [];
        world.Ui.Input.FindElementsAt(pixel, elements);
        foreach (var element in elements)
            if (FindTargetOfSignPart(element) is { } target)
                return target;
        return null;
    }

    /// <summary>Returns the object to which a sign belongs. Returns null if the given part of the interface isn't part of a sign.</summary>
    static SceneObject? FindTargetOfSignPart(SceneObject element)
    {
        for (var part = element; part is not null; part = part.Parent)
        {
            // each sign is a child of the canvas, so this part is the whole sign if its parent is the canvas
            var signCanvas = part.Parent?.Get<FloatingSignCanvas>();
            if (signCanvas is not null)
                return signCanvas.signs.Find(sign => sign.Root == part).Target;
        }

        return null;
    }

    /// <summary>Creates the canvas that contains all floating signs. It is drawn below the pages.</summary>
    public static FloatingSignCanvas CreateCanvas()
    {
        var canvas = Canvas.Create("city signs", sortOrder: -50);

        // deactivates the signs while the player is in another scene
        canvas.Object.Add<CityBuildingRootTag>();
        IgnoreTouchesWhileViewMoves(canvas);

        var signs = canvas.Object.Add<FloatingSignCanvas>(floatingSigns => floatingSigns.canvas = canvas);
        canvas.World.GetSingleton<DataSharedByFloatingSigns>().SignCanvas = signs;
        return signs;
    }

    /// <summary>While the player drags the view, the signs ignore touches. Otherwise, the movement would stop at a sign.</summary>
    static void IgnoreTouchesWhileViewMoves(Canvas canvas)
    {
        var group = canvas.Object.Add<CanvasGroup>();
        canvas.Object.Add<UICityCameraLock>(cameraLock =>
        {
            cameraLock.canvasToLockUI = group;
            cameraLock.lockInCameraState = CameraState.MOVE;
        });
    }

    // the player's data can also change while the signs are switched off, for example on the map
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(static _ => PlayerDataVersion++);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled()
    {
        // World.Cameras also registers for StepEnds when it is first used; use it here, so that the cameras move before UpdatePositions places the signs
        _ = World.Cameras;
        World.StepEnds += UpdatePositions;
    }

    protected override void OnDisabled() => World.StepEnds -= UpdatePositions;

    /// <summary>Places all signs if the view or one of the signs has changed. Also removes signs that are no longer needed.</summary>
    void UpdatePositions()
    {
        var currentView = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        var mustPlaceSigns = arePositionsOutdated || currentView != knownView;
        if (mustPlaceSigns)
            PlaceSigns();

        knownView = currentView;
        arePositionsOutdated = false;
        if (signs.Exists(static sign => sign.IsUnused))
            RemoveUnusedSigns();

        if (mustPlaceSigns)
            World.GetSingleton<DataSharedByFloatingSigns>().SignsMovedListeners?.Invoke();
    }

    void PlaceSigns()
    {
        BuildingOcclusionCalculator.CollectBuildingBoxes(buildings);
        foreach (var sign in signs)
            if (!sign.IsUnused && sign.Root.IsActiveSelf)
                PlaceSign(sign);
    }

    /// <summary>
    /// Returns where on the screen a sign above an object appears. X and Y are pixels and may be outside the screen. Z is the distance from the camera.
    /// </summary>
    public static Vector3 GetScreenPosition(SceneObject target, float heightAboveTarget)
    {
        var cameras = target.World.Cameras;
        var position = target.Position + new Vector3(0, heightAboveTarget, 0);

        // signs float higher when the camera is farther away, because they would cover their buildings otherwise.
        // They rise from the distance at which they have their full size, up to twice this distance
        var cameraDistance = cameras.WorldToScreen(position).Z;
        var riseFraction = Math.Clamp(cameraDistance / FullSizeDistance - 1, 0, 1);
        position.Y += MaxRise * riseFraction;
        return cameras.WorldToScreen(position);
    }

    /// <summary>Moves a sign to its place on the screen and sets its size, or hides it.</summary>
    void PlaceSign(in Sign sign)
    {
        var pixel = GetScreenPosition(sign.Target, sign.Height);
        var mustBeHidden = onlyTarget is not null && sign.Target != onlyTarget;
        if (mustBeHidden || !IsInView(sign, pixel))
        {
            HideSign(sign);
            return;
        }

        var distanceFromCamera = pixel.Z;
        var scale = Math.Clamp(FullSizeDistance / distanceFromCamera, sign.MinScale, MaxScale);

        pixel.Y = KeepBelowTopBar(pixel.Y, scale);

        // a sign with a scale of 0 is invisible
        if (IsCoveredByPage(pixel, scale))
            scale = 0;

        // a sign only has a width if it must stay within the screen
        var x = sign.Width > 0 ? KeepWithinScreen(pixel.X, sign.Width * scale) : pixel.X;
        sign.Root.Position = new(x, pixel.Y, 0);
        sign.Root.LocalScale = new(scale, scale, 1);
    }

    static void HideSign(in Sign sign)
    {
        sign.Root.Position = Vector3.Zero;
        sign.Root.LocalScale = new(0, 0, 1);
    }

    /// <summary>Returns whether a sign is near enough, on the screen or just outside, and not behind a building.</summary>
    /// <param name="pixel">The sign's position on the screen, and in Z its distance from the camera.</param>
    bool IsInView(in Sign sign, Vector3 pixel)
    {
        var isInRange = pixel.Z > 0 && pixel.Z < sign.MaxDistance;
        if (!isInRange)
            return false;

        var screen = World.Ui.ScreenSizeInPixels;
        var areaWithMargin = new Box2(Vector2.Zero, screen).Grow(screen.Y * ScreenMargin);
        if (!areaWithMargin.Contains(new(pixel.X, pixel.Y)))
            return false;

        var signPosition = sign.Target.Position + new Vector3(0, sign.Height, 0);
        return !sign.HidesBehindBuildings
            || !BuildingOcclusionCalculator.IsViewBlocked(buildings, World.Cameras.CurrentView.Position, signPosition);
    }

    /// <summary>Returns whether the bar at the top of the screen or a button of the open page covers a sign.</summary>
    /// <param name="pixel">The middle of the sign's lower edge.</param>
    bool IsCoveredByPage(Vector3 pixel, float scale)
    {
        if (pixel.Y > GetHighestUncoveredY(scale))
            return true;

        var signCentre = new Vector2(pixel.X, pixel.Y + SignHeight / 2 * scale * canvas.PixelsPerUnit);
        return World.GetSingleton<DataSharedByFloatingSigns>().IsButtonAtPixel?.Invoke(signCentre) == true;
    }

    /// <summary>Returns the highest position in pixels at which the bar at the top of the screen doesn't cover a sign.</summary>
    float GetHighestUncoveredY(float scale) => World.Ui.ScreenSizeInPixels.Y - (TopBarHeight + SignHeight * scale) * canvas.PixelsPerUnit;

    /// <summary>Returns a position below the bar at the top of the screen for a sign that the bar would only just cover.</summary>
    float KeepBelowTopBar(float y, float scale)
    {
        var highestUncoveredY = GetHighestUncoveredY(scale);
        var isNearby = y < highestUncoveredY + MaxShiftBelowTopBar * canvas.PixelsPerUnit;
        return isNearby ? MathF.Min(y, highestUncoveredY) : y;
    }

    /// <summary>Returns the nearest position at which the screen shows the whole width of a sign.</summary>
    /// <param name="x">The centre of the sign in pixels.</param>
    /// <param name="width">The sign's width in interface units.</param>
    float KeepWithinScreen(float x, float width)
    {
        var screenWidth = World.Ui.ScreenSizeInPixels.X;
        var halfWidth = MathF.Min(width / 2 * canvas.PixelsPerUnit, screenWidth / 2);
        return Math.Clamp(x, halfWidth, screenWidth - halfWidth);
    }

    /// <summary>Hides or shows all floating signs. They are hidden while a menu is open that shows a single building.</summary>
    public static void SetSignsHidden(World world, bool isHidden)
    {
        var signCanvas = world.GetSingleton<DataSharedByFloatingSigns>().SignCanvas.NullIfDestroyed();
        var canvasGroup = signCanvas?.Object.Get<CanvasGroup>();
        if (canvasGroup is null)
            return;

        canvasGroup.Alpha = isHidden ? 0 : 1;
        // also ignore taps on hidden signs
        canvasGroup.IsInteractable = !isHidden;
    }

    /// <summary>Hides the signs of all other objects, while the player watches what happens to this one.</summary>
    public static void ShowOnlySignsOf(World world, SceneObject target) => SetOnlyTarget(world, target);

    /// <summary>Shows the signs again that <see cref="ShowOnlySignsOf"/> has hidden.</summary>
    public static void ShowAllSigns(World world) => SetOnlyTarget(world, null);

    static void SetOnlyTarget(World world, SceneObject? target)
    {
        if (world.GetSingleton<DataSharedByFloatingSigns>().SignCanvas.NullIfDestroyed() is not { } signCanvas)
            return;

        signCanvas.onlyTarget = target;
        signCanvas.arePositionsOutdated = true;
    }

    /// <summary>Removes the signs of objects that no longer exist, and signs that have been destroyed.</summary>
    void RemoveUnusedSigns()
    {
        foreach (var sign in signs)
            if (sign.Target.IsDestroyed)
                sign.Root.Destroy();
        signs.RemoveAll(static sign => sign.Root.IsDestroyed);
        arePositionsOutdated = true;
    }

    /// <summary>Sets how high a sign floats above its object, in metres.</summary>
    public static void SetSignHeight(SceneObject sign, float height)
    {
        var signCanvas = sign.Parent?.Get<FloatingSignCanvas>();
        var index = signCanvas?.signs.FindIndex(other => other.Root == sign) ?? -1;
        if (signCanvas is null || index < 0)
            return;

        signCanvas.signs[index] = signCanvas.signs[index] with { Height = height };
        signCanvas.arePositionsOutdated = true;
    }

    /// <summary>Makes all signs update their positions at the end of this frame. Call this after showing a sign that was hidden.</summary>
    public static void RequestPositionUpdate(SceneObject sign) => sign.Parent?.Get<FloatingSignCanvas>()?.arePositionsOutdated = true;

    /// <summary>Data that all floating signs share.</summary>
    sealed class DataSharedByFloatingSigns
    {
        public FloatingSignCanvas? SignCanvas;
        public Action? SignsMovedListeners;
        public Func<Vector2, bool>? IsButtonAtPixel;
    }

    readonly record struct Sign(SceneObject Root, SceneObject Target, float Height, float MaxDistance, bool HidesBehindBuildings, float MinScale, float Width)
    {
        /// <summary>Whether the sign or its object has been destroyed.</summary>
        public bool IsUnused => Target.IsDestroyed || Root.IsDestroyed;
    }
}
