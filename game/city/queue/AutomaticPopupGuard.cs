namespace Vantor.UI;

/// <summary>
/// Protects the player from accidental taps on a window that opens by itself: it ignores taps at first and moves away if one of its prices lies under the
/// pointer.
/// </summary>
public static class AutomaticPopupGuard
{
    const float Seconds = 0.5f, OutsideTapSeconds = 1.5f;

    /// <summary>Blocks taps for a short time.</summary>
    /// <param name="isOpen">Returns whether the window is still open. A window with nothing to show closes at once and ends the block.</param>
    /// <returns>Position of the last blocked tap; null if there was none.</returns>
    public static async Task<Vector2?> BlockTaps(Func<bool>? isOpen = null)
    {
        Vector2? tapped = null;
        OutsideTapCloser.IgnoreTaps(World.Current, OutsideTapSeconds);
        for (var shield = TapShield.Cover(new(Vector2.Zero, World.Current.Ui.ScreenSize), Seconds); !shield.IsDestroyed;)
        {
            // repeated in every frame, because some windows are filled later
            PopupPositionShift.MoveAwayFrom(World.Current.Input.PointerPosition);
            await Wait.NextFrame();
            if (World.Current.Input.Touches is [{ State: TouchState.Began } touch])
                tapped = touch.Position;
            if (isOpen?.Invoke() == false)
                shield.Destroy();
        }
        return tapped;
    }
}

/// <summary>Moves a window beside its usual position for as long as it is open.</summary>
sealed class PopupPositionShift : Component
{
    const float Step = 8, MaxDistance = 160, Edge = 6;

    /// <summary>Minimum distance between the pointer and a price: half the size of a large button.</summary>
    static readonly Vector2 priceMargin = new(150, 34);

    /// <summary>Down comes first, because the pointer then rests on the window and not on the area around it, where a tap would close the window.</summary>
    static readonly Vector2[] directions = [-Vector2.UnitY, Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX];

    Vector2 offset;

    /// <summary>Moves the window under the pointer by the smallest distance that is enough, and never out of the screen.</summary>
    public static void MoveAwayFrom(Vector2 finger)
    {
        if (FindPanel(finger) is not { } panel)
            return;
        // measures the window at its full size while its opening animation still scales it
        var scale = panel.LocalScale;
        panel.LocalScale = Vector3.One;
        var unit = panel.Rect!.WorldBounds.Height / panel.Rect.Height;
        var (place, near) = (panel.Rect.WorldBounds, new Box2(finger, finger).Grow(priceMargin * unit));
        var prices = panel.GetAllInBranch<Component>().FindAll(static one => one is CostButtonUI or IAPButton or BuyButtonStore)
            .ConvertAll(static price => price.Rect.WorldBounds);
        panel.LocalScale = scale;
        if (!prices.Exists(price => price.Overlaps(near)))
            return;
        var picture = new Box2(Vector2.Zero, panel.World.Ui.ScreenSize).Grow(-Edge * unit);
        for (var distance = Step; distance <= MaxDistance; distance += Step)
            foreach (var one in directions)
                if (one * distance * unit is var move && picture.Contains(place.Min + move) && picture.Contains(place.Max + move)
                    && !prices.Exists(price => new Box2(price.Min + move, price.Max + move).Overlaps(near)))
                {
                    (panel.Get<PopupPositionShift>() ?? panel.Add<PopupPositionShift>()).Move(one * distance);
                    return;
                }
    }

    static SceneObject? FindPanel(Vector2 point)
    {
        var below = new List<SceneObject>();
        World.Current.Ui.Input.RaycastAll(point, below);
        // objects behind the window's veil belong to other pages
        foreach (var one in below.TakeWhile(static one => one.Name != "veil"))
            for (var at = one; at is not null; at = at.Parent)
                if (at.Name == "panel")
                    return at;
        return null;
    }

    void Move(Vector2 by)
    {
        offset += by;
        Rect.AnchoredPosition += by;
    }

    protected override void OnDisabled()
    {
        Rect.AnchoredPosition -= offset;
        offset = Vector2.Zero;
    }
}
