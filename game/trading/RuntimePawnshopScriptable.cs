namespace Vantor.RuntimeData;

/// <summary>The player's pawnshop.</summary>
public class RuntimePawnshopData
{
    /// <summary>The share of the usual wait for offers.</summary>
    public float timeBenefit = 1;

    /// <summary>None until it was loaded.</summary>
    public PlayerPawnshopSaveDate? playerPawnshop;

    /// <summary>The place whose offer or return is looked at.</summary>
    public SlotPawnshop? selectedSlotPawnshop { get; private set; }

    PawnShopSlotData[]? Slots => playerPawnshop?.pawnshopSlots;

    /// <summary>Takes what the server sent, linked to its settings.</summary>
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
                slot.item!.itemConfig ??= Containers.Get<DatabaseItemsScriptable>().GetItemById(slot.item.itemConfigId);
    }

    public void SetSelectedSlot(SlotPawnshop slot) => selectedSlotPawnshop = slot;

    public void ResetSelectedSlot() => selectedSlotPawnshop = null;

    /// <param name="value">In percent.</param>
    public void SetBenefits(float value) => timeBenefit = value / 100;

    // --- places; without a record nothing is true of them

    public bool IsEmptySlot(int slotNumber) => Slots is { } slots && Array.Find(slots, slot => slot.slotNumber == slotNumber) is { HasItem: false };

    public bool HasEmptySlot() => Slots is { } slots && Array.Exists(slots, static slot => !slot.HasItem);

    public bool IsEmpty() => Slots is { } slots && Array.TrueForAll(slots, static slot => !slot.HasItem);

    /// <summary>Somebody may be on his way to buy.</summary>
    public bool HasItemsOnSale() => Slots is { } slots && Array.Exists(slots, static slot => slot.HasItem);

    public bool IsFull() => Slots is { } slots && Array.TrueForAll(slots, static slot => slot.HasItem);
}

public class RuntimePawnshopScriptable : RuntimeScriptable<RuntimePawnshopData>, ILoad
{
    public Task Load() => RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.PAWNSHOP) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>A failure leaves the shop as it was.</summary>
    public async Task LoadBuilding(string playerBuildingId)
    {
        if (await PawnshopRequests.GetPawnshopInfo(playerBuildingId) is not { isSuccess: true, Result.playerPawnshop: { } shop })
            return;
        Data.FillBuildingRuntimeData(shop);
        Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPawnshopInfo);
    }
}
