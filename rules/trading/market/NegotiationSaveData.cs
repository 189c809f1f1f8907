namespace Vantor.RuntimeData;

/// <summary>A deal on the global market. Its owner either sells an item or asks for one.</summary>
public class NegotiationSaveData
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;

    /// <summary>The id of the deal. It is null or empty until the server has received the deal.</summary>
    public string? negotiationId;
    public RuntimeItemData? itemData;
    public CostData? negotiationValue;

    /// <summary>The tax for the deal, in soft currency (coins).</summary>
    public int taxValue;
    public DateTime? startDateTime;
    public DateTime? endDateTime;
    public int slotNumber;

    /// <summary>True if another player has accepted the deal. The owner can then collect the money or the item.</summary>
    public bool successful;
    public string? playerBuildingId;
    public string? userId;

    /// <summary>The name of the deal's owner. For the player's own deals, it is the name of the other player who has accepted.</summary>
    public string username = "";
    public int avatarIndex;

    /// <summary>Returns how much a seller receives or a buyer pays, after the tax.</summary>
    public int GetValueWithTax()
    {
        var price = negotiationValue?.price ?? 0;
        return negotiationType switch
        {
            TypeNegotiation.OFFER => price - taxValue,
            TypeNegotiation.REQUISITION => price + taxValue,
            _ => 0,
        };
    }

    public bool IsActive(DateTime now) => !successful && now < endDateTime;

    public bool HasExpired(DateTime now) => !successful && now >= endDateTime;

    [JsonConstructor]
    public NegotiationSaveData() { }

    public NegotiationSaveData(TypeNegotiation negotiationType, RuntimeItemData? itemData, CostData? negotiationValue, float taxValue)
    {
        this.negotiationType = negotiationType;
        this.itemData = itemData;
        this.negotiationValue = negotiationValue;
        this.taxValue = (int)MathF.Floor(MathF.Abs(taxValue));
    }
}
