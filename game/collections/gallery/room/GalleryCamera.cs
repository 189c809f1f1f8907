namespace Vantor;

/// <summary>
/// A camera of a gallery room. It doesn't move with its room when the rooms scroll sideways. On narrow screens it widens its view, so that both sides of the
/// room stay visible.
/// </summary>
sealed class GalleryCamera : VirtualCamera
{
    /// <summary>The ratio of width to height from which the camera shows the whole room without a wider view.</summary>
    const float FullViewAspect = 16 / 9f;

    public SceneObject room = null!;

    public override CameraView GetView(float aspectRatio)
    {
        var view = base.GetView(aspectRatio);

        // the camera's object is part of the room and scrolls with it, so this takes the distance away again
        var scrolledDistance = room.Position;
        var positionWithoutScrolling = view.Position - scrolledDistance;

        var widening = MathF.Max(1, FullViewAspect / aspectRatio);
        return view with
        {
            Position = positionWithoutScrolling,
            VerticalFieldOfViewDegrees = WidenFieldOfView(view.VerticalFieldOfViewDegrees, widening),
        };
    }

    /// <summary>Returns the field of view that shows an area which is larger by this factor.</summary>
    static float WidenFieldOfView(float degrees, float factor)
    {
        // the field of view has equal halves above and below the middle of the picture
        var halfAngleInRadians = degrees * MathF.PI / 360;

        // the height of the upper half of the area, one metre in front of the camera
        var halfHeight = MathF.Tan(halfAngleInRadians) * factor;
        return MathF.Atan(halfHeight) * 360 / MathF.PI;
    }
}
