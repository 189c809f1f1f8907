namespace Vantor.Server;

/// <summary>Base class for a record that stores data for each of a player's buildings of one type. Each building has its own database row.</summary>
public abstract class BuildingPlaces<T> where T : BuildingPlace, new()
{
    [OwnRows(nameof(BuildingPlace.playerBuildingId))]
    public List<T> places = [];

    /// <summary>Returns the data of a building. Creates it if there is none yet.</summary>
    public T Of(BuildingSaveData building)
    {
        var place = places.Find(place => place.playerBuildingId == building.playerBuildingId);
        if (place is null)
            places.Add(place = new() { playerBuildingId = building.playerBuildingId });
        return place;
    }
}

public abstract class BuildingPlace
{
    public string playerBuildingId = "";
}

/// <summary>The slots of one building. They are bought one after another or rented for a day, or come with the building's level.</summary>
public abstract class SlottedPlace<TSlot> : BuildingPlace where TSlot : BuildingSlotData, new()
{
    static readonly TimeSpan rent = TimeSpan.FromDays(1);

    public int boughtSlots;
    public List<TSlot> slots = [];

    /// <summary>Returns the slot with this number. Throws <see cref="Refusal"/> if the player doesn't have it.</summary>
    public TSlot Find(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber) ?? throw Refusal.NotFound("There is no such place");

    /// <summary>Adds slots that are missing, up to the number that the player owns by now.</summary>
    public void OpenBought(BuildingSaveData building, BenefitType benefit) => Open(PathOf(building).GetFirstSlots(benefit) + boughtSlots);

    /// <summary>Adds slots that are missing, up to the number that the building's level gives.</summary>
    public void OpenByLevel(BuildingSaveData building, BenefitType benefit) => Open(PathOf(building).GetSlots(building.level, building.minorLevel, benefit));

    /// <summary>Returns all slots for the client, and removes empty ones whose rent has ended. Slots disappear only here, so that the player can use every slot
    /// that the client shows.</summary>
    public List<TSlot> Show(DateTime now)
    {
        slots.RemoveAll(slot => slot.IsFree && slot.rentedUntil <= now);
        return slots;
    }

    /// <summary>Returns the price of the next slot; null if the building has no room for it.</summary>
    public CostData? GetNextPrice(BuildingSaveData building, BenefitType benefit, PurchasableValueSlot[] prices) =>
        PathOf(building).GetSlotsToBuy(building, boughtSlots, benefit) > 0 ? Array.Find(prices, price => price.slotNumber == boughtSlots + 1)?.price : null;

    /// <param name="limit">How many slots can be rented at the same time.</param>
    public bool CanRent(int limit) => slots.Count(static slot => slot.slotType == SlotType.RENTAL) < limit;

    public void Rent(int limit, DateTime now)
    {
        Refusal.Unless(CanRent(limit), "No further place is for rent");
        Add(SlotType.RENTAL).rentedUntil = now + rent;
    }

    void Open(int own)
    {
        while (slots.Count(static slot => slot.slotType == SlotType.NORMAL) < own)
            Add(SlotType.NORMAL);
    }

    /// <summary>Adds a slot with the first free number. The numbers of the other slots never change.</summary>
    TSlot Add(SlotType type)
    {
        var number = 1;
        while (slots.Exists(slot => slot.slotNumber == number))
            number++;
        var slot = new TSlot { slotNumber = number, slotType = type };
        slots.Add(slot);
        return slot;
    }

    static BuildingPathData PathOf(BuildingSaveData building) => building.GetBuildingData()!.settingsBuildingPath!.Data;
}

public static class BuildingsAtWork
{
    /// <summary>Waits that end within this time count as over. The client's clock may be slightly ahead, and the client would otherwise ask again and
    /// again.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    extension(Player player)
    {
        /// <summary>Returns the player's building with this type, id and path; an empty id or path matches any. Throws <see cref="Refusal"/> if there is
        /// none, or if it is a ruin or under construction.</summary>
        public BuildingSaveData FindWorking(BuildingType type, string? playerBuildingId, Settings settings, string buildingPath = "")
        {
            var building = player.LinkCity(settings).buildingsData.Find(one => one.buildingType == type && (string.IsNullOrEmpty(playerBuildingId) || one.playerBuildingId == playerBuildingId)
                    && (buildingPath.Length == 0 || one.buildingConfigId == buildingPath))
                ?? throw Refusal.NotFound("The player has no such building");
            building.CheckWorks();
            return building;
        }
    }

    extension(BuildingSaveData building)
    {
        /// <summary>Throws <see cref="Refusal"/> if the building is a ruin or under construction.</summary>
        public void CheckWorks() =>
            Refusal.Unless(building.IsAtWork(), "The building must be repaired or finished first");
    }
}
