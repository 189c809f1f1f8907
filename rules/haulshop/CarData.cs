namespace Vantor.RuntimeData;

/// <summary>One of the player's cars, or a car that the player can still buy. It brings items home from auctions.</summary>
public class CarData
{
    public string haulShopCarConfigId = "";

    /// <summary>How many items the car can carry. 0 means that the player hasn't bought it.</summary>
    public int slots;
    public DateTime aquisitionDate;

    /// <summary>The settings of the car. They are linked when the player's data arrives from the server.</summary>
    [JsonIgnore]
    public SettingsCarData? settingsCarData;

    public CarData() { }

    public CarData(SettingsCarData settingsCarData, int slots) : this(settingsCarData.id, slots) => this.settingsCarData = settingsCarData;

    public CarData(string carConfigId, int carSlots = 0)
    {
        haulShopCarConfigId = carConfigId;
        slots = carSlots;
    }

    [JsonIgnore] public bool hasPurchased => slots > 0;

    /// <summary>True if there is an upgrade that gives this car more slots.</summary>
    [JsonIgnore]
    public bool HasUpgrade => slots < settingsCarData?.maxSlots && GetNextUpgrade() is not null;

    [JsonIgnore] public int MaxSlots => Math.Max(slots, settingsCarData?.maxSlots ?? 0);

    public string GetId() => haulShopCarConfigId;

    public SlotCarData? GetNextUpgrade() => settingsCarData?.GetNextSlot(slots);

    public int GetLevelCar() => settingsCarData?.GetLevelCar(slots) ?? 1;

    public int? GetNextLevelCar() => settingsCarData?.GetNextLevelCar(slots);

    /// <summary>Returns the asset address of the car's model for the streets of the city.</summary>
    public string GetAddressCarCity() => $"{haulShopCarConfigId}_city";

    /// <summary>Returns the asset address of the car's model with an open side, through which the player sees the loaded boxes.</summary>
    public string GetAddressCarHaul() => $"{haulShopCarConfigId}_haul";

    public void UpdateValues(CarData newCarData)
    {
        haulShopCarConfigId = newCarData.haulShopCarConfigId;
        slots = newCarData.slots;
        aquisitionDate = newCarData.aquisitionDate;
        settingsCarData = newCarData.settingsCarData ?? settingsCarData;
    }
}
