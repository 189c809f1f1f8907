namespace Vantor;

/// <summary>Removes two wrong prices.</summary>
public class MinusTwoPowerUp : GuessThePricePowerUpBase
{
    const int Taken = 2;

    public override string PowerUpType => "minusTwo";

    public override string AnimationTrigger => "sub";

    public override PowerUpMinusTwo GetConfig() => Configs.minusTwo;

    public override bool ShouldShow() => base.ShouldShow() && Quiz.removedAlternatives.Count == 0;

    protected override Task ApplyPowerUp()
    {
        var wrong = Quiz.GetWrongAlternativeIndexes();
        while (wrong.Count > Taken)
            wrong.RemoveAt(World.Random.Next(wrong.Count));
        Quiz.removedAlternatives = wrong;
        return Task.WhenAll(wrong.ConvertAll(index => gameplayView.removeChoiceAnimations[index].TriggerAnimation()));
    }
}
