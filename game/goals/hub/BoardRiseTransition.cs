namespace Vantor.UI;

/// <summary>Lets the notice board rise into the window from below, and sink again when it closes.</summary>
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

        var replacesPostcards = doEnable && MissionChaptersPageView.IsVisible;
        if (animated && !replacesPostcards)
            StartTween(() => Board.AnchoredPosition.Y, to: y, MoveTo, Maths.Lerp);
        else
            MoveTo(y);
        if (replacesPostcards)
            FadeIn();
    }

    /// <summary>Lets the board appear over the page with all postcards, in the same way as that page has appeared over the board.</summary>
    void FadeIn()
    {
        const float fadeSeconds = 0.2f;
        Fade.Alpha = 0;
        Fade.TweenAlpha(1, fadeSeconds);
    }

    void MoveTo(float y) => Board.AnchoredPosition = Board.AnchoredPosition with { Y = y };
}
