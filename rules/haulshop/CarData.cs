namespace Vantor.RuntimeData;

/// <summary>One haul car of a player.</summary>
public class CarData
{
    public string haulShopCarConfigId = "";

    /// <summary>How many items it takes; 0 means not bought.</summary>
    public int slots;
    public DateTime aquisitionDate;

    /// <summary>Linked when the record is merged.</summary>
    [JsonIgnore] public SettingsCarData? settingsCarData;

    public CarData() { }

    public CarData(SettingsCarData settingsCarData, int slots) : this(settingsCarData.id, slots) => this.settingsCarData = settingsCarData;

    public CarData(string carConfigId, int carSlots = 0)
    {
        haulShopCarConfigId = carConfigId;
        slots = carSlots;
    }

    [JsonIgnore] public bool hasPurchased => slots > 0;

    /// <summary>Whether a further slot is for sale.</summary>
    [JsonIgnore] public bool HasUpgrade => slots < settingsCarData?.maxSlots && GetNextUpgrade() is not null;

    [JsonIgnore] public int MaxSlots => Math.Max(slots, settingsCarData?.maxSlots ?? 0);

    public string GetId() => haulShopCarConfigId;

    public SlotCarData? GetNextUpgrade() => settingsCarData?.GetNextSlot(slots);

    public int GetLevelCar() => settingsCarData?.GetLevelCar(slots) ?? 1;

    public int? GetNextLevelCar() => settingsCarData?.GetNextLevelCar(slots);

    /// <summary>The model that drives through the city.</summary>
    public string GetAddressCarCity() => $"{haulShopCarConfigId}_city";

    /// <summary>The model whose bed shows every box.</summary>
    public string GetAddressCarHaul() => $"{haulShopCarConfigId}_haul";

    public void UpdateValues(CarData newCarData)
    {
        haulShopCarConfigId = newCarData.haulShopCarConfigId;
        slots = newCarData.slots;
        aquisitionDate = newCarData.aquisitionDate;
        settingsCarData = newCarData.settingsCarData ?? settingsCarData;
    }
}
