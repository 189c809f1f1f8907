namespace Vantor.RuntimeData;

/// <summary>The item that the player wins by guessing enough prices correctly.</summary>
public class GuessThePriceRewardData
{
    public string itemConfigId = "";
}
