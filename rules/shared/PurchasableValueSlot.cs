namespace Vantor;

/// <summary>The price of one more slot of a workshop.</summary>
public class PurchasableValueSlot
{
    public int slotNumber;
    public CostData price = new();
}
