using Vantor.UI.Kit;

namespace Vantor;

/// <summary>Covers an area of the screen for a moment, so that whatever has just appeared there takes no tap that was meant for what was there
/// before.</summary>
public static class TapShield
{
    const int SortOrder = 1000;

    /// <summary>Distance by which the second tap of a double tap may miss the first one, in layout units.</summary>
    const float MaxTapDistance = 12;

    /// <summary>Covers an area against taps for some seconds.</summary>
    /// <returns>The cover. Destroy it to end the protection earlier.</returns>
    public static SceneObject Cover(Box2 area, float seconds)
    {
        var above = Canvas.Create("tap shield", SortOrder);
        var spot = above.Object.Child("spot");
        spot.Rect!.PlaceAt(new(0.5f), area.Size / above.ScaleFactor, (area.Centre - above.World.Ui.ScreenSize / 2) / above.ScaleFactor);
        spot.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        above.CallLater(seconds, above.Object.Destroy);
        return above.Object;
    }

    /// <summary>Ignores the second tap of a double tap, because it would hit whatever the first one has opened. Call it directly in the click handler: later
    /// the tap's position is unknown.</summary>
    /// <param name="tapped">The area to cover. With null, only the surroundings of the tap.</param>
    public static void BlockDoubleTap(Box2? tapped = null)
    {
        if (World.Current.Input.Touches is [{ State: TouchState.Ended, Position: var place }])
            BlockTaps(tapped ?? Around(place));
    }

    /// <summary>Does the same for a touch at a given position, which may still be down.</summary>
    public static void BlockDoubleTap(Vector2 position) => BlockTaps(Around(position));

    static Box2 Around(Vector2 position) => new Box2(position, position).Grow(MaxTapDistance * World.Current.Ui.ScreenSize.Y / Canvas.ReferenceSize.Y);

    /// <summary>Covers an area against taps only: drags and the mouse wheel still work there.</summary>
    static void BlockTaps(Box2 area) => Cover(area, ButtonFactory.DoubleTapSeconds).Find("spot")!.Add<TapBlocker>();
}
