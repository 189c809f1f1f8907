using Vantor.UI.Kit;

namespace Vantor;

/// <summary>Covers an area of the screen for a moment, so that the player doesn't accidentally tap something that has just appeared there.</summary>
public static class TapShield
{
    const int SortOrder = 1000;

    /// <summary>Maximum distance between the two taps of a double tap, in layout units.</summary>
    const float MaxTapDistance = 12;

    /// <summary>Covers an area for some seconds, so that nothing in it can be tapped.</summary>
    /// <returns>The cover. Destroy it to end the protection earlier.</returns>
    public static SceneObject CoverArea(Box2 area, float seconds)
    {
        var canvas = Canvas.Create("tap shield", SortOrder);
        var cover = canvas.Object.AddChild("spot");
        cover.Rect!.PlaceAtAnchor(new(0.5f), area.Size / canvas.PixelsPerUnit, (area.Centre - canvas.World.Ui.ScreenSizeInPixels / 2) / canvas.PixelsPerUnit);
        cover.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        canvas.CallLater(seconds, canvas.Object.Destroy);
        return canvas.Object;
    }

    /// <summary>Blocks the second tap of a double tap, because it would hit something that the first tap has just opened.
    /// Call it directly in the click handler: later the tap's position is unknown.</summary>
    /// <param name="tappedArea">The area to cover. Null stands for the surroundings of the tap.</param>
    public static void BlockDoubleTap(Box2? tappedArea = null)
    {
        if (World.Current.Input.Touches is [{ State: TouchState.Ended, Position: var position }])
            BlockTaps(tappedArea ?? GetTapArea(position));
    }

    /// <summary>Blocks the second tap of a double tap around a position. Can be called before the finger of the first tap is lifted.</summary>
    public static void BlockDoubleTap(Vector2 position) => BlockTaps(GetTapArea(position));

    static Box2 GetTapArea(Vector2 position) =>
        new Box2(position, position).Grow(MaxTapDistance * World.Current.Ui.ScreenSizeInPixels.Y / Canvas.ReferenceSize.Y);

    /// <summary>Blocks taps on an area for a moment. Drags and the mouse wheel still work there.</summary>
    static void BlockTaps(Box2 area) => CoverArea(area, ButtonFactory.DoubleTapBlockSeconds).Find("spot")!.Add<TapBlocker>();
}
