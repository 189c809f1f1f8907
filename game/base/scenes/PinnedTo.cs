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
        var (screen, scale) = (World.Ui.ScreenSize, Object.GetInParents<Canvas>()?.ScaleFactor ?? 1);
        // beside or behind the eye a place appears anywhere, even miles away: its element waits next to the screen
        var seen = pixel.Z <= 0 ? -screen / 2 : Vector2.Clamp(new(pixel.X, pixel.Y), -screen / 2, screen * 1.5f);
        Object.Position = new(seen + offset * scale, 0);
    }
}
