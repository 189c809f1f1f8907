namespace Vantor.RuntimeData;

/// <summary>The current state of the player's scrapyard, including the vehicle frame that is shown on its page.</summary>
public class RuntimeDismantleData
{
    /// <summary>null until the scrapyard has been loaded.</summary>
    public PlayerDismantle? playerDismantle;

    /// <summary>The slot of the vehicle or vehicle frame that the scrapyard's page shows.</summary>
    public DismantleFrameSlot? currentFrameSlot;

    /// <summary>The next part that will come off this vehicle; null if none is left.</summary>
    public PartSalvaged? currentFramePartSalvaged;

    public bool HasPartSavage => currentFramePartSalvaged is not null;

    /// <summary>True while the vehicle still has parts that will come off.</summary>
    public bool HasMountedParts => HasPartSavage;

    /// <summary>Stores the scrapyard's data from the server.</summary>
    public void FillBuildingRuntimeData(PlayerDismantle record, DatabaseItemsScriptable items)
    {
        if (record.itemDismantle is { } presses)
            PreparePresses(presses, items);
        foreach (var slot in record.frameDismantle?.slots ?? [])
        {
            LinkItemToSettings(slot.item, items);
            PrepareParts(slot);
        }

        playerDismantle = record;

        // the selected slot was replaced by the one in the new data
        if (currentFrameSlot is { } selectedSlot)
            SetSelectedSlot(selectedSlot.slotNumber);
    }

    /// <summary>Sorts the slots of the presses, so that rented ones come last, and links the items in them to their settings.</summary>
    static void PreparePresses(ItemDismantle presses, DatabaseItemsScriptable items)
    {
        presses.slots = [.. presses.slots.OrderBy(static slot => slot.slotType).ThenBy(static slot => slot.slotNumber)];
        presses.slots.ForEach(slot => LinkItemToSettings(slot.item, items));
    }

    static void LinkItemToSettings(RuntimeItemData? item, DatabaseItemsScriptable items)
    {
        if (item is not null)
            items.LinkItemToSettings(item);
    }

    /// <summary>Sorts the parts of a vehicle into the order in which they come off.</summary>
    static void PrepareParts(DismantleFrameSlot slot)
    {
        Array.Sort(slot.partsSalvaged, static (first, second) => first.position.CompareTo(second.position));

        // the last part must come off exactly when the work ends, so its time is replaced with the end time
        if (slot.partsSalvaged is [.., var lastPart])
            lastPart.salvageAt = slot.endTime;
    }

    /// <summary>Selects the slot with the vehicle that the page shows. Does nothing if this slot doesn't exist.</summary>
    public void SetSelectedSlot(int slotNumber)
    {
        var slots = playerDismantle?.frameDismantle?.slots ?? [];
        var slot = Array.Find(slots, slot => slot.slotNumber == slotNumber);
        if (slot is null)
            return;

        currentFrameSlot = slot;
        UpdateNextPart();
    }

    /// <summary>Finds out which part will come off the selected vehicle next.</summary>
    public void SetNextValidPart() => currentFramePartSalvaged = currentFrameSlot?.GetNextValidPart(GameTimeController.GetServerCurrentTime());

    /// <summary>Updates which part will come off next, after one has come off or another vehicle was selected.</summary>
    public void UpdateNextPart() => SetNextValidPart();

    /// <summary>Waits for the response to a request, stores the scrapyard's data from it, and returns it. Returns null if the request fails.</summary>
    public async Task<T?> WaitAndStoreResponse<T>(Task<WebResult<T>> request) where T : GetDismantleInfoResponse
    {
        var result = await request;
        if (!result.TryGetResponse(out var response))
            return null;

        FillBuildingRuntimeData(response.playerDismantle, GameData.Items);
        return response;
    }
}

public class RuntimeDismantleScriptable()
    : RuntimeWorkshopScriptable<RuntimeDismantleData>(BuildingType.DISMANTLE, EndpointType.GetDismantleInfo), IGetReference<SlotDataManager?>
{
    protected override async Task<bool> RequestData(string playerBuildingId) =>
        await Data.WaitAndStoreResponse(DismantleRequests.GetDismantleInfo(playerBuildingId)) is not null;

    public void GetReference(out SlotDataManager? reference) => reference = Data.playerDismantle?.itemDismantle;
}
