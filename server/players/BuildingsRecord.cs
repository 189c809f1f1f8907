namespace Vantor.Server;

/// <summary>Base class for a record that stores data for each of a player's buildings of one type. Each building has its own database row.</summary>
public abstract class BuildingsRecord<T> where T : BuildingState, new()
{
    [SeparateRows(nameof(BuildingState.playerBuildingId))]
    public List<T> places = [];

    /// <summary>Returns the data of a building. Creates it if there is none yet.</summary>
    public T GetOrAdd(BuildingSaveData building)
    {
        var place = places.Find(place => place.playerBuildingId == building.playerBuildingId);
        if (place is null)
            places.Add(place = new() { playerBuildingId = building.playerBuildingId });
        return place;
    }
}

public abstract class BuildingState
{
    public string playerBuildingId = "";
}

/// <summary>The slots of one building. They are bought one after another or rented for a day, or come with the building's level.</summary>
public abstract class SlottedBuildingState<TSlot> : BuildingState where TSlot : BuildingSlotData, new()
{
    static readonly TimeSpan rentalPeriod = TimeSpan.FromDays(1);

    public int boughtSlots;
    public List<TSlot> slots = [];

    /// <summary>Returns the slot with this number. Throws <see cref="ApiException"/> if the player doesn't have it.</summary>
    public TSlot FindSlot(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber) ?? throw ApiException.NotFound("There is no such place");

    /// <summary>Adds slots that are missing, up to the number that the player owns by now.</summary>
    public void AddOwnedSlots(BuildingSaveData building, BenefitType benefit) => AddMissingSlots(GetPath(building).GetInitialSlots(benefit) + boughtSlots);

    /// <summary>Adds slots that are missing, up to the number that the building's level gives.</summary>
    public void AddLevelSlots(BuildingSaveData building, BenefitType benefit) =>
        AddMissingSlots(GetPath(building).GetSlots(building.level, building.minorLevel, benefit));

    /// <summary>Returns all slots for the client, and removes empty ones whose rent has ended. Slots disappear only here, so that the player can use every slot
    /// that the client shows.</summary>
    public List<TSlot> GetCurrentSlots(DateTime now)
    {
        slots.RemoveAll(slot => slot.IsFree && slot.rentedUntil <= now);
        return slots;
    }

    /// <summary>Returns the price of the next slot; null if the building has no room for it.</summary>
    public CostData? GetNextPrice(BuildingSaveData building, BenefitType benefit, PurchasableValueSlot[] prices) =>
        GetPath(building).GetPurchasableSlots(building, boughtSlots, benefit) > 0
            ? Array.Find(prices, price => price.slotNumber == boughtSlots + 1)?.price : null;

    /// <param name="limit">How many slots can be rented at the same time.</param>
    public bool CanRentSlot(int limit) => slots.Count(static slot => slot.slotType == SlotType.RENTAL) < limit;

    public void RentSlot(int limit, DateTime now)
    {
        ApiException.ThrowUnless(CanRentSlot(limit), "No further place is for rent");
        AddSlot(SlotType.RENTAL).rentedUntil = now + rentalPeriod;
    }

    void AddMissingSlots(int own)
    {
        while (slots.Count(static slot => slot.slotType == SlotType.NORMAL) < own)
            AddSlot(SlotType.NORMAL);
    }

    /// <summary>Adds a slot with the first free number. The numbers of the other slots never change.</summary>
    TSlot AddSlot(SlotType type)
    {
        var number = 1;
        while (slots.Exists(slot => slot.slotNumber == number))
            number++;
        var slot = new TSlot { slotNumber = number, slotType = type };
        slots.Add(slot);
        return slot;
    }

    static BuildingPathData GetPath(BuildingSaveData building) => building.GetBuildingData()!.settingsBuildingPath!.Data;
}

public static class WorkingBuildingExtensions
{
    /// <summary>Waits that end within this time count as over. The client's clock may be slightly ahead, and the client would otherwise ask again and
    /// again.</summary>
    public static readonly TimeSpan ClockTolerance = TimeSpan.FromSeconds(1);

    extension(Player player)
    {
        /// <summary>Returns the player's building with this type, id and path; an empty id or path matches any. Throws <see cref="ApiException"/> if there is
        /// none, or if it is a ruin or under construction.</summary>
        public BuildingSaveData FindWorkingBuilding(BuildingType type, string? playerBuildingId, Settings settings, string buildingPath = "")
        {
            var building = player.GetLinkedCity(settings).buildingsData.Find(one => one.buildingType == type
                    && (string.IsNullOrEmpty(playerBuildingId) || one.playerBuildingId == playerBuildingId)
                    && (buildingPath.Length == 0 || one.buildingConfigId == buildingPath))
                ?? throw ApiException.NotFound("The player has no such building");
            building.RequireWorking();
            return building;
        }
    }

    extension(BuildingSaveData building)
    {
        /// <summary>Throws <see cref="ApiException"/> if the building is a ruin or under construction.</summary>
        public void RequireWorking() =>
            ApiException.ThrowUnless(building.IsUsable(), "The building must be repaired or finished first");
    }
}
