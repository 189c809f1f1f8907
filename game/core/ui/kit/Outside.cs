namespace Vantor.UI.Kit;

/// <summary>The ground around a window: a tap there closes the window, but neither a drag nor the second tap of the finger that opened it.</summary>
public sealed class Outside : Component, IDraggable
{
    const double HastySeconds = 0.4;

    sealed class Unread
    {
        public double Until;
    }

    double shownAt;

    /// <summary>For a window that nobody has asked for: it wants to be read, so for some seconds a tap beside it means something else.</summary>
    public static void Rest(World world, double seconds) => world.Slot<Unread>().Until = world.Time.UnscaledNow + seconds;

    /// <param name="ground">Catches touches, and is shown and hidden with the window.</param>
    public static Button Closes(SceneObject ground, Action close)
    {
        var outside = ground.Add<Outside>();
        return ground.Add<Button>(button => button.Clicked.Add(() =>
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
