namespace Vantor.UI;

/// <summary>Shows the result of the calculator power-up in the middle of the screen. After a tap, the result moves to the board.</summary>
public class AuctionInspectCalculatorBoardView : Component
{
    const float FaintBackgroundAlpha = 0.8f;

    public BaseTransition valueTransition = null!, boardTransition = null!, tapTransition = null!;
    public Graphic valueBG = null!;
    public float valueAnimationDurationEnter = 0.7f, valueAnimationDurationExit = 0.35f;

    /// <summary>The result on the board.</summary>
    public Text boardText = null!;

    /// <summary>The large copy of the result in the middle of the screen.</summary>
    public Text valueText = null!;

    public void OnPageEnter() => StartRoutine(nameof(RevealResult), RevealResult());

    IEnumerator RevealResult()
    {
        valueText.Content = boardText.Content;
        valueTransition.SetState(true);
        tapTransition.SetState(false);
        boardTransition.SetState(false);
        valueBG.Tint = Colour.White.WithAlpha(FaintBackgroundAlpha);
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
