namespace Vantor;

/// <summary>The signs that float above objects of the city. They follow the objects on the screen and get smaller with the distance.</summary>
public sealed class FloatingSigns : Component
{
    /// <summary>Greatest distance from the camera in metres at which small text is readable.</summary>
    public const float TextVisibleDistance = 108;

    const float FullSizeDistance = 62, MinScale = 0.5f, MaxScale = 1.15f;

    /// <summary>Metres by which signs move up when the camera is far away, so that they don't cover their buildings.</summary>
    const float MaxRise = 2.4f;

    /// <summary>How far outside the screen a sign can be and still be partly visible, as a share of the screen's height.</summary>
    const float ScreenMargin = 0.5f;

    /// <summary>Heights in interface units: of the top bar, under which no sign is shown, and of a sign.</summary>
    const float TopBar = 76, SignHeight = 44;

    /// <summary>Holds the signs of a world. They are created when the first one is needed.</summary>
    sealed class SharedState
    {
        public FloatingSigns? Signs;
        public Action? Moved;
        public Func<Vector2, bool>? IsCovered;
    }

    readonly record struct Sign(SceneObject Root, SceneObject Target, float Height, float Farthest, bool HidesBehindBuildings, float Least, float Width);

    readonly List<Sign> signs = [];
    readonly List<Box3> buildings = [];
    readonly Listeners listeners = new();
    (View View, Vector2 Screen) knownView;
    Canvas canvas = null!;
    int placedCount;

    /// <summary>Increases whenever the player's data has changed. Signs compare it with the last number they saw, to know when to update.</summary>
    public static int PlayerDataVersion { get; private set; }

    /// <summary>Adds an empty sign above an object. The height is in metres.</summary>
    /// <param name="farthest">Distance from the camera in metres from which the sign is hidden, because its text is too small to read.</param>
    /// <param name="least">The smallest scale of the sign.</param>
    /// <param name="hidesBehindBuildings">Whether the sign is hidden behind buildings. Otherwise it would seem to belong to the building in front.</param>
    /// <param name="width">Width of a sign that must not leave the screen at the sides; 0 for signs that may.</param>
    public static SceneObject AddSign(SceneObject thing, float height,
        float farthest = float.MaxValue, bool hidesBehindBuildings = false, float least = MinScale, float width = 0)
    {
        var board = thing.World.GetSingleton<SharedState>();
        var signs = board.Signs.OrNull() ?? (board.Signs = CreateCanvas());
        var sign = new SceneObject($"sign of {thing.Name}", signs.Object, rect: true);
        sign.Rect!.PlaceAt(new(0.5f, 0), new(90));
        sign.Rect.Pivot = new(0.5f, 0);
        // cache the drawn sign, because it moves with the camera
        sign.Add<TextureLayer>();
        signs.signs.Add(new(sign, thing, height, farthest, hidesBehindBuildings, least, width));
        signs.placedCount = -1;
        return sign;
    }

    /// <summary>Registers a callback that runs after signs have moved.</summary>
    public static void AddMovedListener(World world, Action moved) => world.GetSingleton<SharedState>().Moved += moved;

    public static void RemoveMovedListener(World world, Action moved) => world.GetSingleton<SharedState>().Moved -= moved;

    /// <param name="isCovered">Returns whether a button of the page covers this pixel. Signs there are hidden.</param>
    public static void HideUnderButtons(World world, Func<Vector2, bool> isCovered) => world.GetSingleton<SharedState>().IsCovered = isCovered;

    /// <summary>Returns the object whose sign is at this pixel, even if a page covers it; null if there is none.</summary>
    public static SceneObject? FindTarget(World world, Vector2 pixel)
    {
        List<SceneObject> hits = [];
        world.Ui.Input.RaycastAll(pixel, hits);
        foreach (var hit in hits)
            for (var at = hit; at is not null; at = at.Parent)
                if (at.Parent?.Get<FloatingSigns>() is { } board)
                    return board.signs.Find(sign => sign.Root == at).Target;
        return null;
    }

    /// <summary>Creates the canvas of all signs, below the pages.</summary>
    public static FloatingSigns CreateCanvas()
    {
        var canvas = Canvas.Create("city signs", -50);
        canvas.Object.Add<CityBuildingRootTag>();
        // while the player moves the city, touches pass through the signs
        var group = canvas.Object.Add<CanvasGroup>();
        canvas.Object.Add<UICityCameraLock>(touches =>
        {
            touches.canvasToLockUI = group;
            touches.lockInCameraState = CameraState.MOVE;
        });
        var signs = canvas.Object.Add<FloatingSigns>(one => one.canvas = canvas);
        canvas.World.GetSingleton<SharedState>().Signs = signs;
        return signs;
    }

    protected override void OnEnabled()
    {
        // create the cameras first, so that they are updated before the signs at the end of each step
        _ = World.Cameras;
        World.StepEnds += Place;
        listeners.Add<OnPlayerDataChanged>(static _ => PlayerDataVersion++);
    }

    protected override void OnDisabled()
    {
        World.StepEnds -= Place;
        listeners.RemoveAll();
    }

    void Place()
    {
        var now = (World.Cameras.View, World.Ui.ScreenSize);
        var (hasGaps, hasMoved) = (false, now != knownView || placedCount != signs.Count);
        if (now != knownView || placedCount < 0)
            BuildingBounds.Collect(buildings);
        for (var index = 0; index < signs.Count; index++)
        {
            var sign = signs[index];
            if (sign.Target.IsDestroyed || sign.Root.IsDestroyed)
                hasGaps = true;
            else if ((now != knownView || placedCount < 0 || index >= placedCount) && sign.Root.ActiveSelf)
                Place(sign);
        }
        (knownView, placedCount) = (now, signs.Count);
        if (hasGaps)
            RemoveUnused();
        if (hasMoved)
            World.GetSingleton<SharedState>().Moved?.Invoke();
    }

    /// <summary>Returns the screen position of a point above an object, which can be outside the screen. Z is the distance from the camera.</summary>
    public static Vector3 GetScreenPosition(SceneObject thing, float height)
    {
        var (cameras, place) = (thing.World.Cameras, thing.Position + new Vector3(0, height, 0));
        place.Y += MaxRise * Math.Clamp(cameras.ToScreen(place).Z / FullSizeDistance - 1, 0, 1);
        return cameras.ToScreen(place);
    }

    void Place(in Sign sign)
    {
        var (shown, thing, height, farthest, hides, least, width) = sign;
        var pixel = GetScreenPosition(thing, height);
        var screen = World.Ui.ScreenSize;
        var isSeen = pixel.Z > 0 && pixel.Z < farthest && new Box2(Vector2.Zero, screen).Grow(screen.Y * ScreenMargin).Contains(new(pixel.X, pixel.Y))
            && !(hides && BuildingBounds.IsViewBlocked(buildings, World.Cameras.View.Position, thing.Position + new Vector3(0, height, 0)));
        var size = isSeen ? Math.Clamp(FullSizeDistance / pixel.Z, least, MaxScale) : 0;
        if (pixel.Y > screen.Y - (TopBar + SignHeight * size) * canvas.ScaleFactor
            || size > 0 && World.GetSingleton<SharedState>().IsCovered?.Invoke(new(pixel.X, pixel.Y + SignHeight / 2 * size * canvas.ScaleFactor)) == true)
            size = 0;
        var side = MathF.Min(width / 2 * size * canvas.ScaleFactor, screen.X / 2);
        var x = width > 0 ? Math.Clamp(pixel.X, side, screen.X - side) : pixel.X;
        shown.Position = isSeen ? new(x, pixel.Y, 0) : Vector3.Zero;
        shown.LocalScale = new(size, size, 1);
    }

    /// <summary>Hides or shows all signs. Menus that show a single building hide them.</summary>
    public static void SetHidden(World world, bool hide)
    {
        // hidden signs can't be tapped
        if (world.GetSingleton<SharedState>().Signs.OrNull()?.Object.Get<CanvasGroup>() is { } group)
            (group.Alpha, group.Interactable) = (hide ? 0 : 1, !hide);
    }

    void RemoveUnused()
    {
        foreach (var (shown, thing, _, _, _, _, _) in signs)
            if (thing.IsDestroyed)
                shown.Destroy();
        signs.RemoveAll(static sign => sign.Root.IsDestroyed);
        placedCount = -1;
    }

    /// <summary>Changes the height of a sign above its object, in metres.</summary>
    public static void SetHeight(SceneObject sign, float height)
    {
        if (sign.Parent?.Get<FloatingSigns>() is not { } board || board.signs.FindIndex(one => one.Root == sign) is not (>= 0 and var index))
            return;
        board.signs[index] = board.signs[index] with { Height = height };
        board.placedCount = -1;
    }

    /// <summary>Updates the position of a sign at the end of this step. Call this after making a sign visible.</summary>
    public static void RequestUpdate(SceneObject sign) => sign.Parent?.Get<FloatingSigns>()?.placedCount = -1;
}
