namespace Vantor.RepairShop;

/// <summary>The controls of one machine in the repair shop.
/// For a dropped item, the player chooses between repairs with different prices and chances of success.</summary>
public class RepairMachineController : WorkshopSlotController
{
    public RepairShopController repairShopController = null!;

    readonly Listeners listeners = new();

    RepairShopSlotData? RepairSlot => GameData.RepairShop.GetSlotData(slotNumber);

    protected override WorkshopSlotData? SlotData => RepairSlot;

    protected override GameFeature Feature => GameFeature.REPAIR_SHOP;

    protected override string HurryUpText => StringTables.Get(TextTables.Common, "complete_now");

    protected override float SecondsBeforeItemFlight => PopupRepairChanceOfSuccessController.CloseSeconds;

    /// <summary>A text with the chance of success of the current repair. Empty if the success is certain.</summary>
    protected override string ExtraInfo
    {
        get
        {
            if (RepairSlot is not { chance: > 0 and < 1 } slot)
                return "";

            var chance = PopupRepairChanceOfSuccessController.GetFormatPercentText(slot.chance).TrimEnd();
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.WorkshopsTableName, "repair_prospect"), chance);
        }
    }

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot) => slot.endTime!.Value - RepairSlot!.GetStartTime();

    protected override void OnMachineNotWorking() => RepairSlot?.ClearStartTime();

    protected override void OnCreated() => listeners
        .Add<OnRepairItemAdded>(added =>
        {
            if (added.slotData.slotNumber == slotNumber)
                UpdateSlotState();
        })
        .Add<OnRepairItemCancel>(cancel =>
        {
            if (cancel.slotData.slotNumber == slotNumber)
                ReturnItem();
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem) =>
        Task.FromResult(droppedItem.runtimeItemData is { } item && TryOfferRepairs(item));

    /// <summary>Offers repairs for a dropped item. Returns false if the player has too few tools, or if the item isn't broken.</summary>
    bool TryOfferRepairs(RuntimeItemData item)
    {
        var hasTools = HasToolsOrOpenStore(item);
        if (!hasTools || item.state != ItemState.BROKEN)
            return false;

        OfferRepairs(item);
        return true;
    }

    /// <summary>Returns whether the player has enough tools to repair the item. If not, the store opens.</summary>
    static bool HasToolsOrOpenStore(RuntimeItemData item)
    {
        var toolAmount = GameData.RepairShopSettings.GetRepairMaterialCostByRarity(item.Definition.rarity);
        return CanPayOrOpenStore(CurrencyType.TOOL, toolAmount);
    }

    /// <summary>Opens the popup in which the player chooses the chance of success. The item flies into the machine afterwards.</summary>
    void OfferRepairs(RuntimeItemData item)
    {
        // the popup is about the selected slot and its dropped item
        GameData.RepairShop.SetSelectedSlot(slotNumber);
        RepairSlot!.droppedItem = item;

        // the message that an item was added appears only after this popup has closed
        slotDropItem.TaskBeforeAddedMessage = repairShopController.OpenChanceOfSuccess();
    }

    /// <summary>Returns the item to the storage list, because the player has cancelled the repair.</summary>
    void ReturnItem()
    {
        slotDropItem.GetItemCell()?.draggableItem?.SetCurrentSlot(slot: null, sendCallback: true);
        UpdateSlotState();
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) => repairShopController.SendRequest(async () =>
    {
        var result = await GameData.RepairShop.HurryUpItem(slotNumber, paysWithGems, paysWithAd);
        return result.isSuccess;
    });

    protected override void OpenResult() => ShowResult().Forget();

    /// <summary>Asks the server whether the repair has succeeded. Then opens the machine, and after that the page with the result.</summary>
    async Task ShowResult()
    {
        var isResultKnown = await repairShopController.SendRequest(RequestResult);
        var item = RepairSlot?.item;
        if (!isResultKnown || item is null)
            return;

        // the result page shows the item of the selected slot
        GameData.RepairShop.SetSelectedSlot(slotNumber);
        repairShopController.ShowMachine(machine);
        await machine.OpenAndShowItem(item);
        if (!IsDestroyed)
            repairShopController.OpenResultView();
    }

    async Task<bool> RequestResult()
    {
        var result = await GameData.RepairShop.RepairResult(slotNumber);
        return result.isSuccess;
    }
}
