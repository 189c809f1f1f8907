namespace Vantor.RuntimeData;

/// <summary>A duplicate item on its way to becoming another one.</summary>
public class TradeItemData
{
    public string itemConfigId = "";
    public string newItemConfigId = "";
    public DateTime? dueDateTime;

    /// <summary>How often another item was asked for.</summary>
    public int retriesAmount;
}
