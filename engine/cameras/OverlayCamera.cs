namespace Engine;

/// <summary>Shows some layers over the picture of the world, from where its object stands, while it is one of <see cref="Cameras.Overlays"/>.</summary>
public sealed class OverlayCamera : Component
{
    /// <summary>Height of the picture in degrees.</summary>
    public float FieldOfView { get; set; } = 36;

    /// <summary>A bit for each layer that it shows.</summary>
    public int Layers { get; set; } = -1;

    internal View View => new(Object.Position, Object.Forward, FieldOfView);

    protected internal override void OnDestroyed() => World.Cameras.Overlays.Remove(this);
}
