namespace Vantor;

/// <summary>A help in the quiz: it is there in each round until a price is chosen.</summary>
public abstract class GuessThePricePowerUpBase : PowerUpBase
{
    const float Delay = 0.5f;

    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();
    public GuessThePriceGameplayView gameplayView = null!;
    public GuessThePricePowerUpAnimation animation = null!;

    /// <summary>How its picture moves while it has the stage.</summary>
    public abstract string AnimationTrigger { get; }

    protected GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        whileEnabled
            .Add<OnGuessThePriceRoundStarted>(_ => StartRoutine(nameof(DelayedShow), DelayedShow()))
            .Add<OnGuessThePriceOptionChosen>(_ => OnChosen());
    }

    protected virtual void OnChosen()
    {
        // one that is about to appear would be sold after the guess
        StopRoutine(nameof(DelayedShow));
        StopRoutine(Appearing);
        Hide();
    }

    protected override Task OnPowerUpAcceptedPostActions() => animation.TriggerAnimation(this);

    IEnumerator DelayedShow()
    {
        yield return new WaitSeconds(Delay);
        Show();
    }
}
