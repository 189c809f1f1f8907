namespace Vantor.RuntimeData;

/// <summary>A duplicate item on its way to becoming another one.</summary>
public class TradeItemData
{
    public string itemConfigId = "";
    public string newItemConfigId = "";

    /// <summary>What the item handed over was worth.</summary>
    public int givenPrice;
    public DateTime? dueDateTime;

    /// <summary>How often another item was asked for.</summary>
    public int retriesAmount;
}
