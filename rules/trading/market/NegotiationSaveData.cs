namespace Vantor.RuntimeData;

/// <summary>One negotiation of the global market: an item on sale, or one asked for.</summary>
public class NegotiationSaveData
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;

    /// <summary>Empty while the player is still composing it.</summary>
    public string? negotiationId;
    public RuntimeItemData? itemData;
    public CostData? negotiationValue;

    /// <summary>In soft currency.</summary>
    public int taxValue;
    public DateTime? startDateTime;
    public DateTime? endDateTime;
    public int slotNumber;

    /// <summary>Another player accepted it; the owner may collect.</summary>
    public bool successful;
    public string? playerBuildingId;
    public string? userId;

    /// <summary>Whose tag hangs on it: the owner's, or on the player's own deal that of whoever agreed.</summary>
    public string username = "";
    public int avatarIndex;

    /// <summary>What a seller gets, or a buyer pays.</summary>
    public int GetValueWithTax() => negotiationType switch
    {
        TypeNegotiation.OFFER => (negotiationValue?.price ?? 0) - taxValue,
        TypeNegotiation.REQUISITION => (negotiationValue?.price ?? 0) + taxValue,
        _ => 0,
    };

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
