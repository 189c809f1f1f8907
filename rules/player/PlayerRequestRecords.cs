namespace Vantor;

/// <summary>Throws materials away.</summary>
public sealed class RemoveMaterialsRequest
{
    public CurrencyType materialType;
    public int amount;
}
