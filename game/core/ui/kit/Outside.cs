using Engine;

namespace Vantor.UI.Kit;

/// <summary>The ground around a window: a tap there closes the window, but not the second tap of the finger that opened it.</summary>
public sealed class Outside : Component
{
    const double HastySeconds = 0.4;

    double shownAt;

    /// <param name="ground">Catches touches, and is shown and hidden with the window.</param>
    public static Button Closes(SceneObject ground, Action close)
    {
        var outside = ground.Add<Outside>();
        return ground.Add<Button>(button => button.Clicked.Add(() =>
        {
            if (outside.World.Time.UnscaledNow > outside.shownAt + HastySeconds)
                close();
        }));
    }

    protected override void OnEnabled() => shownAt = World.Time.UnscaledNow;
}
