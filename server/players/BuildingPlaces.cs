namespace Vantor.Server;

/// <summary>What the buildings of one kind keep, each for itself: every building has a row of its own. A feature derives one
/// record from it, which states its name.</summary>
public abstract class BuildingPlaces<T> where T : BuildingPlace, new()
{
    [OwnRows(nameof(BuildingPlace.playerBuildingId))]
    public List<T> places = [];

    /// <summary>The place of one building; a fresh one when there was none.</summary>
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

/// <summary>The places of one building. They are bought one after another and rented for a while, or the building's level alone gives them.</summary>
public abstract class SlottedPlace<TSlot> : BuildingPlace where TSlot : BuildingSlotData, new()
{
    static readonly TimeSpan rent = TimeSpan.FromDays(1);

    public int boughtSlots;
    public List<TSlot> slots = [];

    /// <summary>Refused for a place that the player doesn't have.</summary>
    public TSlot Find(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber) ?? throw Refusal.NotFound("There is no such place");

    /// <summary>Brings the places up to date with what was bought.</summary>
    public void OpenBought(BuildingSaveData building, BenefitType benefit) => Open(PathOf(building).GetFirstSlots(benefit) + boughtSlots);

    /// <summary>Brings the places up to date with the building's level.</summary>
    public void OpenByLevel(BuildingSaveData building, BenefitType benefit) => Open(PathOf(building).GetSlots(building.level, building.minorLevel, benefit));

    /// <summary>All places, as the player sees them from now on. A rented one whose time is up goes here alone, once it is free: what he still sees he may use.</summary>
    public List<TSlot> Show(DateTime now)
    {
        slots.RemoveAll(slot => slot.IsFree && slot.rentedUntil <= now);
        return slots;
    }

    /// <summary>What the next place costs; none while the building has no room for it.</summary>
    public CostData? GetNextPrice(BuildingSaveData building, BenefitType benefit, PurchasableValueSlot[] prices) =>
        PathOf(building).GetSlotsToBuy(building, boughtSlots, benefit) > 0 ? Array.Find(prices, price => price.slotNumber == boughtSlots + 1)?.price : null;

    /// <param name="limit">How many can be rented at a time.</param>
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

    /// <summary>Places are known by their numbers: one that is rented now keeps its own when another is bought.</summary>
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
    /// <summary>What ends so soon has ended: the player's clock may be a little ahead, and the game would ask again and again.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    extension(Player player)
    {
        /// <summary>The player's building of a kind, or the one of them that is named; a building without a type is found by its path. Refused while it is a ruin or under construction.</summary>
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
        /// <summary>Refused for a building that isn't at work.</summary>
        public void CheckWorks() =>
            Refusal.Unless(building.IsAtWork(), "The building must be repaired or finished first");
    }
}
