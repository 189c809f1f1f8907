namespace Vantor.RuntimeData;

/// <summary>The player's pawnshop.</summary>
public class PlayerPawnshopSaveDate
{
    public string playerBuildingId = "";
    public PawnShopSlotData[]? pawnshopSlots;
    public int boughtSlots;

    public int GetAmountRentedSlots() => pawnshopSlots?.Count(static slot => slot.slotType == SlotType.RENTAL) ?? 0;
}
