namespace Engine;

/// <summary>All cameras of a world. The virtual camera with the highest priority is shown. When another one takes its place, the picture blends to
/// that camera's view.</summary>
public sealed class Cameras
{
    readonly World world;
    readonly List<VirtualCamera> cameras = [];
    readonly List<Ui3DModelView> interfaceModels = [];
    readonly HashSet<Component> screenCovers = [];

    /// <summary>The pictures that are taken when the world is drawn next.</summary>
    readonly List<WorldPicture> requestedPictures = [];

    /// <summary>The view from which the picture blends to the active camera.</summary>
    CameraView blendStart;

    /// <summary>The progress of the blend, from 0 to 1 (finished).</summary>
    float blendProgress = 1;
    float blendSeconds;

    /// <summary>Whether the blend begins or ends at a camera with <see cref="VirtualCamera.BlendsAroundGround"/>.</summary>
    bool isFlightAboveGround;

    internal Cameras(World world)
    {
        this.world = world;
        world.StepEnds += Step;
    }

    /// <summary>How many seconds a blend to another camera takes, unless that camera sets its own <see cref="VirtualCamera.BlendSeconds"/>.</summary>
    public float DefaultBlendSeconds { get; set; } = 0.6f;

    /// <summary>How many seconds the longest flights from or to a camera above the ground take. Shorter ones take less time, but at least
    /// <see cref="DefaultBlendSeconds"/>.</summary>
    public const float LongestFlightSeconds = 0.9f;

    /// <summary>False while something covers the whole screen. The world isn't drawn then.</summary>
    public bool IsWorldVisible => screenCovers.Count == 0;

    /// <summary>Bit mask of the layers that are drawn; -1 for all.</summary>
    public int LayerMask { get; set; } = -1;

    /// <summary>Cameras whose pictures are drawn on top of the world, in this order.</summary>
    public List<OverlayCamera> Overlays { get; } = [];

    /// <summary>The camera that is shown. During a blend, the one that the picture blends to.</summary>
    public VirtualCamera? ActiveCamera { get; private set; }

    /// <summary>Raised when another camera becomes active.</summary>
    public event Action? ActiveCameraChanged;

    public bool IsBlending => blendProgress < 1;

    /// <summary>The seconds until the current blend ends; 0 if there is none.</summary>
    public float RemainingBlendSeconds => (1 - blendProgress) * blendSeconds;

    /// <summary>The view that is drawn now: position, direction and field of view.</summary>
    public CameraView CurrentView { get; private set; } = new(new Vector3(0, 30, 40), Vector3.Normalize(new Vector3(0, -3, -4)));

    /// <summary>The vertical field of view of the current picture, in degrees. A value that is set here is temporary: the active camera's own value returns
    /// in the next step or, during a blend, gradually.</summary>
    public float VerticalFieldOfViewDegrees
    {
        get => CurrentView.VerticalFieldOfViewDegrees;
        set
        {
            CurrentView = CurrentView with { VerticalFieldOfViewDegrees = value };
            blendStart = blendStart with { VerticalFieldOfViewDegrees = value };
        }
    }

    /// <summary>Stops drawing the world while a component covers the whole screen. The component must call
    /// this again with false when it uncovers the screen.</summary>
    public void SetScreenCovered(Component cover, bool isCovered = true)
    {
        if (isCovered)
            screenCovers.Add(cover);
        else
            screenCovers.Remove(cover);
    }

    Vector2 ScreenSize => world.Ui.ScreenSizeInPixels;

    float WidthToHeight => ScreenSize.X / ScreenSize.Y;

    internal void Add(VirtualCamera camera)
    {
        cameras.Add(camera);
        ChooseActiveCamera();
    }

    internal void Remove(VirtualCamera camera)
    {
        cameras.Remove(camera);
        ChooseActiveCamera();
    }

    /// <summary>Activates the camera with the highest priority. Among several, this is the one that was added last.</summary>
    internal void ChooseActiveCamera()
    {
        VirtualCamera? best = null;
        foreach (var camera in cameras)
            if (best is null || camera.Priority >= best.Priority)
                best = camera;

        // without any camera, the last view stays
        if (best is null || best == ActiveCamera)
            return;

        // without an earlier camera, there is no picture from which to blend
        var canBlend = ActiveCamera is not null && best.BlendSeconds > 0;
        isFlightAboveGround = best.BlendsAroundGround || ActiveCamera?.BlendsAroundGround == true;
        blendSeconds = ActiveCamera?.LeaveSeconds ?? best.OwnBlendSeconds ?? GetUsualBlendSeconds(best);
        ActiveCamera = best;
        blendStart = CurrentView;
        blendProgress = canBlend ? 0 : 1;
        UpdateView();
        ActiveCameraChanged?.Invoke();
    }

    /// <summary>Returns the seconds of a blend from the current view to a camera that has no duration of its own. A long flight above the ground takes more
    /// time than a short one.</summary>
    float GetUsualBlendSeconds(VirtualCamera destination)
    {
        if (!isFlightAboveGround)
            return DefaultBlendSeconds;

        // a flight from a close-up to a view of the whole place, or back, is about as long as the larger height
        var destinationView = GetOwnView(destination);
        var greatestHeight = MathF.Max(CurrentView.Position.Y, destinationView.Position.Y);
        var flightLength = Vector3.Distance(CurrentView.Position, destinationView.Position);
        var lengthFraction = Math.Clamp(flightLength / MathF.Max(1, greatestHeight), 0, 1);
        return Maths.Lerp(DefaultBlendSeconds, LongestFlightSeconds, lengthFraction);
    }

    /// <summary>Ends a blend and shows the active camera's view immediately.</summary>
    public void EndBlend()
    {
        blendProgress = 1;
        UpdateView();
    }

    void Step()
    {
        if (IsBlending)
            blendProgress = MathF.Min(1, blendProgress + GameTime.StepSeconds / blendSeconds);
        UpdateView();
    }

    void UpdateView()
    {
        if (ActiveCamera is not { } camera)
            return;

        var cameraView = GetOwnView(camera);
        if (!IsBlending)
        {
            CurrentView = cameraView;
            return;
        }

        var isFlight = isFlightAboveGround && LooksDown(blendStart) && LooksDown(cameraView);
        CurrentView = isFlight
            ? BlendAroundGround(blendStart, cameraView, GetFlightProgress(blendStart, cameraView))
            : BlendViews(blendStart, cameraView, Ease.QuadInOut.GetProgress(blendProgress));
    }

    /// <summary>Returns how much of its way a flight has covered. Near the ground, the camera is slower than high above it, so that objects on the screen grow
    /// or shrink evenly.</summary>
    float GetFlightProgress(in CameraView from, in CameraView to)
    {
        var progress = Ease.SineInOut.GetProgress(blendProgress);
        var distanceFactor = GetDistanceToGround(to) / GetDistanceToGround(from);
        var isDistanceEqual = MathF.Abs(distanceFactor - 1) < 0.01f;
        return isDistanceEqual ? progress : (MathF.Pow(distanceFactor, progress) - 1) / (distanceFactor - 1);
    }

    /// <summary>Returns the view that a camera shows when there is no blend.</summary>
    CameraView GetOwnView(VirtualCamera camera) => camera.GetView(WidthToHeight).GetMovedView(camera.ViewShift);

    static CameraView BlendViews(in CameraView from, in CameraView to, float progress) => to with
    {
        Position = Vector3.Lerp(from.Position, to.Position, progress),
        Direction = Vector3.Normalize(Vector3.Lerp(from.Direction, to.Direction, progress)),
        VerticalFieldOfViewDegrees = Maths.Lerp(from.VerticalFieldOfViewDegrees, to.VerticalFieldOfViewDegrees, progress),
    };

    /// <summary>Returns whether a view looks down so steeply that the ground in the middle of its picture is near.</summary>
    static bool LooksDown(in CameraView view) => view.Position.Y > 0 && view.Direction.Y < -0.2f;

    /// <summary>Blends two views that look down. The point on the ground in the middle of the picture moves in a straight line, and the camera turns around it.
    /// </summary>
    static CameraView BlendAroundGround(in CameraView from, in CameraView to, float progress)
    {
        var fromDistance = GetDistanceToGround(from);
        var toDistance = GetDistanceToGround(to);
        var groundPoint = Vector3.Lerp(from.Position + from.Direction * fromDistance, to.Position + to.Direction * toDistance, progress);
        var view = BlendViews(from, to, progress);
        return view with { Position = groundPoint - view.Direction * Maths.Lerp(fromDistance, toDistance, progress) };
    }

    /// <summary>Returns the distance from the camera to the ground in the middle of its picture. The ground has the height 0.</summary>
    static float GetDistanceToGround(in CameraView view) => view.Position.Y / -view.Direction.Y;

    /// <summary>Draws the world with its overlays, and the 3D models of the interface.</summary>
    public void Draw(IDevice device)
    {
        foreach (var model in interfaceModels)
            model.DrawIntoTexture(device);
        if (!IsWorldVisible || world.RenderScene.ItemCount == 0)
            return;

        DrawWorldWithOverlays(device);
        foreach (var picture in requestedPictures)
            picture.Take(device, CurrentView, LayerMask);
        requestedPictures.Clear();
    }

    void DrawWorldWithOverlays(IDevice device)
    {
        world.RenderScene.AnimationSeconds = world.Time.ScaledSeconds;
        device.Draw(world.RenderScene, CurrentView, target: null, LayerMask);
        foreach (var overlay in Overlays)
            if (overlay.IsActiveAndEnabled)
                device.Draw(world.RenderScene, overlay.View, target: null, overlay.LayerMask, isOverlay: true);
    }

    internal void Add(WorldPicture picture) => requestedPictures.Add(picture);

    internal void Add(Ui3DModelView model) => interfaceModels.Add(model);

    internal void Remove(Ui3DModelView model) => interfaceModels.Remove(model);

    /// <summary>Converts a point in the world to screen pixels, counted from the lower left corner. Z is the
    /// distance in front of the camera, negative behind it.</summary>
    public Vector3 WorldToScreen(Vector3 position) => ProjectToScreen(position, CurrentView);

    /// <summary>Converts a point in the world like <see cref="WorldToScreen(Vector3)"/>, but for the view that is shown after the current blend.</summary>
    public Vector3 WorldToScreenAfterBlend(Vector3 position)
    {
        var view = IsBlending && ActiveCamera is { } camera ? GetOwnView(camera) : CurrentView;
        return ProjectToScreen(position, view);
    }

    Vector3 ProjectToScreen(Vector3 position, in CameraView view)
    {
        var projected = Vector4.Transform(new Vector4(position, 1), view.GetViewProjectionMatrix(WidthToHeight));

        // x and y are divided by the distance, so that far objects look smaller; it must not be 0
        var distance = MathF.Max(1e-5f, MathF.Abs(projected.W));

        // the projected coordinates go from -1 to 1
        var x = (projected.X / distance + 1) / 2 * ScreenSize.X;
        var y = (projected.Y / distance + 1) / 2 * ScreenSize.Y;
        var depth = Vector3.Dot(position - view.Position, view.Direction);
        return new Vector3(x, y, depth);
    }

    /// <summary>Returns the point in the world that appears at a pixel. The depth is the point's distance in front of the camera.</summary>
    public Vector3 ScreenToWorld(Vector2 pixel, float depth)
    {
        var ray = GetRay(pixel);
        // how much depth the ray gains with each metre; this is less at the edges of the screen
        var depthPerMetre = MathF.Max(0.001f, Vector3.Dot(ray.Direction, CurrentView.Direction));
        return ray.GetPoint(depth / depthPerMetre);
    }

    /// <summary>Returns the ray from the camera through a pixel.</summary>
    public Ray GetRay(Vector2 pixel)
    {
        // from -1 (left and bottom of the screen) to 1
        var offset = pixel / ScreenSize * 2 - Vector2.One;
        var halfHeight = CurrentView.HalfHeightAtOneMetre;
        var right = CurrentView.Right * (offset.X * halfHeight * WidthToHeight);
        var up = CurrentView.Up * (offset.Y * halfHeight);
        return new Ray(CurrentView.Position, Vector3.Normalize(CurrentView.Direction + right + up));
    }

    /// <summary>Returns the rectangle on the screen, in pixels, that encloses a box in the world. Returns null if the whole box is behind the camera.</summary>
    public Box2? WorldToScreen(in Box3 box)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        var isVisible = false;
        for (var corner = 0; corner < Box3.CornerCount; corner++)
        {
            var point = WorldToScreen(box.GetCorner(corner));
            var isBehindCamera = point.Z <= 0;
            if (isBehindCamera)
                continue;

            isVisible = true;
            min = Vector2.Min(min, new(point.X, point.Y));
            max = Vector2.Max(max, new(point.X, point.Y));
        }

        return isVisible ? new Box2(min, max) : null;
    }

    /// <summary>Returns true if some part of a box may be on the screen.</summary>
    public bool IsInView(in Box3 box) => new Frustum(CurrentView.GetViewProjectionMatrix(WidthToHeight)).Intersects(box);
}
