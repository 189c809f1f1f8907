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
        var wrongIndexes = Quiz.GetWrongAlternativeIndexes();
        var namedIndex = wrongIndexes.Count == 0 || World.Random.NextSingle() <= GetConfig().correctGuessChance
            ? Quiz.GetCorrectAlternativeIndex()
            : RandomUtils.GetRandomFromList(wrongIndexes);
        expertTipText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, EXPERT_TIP_TEXT), ((char)('A' + namedIndex)).ToString());
        expertTip.DoPageOpen();
        return Task.CompletedTask;
    }
}
