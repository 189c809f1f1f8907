namespace Vantor.UI;

/// <summary>Moves an element to a free place while the game's window is taller than wide. A <see cref="TallWindowLayer"/> leaves less space beside others then.
/// </summary>
public sealed class TallWindowShift : Component
{
    /// <summary>How far the element moves, in layout units.</summary>
    public Vector2 Way { get; set; }

    bool isShifted;

    protected override void OnCreated() => FitToWindow();

    protected override void OnStep() => FitToWindow();

    void FitToWindow()
    {
        var isTall = World.Ui.IsScreenTall;
        if (isTall == isShifted)
            return;

        isShifted = isTall;
        Rect.AnchoredPosition += isTall ? Way : -Way;
    }
}
