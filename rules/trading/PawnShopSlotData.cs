namespace Vantor.RuntimeData;

/// <summary>One place of the pawnshop, with the item for sale.</summary>
public class PawnShopSlotData
{
    public int slotNumber;
    public SlotType slotType;
    public RuntimeItemData? item;
    public PawnshopOfferData? offer;
}
