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
