namespace Vantor.Cleanning;

/// <summary>The controls of one machine in the laundry.</summary>
public class CleaningMachineController : WorkshopSlotController
{
    public CleaningController cleaningController = null!;

    protected override WorkshopSlotData? SlotData => cleaningController.GetCleaningData().GetSlot(slotNumber);

    protected override GameFeature Feature => GameFeature.CLEANING;

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot) => CleaningStartTimeStorage.GetCleaningDuration(slotNumber, slot.endTime!.Value);

    protected override void OnMachineNotWorking() => CleaningStartTimeStorage.DeleteCleaningStartTime(slotNumber);

    protected override async Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem)
    {
        var item = droppedItem.runtimeItemData;
        if (item is null)
            return false;

        // this opens the store if the player has too little money
        var isAccepted = ItemIsValidToCleaning(item);
        if (!isAccepted)
            return false;

        var isAdded = await cleaningController.AddItem(slotNumber, item);
        if (isAdded)
            UpdateSlotState();
        return isAdded;
    }

    /// <summary>Returns true if the item is dirty and the player can pay for the cleaning. If only the money is missing, the store opens.</summary>
    public bool ItemIsValidToCleaning(RuntimeItemData item)
    {
        if (item.state != ItemState.DIRTY)
            return false;

        var cost = Currencies.CreateCost(CurrencyType.SC, cleaningController.GetPriceToCleaningItem(item));
        if (GameData.Wallet.CheckCost(cost))
            return true;

        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: cost));
        return false;
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) =>
        cleaningController.SendRequest(() => cleaningController.GetCleaningData().HurryUp(slotNumber, paysWithGems, paysWithAd));

    protected override void OpenResult() => cleaningController.OpenCollectItemView(this);

    public RuntimeItemData? GetItem() => SlotData?.item;

    public Task<bool> CollectItem() => cleaningController.CollectItem(slotNumber);
}
