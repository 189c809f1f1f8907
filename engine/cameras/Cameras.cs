namespace Engine;

/// <summary>All cameras of a world. The virtual camera with the highest priority is shown. When another one takes its place, the picture blends to
/// that camera's view.</summary>
public sealed class Cameras
{
    readonly World world;
    readonly List<VirtualCamera> cameras = [];
    readonly List<Ui3DModelView> uiModels = [];
    readonly HashSet<Component> screenCovers = [];
    CameraView blendStart;
    float blendProgress = 1, blendSeconds;

    internal Cameras(World world)
    {
        this.world = world;
        world.StepEnds += Step;
    }

    /// <summary>How many seconds a blend to another camera takes, unless that camera sets its own <see cref="VirtualCamera.BlendSeconds"/>.</summary>
    public float DefaultBlendSeconds { get; set; } = 0.6f;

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
            this.blendStart = this.blendStart with { VerticalFieldOfViewDegrees = value };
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

    internal void ChooseActiveCamera()
    {
        VirtualCamera? best = null;
        foreach (var camera in cameras)
            if (best is null || camera.Priority >= best.Priority)
                best = camera;
        if (best == ActiveCamera || best is null)
            return;

        blendStart = CurrentView;
        blendProgress = ActiveCamera is null ? 1 : 0;
        blendSeconds = best.BlendSeconds;
        ActiveCamera = best;
        if (blendSeconds <= 0)
            blendProgress = 1;
        Update();
        ActiveCameraChanged?.Invoke();
    }

    /// <summary>Ends a blend and shows the active camera's view immediately.</summary>
    public void EndBlend()
    {
        blendProgress = 1;
        Update();
    }

    void Step()
    {
        if (blendProgress < 1)
            blendProgress = MathF.Min(1, blendProgress + GameTime.StepSeconds / blendSeconds);
        Update();
    }

    void Update()
    {
        if (ActiveCamera is not { } camera)
            return;
        var to = camera.GetView(WidthToHeight).GetMovedView(camera.ViewShift);
        CurrentView = blendProgress >= 1 ? to : BlendViews(blendStart, to, Ease.QuadInOut.GetProgress(blendProgress));
    }

    static CameraView BlendViews(in CameraView from, in CameraView to, float progress) => to with
    {
        Position = Vector3.Lerp(from.Position, to.Position, progress),
        Direction = Vector3.Normalize(Vector3.Lerp(from.Direction, to.Direction, progress)),
        VerticalFieldOfViewDegrees = Maths.Lerp(from.VerticalFieldOfViewDegrees, to.VerticalFieldOfViewDegrees, progress),
    };

    /// <summary>Draws the world with its overlays, and each <see cref="Ui3DModelView"/> into its own texture.</summary>
    public void Draw(IDevice device)
    {
        foreach (var model in uiModels)
            model.Draw(device);
        if (!IsWorldVisible || world.RenderScene.ItemCount == 0)
            return;

        world.RenderScene.AnimationSeconds = world.Time.ScaledSeconds;
        device.Draw(world.RenderScene, CurrentView, null, LayerMask);
        foreach (var overlay in Overlays)
            if (overlay.IsActiveAndEnabled)
                device.Draw(world.RenderScene, overlay.View, null, overlay.LayerMask, isOverlay: true);
    }

    internal void Add(Ui3DModelView model) => uiModels.Add(model);

    internal void Remove(Ui3DModelView model) => uiModels.Remove(model);

    /// <summary>Converts a point in the world to screen pixels, counted from the lower left corner. Z is the
    /// distance in front of the camera, negative behind it.</summary>
    public Vector3 WorldToScreen(Vector3 position)
    {
        var depth = Vector3.Dot(position - CurrentView.Position, CurrentView.Direction);
        var point = Vector4.Transform(new Vector4(position, 1), CurrentView.GetViewProjectionMatrix(WidthToHeight));
        var width = MathF.Abs(point.W) < 1e-5f ? 1e-5f : MathF.Abs(point.W);
        return new Vector3((point.X / width + 1) / 2 * ScreenSize.X, (point.Y / width + 1) / 2 * ScreenSize.Y, depth);
    }

    /// <summary>Returns the point in the world that appears at a pixel. The depth is the point's distance in front of the camera.</summary>
    public Vector3 ScreenToWorld(Vector2 pixel, float depth)
    {
        var ray = GetRay(pixel);
        return ray.GetPoint(depth / MathF.Max(0.001f, Vector3.Dot(ray.Direction, CurrentView.Direction)));
    }

    /// <summary>Returns the ray from the camera through a pixel.</summary>
    public Ray GetRay(Vector2 pixel)
    {
        var offset = pixel / ScreenSize * 2 - Vector2.One;
        var half = MathF.Tan(CurrentView.VerticalFieldOfViewDegrees * MathF.PI / 360);
        return new Ray(CurrentView.Position,
            Vector3.Normalize(CurrentView.Direction + CurrentView.Right * (offset.X * half * WidthToHeight) + CurrentView.Up * (offset.Y * half)));
    }

    /// <summary>Returns the rectangle on the screen, in pixels, that encloses a box in the world. Returns null if the whole box is behind the camera.</summary>
    public Box2? WorldToScreen(in Box3 box)
    {
        var least = new Vector2(float.MaxValue);
        var most = new Vector2(float.MinValue);
        for (var corner = 0; corner < 8; corner++)
        {
            var point = WorldToScreen(new Vector3(
                corner % 2 == 0 ? box.Min.X : box.Max.X, corner / 2 % 2 == 0 ? box.Min.Y : box.Max.Y, corner / 4 == 0 ? box.Min.Z : box.Max.Z));
            if (point.Z <= 0)
                continue;
            (least, most) = (Vector2.Min(least, new(point.X, point.Y)), Vector2.Max(most, new(point.X, point.Y)));
        }

        return least.X <= most.X ? new Box2(least, most) : null;
    }

    /// <summary>Returns true if some part of a box may be on the screen.</summary>
    public bool IsInView(in Box3 box) => new Frustum(CurrentView.GetViewProjectionMatrix(WidthToHeight)).Intersects(box);
}
