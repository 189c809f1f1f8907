namespace Engine;

/// <summary>A camera that looks along its object's z axis. The enabled camera with the highest priority is shown. If several have the same priority, the one
/// that was enabled last is shown.</summary>
public class VirtualCamera : Component
{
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

    public float NearDistance { get; set; } = 1;
    public float FarDistance { get; set; } = 900;

    /// <summary>Seconds of the blend to this camera; <see cref="Cameras.DefaultBlendSeconds"/> unless it is set.</summary>
    public float BlendSeconds
    {
        get => float.IsNaN(blendSeconds) ? World.Cameras.DefaultBlendSeconds : blendSeconds;
        set => blendSeconds = value;
    }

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
        var view = new CameraView(Object.Position, Object.Forward, VerticalFieldOfViewDegrees, NearDistance, FarDistance);
        if (FindTarget() is not var (target, reach))
            return view;

        if (FollowOffset != Vector3.Zero)
            view = view with { Position = target + FollowOffset, Direction = Vector3.Normalize(-FollowOffset) };
        else
            view = view with { Position = target - view.Direction * MathF.Max(NearDistance * 2, Vector3.Dot(target - view.Position, view.Direction)) };
        var half = MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360);
        var distance = MathF.Max(Vector3.Distance(target, view.Position), reach / (half * MathF.Min(1, aspectRatio)));
        var shift = (new Vector2(0.5f) - TargetScreenPosition) * 2 * half * distance;

        // on wider screens, the camera doesn't move further sideways, because it could get into something beside the target
        var across = shift.X * MathF.Min(aspectRatio, MaxAspectRatioForShift);
        return view with { Position = target - view.Direction * distance + view.Right * across + view.Up * shift.Y };
    }

    (Vector3 Place, float Reach)? FindTarget()
    {
        var sum = Vector3.Zero;
        var weights = 0f;
        foreach (var one in GroupTargets)
            if (one.Object.NullIfDestroyed() is { } member && one.Weight > 0)
            {
                sum = sum + member.Position * one.Weight;
                weights = weights + one.Weight;
            }

        if (weights == 0)
            return FollowedObject.NullIfDestroyed() is { } followed ? (followed.Position, 0) : null;

        var middle = sum / weights;
        var reach = 0f;
        foreach (var one in GroupTargets)
            if (one.Object.NullIfDestroyed() is { } member && one.Weight > 0)
                reach = MathF.Max(reach, Vector3.Distance(middle, member.Position) + one.Radius);
        return (middle, reach);
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled() => World.Cameras.Remove(this);
}

/// <summary>An object that a camera keeps in view, together with others.</summary>
/// <param name="Weight">How strongly it pulls the middle of the picture towards itself.</param>
/// <param name="Radius">How much space around its position must be visible.</param>
public readonly record struct CameraTarget(SceneObject Object, float Weight = 1, float Radius = 1);
