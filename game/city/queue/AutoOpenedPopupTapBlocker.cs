namespace Vantor.UI;

/// <summary>
/// Prevents accidental taps on a window that opens by itself. The window ignores taps at first, and moves aside if one of its prices lies under the pointer.
/// </summary>
public static class AutoOpenedPopupTapBlocker
{
    const float BlockSeconds = 0.5f, OutsideTapSeconds = 1.5f;

    /// <summary>Starts to block taps for a short time, because a popup opens by itself and the player could tap on it by accident.</summary>
    public static void BlockTapsBriefly() => BlockTapsBrieflyAndGetLastTapPosition().Forget();

    /// <summary>Blocks taps for a short time after a popup has opened by itself, so that the player doesn't tap on it by accident.</summary>
    /// <param name="isPopupStillOpen">Returns whether the popup is still open. If the popup has closed itself, taps are allowed again immediately.</param>
    /// <returns>Position of the last blocked tap; null if there was none.</returns>
    public static async Task<Vector2?> BlockTapsBrieflyAndGetLastTapPosition(Func<bool>? isPopupStillOpen = null)
    {
        OutsideTapCloser.IgnoreOutsideTaps(World.Current, OutsideTapSeconds);
        var screen = new Box2(Vector2.Zero, World.Current.Ui.ScreenSizeInPixels);
        // the shield destroys itself after this time
        var shield = TapShield.CoverArea(screen, BlockSeconds);

        Vector2? tapPosition = null;
        while (!shield.IsDestroyed)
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
        var panelArea = panel.Rect.WorldBounds;
        var priceAreas = FindPriceAreas(panel);
        panel.LocalScale = scale;

        var pointerArea = new Box2(pointerPosition, pointerPosition).Grow(priceMargin * pixelsPerUnit);
        if (!priceAreas.Exists(price => price.Overlaps(pointerArea)))
            return;

        var movement = FindMovement(panelArea, priceAreas, pointerArea, pixelsPerUnit);
        if (movement is null)
            return;

        var mover = panel.Get<PopupMover>() ?? panel.Add<PopupMover>();
        mover.MoveBy(movement.Value);
    }

    /// <summary>Returns the areas of all buttons that show a price, in pixels.</summary>
    static List<Box2> FindPriceAreas(SceneObject panel)
    {
        var priceButtons = panel.GetAllInBranch<Component>().FindAll(static part => part is CostButtonUI or IAPButton or BuyButtonStore);
        return priceButtons.ConvertAll(static button => button.Rect.WorldBounds);
    }

    /// <summary>
    /// Returns the shortest movement after which no price lies under the pointer and the panel is still on the screen, in UI units; null if there is none.
    /// </summary>
    static Vector2? FindMovement(Box2 panelArea, List<Box2> priceAreas, Box2 pointerArea, float pixelsPerUnit)
    {
        var screenArea = new Box2(Vector2.Zero, World.Current.Ui.ScreenSizeInPixels).Grow(-ScreenMargin * pixelsPerUnit);
        for (var distance = StepDistance; distance <= MaxDistance; distance += StepDistance)
            foreach (var direction in directions)
            {
                var pixels = direction * distance * pixelsPerUnit;
                var staysOnScreen = screenArea.Contains(panelArea.Min + pixels) && screenArea.Contains(panelArea.Max + pixels);
                var isPriceUnderPointer = priceAreas.Exists(price => new Box2(price.Min + pixels, price.Max + pixels).Overlaps(pointerArea));
                if (staysOnScreen && !isPriceUnderPointer)
                    return direction * distance;
            }

        return null;
    }

    /// <summary>Returns the panel of the open window at a point on the screen; null if there is none.</summary>
    static SceneObject? FindPanel(Vector2 point)
    {
        // the elements at this point, the frontmost first
        var elements = new List<SceneObject>();
        World.Current.Ui.Input.FindElementsAt(point, elements);
        foreach (var element in elements)
        {
            // elements behind the window's dark background belong to other pages
            if (element.Name == "veil")
                return null;
            if (FindPanelAround(element) is { } panel)
                return panel;
        }

        return null;
    }

    static SceneObject? FindPanelAround(SceneObject element)
    {
        for (var current = element; current is not null; current = current.Parent)
            if (current.Name == "panel")
                return current;
        return null;
    }

    void MoveBy(Vector2 movement)
    {
        offset += movement;
        Rect.AnchoredPosition += movement;
    }

    /// <summary>Returns the window to its normal position when it closes.</summary>
    protected override void OnDisabled()
    {
        Rect.AnchoredPosition -= offset;
        offset = Vector2.Zero;
    }
}
