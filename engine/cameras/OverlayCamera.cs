namespace Engine;

/// <summary>A camera that draws some layers on top of the world, as seen from its object. It draws only while it is in
/// <see cref="Cameras.Overlays"/>.</summary>
public sealed class OverlayCamera : Component
{
    /// <summary>The vertical field of view in degrees.</summary>
    public float VerticalFieldOfViewDegrees { get; set; } = 36;

    /// <summary>Bit mask of the layers that it shows; -1 for all.</summary>
    public int LayerMask { get; set; } = -1;

    internal CameraView View => new(Object.Position, Object.Forward, VerticalFieldOfViewDegrees);

    protected internal override void OnDestroyed() => World.Cameras.Overlays.Remove(this);
}
