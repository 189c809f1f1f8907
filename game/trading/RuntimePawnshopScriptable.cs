namespace Vantor.RuntimeData;

/// <summary>The current state of the player's pawnshop.</summary>
public class RuntimePawnshopData
{
    /// <summary>Factor for the time that an item waits for an offer: 0.8 shortens it by 20 %.</summary>
    public float timeBenefit = 1;

    /// <summary>null until the pawnshop has been loaded.</summary>
    public PlayerPawnshopSaveDate? playerPawnshop;

    /// <summary>The slot whose offer or item is shown in a popup; null if no such popup is open.</summary>
    public SlotPawnshop? selectedSlotPawnshop { get; private set; }

    PawnShopSlotData[]? Slots => playerPawnshop?.pawnshopSlots;

    /// <summary>Stores the pawnshop that the server sent and links its items to their settings.</summary>
    public void FillBuildingRuntimeData(PlayerPawnshopSaveDate? record)
    {
        playerPawnshop = record;
        GetItemSettingsReference(record);
    }

    public static void GetItemSettingsReference(PlayerPawnshopSaveDate? record)
    {
        if (record is null)
        {
            VtrLogger.LogException("Player pawnshop data is null");
            return;
        }

        foreach (var slot in record.pawnshopSlots ?? [])
            if (slot.HasItem)
                slot.item!.itemConfig ??= GameData.Items.GetItemById(slot.item.itemConfigId);
    }

    public void SetSelectedSlot(SlotPawnshop slot) => selectedSlotPawnshop = slot;

    public void ResetSelectedSlot() => selectedSlotPawnshop = null;

    /// <param name="value">The waiting time for offers in percent of the usual time.</param>
    public void SetBenefits(float value) => timeBenefit = value / 100;

    // --- slots; all of these are false until the pawnshop has been loaded

    public bool IsEmptySlot(int slotNumber) => Slots is { } slots && Array.Find(slots, slot => slot.slotNumber == slotNumber) is { HasItem: false };

    public bool HasEmptySlot() => Slots is { } slots && Array.Exists(slots, static slot => !slot.HasItem);

    public bool IsEmpty() => Slots is { } slots && Array.TrueForAll(slots, static slot => !slot.HasItem);

    /// <summary>True if at least one slot contains an item, so that a buyer may come.</summary>
    public bool HasItemsOnSale() => Slots is { } slots && Array.Exists(slots, static slot => slot.HasItem);

    public bool IsFull() => Slots is { } slots && Array.TrueForAll(slots, static slot => slot.HasItem);
}

public class RuntimePawnshopScriptable : RuntimeScriptable<RuntimePawnshopData>, ILoad
{
    public Task Load() =>
        GameData.FindFinishedBuilding(BuildingType.PAWNSHOP) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the pawnshop. If the request fails, the old data stays.</summary>
    public async Task LoadBuilding(string playerBuildingId)
    {
        if (await PawnshopRequests.GetPawnshopInfo(playerBuildingId) is not { isSuccess: true, Result.playerPawnshop: { } shop })
            return;
        Data.FillBuildingRuntimeData(shop);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetPawnshopInfo);
    }
}
