namespace Vantor.UI;

/// <summary>Moves the page of a tab sideways over the notice board, while the page of the other tab leaves on the opposite side.</summary>
public sealed class BoardPageTransition : TweenTransition
{
    /// <summary>The distance from the middle of the board at which a page is outside the board.</summary>
    public float HiddenX;

    public HubTasksController Board = null!;

    AnchoredRect Page => Element.Rect!;

    protected override void Apply(bool doEnable, bool animated)
    {
        // the page is already on the board when the board rises, and stays there while the board sinks
        if (!animated || !Board.HasRisen)
        {
            MoveTo(0);
            Element.SetActive(doEnable);
            return;
        }

        // the new page comes from the side on which its tab is, and the old page leaves on the other side
        var startX = HiddenX * Board.TabDirection;
        var exitX = -startX;
        if (doEnable && !Element.IsActiveSelf)
            MoveTo(startX);
        Element.SetActive(true);
        var targetX = doEnable ? 0 : exitX;
        StartTween(() => Page.AnchoredPosition.X, targetX, MoveTo, Maths.Lerp).OnEnd = () => Element.SetActive(hasEntered);
    }

    void MoveTo(float x) => Page.AnchoredPosition = Page.AnchoredPosition with { X = x };
}
