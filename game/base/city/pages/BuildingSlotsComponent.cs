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

    /// <summary>Returns how many slots the building has at this level, if the player has bought them all.</summary>
    int GetSlotCount(SettingsBuildingScriptable? level, int minorLevel = 0) => (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, slotBenefitType) ?? 0);

    /// <summary>Returns how many slots the player can have without upgrading the building.</summary>
    int GetAvailableSlotCount(SettingsBuildingPathScriptable path, BuildingSaveData building) =>
        GetSlotCount(path.Data.GetSettingsBuildingByLevel(building.level), building.minorLevel);

    public void ShowSlotsForSale(SettingsBuildingPathScriptable path, BuildingSaveData building,
        int boughtSlots, PurchasableValueSlot[] prices, Action onBuy) => CheckPurchasableSlot(path, building, boughtSlots, prices, onBuy);

    /// <summary>Shows the slots that the player can buy at the building's current level. The player must buy them one after another.</summary>
    public void CheckPurchasableSlot(SettingsBuildingPathScriptable path, BuildingSaveData building,
        int boughtSlots, PurchasableValueSlot[] prices, Action buyCallback)
    {
        var availableSlots = GetAvailableSlotCount(path, building);
        var freeSlots = GetSlotCount(path.Data.GetFirstLevel());
        var slotsForSale = availableSlots - freeSlots - boughtSlots;

        // hide those that were shown before and are no longer for sale
        for (var position = Math.Max(0, slotsForSale); position < purchasableSlots.Count; position++)
            purchasableSlots[position].ShowSlot(false);

        for (var position = 0; position < slotsForSale; position++)
        {
            var slotNumber = boughtSlots + position + 1;
            var price = Array.Find(prices, one => one.slotNumber == slotNumber)!.price;
            var slot = GetOrCreateSlot(purchasableSlots, purchasableSlotPrefab, position);
            slot.InitializeSlot(price, buyCallback, canPurchase: position == 0);
            slot.Object.SetAsLastSibling();
        }
    }

    public void ShowSlotForRent(int rentalLimit, int rentedSlots) => CheckRentSlot(rentalLimit, rentedSlots);

    /// <summary>Shows the slot that the player can rent, unless the player has already rented the highest possible number.</summary>
    public void CheckRentSlot(int rentalSlotsLimit, int amountRentedSlots)
    {
        rentSlot?.ShowSlot(amountRentedSlots < rentalSlotsLimit);
        rentSlot?.Object.SetAsLastSibling();
    }

    public void ShowLockedSlots(SettingsBuildingPathScriptable path, BuildingSaveData building, Action openUpgrade, int boughtSlots) =>
        CheckLockedSlot(path, building, openUpgrade, boughtSlots);

    /// <summary>Returns how many slots the player can only get by upgrading the building.</summary>
    int CountLockedSlots(SettingsBuildingPathScriptable path, BuildingSaveData building, int boughtSlots)
    {
        var freeSlots = GetSlotCount(path.Data.GetFirstLevel());
        var ownSlots = freeSlots + boughtSlots;

        // slots that the player already owns aren't locked, even if there are more of them than the current level offers
        var unlockedSlots = Math.Max(GetAvailableSlotCount(path, building), ownSlots);
        var allSlots = GetSlotCount(path.Data.GetLastLevel());
        return allSlots - unlockedSlots;
    }

    /// <summary>Shows the locked slots that the player gets by upgrading the building. The slot of the highest level is the last one in the row.</summary>
    public void CheckLockedSlot(SettingsBuildingPathScriptable path, BuildingSaveData building, Action openUpgrade, int boughtSlots)
    {
        // The list begins with the slot of the highest level. So the slots that an upgrade has unlocked are at its end.
        var lockedSlotCount = Math.Max(0, CountLockedSlots(path, building, boughtSlots));
        for (var position = lockedSlotCount; position < lockedSlots.Count; position++)
            lockedSlots[position].ShowSlot(false);

        SettingsBuildingScriptable[] levels = [.. GetUnlockingLevelsFromHighest(path, building.level).Take(lockedSlotCount)];
        for (var position = 0; position < levels.Length; position++)
        {
            var level = levels[position].Data;
            var slot = GetOrCreateSlot(lockedSlots, lockedSlotPrefab, position);
            slot.InitializeSlot(level.GetBuildingLocalizedName(), level.level, openUpgrade);
        }

        // append the slots to the row, beginning with the lowest level
        for (var position = levels.Length - 1; position >= 0; position--)
            lockedSlots[position].Object.SetAsLastSibling();
    }

    /// <summary>
    /// Returns the level that unlocks each slot, from the highest level down to the current one. A level with two new slots is returned twice.
    /// </summary>
    IEnumerable<SettingsBuildingScriptable> GetUnlockingLevelsFromHighest(SettingsBuildingPathScriptable path, int currentLevel)
    {
        var highestLevel = path.Data.GetLastLevel()?.Data.level ?? 0;
        for (var number = highestLevel; number >= currentLevel; number--)
        {
            var level = path.Data.GetSettingsBuildingByLevel(number);
            var previousLevel = path.Data.GetSettingsBuildingByLevel(number - 1);
            if (level is null || previousLevel is null)
                continue;

            var newSlots = GetSlotCount(level) - GetSlotCount(previousLevel);
            for (var index = 0; index < newSlots; index++)
                yield return level;
        }
    }

    /// <summary>Returns the slot at a position in the list. If it is the first position after the end, adds a new slot there.</summary>
    T GetOrCreateSlot<T>(List<T> slots, PooledTemplate<T> template, int position) where T : Component
    {
        if (position == slots.Count)
            slots.Add(template.Take(slotsContent));
        return slots[position];
    }
}
