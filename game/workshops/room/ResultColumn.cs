namespace Vantor.UI.Kit;

/// <summary>The column beside the item's card on the page with a workshop's result. While it is hidden, the card is in the centre of the page.</summary>
public sealed class ResultColumn : Component
{
    const float FadeSeconds = 0.3f;

    CanvasGroup group = null!;

    /// <summary>Adds the component to the column of a result page.</summary>
    public static ResultColumn Build(SceneObject column) => column.Add<ResultColumn>(component => component.group = column.Add<CanvasGroup>());

    public void Hide()
    {
        World.Tweens.Kill(group);
        group.CatchesTouches = false;
        FadeAndMoveCard(opacity: 0);
    }

    /// <summary>Moves the card to its place beside the column, while the column appears.</summary>
    public void FadeIn()
    {
        group.CatchesTouches = true;

        // the buttons take no taps for a moment, because the player may still be tapping to skip the animation
        foreach (var button in Object.GetAllInBranch<AccidentalTapGuard>())
            button.Restart();
        group.TweenValue(() => group.Alpha, 1, FadeAndMoveCard, FadeSeconds);
    }

    /// <summary>Shows the column with this opacity, and moves the item's card: to the centre of the page at 0, and beside the column at 1.</summary>
    void FadeAndMoveCard(float opacity)
    {
        group.Alpha = opacity;

        // the hidden column still takes space at the right of the card, so both must move to the right
        const float spaceOfColumn = WorkshopResultPageFactory.ColumnWidth + Theme.SpacingXL;
        var distanceToRight = (1 - opacity) * spaceOfColumn / 2;
        var cardAndColumn = Object.Parent!.Rect!;
        cardAndColumn.AnchoredPosition = new(distanceToRight, 0);
    }
}
