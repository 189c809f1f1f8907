namespace Vantor.UI;

/// <summary>
/// Prevents accidental taps on a window that opens by itself. The window ignores taps at first, and moves aside if one of its prices lies under the pointer.
/// </summary>
public static class AutoOpenedPopupTapBlocker
{
    const float BlockSeconds = 0.5f, OutsideTapSeconds = 1.5f;

    /// <summary>Blocks taps for a short time after a popup has opened by itself, so that the player doesn't tap on it by accident.</summary>
    /// <param name="isPopupStillOpen">Returns whether the popup is still open. If the popup has closed itself, taps are allowed again immediately.</param>
    /// <returns>Position of the last blocked tap; null if there was none.</returns>
    public static async Task<Vector2?> BlockTapsBrieflyAndGetLastTapPosition(Func<bool>? isPopupStillOpen = null)
    {
        Vector2? tapPosition = null;
        OutsideTapCloser.IgnoreOutsideTaps(World.Current, OutsideTapSeconds);
        for (var shield = TapShield.CoverArea(new(Vector2.Zero, World.Current.Ui.ScreenSizeInPixels), BlockSeconds); !shield.IsDestroyed;)
        {
            // called in every frame, because some popups show their buy buttons only a moment after they have opened
            PopupMover.MoveBuyButtonsAwayFromPointer(World.Current.Input.PointerPosition);
            await Wait.NextFrame();
            if (World.Current.Input.Touches is [{ State: TouchState.Began } touch])
                tapPosition = touch.Position;
            if (isPopupStillOpen?.Invoke() == false)
                shield.Destroy();
        }

        return tapPosition;
    }
}

/// <summary>Moves an open window away from its normal position until the window closes.</summary>
sealed class PopupMover : Component
{
    const float StepDistance = 8, MaxDistance = 160, ScreenMargin = 6;

    /// <summary>Minimum distance between a buy button and the mouse pointer or finger: half the size of a large button.</summary>
    static readonly Vector2 priceMargin = new(150, 34);

    /// <summary>
    /// Directions in which a popup may move so that its buy buttons don't lie under the mouse pointer or finger, in the order in which they are tried. Down
    /// comes first, so that the pointer stays over the popup.
    /// </summary>
    static readonly Vector2[] directions = [-Vector2.UnitY, Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX];

    Vector2 offset;

    /// <summary>Moves an open popup aside if one of its prices lies under the mouse pointer or finger. The whole popup stays on the screen.</summary>
    public static void MoveBuyButtonsAwayFromPointer(Vector2 pointerPosition)
    {
        if (FindPanel(pointerPosition) is not { } panel)
            return;

        // measures the window at its full size while its opening animation still scales it
        var scale = panel.LocalScale;
        panel.LocalScale = Vector3.One;
        var pixelsPerUnit = panel.Rect!.WorldBounds.Height / panel.Rect.Height;
        var panelBounds = panel.Rect.WorldBounds;
        var pointerArea = new Box2(pointerPosition, pointerPosition).Grow(priceMargin * pixelsPerUnit);
        var prices = panel.GetAllInBranch<Component>().FindAll(static one => one is CostButtonUI or IAPButton or BuyButtonStore)
            .ConvertAll(static price => price.Rect.WorldBounds);
        panel.LocalScale = scale;
        if (!prices.Exists(price => price.Overlaps(pointerArea)))
            return;

        var screenArea = new Box2(Vector2.Zero, panel.World.Ui.ScreenSizeInPixels).Grow(-ScreenMargin * pixelsPerUnit);
        for (var distance = StepDistance; distance <= MaxDistance; distance += StepDistance)
            foreach (var one in directions)
                if (one * distance * pixelsPerUnit is var move && screenArea.Contains(panelBounds.Min + move) && screenArea.Contains(panelBounds.Max + move)
                    && !prices.Exists(price => new Box2(price.Min + move, price.Max + move).Overlaps(pointerArea)))
                {
                    (panel.Get<PopupMover>() ?? panel.Add<PopupMover>()).MoveBy(one * distance);
                    return;
                }
    }

    static SceneObject? FindPanel(Vector2 point)
    {
        var objects = new List<SceneObject>();
        World.Current.Ui.Input.FindElementsAt(point, objects);

        // objects behind the window's dark background, which is called "veil", belong to other pages
        foreach (var one in objects.TakeWhile(static one => one.Name != "veil"))
            for (var current = one; current is not null; current = current.Parent)
                if (current.Name == "panel")
                    return current;
        return null;
    }

    void MoveBy(Vector2 movement)
    {
        offset += movement;
        Rect.AnchoredPosition += movement;
    }

    protected override void OnDisabled()
    {
        Rect.AnchoredPosition -= offset;
        offset = Vector2.Zero;
    }
}
