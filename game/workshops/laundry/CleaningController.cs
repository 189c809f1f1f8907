namespace Vantor.Cleanning;

/// <summary>The laundry's page. The player puts dirty items into its machines to have them cleaned.</summary>
public class CleaningController : WorkshopMenu<CleaningMachineController, CleaningSlotData>
{
    static readonly SorterItemsSettings dirtyItems = new()
    {
        possibleItemStates = ItemStateFlag.DIRTY,
        sorterDictionary = { [ItemSorter.RARITY] = new(true, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    public CleaningCollectItemView cleaningCollectItemView = null!;

    static RuntimeCleaningScriptable CleaningContainer => GameData.Get<RuntimeCleaningScriptable>();

    static SettingsCleaningData Settings => GameData.Get<SettingsCleaningScriptable>().Data;

    protected override PlayerWorkshopData<CleaningSlotData> WorkshopData => CleaningContainer.Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.CLEANING;

    public static CleaningController Build(SceneObject canvas, WorkshopRoom room) => canvas.AddChild("laundry").FillParent().Add<CleaningController>(menu =>
    {
        menu.addItemSound = new() { audioClip = AudioList.CLEANING_RELEASE, audioType = AudioType.SFX };
        menu.BuildPage(room, BuildingType.CLEANING, "cleaning", dirtyItems, WorkshopItemInfoTemplates.CleaningCellTemplate);
        menu.cleaningCollectItemView = CleaningCollectItemView.Build(menu.Object);
    });

    protected override void LinkMachineControls(CleaningMachineController machine) => machine.cleaningController = this;

    protected override Task LoadWorkshopData(string playerBuildingId) => CleaningContainer.ClearDataAndLoadBuilding(playerBuildingId);

    protected override Task<bool> RequestNewSlot(string? adControlId) =>
        adControlId is null ? CleaningContainer.Data.BuySlot() : CleaningContainer.Data.RentSlot(GetBuildingId(buildingType)!, adControlId);

    public PlayerCleaningData GetCleaningData() => CleaningContainer.Data;

    public int GetPriceToCleaningItem(RuntimeItemData item) => Settings.GetPriceToCleaningItem(item);

    public Task<bool> AddItem(int slotNumber, RuntimeItemData item) =>
        SendAddRequest(async () => (await CleaningContainer.Data.AddItem(slotNumber, item.playerItemId)).isSuccess);

    public Task<bool> CollectItem(int slotNumber) =>
        SendCollectRequest(CleaningContainer.Data.GetSlot(slotNumber)?.item, () => CleaningContainer.Data.CollectItem(slotNumber));

    public void OpenCollectItemView(CleaningMachineController machine) => cleaningCollectItemView.Open(machine).Forget();
}
