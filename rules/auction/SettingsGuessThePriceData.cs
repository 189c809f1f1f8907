namespace Vantor.SettingsData;

/// <summary>How far the prices vary that a player has to choose from, and what right guesses win.</summary>
public class SettingsGuessThePriceData
{
    public float minPriceVariation;
    public float maxPriceVariation;
    public SettingsGuessThePriceRewardData? reward;
}
