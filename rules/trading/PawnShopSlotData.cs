namespace Vantor.RuntimeData;

/// <summary>One place of the pawnshop, with the item for sale.</summary>
public class PawnShopSlotData : BuildingSlotData
{
    public RuntimeItemData? item;
    public PawnshopOfferData? offer;

    /// <summary>An item lies on it.</summary>
    [JsonIgnore] public bool HasItem => !string.IsNullOrEmpty(item?.playerItemId);

    public override bool IsFree => !HasItem;
}
