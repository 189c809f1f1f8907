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
        SetOpacityAndMoveCard(opacity: 0);
    }

    /// <summary>Lets the column appear, while the card moves from the centre of the page to its place beside the column.</summary>
    public void FadeIn()
    {
        group.CatchesTouches = true;

        // the buttons take no taps for a moment, because the player may still be tapping to skip the animation
        foreach (var button in Object.GetAllInBranch<AccidentalTapGuard>())
            button.Restart();
        group.TweenValue(() => group.Alpha, 1, SetOpacityAndMoveCard, FadeSeconds);
    }

    /// <summary>Shows the column with this opacity, and moves the item's card: to the centre of the page at 0, and beside the column at 1.</summary>
    void SetOpacityAndMoveCard(float opacity)
    {
        group.Alpha = opacity;

        // the card and the column are centred together. If the column is hidden, both move to the right by half of its space, so that the card is in the centre
        const float spaceOfColumn = WorkshopResultPageFactory.ColumnWidth + Theme.SpacingXL;
        var distanceToRight = (1 - opacity) * spaceOfColumn / 2;
        var cardAndColumn = Object.Parent!.Rect!;
        cardAndColumn.AnchoredPosition = new(distanceToRight, 0);
    }
}
