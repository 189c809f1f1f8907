namespace Vantor.SettingsData;

/// <summary>Settings for one guess-the-price auction: how far the suggested prices are apart, and the reward for correct guesses.</summary>
public class SettingsGuessThePriceData
{
    public float minPriceVariation;
    public float maxPriceVariation;
    public SettingsGuessThePriceRewardData? reward;
}
