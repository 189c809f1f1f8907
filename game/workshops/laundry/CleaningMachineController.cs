namespace Vantor.Cleanning;

/// <summary>The controls of one machine in the laundry.</summary>
public class CleaningMachineController : WorkshopSlotController
{
    public CleaningController cleaningController = null!;

    protected override WorkshopSlotData? SlotData => cleaningController.GetCleaningData().GetSlot(slotNumber);

    protected override GameFeature Feature => GameFeature.CLEANING;

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot) => CleaningStartTimeStorage.GetCleaningDuration(slotNumber, slot.endTime!.Value);

    protected override void OnMachineNotWorking() => CleaningStartTimeStorage.DeleteCleaningStartTime(slotNumber);

    protected override Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem) => TryStartCleaning(droppedItem.runtimeItemData);

    /// <summary>Puts an item into the machine. Returns false if the item isn't dirty, or if the player can't pay for the cleaning.</summary>
    async Task<bool> TryStartCleaning(RuntimeItemData? item)
    {
        if (item is null || !CanCleanOrOpenStore(item))
            return false;

        var isAdded = await cleaningController.AddItem(slotNumber, item);
        if (isAdded)
            UpdateSlotState();
        return isAdded;
    }

    /// <summary>Returns true if the item is dirty and the player can pay for the cleaning. If only the money is missing, the store opens.</summary>
    bool CanCleanOrOpenStore(RuntimeItemData item) => ItemIsValidToCleaning(item);

    public bool ItemIsValidToCleaning(RuntimeItemData item) =>
        item.state == ItemState.DIRTY && CanPayOrOpenStore(CurrencyType.SC, cleaningController.GetPriceToCleaningItem(item));

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) =>
        cleaningController.SendRequest(() => cleaningController.GetCleaningData().HurryUp(slotNumber, paysWithGems, paysWithAd));

    protected override void OpenResult() => cleaningController.OpenCollectItemView(this);

    public RuntimeItemData? GetItem() => SlotData?.item;

    public Task<bool> CollectItem() => cleaningController.CollectItem(slotNumber);
}
