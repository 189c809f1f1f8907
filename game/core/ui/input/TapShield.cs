using Vantor.UI.Kit;

namespace Vantor;

/// <summary>Keeps taps from what has just come up somewhere: they were meant for what stood there before.</summary>
public static class TapShield
{
    const int OverAll = 1000;

    /// <summary>Units by which the second half of a double tap may miss the first.</summary>
    const float Slack = 12;

    /// <summary>Nothing in this part of the picture takes a tap for some seconds.</summary>
    /// <returns>What lies there until then; it may be taken away sooner.</returns>
    public static SceneObject Over(Box2 place, float seconds)
    {
        var above = Canvas.Create("tap shield", OverAll);
        var spot = above.Object.Child("spot");
        spot.Rect!.At(new(0.5f), place.Size / above.ScaleFactor, (place.Centre - above.World.Ui.ScreenSize / 2) / above.ScaleFactor);
        spot.Add<Shape>(static shape => shape.Style = Theme.Bare);
        above.CallLater(seconds, above.Object.Destroy);
        return above.Object;
    }

    /// <summary>What comes up where somebody has just tapped isn't meant by the second half of a double tap. Called by what the tap does at once: later nobody knows where it was.</summary>
    public static void AfterTap()
    {
        if (World.Current.Input.Touches is [{ State: TouchState.Ended, Position: var place }])
            AfterTap(place);
    }

    /// <summary>The same after a touch that has cut something short, and may still be down.</summary>
    public static void AfterTap(Vector2 place) =>
        Over(new Box2(place, place).Grow(Slack * World.Current.Ui.ScreenSize.Y / Canvas.Reference.Y), Buttons.SecondTapSeconds);
}
