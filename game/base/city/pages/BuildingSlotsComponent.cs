namespace Vantor;

/// <summary>Shows slots that the player doesn't have yet in a building, but can buy, rent or unlock by an upgrade.</summary>
public class BuildingSlotsComponent : Component
{
    /// <summary>The type of benefit that determines how many slots the building has.</summary>
    public BenefitType slotBenefitType;
    public PooledTemplate<PurchasableSlot> purchasableSlotPrefab = null!;
    public PooledTemplate<LockedSlot> lockedSlotPrefab = null!;
    public RentSlot? rentSlot;
    public SceneObject slotsContent = null!;

    readonly List<PurchasableSlot> purchasableSlots = [];
    readonly List<LockedSlot> lockedSlots = [];

    public RentSlot? GetRentSlot() => rentSlot;

    public void InitializeRentSlot(Action<OnShowAdEnd> callback) => rentSlot?.InitializeSlot(callback);

    int GetSlotCount(SettingsBuildingScriptable? level, int minorLevel = 0) => (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, slotBenefitType) ?? 0);

    /// <summary>Shows the slots that the player can buy at the building's current level. The player must buy them one after another.</summary>
    public void CheckPurchasableSlot(SettingsBuildingPathScriptable path, BuildingSaveData building,
        int boughtSlots, PurchasableValueSlot[] prices, Action buyCallback)
    {
        var currentSlots = GetSlotCount(path.Data.GetSettingsBuildingByLevel(building.level), building.minorLevel);
        var slotsToBuy = currentSlots - GetSlotCount(path.Data.GetFirstLevel()) - boughtSlots;
        for (var position = Math.Max(0, slotsToBuy); position < purchasableSlots.Count; position++)
            purchasableSlots[position].ShowSlot(false);
        for (var position = 0; position < slotsToBuy; position++)
        {
            var number = boughtSlots + position + 1;
            var slot = GetOrCreateSlot(purchasableSlots, purchasableSlotPrefab, position);
            slot.InitializeSlot(Array.Find(prices, price => price.slotNumber == number)!.price, buyCallback, canPurchase: position == 0);
            slot.Object.SetAsLastSibling();
        }
    }

    public void CheckRentSlot(int rentalSlotsLimit, int amountRentedSlots)
    {
        rentSlot?.ShowSlot(rentalSlotsLimit - amountRentedSlots >= 1);
        rentSlot?.Object.SetAsLastSibling();
    }

    /// <summary>Shows the locked slots that the player gets by upgrading the building, in the order of the levels that unlock them.</summary>
    public void CheckLockedSlot(SettingsBuildingPathScriptable path, BuildingSaveData building, Action openUpgrade, int boughtSlots)
    {
        var currentSlots = GetSlotCount(path.Data.GetSettingsBuildingByLevel(building.level), building.minorLevel);
        var slotsToShow = GetSlotCount(path.Data.GetLastLevel()) - Math.Max(currentSlots, GetSlotCount(path.Data.GetFirstLevel()) + boughtSlots);
        for (var position = Math.Max(0, slotsToShow); position < lockedSlots.Count; position++)
            lockedSlots[position].ShowSlot(false);
        var shownSlots = new List<LockedSlot>();
        for (var level = path.Data.GetLastLevel()?.Data.level ?? 0; level >= building.level && shownSlots.Count < slotsToShow; level--)
        {
            if (path.Data.GetSettingsBuildingByLevel(level) is not { } settings || path.Data.GetSettingsBuildingByLevel(level - 1) is not { } previousLevel)
                continue;
            for (var count = GetSlotCount(settings) - GetSlotCount(previousLevel); count > 0 && shownSlots.Count < slotsToShow; count--)
            {
                var slot = GetOrCreateSlot(lockedSlots, lockedSlotPrefab, shownSlots.Count);
                slot.InitializeSlot(settings.Data.GetBuildingLocalizedName(), level, openUpgrade);
                shownSlots.Add(slot);
            }
        }

        for (var position = shownSlots.Count - 1; position >= 0; position--)
            shownSlots[position].Object.SetAsLastSibling();
    }

    T GetOrCreateSlot<T>(List<T> slots, PooledTemplate<T> template, int position) where T : Component
    {
        if (position == slots.Count)
            slots.Add(template.Take(slotsContent));
        return slots[position];
    }
}
