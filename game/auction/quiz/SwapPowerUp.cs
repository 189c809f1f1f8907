namespace Vantor;

/// <summary>The quiz power-up that skips the current item and shows another one. The skipped item comes back later.</summary>
public class SwapPowerUp : GuessThePricePowerUpBase
{
    public override string PowerUpType => "swap";

    public override string AnimationTrigger => "switch";

    public override PowerUpSwap GetConfig() => Configs.swap;

    public override bool ShouldShow() => base.ShouldShow() && Quiz.HasOtherUnitToGuess(Gameplay.currentUnitIndex);

    protected override Task ApplyPowerUp()
    {
        // skipping the item counts as the player's choice in this round
        Quiz.IsItemSkipped = true;
        Quiz.chosenOption = -1;
        Send(new OnGuessThePriceOptionChosen());
        return Task.CompletedTask;
    }
}
