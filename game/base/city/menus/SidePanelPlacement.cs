namespace Vantor;

/// <summary>Places a panel about a building at the right edge of the screen. In a tall window, the panel would cover the building there, so it's at the bottom.
/// </summary>
sealed class SidePanelPlacement : Component
{
    bool? isPlacedForTallWindow;

    protected override void OnCreated() => PlaceIfWindowHasChanged();

    protected override void OnStep() => PlaceIfWindowHasChanged();

    void PlaceIfWindowHasChanged()
    {
        var isTall = World.Ui.IsScreenTall;
        if (isTall == isPlacedForTallWindow)
            return;

        isPlacedForTallWindow = isTall;
        if (isTall)
            Rect.PlaceAtAnchor(Anchor.Bottom, Rect.SizeDelta, new(0, Theme.SpacingXL));
        else
            Rect.PlaceAtAnchor(Anchor.Right, Rect.SizeDelta, new(-Theme.SpacingXL, -Theme.SpacingL));
    }
}
