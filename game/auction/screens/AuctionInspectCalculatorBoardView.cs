namespace Vantor.UI;

/// <summary>Shows the calculator's result in the middle of the screen first. After a tap, it moves to the board.</summary>
public class AuctionInspectCalculatorBoardView : Component
{
    const float FaintGround = 0.8f;

    public BaseTransition valueTransition = null!, boardTransition = null!, tapTransition = null!;
    public Graphic valueBG = null!;
    public float valueAnimationDurationEnter = 0.7f, valueAnimationDurationExit = 0.35f;

    /// <summary>The text on the board, and its large copy in the middle of the screen.</summary>
    public Text boardText = null!, valueText = null!;

    public void OnPageEnter() => StartRoutine(nameof(Reveal), Reveal());

    IEnumerator Reveal()
    {
        valueText.Content = boardText.Content;
        valueTransition.SetState(true);
        tapTransition.SetState(false);
        boardTransition.SetState(false);
        valueBG.Tint = Colour.White.WithAlpha(FaintGround);
        yield return new WaitSeconds(valueAnimationDurationEnter);
        tapTransition.DoTween(true);
        yield return HelperCore.CheckAnyClick(null, triggerAudio: true);
        valueBG.TweenTint(Colour.White, valueAnimationDurationExit);
        tapTransition.DoTween(false);
        valueTransition.DoTween(false);
        boardTransition.DoTween(true);
        yield return new WaitSeconds(valueAnimationDurationExit);
        Send(new OnFinishCalculatorAnimation());
    }
}
