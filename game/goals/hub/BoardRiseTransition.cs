namespace Vantor.UI;

/// <summary>Lets the notice board rise into the window from below, and sink again when it closes.</summary>
public sealed class BoardRiseTransition : TweenTransition
{
    /// <summary>The board's height above the middle of the window while it is open.</summary>
    public float OpenY;

    AnchoredRect Board => Element.Rect!;

    /// <summary>The height at which the board is just below the lower edge of the window.</summary>
    float ClosedY => -(Element.Parent!.Rect!.Height + Board.Height) / 2;

    protected override void Apply(bool doEnable, bool animated)
    {
        var y = doEnable ? OpenY : ClosedY;
        tweenType = doEnable ? Ease.QuadOut : Ease.QuadIn;

        // the page with all postcards has appeared over the board, so the board is there again when that page disappears
        var isBehindPostcards = doEnable && MissionChaptersPageView.IsVisible;
        if (animated && !isBehindPostcards)
            StartTween(() => Board.AnchoredPosition.Y, to: y, MoveTo, Maths.Lerp);
        else
            MoveTo(y);
    }

    void MoveTo(float y) => Board.AnchoredPosition = Board.AnchoredPosition with { Y = y };
}
