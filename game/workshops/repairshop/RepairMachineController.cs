namespace Vantor.RepairShop;

/// <summary>The controls of one machine in the repair shop.
/// For a dropped item, the player chooses between repairs with different prices and chances of success.</summary>
public class RepairMachineController : WorkshopSlotController
{
    public RepairShopController repairShopController = null!;

    readonly Listeners listeners = new();

    static PlayerRepairShopData RepairShop => GameData.Get<RuntimeRepairShopScriptable>().Data;

    RepairShopSlotData? RepairSlot => RepairShop.GetSlotData(slotNumber);

    protected override WorkshopSlotData? SlotData => RepairSlot;

    protected override GameFeature Feature => GameFeature.REPAIR_SHOP;

    protected override string HurryUpText => StringTables.Get(TextTables.Common, "complete_now");

    /// <summary>A text with the chance of success of the current repair. Empty if the success is certain.</summary>
    protected override string ExtraInfo => RepairSlot is { chance: > 0 and < 1 } slot
        ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.WorkshopsTableName, "repair_prospect"),
            PopupRepairChanceOfSuccessController.GetFormatPercentText(slot.chance).TrimEnd()) : "";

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

    /// <summary>Lets the player choose the chance of success for a broken item. If the player has too few tools, the store opens instead.</summary>
    protected override Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { } item)
            return Task.FromResult(false);

        var tools = Currencies.CreateCost(CurrencyType.TOOL,
            GameData.Get<SettingsRepairShopScriptable>().Data.GetRepairMaterialCostByRarity(item.Definition.rarity));
        if (!GameData.Wallet.CheckCost(tools))
        {
            Send(new TriggerBuyMoreStore("", "", "", costData: tools));
            return Task.FromResult(false);
        }

        if (item.state != ItemState.BROKEN)
            return Task.FromResult(false);

        RepairShop.SetSelectedSlot(slotNumber);
        RepairSlot!.droppedItem = item;
        machine.PreviewItem(item);
        slotDropItem.QuestionsAnswered = repairShopController.OpenChanceOfSuccess();
        return Task.FromResult(true);
    }

    void ReturnItem()
    {
        slotDropItem.GetItemCell()?.draggableItem?.SetCurrentSlot(null, sendCallback: true);
        UpdateSlotState();
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) =>
        repairShopController.SendRequest(async () => (await RepairShop.HurryUpItem(slotNumber, paysWithGems, paysWithAd)).isSuccess);

    protected override void OpenResult() => ShowResult().Forget();

    async Task ShowResult()
    {
        if (!await repairShopController.SendRequest(async () => (await RepairShop.RepairResult(slotNumber)).isSuccess) || RepairSlot?.item is not { } item)
            return;

        RepairShop.SetSelectedSlot(slotNumber);
        repairShopController.ShowMachine(machine);
        await machine.OpenAndShowItem(item);
        if (!IsDestroyed)
            repairShopController.OpenResultView();
    }
}
