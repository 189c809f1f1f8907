namespace Vantor.UI;

/// <summary>Enlarges the panel of a popup while the game's window is taller than wide. The whole interface is small then, but the panel has space to grow.
/// </summary>
public sealed class TallWindowEnlargement : Component
{
    const float SideMargin = Theme.SpacingXL, MaxHeightFraction = 0.8f;

    /// <summary>The highest enlargement. Texts that are enlarged by more than 1.5 look blurred.</summary>
    public float maxEnlargement = 1.5f;

    /// <summary>The transition that shows the panel.</summary>
    public ScaleTransition growth = null!;

    /// <summary>The object that fills the game's window, and contains the panel.</summary>
    public AnchoredRect screen = null!;

    /// <summary>The scale of the completely visible panel in the last step. Null until the panel has been visible.</summary>
    Vector3? lastShownScale;

    /// <summary>Lets a transition enlarge the panel that it shows while the game's window is taller than wide.</summary>
    /// <param name="screen">The object that fills the game's window, and contains the panel.</param>
    public static void AddToPanel(ScaleTransition transition, AnchoredRect screen)
    {
        var component = transition.objectToTween.Add<TallWindowEnlargement>(enlargement =>
        {
            enlargement.growth = transition;
            enlargement.screen = screen;
        });
        transition.getEnlargement = component.GetEnlargement;
    }

    /// <summary>Returns the scale at which the panel almost fills the width or the height of a tall window. In other windows, it is 1.</summary>
    public float GetEnlargement()
    {
        var isTall = screen.Height > screen.Width;
        if (!isTall)
            return 1;

        var enlargementForWidth = (screen.Width - 2 * SideMargin) / Rect.Width;
        var enlargementForHeight = screen.Height * MaxHeightFraction / Rect.Height;
        return Math.Clamp(MathF.Min(enlargementForWidth, enlargementForHeight), 1, maxEnlargement);
    }

    /// <summary>Fits the open panel again if the size of the game's window has changed.</summary>
    protected override void OnStep()
    {
        var shownScale = growth.ShownScale;
        var isCompletelyVisible = Object.LocalScale == lastShownScale;
        if (isCompletelyVisible && shownScale != lastShownScale)
            Object.LocalScale = shownScale;
        lastShownScale = shownScale;
    }
}
