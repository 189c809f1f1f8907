using System.Numerics;
using Engine;

namespace Vantor;

/// <summary>Lets the building that the player taps bounce.</summary>
sealed class TownTaps : Component
{
    const float LongestTap = 0.35f, FarthestMove = 12;

    Vector2 start;
    bool isTap;

    protected override void OnStep()
    {
        var touches = World.Input.Touches;
        if (touches is not [var touch])
        {
            isTap &= touches.Count == 0;
            return;
        }
        if (touch.State == TouchState.Began)
            (start, isTap) = (touch.Position, !World.Ui.Pointers.IsOverInterface(touch.Position));
        if (touch.State != TouchState.Ended || !isTap || touch.Seconds > LongestTap || Vector2.Distance(start, touch.Position) > FarthestMove)
            return;
        isTap = false;
        World.Colliders.Cast(World.Cameras.RayAt(touch.Position))?.Find<TownHouse>()?.Bounce();
    }
}
