namespace Vantor;

/// <summary>The quiz power-up that removes two wrong prices.</summary>
public class MinusTwoPowerUp : GuessThePricePowerUpBase
{
    const int RemovedPrices = 2;

    public override string PowerUpType => "minusTwo";

    public override string AnimationTrigger => "sub";

    public override PowerUpMinusTwo GetConfig() => Configs.minusTwo;

    public override bool ShouldShow() => base.ShouldShow() && Quiz.removedAlternatives.Count == 0;

    protected override Task ApplyPowerUp()
    {
        var wrongIndexes = Quiz.GetWrongAlternativeIndexes();

        // removes only two of them, so that one wrong price stays visible
        while (wrongIndexes.Count > RemovedPrices)
            wrongIndexes.RemoveAt(World.Random.Next(wrongIndexes.Count));

        Quiz.removedAlternatives = wrongIndexes;
        return Task.WhenAll(wrongIndexes.ConvertAll(index => gameplayView.removeChoiceAnimations[index].TriggerAnimation()));
    }
}
