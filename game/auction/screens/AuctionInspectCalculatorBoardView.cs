namespace Vantor.UI;

/// <summary>Shows the result of the calculator power-up in the middle of the screen. After a tap, moves the result to the board in the corner.</summary>
public class AuctionInspectCalculatorBoardView : Component
{
    const float FaintBackgroundAlpha = 0.8f;

    public BaseTransition valueTransition = null!, boardTransition = null!, tapTransition = null!;
    public Graphic valueBG = null!;
    public float valueAnimationDurationEnter = 0.7f, valueAnimationDurationExit = 0.35f;

    /// <summary>The text on the small board in the corner. The board shows the calculator's result after the large text has disappeared.</summary>
    public Text boardText = null!;

    /// <summary>The large text in the middle of the screen, which shows the result until the player taps.</summary>
    public Text valueText = null!;

    public void OnPageEnter() => StartRoutine(nameof(RevealResult), RevealResult());

    /// <summary>Shows the large text until the player taps, then the small board.</summary>
    IEnumerator RevealResult()
    {
        // the board has just opened, but must stay invisible until the player has read the large text
        boardTransition.SetState(false);
        valueText.Content = boardText.Content;
        valueTransition.SetState(true);
        valueBG.Tint = Colour.White.WithAlpha(FaintBackgroundAlpha);
        tapTransition.SetState(false);
        yield return new WaitSeconds(valueAnimationDurationEnter);

        // the hint that the player can tap appears a little later than the text
        tapTransition.Show();
        yield return WaitForTap();

        // the board takes the place of the large text
        tapTransition.Hide();
        valueTransition.Hide();
        valueBG.TweenTint(Colour.White, valueAnimationDurationExit);
        boardTransition.Show();
        yield return new WaitSeconds(valueAnimationDurationExit);

        // the auction waits for this event before it goes on
        Send(new OnFinishCalculatorAnimation());
    }

    static IEnumerator WaitForTap() => HelperCore.CheckAnyClick(callbackClick: null, triggerAudio: true);
}
