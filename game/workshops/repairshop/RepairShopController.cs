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

    static RuntimeRepairShopScriptable RepairShopContainer => GameData.Get<RuntimeRepairShopScriptable>();

    static SettingsRepairShopData Settings => GameData.Get<SettingsRepairShopScriptable>().Data;

    protected override PlayerWorkshopData<RepairShopSlotData> WorkshopData => RepairShopContainer.Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.REPAIR_SHOP;

    public static RepairShopController Build(SceneObject canvas, WorkshopRoom room) =>
        canvas.AddChild("repair shop").FillParent().Add<RepairShopController>(menu =>
        {
            menu.BuildPage(room, BuildingType.REPAIRSHOP, "repair", brokenItems, WorkshopItemInfoTemplates.RepairCellTemplate);
            menu.dialogText = menu.controls.Object.AddWorkerSpeechBubble(CharacterType.EDGAR);
            menu.chanceOfSuccessView = PopupRepairChanceOfSuccessController.Build(menu.Object);
            menu.resultView = RepairPageResultController.Build(menu.Object, menu);
        });

    protected override void LinkMachineControls(RepairMachineController machine) => machine.repairShopController = this;

    protected override void SetBenefits(Func<BenefitType, float> getBenefitValue) =>
        RepairShopContainer.Data.SetBenefits(getBenefitValue(BenefitType.TIME), getBenefitValue(BenefitType.DROPRATE));

    /// <summary>Returns the text key of a hint while no machine is in use.</summary>
    protected override string GetSpeechKey(bool isReady, bool isWorking) => isWorking ? "" : "repair_hint";

    protected override Task LoadWorkshopData(string playerBuildingId) => RepairShopContainer.ClearDataAndLoadBuilding(playerBuildingId);

    protected override async Task<bool> RequestNewSlot(string? adControlId) =>
        (adControlId is null ? await RepairShopContainer.Data.BuySlot()
            : await RepairShopContainer.Data.RentSlot(GetBuildingId(buildingType)!, adControlId)).isSuccess;

    public Task<bool> AddItem(RepairShopSlotData slot, SuccessRate successRate) =>
        SendRequest(async () => (await RepairShopContainer.Data.AddItem(slot.slotNumber, slot.droppedItem!.playerItemId, successRate)).isSuccess);

    public Task<bool> CollectItem(int slotNumber, bool payToCollect) =>
        SendCollectRequest(RepairShopContainer.Data.GetSlot(slotNumber)?.item,
            async () => (await RepairShopContainer.Data.CollectItem(slotNumber, payToCollect)).isSuccess);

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
