namespace Vantor;

/// <summary>The signs that float over things of the city. Each follows its thing on the screen, smaller from afar.</summary>
public sealed class CitySigns : Component
{
    /// <summary>Metres from the camera up to which small words can be read.</summary>
    public const float WordsSeenFrom = 108;

    const float FullSizeAt = 62, Least = 0.5f, Most = 1.15f;

    /// <summary>Metres by which signs rise as the camera goes away: they shrink less than their houses, and would cover them.</summary>
    const float MostRise = 2.4f;

    /// <summary>How far outside the picture a place lies whose sign can't reach into it, in heights of the picture.</summary>
    const float Outside = 0.5f;

    /// <summary>Units that the bar at the top takes: through its glass, signs would be read as part of it. And how far a sign reaches up.</summary>
    const float TopBar = 76, Reach = 44;

    /// <summary>One for each world; it is made with the first sign.</summary>
    sealed class Board
    {
        public CitySigns? Signs;
        public Action? Moved;
        public Func<Vector2, bool>? IsCovered;
    }

    readonly record struct Sign(SceneObject Shown, SceneObject Thing, float Height, float Farthest, bool HidesBehindBuildings, float Least, float Width);

    readonly List<Sign> signs = [];
    readonly List<Box3> buildings = [];
    readonly Listeners listeners = new();
    (View View, Vector2 Screen) seen;
    Canvas canvas = null!;
    int placed;

    /// <summary>Grows with each answer: what depends on the player's records looks again.</summary>
    public static int PlayerChanges { get; private set; }

    /// <summary>Hangs an empty sign over a thing, this many metres above its place.</summary>
    /// <param name="farthest">Metres from the camera at which it disappears: words that nobody could read are only in the way.</param>
    /// <param name="least">How small it may get.</param>
    /// <param name="hidesBehindBuildings">It would look as if it hung on the roof of the one before it.</param>
    /// <param name="width">Of a sign that is read as a whole: it stays inside the picture.</param>
    public static SceneObject Hang(SceneObject thing, float height, float farthest = float.MaxValue, bool hidesBehindBuildings = false, float least = Least, float width = 0)
    {
        var board = thing.World.Slot<Board>();
        var signs = board.Signs.OrNone() ?? (board.Signs = Create());
        var sign = new SceneObject($"sign of {thing.Name}", signs.Object, rect: true);
        sign.Rect!.At(new(0.5f, 0), new(90));
        sign.Rect.Pivot = new(0.5f, 0);
        // it moves with every turn of the camera
        sign.Add<Layer>();
        signs.signs.Add(new(sign, thing, height, farthest, hidesBehindBuildings, least, width));
        signs.placed = -1;
        return sign;
    }

    /// <summary>Calls somebody whenever signs have taken new places.</summary>
    public static void Follow(World world, Action moved) => world.Slot<Board>().Moved += moved;

    public static void Unfollow(World world, Action moved) => world.Slot<Board>().Moved -= moved;

    /// <param name="isCovered">Whether a button of the page lies over a pixel: half a sign behind it would look broken.</param>
    public static void MakeWay(World world, Func<Vector2, bool> isCovered) => world.Slot<Board>().IsCovered = isCovered;

    /// <summary>What the sign under a pixel belongs to, whatever page lies over it.</summary>
    public static SceneObject? FindThing(World world, Vector2 pixel)
    {
        List<SceneObject> hits = [];
        world.Ui.Pointers.RaycastAll(pixel, hits);
        foreach (var hit in hits)
            for (var at = hit; at is not null; at = at.Parent)
                if (at.Parent?.Get<CitySigns>() is { } board)
                    return board.signs.Find(sign => sign.Shown == at).Thing;
        return null;
    }

    /// <summary>Builds the canvas of all signs; it lies below every page.</summary>
    public static CitySigns Create()
    {
        var canvas = Canvas.Create("city signs", -50);
        canvas.Object.Add<CityBuildingRootTag>();
        // who pans the city does not mean the sign under his finger
        var group = canvas.Object.Add<CanvasGroup>();
        canvas.Object.Add<UICityCameraLock>(touches =>
        {
            touches.canvasToLockUI = group;
            touches.lockInCameraState = CameraState.MOVE;
        });
        var signs = canvas.Object.Add<CitySigns>(one => one.canvas = canvas);
        canvas.World.Slot<Board>().Signs = signs;
        return signs;
    }

    protected override void OnEnabled()
    {
        // cameras settle at the end of the step, and the signs right behind them
        _ = World.Cameras;
        World.StepEnds += Place;
        listeners.Add<OnRecordsChanged>(static _ => PlayerChanges++);
    }

    protected override void OnDisabled()
    {
        World.StepEnds -= Place;
        listeners.RemoveAll();
    }

    void Place()
    {
        var now = (World.Cameras.View, World.Ui.ScreenSize);
        var (hasGaps, hasMoved) = (false, now != seen || placed != signs.Count);
        if (now != seen || placed < 0)
            CityRoofs.Collect(buildings);
        for (var index = 0; index < signs.Count; index++)
        {
            var sign = signs[index];
            if (sign.Thing.IsDestroyed || sign.Shown.IsDestroyed)
                hasGaps = true;
            else if ((now != seen || placed < 0 || index >= placed) && sign.Shown.ActiveSelf)
                Place(sign);
        }
        (seen, placed) = (now, signs.Count);
        if (hasGaps)
            Tidy();
        if (hasMoved)
            World.Slot<Board>().Moved?.Invoke();
    }

    /// <summary>Where a place above a thing stands on the screen, also outside of it.</summary>
    public static Vector3 FindPixel(SceneObject thing, float height)
    {
        var (cameras, place) = (thing.World.Cameras, thing.Position + new Vector3(0, height, 0));
        place.Y += MostRise * Math.Clamp(cameras.ToScreen(place).Z / FullSizeAt - 1, 0, 1);
        return cameras.ToScreen(place);
    }

    void Place(in Sign sign)
    {
        var (shown, thing, height, farthest, hides, least, width) = sign;
        var pixel = FindPixel(thing, height);
        var screen = World.Ui.ScreenSize;
        var isSeen = pixel.Z > 0 && pixel.Z < farthest && new Box2(Vector2.Zero, screen).Grow(screen.Y * Outside).Contains(new(pixel.X, pixel.Y))
            && !(hides && CityRoofs.AreBetween(buildings, World.Cameras.View.Position, thing.Position + new Vector3(0, height, 0)));
        var size = isSeen ? Math.Clamp(FullSizeAt / pixel.Z, least, Most) : 0;
        if (pixel.Y > screen.Y - (TopBar + Reach * size) * canvas.ScaleFactor || size > 0 && World.Slot<Board>().IsCovered?.Invoke(new(pixel.X, pixel.Y + Reach / 2 * size * canvas.ScaleFactor)) == true)
            size = 0;
        var side = MathF.Min(width / 2 * size * canvas.ScaleFactor, screen.X / 2);
        var x = width > 0 ? Math.Clamp(pixel.X, side, screen.X - side) : pixel.X;
        shown.Position = isSeen ? new(x, pixel.Y, 0) : Vector3.Zero;
        shown.LocalScale = new(size, size, 1);
    }

    /// <summary>Leaves the picture to what is shown in it, without a sign over the rest of the city.</summary>
    public static void Hide(World world, bool hide)
    {
        // a sign that nobody sees takes no tap either
        if (world.Slot<Board>().Signs.OrNone()?.Object.Get<CanvasGroup>() is { } group)
            (group.Alpha, group.Interactable) = (hide ? 0 : 1, !hide);
    }

    void Tidy()
    {
        foreach (var (shown, thing, _, _, _, _, _) in signs)
            if (thing.IsDestroyed)
                shown.Destroy();
        signs.RemoveAll(static sign => sign.Shown.IsDestroyed);
        placed = -1;
    }

    /// <summary>Changes how high a sign floats.</summary>
    public static void Lift(SceneObject sign, float height)
    {
        if (sign.Parent?.Get<CitySigns>() is not { } board || board.signs.FindIndex(one => one.Shown == sign) is not (>= 0 and var index))
            return;
        board.signs[index] = board.signs[index] with { Height = height };
        board.placed = -1;
    }

    /// <summary>Puts a sign to its thing before the next step ends: it has just been switched on.</summary>
    public static void Renew(SceneObject sign) => sign.Parent?.Get<CitySigns>()?.placed = -1;
}
