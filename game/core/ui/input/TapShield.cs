using Vantor.UI.Kit;

namespace Vantor;

/// <summary>Covers an area of the screen for a moment, so that the player doesn't accidentally tap something that has just appeared there.</summary>
public static class TapShield
{
    const int SortOrder = 1000;

    /// <summary>Covers an area for some seconds, so that nothing in it can be tapped.</summary>
    /// <param name="area">The area in pixels, from the lower left corner of the screen.</param>
    /// <returns>The cover. Destroy it to end the protection earlier.</returns>
    public static SceneObject CoverArea(Box2 area, float seconds)
    {
        var canvas = Canvas.Create("tap shield", SortOrder);
        var cover = canvas.Object.AddChild("spot");

        // positions on the canvas are measured from the middle of the screen
        var centre = area.Centre - canvas.World.Ui.ScreenSizeInPixels / 2;
        cover.Rect!.PlaceAtAnchor(new(0.5f), area.Size / canvas.PixelsPerUnit, centre / canvas.PixelsPerUnit);

        // an invisible background, which catches all taps
        cover.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        canvas.CallLater(seconds, canvas.Object.Destroy);
        return canvas.Object;
    }
}
