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
    /// <param name="tapped">What he has tapped, if the second half may come anywhere on it.</param>
    public static void AfterTap(Box2? tapped = null)
    {
        if (World.Current.Input.Touches is [{ State: TouchState.Ended, Position: var place }])
            KeepTapsOff(tapped ?? Around(place));
    }

    /// <summary>The same after a touch that has cut something short, and may still be down.</summary>
    public static void AfterTap(Vector2 place) => KeepTapsOff(Around(place));

    static Box2 Around(Vector2 place) => new Box2(place, place).Grow(Slack * World.Current.Ui.ScreenSize.Y / Canvas.Reference.Y);

    /// <summary>Whoever goes on there by a drag or the wheel has meant that.</summary>
    static void KeepTapsOff(Box2 place) => Over(place, Buttons.SecondTapSeconds).Find("spot")!.Add<TapStop>();
}
