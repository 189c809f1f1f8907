namespace Oskel.Extensions;

/// <summary>The point or line of the parent rectangle to which a rectangle is attached.</summary>
public enum AnchorPresets
{
    TopLeft, TopCenter, TopRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    BottomLeft, BottonCenter, BottomRight, BottomStretch,
    VertStretchLeft, VertStretchRight, VertStretchCenter,
    HorStretchTop, HorStretchMiddle, HorStretchBottom,
    StretchAll,
}

public enum PivotPresets
{
    TopLeft, TopCenter, TopRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    BottomLeft, BottomCenter, BottomRight,
}

/// <summary>Sets the anchors and the pivot of a rectangle by names such as TopLeft.</summary>
public static class AnchorPresetExtensions
{
    /// <summary>Attaches a rectangle to a point or line of its parent, and moves it away from there by the offset.</summary>
    public static void SetAnchor(this AnchoredRect rect, AnchorPresets preset, float offsetX = 0, float offsetY = 0)
    {
        rect.AnchoredPosition = new Vector2(offsetX, offsetY);

        // this preset has no anchors, so the rectangle keeps those that it has
        if (preset != AnchorPresets.BottomStretch)
            (rect.AnchorMin, rect.AnchorMax) = GetAnchors(preset);
    }

    /// <summary>Returns the two ends of the line or area to which a rectangle is attached, from (0, 0) at the lower left corner to (1, 1) at the upper right
    /// one. For a single point, both are the same.</summary>
    static (Vector2 Min, Vector2 Max) GetAnchors(AnchorPresets preset) => preset switch
    {
        AnchorPresets.VertStretchLeft => (new(0, 0), new(0, 1)),
        AnchorPresets.VertStretchRight => (new(1, 0), new(1, 1)),
        AnchorPresets.VertStretchCenter => (new(0.5f, 0), new(0.5f, 1)),
        AnchorPresets.HorStretchTop => (new(0, 1), new(1, 1)),
        AnchorPresets.HorStretchMiddle => (new(0, 0.5f), new(1, 0.5f)),
        AnchorPresets.HorStretchBottom => (new(0, 0), new(1, 0)),
        AnchorPresets.StretchAll => (Vector2.Zero, Vector2.One),
        _ => (GetAnchorPoint((int)preset), GetAnchorPoint((int)preset)),
    };

    public static void SetPivot(this AnchoredRect rect, PivotPresets preset) => rect.Pivot = GetAnchorPoint((int)preset);

    /// <summary>Returns a corner, the middle of an edge or the centre of a rectangle, by its index from 0 (top left) to 8 (bottom right), row by row.</summary>
    static Vector2 GetAnchorPoint(int index) => new(index % 3 / 2f, 1 - index / 3 / 2f);
}
