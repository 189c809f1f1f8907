namespace Engine;

/// <summary>A camera that draws some layers on top of the world, as seen from its object. It draws only while it is in
/// <see cref="Cameras.Overlays"/>.</summary>
public sealed class OverlayCamera : Component
{
    /// <summary>The vertical field of view in degrees.</summary>
    public float VerticalFieldOfViewDegrees { get; set; } = 36;

    /// <summary>The layers that this camera draws, as a bit mask; -1 for all layers.</summary>
    public int LayerMask { get; set; } = -1;

    internal CameraView View => new(Object.Position, Object.Forward, VerticalFieldOfViewDegrees);

    protected internal override void OnDestroyed() => World.Cameras.Overlays.Remove(this);
}
