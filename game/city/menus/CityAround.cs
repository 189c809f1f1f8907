using Engine;
using Vantor.UI.Kit;

namespace Vantor;

/// <summary>The city around a menu, below the balances: a tap there closes the menu, but not the second tap of the finger that opened it.</summary>
public sealed class CityAround : Component
{
    const double HastySeconds = 0.4;

    double shownAt;

    /// <param name="window">Shown and hidden with the menu.</param>
    public static Button Build(SceneObject window, Action close)
    {
        var ground = window.Child("close").Filling();
        ground.Rect!.OffsetMax = new(0, -BuildingRing.TopBar);
        ground.Add<Shape>(static shape => shape.Style = Theme.Bare);
        var around = ground.Add<CityAround>();
        return ground.Add<Button>(button => button.Clicked.Add(() =>
        {
            if (around.World.Time.Now > around.shownAt + HastySeconds)
                close();
        }));
    }

    protected override void OnEnabled() => shownAt = World.Time.Now;
}
