namespace Vantor;

/// <summary>Shows the slots that a workshop doesn't have yet: those that can be bought, rented, or unlocked by an upgrade.</summary>
public class BuildingSlotsComponent : Component
{
    /// <summary>The type of the benefit that sets the number of slots.</summary>
    public BenefitType slotBenefitType;
    public PooledTemplate<PurchasableSlot> purchasableSlotPrefab = null!;
    public PooledTemplate<LockedSlot> lockedSlotPrefab = null!;
    public RentSlot? rentSlot;
    public SceneObject slotsContent = null!;

    readonly List<PurchasableSlot> purchasableSlots = [];
    readonly List<LockedSlot> lockedSlots = [];

    public RentSlot? GetRentSlot() => rentSlot;

    public void InitializeRentSlot(Action<OnShowAdEnd> callback) => rentSlot?.InitializeSlot(callback);

    int SlotsOf(SettingsBuildingScriptable? level, int minorLevel = 0) => (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, slotBenefitType) ?? 0);

    /// <summary>Shows the slots that the player can buy at the building's current level. They must be bought in order.</summary>
    public void CheckPurchasableSlot(SettingsBuildingPathScriptable path, BuildingSaveData building,
        int boughtSlots, PurchasableValueSlot[] prices, Action buyCallback)
    {
        var now = SlotsOf(path.Data.GetSettingsBuildingByLevel(building.level), building.minorLevel);
        var toBuy = now - SlotsOf(path.Data.GetFirstLevel()) - boughtSlots;
        for (var position = Math.Max(0, toBuy); position < purchasableSlots.Count; position++)
            purchasableSlots[position].ShowSlot(false);
        for (var position = 0; position < toBuy; position++)
        {
            var number = boughtSlots + position + 1;
            var slot = Take(purchasableSlots, purchasableSlotPrefab, position);
            slot.InitializeSlot(Array.Find(prices, price => price.slotNumber == number)!.price, buyCallback, canPurchase: position == 0);
            slot.Object.SetAsLastSibling();
        }
    }

    public void CheckRentSlot(int rentalSlotsLimit, int amountRentedSlots)
    {
        rentSlot?.ShowSlot(rentalSlotsLimit - amountRentedSlots >= 1);
        rentSlot?.Object.SetAsLastSibling();
    }

    /// <summary>Shows the slots that are unlocked by higher levels, the lowest of these levels first.</summary>
    public void CheckLockedSlot(SettingsBuildingPathScriptable path, BuildingSaveData building, Action openUpgrade, int boughtSlots)
    {
        var now = SlotsOf(path.Data.GetSettingsBuildingByLevel(building.level), building.minorLevel);
        var toShow = SlotsOf(path.Data.GetLastLevel()) - Math.Max(now, SlotsOf(path.Data.GetFirstLevel()) + boughtSlots);
        for (var position = Math.Max(0, toShow); position < lockedSlots.Count; position++)
            lockedSlots[position].ShowSlot(false);
        var shown = new List<LockedSlot>();
        for (var level = path.Data.GetLastLevel()?.Data.level ?? 0; level >= building.level && shown.Count < toShow; level--)
        {
            if (path.Data.GetSettingsBuildingByLevel(level) is not { } settings || path.Data.GetSettingsBuildingByLevel(level - 1) is not { } before)
                continue;
            for (var count = SlotsOf(settings) - SlotsOf(before); count > 0 && shown.Count < toShow; count--)
            {
                var slot = Take(lockedSlots, lockedSlotPrefab, shown.Count);
                slot.InitializeSlot(settings.Data.GetBuildingLocalizedName(), level, openUpgrade);
                shown.Add(slot);
            }
        }
        for (var position = shown.Count - 1; position >= 0; position--)
            shown[position].Object.SetAsLastSibling();
    }

    T Take<T>(List<T> slots, PooledTemplate<T> template, int position) where T : Component
    {
        if (position == slots.Count)
            slots.Add(template.Take(slotsContent));
        return slots[position];
    }
}
