namespace Vantor;

/// <summary>The quiz power-up that lets an expert say which price is right. The expert is sometimes wrong.</summary>
public class ExpertPowerUp : GuessThePricePowerUpBase
{
    const string EXPERT_TIP_TEXT = "expert_tip_text";

    public UIPage expertTip = null!;
    public Text expertTipText = null!;

    public override string PowerUpType => "expertTip";

    public override string AnimationTrigger => "tip";

    public override PowerUpExpert GetConfig() => Configs.expertTip;

    protected override void OnPriceChosen()
    {
        base.OnPriceChosen();
        expertTip.DoPageClose();
    }

    protected override Task ApplyPowerUp()
    {
        var priceLetter = (char)('A' + ChooseNamedPrice());
        expertTipText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, EXPERT_TIP_TEXT), priceLetter.ToString());
        expertTip.DoPageOpen();
        return Task.CompletedTask;
    }

    /// <summary>Returns the index of the price that the expert names. It is the right one with the probability that the settings give.</summary>
    int ChooseNamedPrice()
    {
        // without a visible wrong price, the expert can't be wrong
        var wrongIndexes = Quiz.GetWrongAlternativeIndexes();
        if (wrongIndexes.Count == 0)
            return Quiz.GetCorrectAlternativeIndex();

        var isExpertRight = World.Random.NextSingle() <= GetConfig().correctGuessChance;
        return isExpertRight ? Quiz.GetCorrectAlternativeIndex() : RandomUtils.GetRandomFromList(wrongIndexes);
    }
}
