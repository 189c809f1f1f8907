namespace Vantor.RepairShop;

/// <summary>The repair shop's page. The player puts broken items into its machines to have them repaired. A repair can fail.</summary>
public class RepairShopController : WorkshopMenu<RepairMachineController, RepairShopSlotData>
{
    static readonly SorterItemsSettings brokenItems = new()
    {
        possibleItemStates = ItemStateFlag.BROKEN,
        sorterDictionary = { [ItemSorter.RARITY] = new(true, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    public PopupRepairChanceOfSuccessController chanceOfSuccessView = null!;
    public RepairPageResultController resultView = null!;

    static RuntimeRepairShopScriptable Container => DataContainers.Get<RuntimeRepairShopScriptable>();

    static SettingsRepairShopData Settings => DataContainers.Get<SettingsRepairShopScriptable>().Data;

    protected override PlayerWorkshopData<RepairShopSlotData> Record => Container.Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotTerms => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.REPAIR_SHOP;

    public static RepairShopController Build(SceneObject canvas, WorkshopRoom room) =>
        canvas.Child("repair shop").FillParent().Add<RepairShopController>(menu =>
        {
            menu.BuildPage(room, BuildingType.REPAIRSHOP, "repair", brokenItems, ItemInfoTemplates.RepairShopCells);
            menu.dialogText = menu.controls.Object.BuildSpeechBubble(CharacterType.EDGAR);
            menu.chanceOfSuccessView = PopupRepairChanceOfSuccessController.Build(menu.Object);
            menu.resultView = RepairPageResultController.Build(menu.Object, menu);
        });

    protected override void LinkMachine(RepairMachineController machine) => machine.repairShopController = this;

    protected override void SetBenefits(Func<BenefitType, float> getBenefitValue) =>
        Container.Data.SetBenefits(getBenefitValue(BenefitType.TIME), getBenefitValue(BenefitType.DROPRATE));

    /// <summary>Returns the text key of a hint while no machine is in use.</summary>
    protected override string GetSpeech(bool isReady, bool isWorking) => isWorking ? "" : "repair_hint";

    protected override Task LoadRecord(string playerBuildingId) => Container.ReloadBuilding(playerBuildingId);

    protected override async Task<bool> RequestSlot(string? adControlId) =>
        (adControlId is null ? await Container.Data.BuySlot() : await Container.Data.RentSlot(GetBuildingId(buildingType)!, adControlId)).isSuccess;

    public Task<bool> AddItem(RepairShopSlotData slot, SuccessRate successRate) =>
        SendRequest(async () => (await Container.Data.AddItem(slot.slotNumber, slot.droppedItem!.playerItemId, successRate)).isSuccess);

    public Task<bool> CollectItem(int slotNumber, bool payToCollect) =>
        SendCollectRequest(Container.Data.GetSlot(slotNumber)?.item, async () => (await Container.Data.CollectItem(slotNumber, payToCollect)).isSuccess);

    /// <summary>Opens the popup in which the player chooses the chance of success. The task ends when the popup has closed.</summary>
    public Task OpenChanceOfSuccess()
    {
        chanceOfSuccessView.Init(this);
        return chanceOfSuccessView.OpenView();
    }

    public void OpenResultView()
    {
        resultView.Init();
        resultView.OpenView();
    }
}
