namespace Vantor.Utils;

/// <summary>Extends an element to the edges of the screen, although its parent stays inside the safe area.</summary>
public class IgnoreSafeAreaComponent : Component
{
    /// <summary>The rectangle to extend. Null stands for the rectangle of this component's object.</summary>
    public AnchoredRect? targetRectTransform;

    public Axes axesIgnored = new();

    Vector2 originalOffsetMin, originalOffsetMax;

    protected override void OnStarted()
    {
        targetRectTransform ??= Rect;
        originalOffsetMin = targetRectTransform.OffsetMin;
        originalOffsetMax = targetRectTransform.OffsetMax;
        SetIgnoreSafeAreaSize();
    }

    /// <summary>Moves the edges of the rectangle outwards by the distances that its parent keeps from the edges of the screen.</summary>
    public void SetIgnoreSafeAreaSize()
    {
        if (targetRectTransform is null)
            return;

        targetRectTransform.OffsetMin = originalOffsetMin - SelectAxes(axesIgnored.Left, axesIgnored.Bottom, SafeArea.currentSafeAreaOffsetMin);
        targetRectTransform.OffsetMax = originalOffsetMax - SelectAxes(axesIgnored.Right, axesIgnored.Top, SafeArea.currentSafeAreaOffsetMax);
    }

    /// <summary>Returns the offset, with 0 for the axes that aren't included.</summary>
    static Vector2 SelectAxes(bool includesX, bool includesY, Vector2 offset) => new(includesX ? offset.X : 0, includesY ? offset.Y : 0);

    /// <summary>The edges to which the element extends.</summary>
    public record Axes(bool Top = true, bool Bottom = true, bool Left = true, bool Right = true);
}
