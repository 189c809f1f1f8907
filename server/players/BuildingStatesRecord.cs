namespace Vantor.Server;

/// <summary>Base class for records that store the state of all of a player's buildings of one type. The state of each building has its own database
/// row.</summary>
public abstract class BuildingStatesRecord<T> where T : BuildingState, new()
{
    [StoredInSeparateRows(nameof(BuildingState.playerBuildingId))]
    public List<T> places = [];

    /// <summary>Returns the state of a building. Creates the state if there is none yet.</summary>
    public T GetOrAddState(BuildingSaveData building)
    {
        var existingState = places.Find(state => state.playerBuildingId == building.playerBuildingId);
        if (existingState is not null)
            return existingState;

        var newState = new T { playerBuildingId = building.playerBuildingId };
        places.Add(newState);
        return newState;
    }
}

public abstract class BuildingState
{
    public string playerBuildingId = "";
}

/// <summary>Base class for the state of a building with slots. A building's level includes some slots; players can buy more, or rent them for a day.</summary>
public abstract class SlottedBuildingState<TSlot> : BuildingState where TSlot : RentableSlotData, new()
{
    static readonly TimeSpan RentalDuration = TimeSpan.FromDays(1);

    public int boughtSlots;
    public List<TSlot> slots = [];

    /// <summary>Returns the slot with this number. Throws <see cref="ApiException"/> if the player doesn't have it.</summary>
    public TSlot GetSlot(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber) ?? throw ApiException.NotFound("There is no such place");

    /// <summary>Adds missing slots, until the building has all slots that the player owns: the initial ones and those bought later.</summary>
    public void AddMissingOwnedSlots(BuildingSaveData building, BenefitType slotBenefit) =>
        AddMissingSlots(GetBuildingPath(building).GetInitialSlotCount(slotBenefit) + boughtSlots);

    /// <summary>Adds a slot that the player has just bought.</summary>
    public void AddBoughtSlot(BuildingSaveData building, BenefitType slotBenefit)
    {
        boughtSlots++;
        AddMissingOwnedSlots(building, slotBenefit);
    }

    /// <summary>Adds missing slots, until there are as many as the building's level includes.</summary>
    public void AddMissingSlotsUnlockedByLevel(BuildingSaveData building, BenefitType slotBenefit) =>
        AddMissingSlots(GetBuildingPath(building).GetMaxSlotCount(building.level, building.minorLevel, slotBenefit));

    /// <summary>Removes empty slots whose rent has ended, and returns the others for the client.
    /// Slots are removed only here, so that no slot disappears while the client still shows it.</summary>
    public List<TSlot> RemoveExpiredSlotsAndGetOthers(DateTime now)
    {
        slots.RemoveAll(slot => slot.IsFree && slot.rentedUntil <= now);
        return slots;
    }

    /// <summary>Returns the price of the next slot that the player can buy; null if the building has no room for it.</summary>
    /// <param name="prices">The price of each slot that can be bought. The first one has the number 1.</param>
    public CostData? GetNextSlotPrice(BuildingSaveData building, BenefitType slotBenefit, PurchasableValueSlot[] prices)
    {
        var hasRoom = GetBuildingPath(building).CountPurchasableSlots(building, boughtSlots, slotBenefit) > 0;
        if (!hasRoom)
            return null;

        var nextSlotNumber = boughtSlots + 1;
        return Array.Find(prices, price => price.slotNumber == nextSlotNumber)?.price;
    }

    /// <param name="maxRentedSlots">The highest number of slots that can be rented at the same time.</param>
    public bool CanRentSlot(int maxRentedSlots) => slots.Count(static slot => slot.slotType == SlotType.RENTAL) < maxRentedSlots;

    /// <summary>Adds a slot that the player can use for a day. Throws <see cref="ApiException"/> if too many slots are rented already.</summary>
    /// <param name="maxRentedSlots">The highest number of slots that can be rented at the same time.</param>
    public void RentSlot(int maxRentedSlots, DateTime now)
    {
        ApiException.ThrowUnless(CanRentSlot(maxRentedSlots), "No further place is for rent");
        var slot = AddSlot(SlotType.RENTAL);
        slot.rentedUntil = now + RentalDuration;
    }

    /// <summary>Adds slots until there are as many as given. Rented slots don't count.</summary>
    void AddMissingSlots(int slotCount)
    {
        while (slots.Count(static slot => slot.slotType == SlotType.NORMAL) < slotCount)
            AddSlot(SlotType.NORMAL);
    }

    /// <summary>Adds a slot with the lowest unused number. The numbers of the other slots never change.</summary>
    TSlot AddSlot(SlotType type)
    {
        var number = 1;
        while (slots.Exists(slot => slot.slotNumber == number))
            number++;

        var slot = new TSlot { slotNumber = number, slotType = type };
        slots.Add(slot);
        return slot;
    }

    static BuildingPathData GetBuildingPath(BuildingSaveData building) => building.GetBuildingData()!.settingsBuildingPath!.Data;
}

public static class UsableBuildingExtensions
{
    /// <summary>Waits that end within this time count as over, because the client's clock may be slightly ahead of the server's.</summary>
    public static readonly TimeSpan ClientClockTolerance = TimeSpan.FromSeconds(1);

    extension(Player player)
    {
        /// <summary>Returns the player's building with this type and these ids; an empty id matches any building. Throws <see cref="ApiException"/> if there is
        /// none, or if it is a ruin or under construction.</summary>
        public BuildingSaveData GetUsableBuilding(BuildingType type, string? playerBuildingId, Settings settings, string buildingConfigId = "")
        {
            var city = player.GetCityWithSettings(settings);
            var building = city.buildingsData.Find(candidate => candidate.buildingType == type
                && (string.IsNullOrEmpty(playerBuildingId) || candidate.playerBuildingId == playerBuildingId)
                && (buildingConfigId.Length == 0 || candidate.buildingConfigId == buildingConfigId));
            if (building is null)
                throw ApiException.NotFound("The player has no such building");

            building.ThrowUnlessUsable();
            return building;
        }
    }

    extension(BuildingSaveData building)
    {
        /// <summary>Throws <see cref="ApiException"/> if the building is a ruin or under construction.</summary>
        public void ThrowUnlessUsable() =>
            ApiException.ThrowUnless(building.IsUsable(), "The building must be repaired or finished first");

        /// <summary>Returns a benefit of the building's current level as a factor, such as 0.8 for 80 %.</summary>
        public float GetBenefitFactor(BenefitType benefit) => building.GetBuildingData()!.GetBenefitValue(building.minorLevel, benefit) / 100;
    }
}
