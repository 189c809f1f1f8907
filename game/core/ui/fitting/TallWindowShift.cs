namespace Vantor.UI;

/// <summary>
/// Moves an element to a free place while the game's window is taller than wide. A <see cref="TallWindowLayer"/> leaves less space beside others then. Can also
/// enlarge the element, because the whole interface is small then.
/// </summary>
public sealed class TallWindowShift : Component
{
    /// <summary>How far the element moves, in layout units.</summary>
    public Vector2 Way { get; set; }

    /// <summary>The element's scale in a tall window. In other windows, it is 1.</summary>
    public float Enlargement { get; set; } = 1;

    bool isShifted;

    protected override void OnCreated() => FitToWindow();

    protected override void OnStep() => FitToWindow();

    /// <summary>Must be called when something else has placed the element, or when <see cref="Way"/> has changed.</summary>
    public void StartFromNewPosition()
    {
        isShifted = false;
        FitToWindow();
    }

    void FitToWindow()
    {
        var isTall = World.Ui.IsScreenTall;
        if (isTall == isShifted)
            return;

        isShifted = isTall;
        Rect.AnchoredPosition += isTall ? Way : -Way;

        // an element that isn't enlarged keeps its scale, because an animation may be changing it
        var hasEnlargement = Enlargement != 1;
        if (hasEnlargement)
            Object.LocalScale = new(isTall ? Enlargement : 1);
    }
}
