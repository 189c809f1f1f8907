namespace Vantor.SettingsData;

public class SettingsGuessThePriceRewardData
{
    public string poolConfigId = "";
    public int correctGuessesRequired;
}
