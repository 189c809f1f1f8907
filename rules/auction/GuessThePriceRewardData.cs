namespace Vantor.RuntimeData;

/// <summary>The item that enough right guesses win.</summary>
public class GuessThePriceRewardData
{
    public string itemConfigId = "";
}
