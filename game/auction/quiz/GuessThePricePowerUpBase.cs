namespace Vantor;

/// <summary>A power-up in the price quiz. It is available in each round until a price is chosen.</summary>
public abstract class GuessThePricePowerUpBase : PowerUpBase
{
    const float ShowDelaySeconds = 0.05f;

    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();
    public GuessThePriceGameplayView gameplayView = null!;
    public GuessThePricePowerUpAnimation animation = null!;

    /// <summary>The name of the animator's trigger that starts this power-up's own movement.</summary>
    public abstract string AnimationTrigger { get; }

    protected GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled
            .Add<OnGuessThePriceRoundStarted>(_ => StartRoutine(nameof(DelayedShow), DelayedShow()))
            .Add<OnGuessThePriceOptionChosen>(_ => OnPriceChosen());
    }

    protected virtual void OnPriceChosen()
    {
        // also stops the delayed appearance of the power-up, because it is useless once the player has chosen a price
        StopRoutine(nameof(DelayedShow));
        StopRoutine(ShowRoutineName);
        Hide();
    }

    protected override Task OnPowerUpAcceptedPostActions() => animation.TriggerAnimation(this);

    IEnumerator DelayedShow()
    {
        yield return new WaitSeconds(ShowDelaySeconds);
        Show();
    }
}
