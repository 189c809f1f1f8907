namespace Engine;

/// <summary>All cameras of a world. The virtual camera with the highest priority is shown. When another one takes its place, the picture blends to
/// that camera's view.</summary>
public sealed class Cameras
{
    readonly World world;
    readonly List<VirtualCamera> cameras = [];
    readonly List<UiModelView> liveModels = [];
    readonly HashSet<Component> covers = [];
    View from;
    float blend = 1, blendTime;

    internal Cameras(World world)
    {
        this.world = world;
        world.StepEnds += Step;
    }

    /// <summary>Seconds of a blend to a camera that doesn't set its own <see cref="VirtualCamera.BlendTime"/>.</summary>
    public float DefaultBlendTime { get; set; } = 0.6f;

    /// <summary>False while something covers the whole screen. The world isn't drawn then.</summary>
    public bool DrawsWorld => covers.Count == 0;

    /// <summary>Bit mask of the layers that are drawn; -1 for all.</summary>
    public int Layers { get; set; } = -1;

    /// <summary>Cameras whose pictures are drawn on top of the world, in this order.</summary>
    public List<OverlayCamera> Overlays { get; } = [];

    /// <summary>The camera that is shown. During a blend, the one that the picture blends to.</summary>
    public VirtualCamera? Active { get; private set; }

    /// <summary>Raised when another camera becomes active.</summary>
    public event Action? Changed;

    public bool IsBlending => blend < 1;

    /// <summary>The view that is drawn now: position, direction and field of view.</summary>
    public View View { get; private set; } = new(new Vector3(0, 30, 40), Vector3.Normalize(new Vector3(0, -3, -4)));

    /// <summary>The vertical field of view of the current picture, in degrees. Setting it changes the value from which a running blend starts.
    /// Without a blend, the active camera's own value returns in the next step.</summary>
    public float FieldOfView
    {
        get => View.FieldOfView;
        set
        {
            View = View with { FieldOfView = value };
            this.from = this.from with { FieldOfView = value };
        }
    }

    /// <summary>Stops drawing the world while a component covers the whole screen. The component must call
    /// this again with false when it uncovers the screen.</summary>
    public void SetCovered(Component cover, bool isCovered = true)
    {
        if (isCovered)
            covers.Add(cover);
        else
            covers.Remove(cover);
    }

    Vector2 Screen => world.Ui.ScreenSize;

    float WidthToHeight => Screen.X / Screen.Y;

    internal void Add(VirtualCamera camera)
    {
        cameras.Add(camera);
        Choose();
    }

    internal void Remove(VirtualCamera camera)
    {
        cameras.Remove(camera);
        Choose();
    }

    internal void Choose()
    {
        VirtualCamera? best = null;
        foreach (var camera in cameras)
            if (best is null || camera.Priority >= best.Priority)
                best = camera;
        if (best == Active || best is null)
            return;
        (from, blend, blendTime) = (View, Active is null ? 1 : 0, best.BlendTime);
        Active = best;
        if (blendTime <= 0)
            blend = 1;
        Update();
        Changed?.Invoke();
    }

    /// <summary>Ends a blend and shows the active camera's view at once.</summary>
    public void EndBlend()
    {
        blend = 1;
        Update();
    }

    void Step()
    {
        if (blend < 1)
            blend = MathF.Min(1, blend + GameTime.StepLength / blendTime);
        Update();
    }

    void Update()
    {
        if (Active is not { } camera)
            return;
        var to = camera.GetView(WidthToHeight).Move(camera.Shift);
        View = blend >= 1 ? to : Mix(from, to, Ease.QuadInOut.At(blend));
    }

    static View Mix(in View from, in View to, float progress) => to with
    {
        Position = Vector3.Lerp(from.Position, to.Position, progress),
        Direction = Vector3.Normalize(Vector3.Lerp(from.Direction, to.Direction, progress)),
        FieldOfView = Maths.Lerp(from.FieldOfView, to.FieldOfView, progress),
    };

    /// <summary>Draws the world with its overlays, and each <see cref="UiModelView"/> into its own texture.</summary>
    public void Draw(IDevice device)
    {
        foreach (var model in liveModels)
            model.Draw(device);
        if (!DrawsWorld || world.Stage.Count == 0)
            return;
        world.Stage.Time = world.Time.Now;
        device.Draw(world.Stage, View, null, Layers);
        foreach (var overlay in Overlays)
            if (overlay.IsActiveAndEnabled)
                device.Draw(world.Stage, overlay.View, null, overlay.Layers, isOverlay: true);
    }

    internal void Add(UiModelView model) => liveModels.Add(model);

    internal void Remove(UiModelView model) => liveModels.Remove(model);

    /// <summary>Converts a point in the world to screen pixels, counted from the lower left corner. Z is the
    /// distance in front of the camera, negative behind it.</summary>
    public Vector3 ToScreen(Vector3 position)
    {
        var depth = Vector3.Dot(position - View.Position, View.Direction);
        var point = Vector4.Transform(new Vector4(position, 1), View.ToPicture(WidthToHeight));
        var width = MathF.Abs(point.W) < 1e-5f ? 1e-5f : MathF.Abs(point.W);
        return new Vector3((point.X / width + 1) / 2 * Screen.X, (point.Y / width + 1) / 2 * Screen.Y, depth);
    }

    /// <summary>Returns the point in the world that appears at a pixel, at this distance in front of the camera.</summary>
    public Vector3 ToWorld(Vector2 pixel, float depth)
    {
        var ray = GetRay(pixel);
        return ray.At(depth / MathF.Max(0.001f, Vector3.Dot(ray.Direction, View.Direction)));
    }

    /// <summary>Returns the ray from the camera through a pixel.</summary>
    public Ray GetRay(Vector2 pixel)
    {
        var offset = pixel / Screen * 2 - Vector2.One;
        var half = MathF.Tan(View.FieldOfView * MathF.PI / 360);
        return new Ray(View.Position, Vector3.Normalize(View.Direction + View.Right * (offset.X * half * WidthToHeight) + View.Up * (offset.Y * half)));
    }

    /// <summary>Returns the rectangle on the screen, in pixels, that encloses a box in the world. Returns null if the whole box is behind the camera.</summary>
    public Box2? ToScreen(in Box3 box)
    {
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 8; corner++)
        {
            var point = ToScreen(new Vector3(
                corner % 2 == 0 ? box.Min.X : box.Max.X, corner / 2 % 2 == 0 ? box.Min.Y : box.Max.Y, corner / 4 == 0 ? box.Min.Z : box.Max.Z));
            if (point.Z <= 0)
                continue;
            (least, most) = (Vector2.Min(least, new(point.X, point.Y)), Vector2.Max(most, new(point.X, point.Y)));
        }
        return least.X <= most.X ? new Box2(least, most) : null;
    }

    /// <summary>Returns true if some part of a box may be on the screen.</summary>
    public bool IsInView(in Box3 box) => new Frustum(View.ToPicture(WidthToHeight)).Intersects(box);
}
