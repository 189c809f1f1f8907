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

    /// <summary>The player's slots on the counter; empty until the pawnshop has been loaded.</summary>
    public PawnShopSlotData[] Slots => playerPawnshop?.pawnshopSlots ?? [];

    bool IsLoaded => playerPawnshop?.pawnshopSlots is not null;

    /// <summary>Stores the pawnshop that the server sent and links its items to their settings.</summary>
    public void FillBuildingRuntimeData(PlayerPawnshopSaveDate? record)
    {
        playerPawnshop = record;
        GetItemSettingsReference(record);
    }

    public static void GetItemSettingsReference(PlayerPawnshopSaveDate? record) => LinkItemsToSettings(record);

    /// <summary>Gives each item in the pawnshop the settings of its kind. The server only sends the id of these settings.</summary>
    static void LinkItemsToSettings(PlayerPawnshopSaveDate? record)
    {
        if (record is null)
        {
            VtrLogger.LogException("Player pawnshop data is null");
            return;
        }

        foreach (var slot in record.pawnshopSlots ?? [])
        {
            if (!slot.HasItem)
                continue;

            var item = slot.item!;
            item.itemConfig ??= GameData.Items.GetItemById(item.itemConfigId);
        }
    }

    public void SetSelectedSlot(SlotPawnshop slot) => selectedSlotPawnshop = slot;

    public void ResetSelectedSlot() => selectedSlotPawnshop = null;

    /// <param name="value">The waiting time for offers in percent of the usual time.</param>
    public void SetBenefits(float value) => timeBenefit = value / 100;

    // --- slots; all of these are false until the pawnshop has been loaded

    public bool IsEmptySlot(int slotNumber) => Array.Exists(Slots, slot => slot.slotNumber == slotNumber && !slot.HasItem);

    public bool HasEmptySlot() => Array.Exists(Slots, static slot => !slot.HasItem);

    public bool IsEmpty() => IsLoaded && !HasItemsOnSale();

    /// <summary>True if at least one slot contains an item, so that a buyer may come.</summary>
    public bool HasItemsOnSale() => Array.Exists(Slots, static slot => slot.HasItem);

    public bool IsFull() => IsLoaded && !HasEmptySlot();

    /// <summary>True if a buyer waits for the player's answer.</summary>
    public bool HasBuyer() => Array.Exists(Slots, static slot => slot.offer is { HasBuyer: true });
}

public class RuntimePawnshopScriptable : RuntimeScriptable<RuntimePawnshopData>, ILoad
{
    public Task Load() =>
        GameData.FindFinishedBuilding(BuildingType.PAWNSHOP) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the pawnshop. If the request fails, the old data stays.</summary>
    public async Task LoadBuilding(string playerBuildingId)
    {
        var result = await PawnshopRequests.GetPawnshopInfo(playerBuildingId);
        if (!result.TryGetResponse(out var response) || response.playerPawnshop is null)
            return;

        Data.FillBuildingRuntimeData(response.playerPawnshop);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetPawnshopInfo);
    }
}
