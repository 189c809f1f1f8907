namespace Vantor.UI;

/// <summary>Lets the notice board rise into the window from below, and sink again when it closes. From the page with all postcards, the board appears in its
/// place.</summary>
public sealed class BoardRiseTransition : TweenTransition
{
    /// <summary>The board's height above the middle of the window while it is open.</summary>
    public float OpenY;

    /// <summary>Contains the whole board.</summary>
    public CanvasGroup Fade = null!;

    AnchoredRect Board => Element.Rect!;

    /// <summary>The height at which the board is just below the lower edge of the window.</summary>
    float ClosedY => -(Element.Parent!.Rect!.Height + Board.Height) / 2;

    protected override void Apply(bool doEnable, bool animated)
    {
        var y = doEnable ? OpenY : ClosedY;
        tweenType = doEnable ? Ease.QuadOut : Ease.QuadIn;

        // the page with all postcards has faded in over the board, so the board fades in over that page
        var isReturningFromPostcards = doEnable && MissionChaptersPageView.IsVisible;
        if (isReturningFromPostcards)
        {
            MoveTo(y);
            FadeIn();
        }
        else if (animated)
            StartTween(() => Board.AnchoredPosition.Y, to: y, MoveTo, Maths.Lerp);
        else
            MoveTo(y);
    }

    void FadeIn()
    {
        const float fadeSeconds = 0.2f;
        Fade.Alpha = 0;
        Fade.TweenAlpha(1, fadeSeconds);
    }

    void MoveTo(float y) => Board.AnchoredPosition = Board.AnchoredPosition with { Y = y };
}
