namespace Vantor.UI.Kit;

/// <summary>Closes a window when the player taps outside it. It ignores drags, and taps just after the window has opened.</summary>
public sealed class OutsideTapCloser : Component, IDraggable
{
    // a window may open some time after the tap that requested it, and the player may have tapped again meanwhile
    const double IgnoredSeconds = 0.4;

    /// <summary>Time at which the window was opened, in unscaled seconds of the world's clock.</summary>
    double shownTime;

    /// <summary>Ignores taps outside of windows for some seconds.
    /// Called when a window opens by itself, because the player may be about to tap something else.</summary>
    public static void IgnoreOutsideTaps(World world, double seconds) =>
        world.GetSingleton<IgnoredTapPeriod>().EndSecondsSinceGameStart = world.Time.UnscaledSeconds + seconds;

    /// <summary>Makes an area close its window when it is tapped.</summary>
    /// <param name="area">The area around the window. It must be shown and hidden together with the window.</param>
    public static Button AddTo(SceneObject area, Action onClose)
    {
        var closer = area.Add<OutsideTapCloser>();
        return area.Add<Button>(button => button.Clicked.Add(() =>
        {
            if (closer.IsIgnoringTaps)
                return;

            // ignores the second tap of a double tap, which would also close a window behind this one
            closer.World.Ui.Input.IgnoreDoubleTap();
            onClose();
        }));
    }

    bool IsIgnoringTaps
    {
        get
        {
            var now = World.Time.UnscaledSeconds;
            var hasJustOpened = now <= shownTime + IgnoredSeconds;
            return hasJustOpened || now <= World.GetSingleton<IgnoredTapPeriod>().EndSecondsSinceGameStart;
        }
    }

    protected override void OnEnabled() => shownTime = World.Time.UnscaledSeconds;

    // accepts each drag, but does nothing with it; otherwise its end would count as a tap
    bool IDraggable.OnDragBegin(Pointer pointer) => true;

    void IDraggable.OnDrag(Pointer pointer) { }

    void IDraggable.OnDragEnd(Pointer pointer) { }

    sealed class IgnoredTapPeriod
    {
        public double EndSecondsSinceGameStart;
    }
}
