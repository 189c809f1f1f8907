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
        // taps beside the popup would close it, so they are ignored longer than the others
        OutsideTapCloser.IgnoreOutsideTaps(World.Current, OutsideTapSeconds);

        // the shield catches all taps, and destroys itself after a short time
        var screen = new Box2(Vector2.Zero, World.Current.Ui.ScreenSizeInPixels);
        var shield = TapShield.CoverArea(screen, BlockSeconds);

        Vector2? tapPosition = null;
        while (!shield.IsDestroyed)
        {
            // called in every frame, because some popups show their buy buttons only a moment after they have opened
            PopupMover.MoveBuyButtonsAwayFromPointer(World.Current.Input.PointerPosition);
            await Wait.NextFrame();
            if (World.Current.Input.Touches is [{ State: TouchState.Began } touch])
                tapPosition = touch.Position;

            var hasPopupClosed = isPopupStillOpen?.Invoke() == false;
            if (hasPopupClosed)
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
    static readonly Vector2 buyButtonMargin = new(150, 34);

    /// <summary>
    /// Directions in which a popup may move so that its buy buttons don't lie under the mouse pointer or finger, in the order in which they are tried. Down
    /// comes first, so that the pointer stays over the popup.
    /// </summary>
    static readonly Vector2[] directions = [-Vector2.UnitY, Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX];

    Vector2 offset;

    /// <summary>Moves an open popup aside if one of its buy buttons lies under the mouse pointer or finger. The whole popup stays on the screen.</summary>
    public static void MoveBuyButtonsAwayFromPointer(Vector2 pointerPosition)
    {
        if (FindPanel(pointerPosition) is not { } panel)
            return;

        var (panelArea, buyButtonAreas, pixelsPerUnit) = MeasureAtFullSize(panel);
        var pointerArea = new Box2(pointerPosition, pointerPosition).Grow(buyButtonMargin * pixelsPerUnit);
        var isBuyButtonUnderPointer = buyButtonAreas.Exists(button => button.Overlaps(pointerArea));
        if (!isBuyButtonUnderPointer)
            return;

        var movement = FindMovement(panelArea, buyButtonAreas, pointerArea, pixelsPerUnit);
        if (movement is null)
            return;

        var mover = panel.Get<PopupMover>() ?? panel.Add<PopupMover>();
        mover.MoveBy(movement.Value);
    }

    /// <summary>Returns the areas that a panel and its buy buttons have after the panel's opening animation, in pixels.</summary>
    static (Box2 PanelArea, List<Box2> BuyButtonAreas, float PixelsPerUnit) MeasureAtFullSize(SceneObject panel)
    {
        var animatedScale = panel.LocalScale;
        panel.LocalScale = Vector3.One;
        var panelArea = panel.Rect!.WorldBounds;
        var pixelsPerUnit = panelArea.Height / panel.Rect.Height;
        var buyButtonAreas = FindBuyButtonAreas(panel);
        panel.LocalScale = animatedScale;
        return (panelArea, buyButtonAreas, pixelsPerUnit);
    }

    static List<Box2> FindBuyButtonAreas(SceneObject panel)
    {
        var buyButtons = panel.GetAllInBranch<Component>().FindAll(static part => part is CostButtonUI or IAPButton or BuyButtonStore);
        return buyButtons.ConvertAll(static button => button.Rect.WorldBounds);
    }

    /// <summary>
    /// Returns the shortest movement that leaves no buy button under the pointer and keeps the panel on the screen, in UI units; null if there is none.
    /// </summary>
    static Vector2? FindMovement(Box2 panelArea, List<Box2> buyButtonAreas, Box2 pointerArea, float pixelsPerUnit)
    {
        var screenArea = new Box2(Vector2.Zero, World.Current.Ui.ScreenSizeInPixels).Grow(-ScreenMargin * pixelsPerUnit);
        for (var distance = StepDistance; distance <= MaxDistance; distance += StepDistance)
            foreach (var direction in directions)
            {
                var movement = direction * distance;
                var movementInPixels = movement * pixelsPerUnit;
                var movedPanel = MoveArea(panelArea, movementInPixels);
                var staysOnScreen = screenArea.Contains(movedPanel.Min) && screenArea.Contains(movedPanel.Max);
                var isBuyButtonUnderPointer = buyButtonAreas.Exists(button => MoveArea(button, movementInPixels).Overlaps(pointerArea));
                if (staysOnScreen && !isBuyButtonUnderPointer)
                    return movement;
            }

        return null;
    }

    static Box2 MoveArea(Box2 area, Vector2 movement) => new(area.Min + movement, area.Max + movement);

    /// <summary>Returns the panel of the open window at a point on the screen; null if there is none.</summary>
    static SceneObject? FindPanel(Vector2 point)
    {
        // the elements at this point, the frontmost first
        var elements = new List<SceneObject>();
        World.Current.Ui.Input.FindElementsAt(point, elements);
        foreach (var element in elements)
        {
            // the dark background of a window. Elements behind it belong to other pages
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
