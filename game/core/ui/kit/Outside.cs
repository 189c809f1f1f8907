namespace Vantor.UI.Kit;

/// <summary>Closes a window when the player taps outside it. It ignores drags, and the second tap of a double tap that opened the window.</summary>
public sealed class Outside : Component, IDraggable
{
    const double HastySeconds = 0.4;

    sealed class Unread
    {
        public double Until;
    }

    double shownAt;

    /// <summary>Ignores taps outside of windows for some seconds. Called when a window opens by itself, because the player may just be tapping on something
    /// else.</summary>
    public static void Rest(World world, double seconds) => world.Slot<Unread>().Until = world.Time.UnscaledNow + seconds;

    /// <param name="area">The area around the window. It is shown and hidden together with the window.</param>
    public static Button Closes(SceneObject area, Action close)
    {
        var outside = area.Add<Outside>();
        return area.Add<Button>(button => button.Clicked.Add(() =>
        {
            if (outside.World.Time.UnscaledNow > Math.Max(outside.shownAt + HastySeconds, outside.World.Slot<Unread>().Until))
                close();
        }));
    }

    protected override void OnEnabled() => shownAt = World.Time.UnscaledNow;

    bool IDraggable.OnDragBegin(Pointer pointer) => true;

    void IDraggable.OnDrag(Pointer pointer) { }

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
