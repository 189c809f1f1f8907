namespace Vantor;

/// <summary>Skips the current item for now and shows another one.</summary>
public class SwapPowerUp : GuessThePricePowerUpBase
{
    public override string PowerUpType => "swap";

    public override string AnimationTrigger => "switch";

    public override PowerUpSwap GetConfig() => Configs.swap;

    public override bool ShouldShow() => base.ShouldShow() && Quiz.HasOtherUnit(Gameplay.currentUnitIndex);

    protected override Task ApplyPowerUp()
    {
        Quiz.passed = true;
        Quiz.chosenOption = -1;
        Send(new OnGuessThePriceOptionChosen());
        return Task.CompletedTask;
    }
}
