namespace Vantor.Cleanning;

/// <summary>The laundry's page. The player puts dirty items into its machines to have them cleaned.</summary>
public class CleaningController : WorkshopMenu<CleaningMachineController, CleaningSlotData>
{
    static readonly SorterItemsSettings dirtyItems = new()
    {
        possibleItemStates = ItemStateFlag.DIRTY,
        sorterDictionary =
        {
            [ItemSorter.RARITY] = new(descending: true, order: 0),
            [ItemSorter.PRICE] = new(descending: true, order: 1),
        },
    };

    public CleaningCollectItemView cleaningCollectItemView = null!;

    protected override PlayerWorkshopData<CleaningSlotData> WorkshopData => GameData.Laundry;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices =>
        (GameData.LaundrySettings.purchasableSlots, GameData.LaundrySettings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.CLEANING;

    public static CleaningController Build(SceneObject canvas, WorkshopRoom room) => canvas.AddChild("laundry").FillParent().Add<CleaningController>(menu =>
    {
        menu.addItemSound = new() { audioClip = AudioList.CLEANING_RELEASE, audioType = AudioType.SFX };
        menu.BuildPage(room, BuildingType.CLEANING, textKeyPrefix: "cleaning", listedItems: dirtyItems, WorkshopItemInfoTemplates.CleaningCellTemplate);
        menu.cleaningCollectItemView = CleaningCollectItemView.Build(menu.Object);
    });

    protected override void LinkMachineControls(CleaningMachineController machine) => machine.cleaningController = this;

    protected override Task LoadWorkshopData(string playerBuildingId) => GameData.Get<RuntimeCleaningScriptable>().ClearDataAndLoadBuilding(playerBuildingId);

    protected override Task<bool> RequestNewSlot(string? adControlId)
    {
        // without an ad, the player pays for the slot and keeps it
        if (adControlId is null)
            return GameData.Laundry.BuySlot();

        return GameData.Laundry.RentSlot(GetBuildingId(buildingType)!, adControlId);
    }

    public PlayerCleaningData GetCleaningData() => GameData.Laundry;

    public int GetPriceToCleaningItem(RuntimeItemData item) => GameData.LaundrySettings.GetPriceToCleaningItem(item);

    /// <summary>Puts an item into a machine, which starts to clean it. Returns whether the server has accepted it.</summary>
    public Task<bool> AddItem(int slotNumber, RuntimeItemData item) => SendAddRequest(async () =>
    {
        var result = await GameData.Laundry.AddItem(slotNumber, item.playerItemId);
        return result.isSuccess;
    });

    /// <summary>Moves a clean item from its machine to the storage. Returns whether this has succeeded.</summary>
    public Task<bool> CollectItem(int slotNumber)
    {
        var item = GameData.Laundry.GetSlot(slotNumber)?.item;
        return SendCollectRequest(item, cleaningCollectItemView.itemCard, () => GameData.Laundry.CollectItem(slotNumber));
    }

    public void OpenCollectItemView(CleaningMachineController machine) => cleaningCollectItemView.Open(machine).Forget();
}
