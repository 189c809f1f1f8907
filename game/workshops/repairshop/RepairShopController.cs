namespace Vantor.RepairShop;

/// <summary>The repair shop's page. The player puts broken items into its machines to have them repaired. A repair can fail.</summary>
public class RepairShopController : WorkshopMenu<RepairMachineController, RepairShopSlotData>
{
    static readonly SorterItemsSettings brokenItems = new()
    {
        possibleItemStates = ItemStateFlag.BROKEN,
        sorterDictionary =
        {
            [ItemSorter.RARITY] = new(descending: true, order: 0),
            [ItemSorter.PRICE] = new(descending: true, order: 1),
        },
    };

    public PopupRepairChanceOfSuccessController chanceOfSuccessView = null!;
    public RepairPageResultController resultView = null!;

    protected override PlayerWorkshopData<RepairShopSlotData> WorkshopData => GameData.RepairShop;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices =>
        (GameData.RepairShopSettings.purchasableSlots, GameData.RepairShopSettings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.REPAIR_SHOP;

    public static RepairShopController Build(SceneObject canvas, WorkshopRoom room) =>
        canvas.AddChild("repair shop").FillParent().Add<RepairShopController>(menu =>
        {
            menu.BuildPage(room, BuildingType.REPAIRSHOP, textKeyPrefix: "repair", listedItems: brokenItems, WorkshopItemInfoTemplates.RepairCellTemplate);
            menu.dialogText = menu.controls.Object.AddWorkerSpeechBalloon(CharacterType.EDGAR);
            menu.chanceOfSuccessView = PopupRepairChanceOfSuccessController.Build(menu.Object);
            menu.resultView = RepairPageResultController.Build(menu.Object, menu);
        });

    protected override void LinkMachineControls(RepairMachineController machine) => machine.repairShopController = this;

    protected override void SetBenefits(Func<BenefitType, float> getBenefitValue) =>
        GameData.RepairShop.SetBenefits(getBenefitValue(BenefitType.TIME), getBenefitValue(BenefitType.DROPRATE));

    /// <summary>Returns the text key of a hint while no machine is in use.</summary>
    protected override string GetSpeechKey(bool isReady, bool isWorking) => isWorking ? "" : "repair_hint";

    protected override Task LoadWorkshopData(string playerBuildingId) => GameData.Get<RuntimeRepairShopScriptable>().ClearDataAndLoadBuilding(playerBuildingId);

    protected override async Task<bool> RequestNewSlot(string? adControlId)
    {
        // without an ad, the player pays for the slot and keeps it
        if (adControlId is null)
        {
            var purchase = await GameData.RepairShop.BuySlot();
            return purchase.isSuccess;
        }

        // for a watched ad, the player gets the slot for some time
        var playerBuildingId = GetBuildingId(buildingType)!;
        var rental = await GameData.RepairShop.RentSlot(playerBuildingId, adControlId);
        return rental.isSuccess;
    }

    /// <summary>Starts to repair the item that the player has dropped on a machine. Returns whether the server has accepted it.</summary>
    public Task<bool> AddItem(RepairShopSlotData slot, SuccessRate successRate) => SendRequest(async () =>
    {
        var result = await GameData.RepairShop.AddItem(slot.slotNumber, slot.droppedItem!.playerItemId, successRate);
        return result.isSuccess;
    });

    /// <param name="payToCollect">True to pay for an item whose repair has failed, so that the player can keep it.</param>
    public Task<bool> CollectItem(int slotNumber, bool payToCollect)
    {
        var item = GameData.RepairShop.GetSlot(slotNumber)?.item;
        return SendCollectRequest(item, resultView.itemCard, async () =>
        {
            var result = await GameData.RepairShop.CollectItem(slotNumber, payToCollect);
            return result.isSuccess;
        });
    }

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
