namespace Vantor.UI;

/// <summary>Keeps an element of the screen over a place in the room, such as a slot over its machine.</summary>
public sealed class PinnedTo : Component
{
    public SceneObject place = null!;

    /// <summary>From the place on the screen, in units of the layout.</summary>
    public Vector2 offset;

    Vector3 seenAt;

    protected override void OnEnabled() => seenAt = new(float.NaN);

    protected override void OnStep()
    {
        if (place.IsDestroyed)
            return;
        var pixel = World.Cameras.ToScreen(place.Position);
        if (pixel == seenAt)
            return;
        seenAt = pixel;
        var scale = Object.GetInParents<Canvas>()?.ScaleFactor ?? 1;
        Object.Position = new(pixel.X + offset.X * scale, pixel.Y + offset.Y * scale, 0);
    }
}
