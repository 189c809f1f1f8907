namespace Engine;

/// <summary>A camera that looks along its object's z axis. The enabled camera with the highest priority is shown. If several have the same priority, the one
/// that was enabled last is shown.</summary>
public class VirtualCamera : Component
{
    /// <summary>The widest screen on which the target is at <see cref="TargetScreenPosition"/>.</summary>
    const float MaxAspectRatioForShift = 16 / 9f;

    int priority;
    float blendSeconds = float.NaN;

    public int Priority
    {
        get => priority;
        set
        {
            if (priority == value)
                return;

            priority = value;
            if (IsActiveAndEnabled)
                World.Cameras.ChooseActiveCamera();
        }
    }

    /// <summary>The vertical field of view in degrees.</summary>
    public float VerticalFieldOfViewDegrees { get; set; } = 36;

    /// <summary>The width of the narrowest screen that has this field of view, divided by its height. On narrower screens, the camera sees more above and below,
    /// so that it still sees as much at the sides. 0 if the camera sees less at the sides there.</summary>
    public float MinAspectRatio { get; set; }

    public float NearDistance { get; set; } = 1;
    public float FarDistance { get; set; } = 900;

    /// <summary>Seconds of the blend to this camera; <see cref="Cameras.DefaultBlendSeconds"/> unless it is set.</summary>
    public float BlendSeconds
    {
        get => float.IsNaN(blendSeconds) ? World.Cameras.DefaultBlendSeconds : blendSeconds;
        set => blendSeconds = value;
    }

    /// <summary>The value that <see cref="BlendSeconds"/> was set to, or null.</summary>
    internal float? OwnBlendSeconds => float.IsNaN(blendSeconds) ? null : blendSeconds;

    /// <summary>Seconds of the blend from this camera to the next one. Null uses the next camera's <see cref="BlendSeconds"/>.</summary>
    public float? LeaveSeconds { get; set; }

    /// <summary>True if a blend from or to this camera turns around the point on the ground in the middle of the picture, so that this place stays on the
    /// screen. For cameras that look down on the ground.</summary>
    public virtual bool BlendsAroundGround => false;

    /// <summary>An object to follow. The camera stays at <see cref="FollowOffset"/> from it and looks at it. If the offset is zero, the camera keeps its
    /// direction and moves so that it sees the object.</summary>
    public SceneObject? FollowedObject { get; set; }

    public Vector3 FollowOffset { get; set; }

    /// <summary>Several objects to keep in view together. The camera moves back until all of them fit.</summary>
    public List<CameraTarget> GroupTargets { get; } = [];

    /// <summary>The point of the screen at which the camera shows <see cref="FollowedObject"/> or the middle of <see cref="GroupTargets"/>. (0, 0) is the lower
    /// left corner, (1, 1) the upper right one. On screens wider than 16:9, the point is nearer to the middle.</summary>
    public Vector2 TargetScreenPosition { get; set; } = new(0.5f);

    /// <summary>An additional movement of the camera to the right, up and forward, as seen by the camera.</summary>
    public Vector3 ViewShift { get; set; }

    /// <summary>Returns this camera's current position, direction and field of view, without the <see cref="ViewShift"/>.</summary>
    public virtual CameraView GetView(float aspectRatio)
    {
        var ownView = new CameraView(Object.Position, Object.Forward, GetFieldOfView(aspectRatio), NearDistance, FarDistance);
        return FindTarget() is { } target ? GetViewOfTarget(ownView, target.Centre, target.Radius, aspectRatio) : ownView;
    }

    /// <summary>Returns the vertical field of view on a screen with this width divided by height, in degrees.</summary>
    float GetFieldOfView(float aspectRatio)
    {
        if (aspectRatio >= MinAspectRatio)
            return VerticalFieldOfViewDegrees;

        var halfHeightAtOneMetre = MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360);
        return MathF.Atan(halfHeightAtOneMetre * MinAspectRatio / aspectRatio) * 360 / MathF.PI;
    }

    /// <summary>Moves a view so that it shows a target at the <see cref="TargetScreenPosition"/>.</summary>
    /// <param name="radius">How much space around the centre of the target must be visible.</param>
    CameraView GetViewOfTarget(in CameraView ownView, Vector3 target, float radius, float aspectRatio)
    {
        var centredView = CentreTarget(ownView, target);

        // on an upright screen, the width decides whether the target fits
        var minDistance = radius / (centredView.HalfHeightAtOneMetre * MathF.Min(1, aspectRatio));
        var distance = MathF.Max(Vector3.Distance(target, centredView.Position), minDistance);
        var fittingView = centredView with { Position = target - centredView.Direction * distance };
        return MoveTargetOnScreen(fittingView, distance, aspectRatio);
    }

    /// <summary>Moves a view sideways, so that the object in the middle of its picture appears at the <see cref="TargetScreenPosition"/>. To show the object
    /// further left, the camera moves to the right.</summary>
    /// <param name="distance">The distance of the object from the camera.</param>
    CameraView MoveTargetOnScreen(in CameraView view, float distance, float aspectRatio)
    {
        // as fractions of half the screen's width and height
        var cameraMovement = (new Vector2(0.5f) - TargetScreenPosition) * 2;
        var metresUp = cameraMovement.Y * view.HalfHeightAtOneMetre * distance;

        // on wider screens, the camera doesn't move further sideways, because it could get into something beside the target
        var metresRight = cameraMovement.X * view.HalfHeightAtOneMetre * distance * MathF.Min(aspectRatio, MaxAspectRatioForShift);
        return view with { Position = view.Position + view.Right * metresRight + view.Up * metresUp };
    }

    /// <summary>Moves a view so that it shows a target in the middle of the picture.</summary>
    CameraView CentreTarget(in CameraView view, Vector3 target)
    {
        if (FollowOffset != Vector3.Zero)
            return view with { Position = target + FollowOffset, Direction = Vector3.Normalize(-FollowOffset) };

        // moves only sideways, unless the target is behind the camera or too near
        var depth = MathF.Max(NearDistance * 2, Vector3.Dot(target - view.Position, view.Direction));
        return view with { Position = target - view.Direction * depth };
    }

    /// <summary>Returns the place that the camera follows: the middle of the <see cref="GroupTargets"/> or, without any, the <see cref="FollowedObject"/>. The
    /// radius encloses the whole group. Returns null if the camera follows nothing.</summary>
    (Vector3 Centre, float Radius)? FindTarget()
    {
        var weightedSum = Vector3.Zero;
        var totalWeight = 0f;
        foreach (var target in GroupTargets)
            if (target.IsInUse)
            {
                weightedSum += target.Object.Position * target.Weight;
                totalWeight += target.Weight;
            }

        if (totalWeight == 0)
        {
            var followed = FollowedObject.NullIfDestroyed();
            return followed is null ? null : (followed.Position, 0);
        }

        var centre = weightedSum / totalWeight;
        var radius = 0f;
        foreach (var target in GroupTargets)
            if (target.IsInUse)
                radius = MathF.Max(radius, Vector3.Distance(centre, target.Object.Position) + target.Radius);
        return (centre, radius);
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled() => World.Cameras.Remove(this);
}

/// <summary>An object that a camera keeps in view, together with others.</summary>
/// <param name="Weight">How strongly it pulls the middle of the picture towards itself.</param>
/// <param name="Radius">How much space around its position must be visible.</param>
public readonly record struct CameraTarget(SceneObject Object, float Weight = 1, float Radius = 1)
{
    internal bool IsInUse => Weight > 0 && Object.NullIfDestroyed() is not null;
}
