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

/// <summary>Somebody who knows prices names one; he is wrong at times.</summary>
public class ExpertPowerUp : GuessThePricePowerUpBase
{
    const string EXPERT_TIP_TEXT = "expert_tip_text";

    public UIPage expertTip = null!;
    public Text expertTipText = null!;

    public override string PowerUpType => "expertTip";

    public override string AnimationTrigger => "tip";

    public override PowerUpExpert GetConfig() => Configs.expertTip;

    protected override void OnChosen()
    {
        base.OnChosen();
        expertTip.DoPageClose();
    }

    protected override Task ApplyPowerUp()
    {
        var wrong = Quiz.GetWrongAlternativeIndexes();
        var named = wrong.Count == 0 || World.Random.NextSingle() <= GetConfig().correctGuessChance ? Quiz.GetCorrectAlternativeIndex() : RandomUtils.GetRandomFromList(wrong);
        expertTipText.Content = TextFormat.Fill(StringTables.Get(Texts.Auction, EXPERT_TIP_TEXT), ((char)('A' + named)).ToString());
        expertTip.DoPageOpen();
        return Task.CompletedTask;
    }
}

/// <summary>Takes two wrong prices away.</summary>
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

/// <summary>Puts the find aside for later, and another takes its place.</summary>
public class SwapPowerUp : GuessThePricePowerUpBase
{
    public override string PowerUpType => "swap";

    public override string AnimationTrigger => "switch";

    public override PowerUpSwap GetConfig() => Configs.swap;

    protected override Task ApplyPowerUp()
    {
        Quiz.passed = true;
        Quiz.chosenOption = -1;
        Send(new OnGuessThePriceOptionChosen());
        return Task.CompletedTask;
    }
}
