namespace Vantor.RuntimeData;

/// <summary>An exchange that is in progress: a scout takes one of the player's items and brings another one.</summary>
public class TradeItemData
{
    public string itemConfigId = "";
    public string newItemConfigId = "";

    /// <summary>The price of the item that the player has given away.</summary>
    public int givenPrice;
    public DateTime? dueDateTime;

    /// <summary>How often the player has paid for a better item in this exchange.</summary>
    public int retriesAmount;
}
