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
        var widening = MathF.Max(1, FullViewAspect / aspectRatio);

        // half the height of the visible area, one metre in front of the camera. PI / 360 converts half of the angle from degrees to radians
        var halfHeight = MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * widening;
        var fieldOfView = MathF.Atan(halfHeight) * 360 / MathF.PI;

        // the camera stays where it is while its room scrolls sideways
        return view with { Position = view.Position - room.Position, VerticalFieldOfViewDegrees = fieldOfView };
    }
}
