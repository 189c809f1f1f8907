namespace Vantor.RuntimeData;

/// <summary>The exchange of a duplicate item for another one.</summary>
public class TradeItemData
{
    public string itemConfigId = "";
    public string newItemConfigId = "";

    /// <summary>The price of the item that the player has handed over.</summary>
    public int givenPrice;
    public DateTime? dueDateTime;

    /// <summary>How often the player has paid for a better item.</summary>
    public int retriesAmount;
}
