namespace Vantor.RuntimeData;

/// <summary>One slot of the player's pawnshop, with the item that is for sale in it.</summary>
public class PawnShopSlotData : RentableSlotData
{
    public RuntimeItemData? item;
    public PawnshopOfferData? offer;

    /// <summary>True if there is an item in this slot.</summary>
    [JsonIgnore]
    public bool HasItem => !string.IsNullOrEmpty(item?.playerItemId);

    public override bool IsFree => !HasItem;
}
