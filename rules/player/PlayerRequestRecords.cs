namespace Vantor;

/// <summary>Deletes some of the player's building materials.</summary>
public sealed class RemoveMaterialsRequest
{
    public CurrencyType materialType;
    public int amount;
}
