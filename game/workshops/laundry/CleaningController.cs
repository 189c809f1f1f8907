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

    static RuntimeCleaningScriptable Container => DataContainers.Get<RuntimeCleaningScriptable>();

    static SettingsCleaningData Settings => DataContainers.Get<SettingsCleaningScriptable>().Data;

    protected override PlayerWorkshopData<CleaningSlotData> Record => Container.Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotTerms => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.CLEANING;

    public static CleaningController Build(SceneObject canvas, WorkshopRoom room) => canvas.Child("laundry").FillParent().Add<CleaningController>(menu =>
    {
        menu.addItemSound = new() { audioClip = AudioList.CLEANING_RELEASE, audioType = AudioType.SFX };
        menu.BuildPage(room, BuildingType.CLEANING, "cleaning", dirtyItems, ItemInfoTemplates.CleaningCells);
        menu.cleaningCollectItemView = CleaningCollectItemView.Build(menu.Object);
    });

    protected override void LinkMachine(CleaningMachineController machine) => machine.cleaningController = this;

    protected override Task LoadRecord(string playerBuildingId) => Container.ReloadBuilding(playerBuildingId);

    protected override Task<bool> RequestSlot(string? adControlId) =>
        adControlId is null ? Container.Data.BuySlot() : Container.Data.RentSlot(GetBuildingId(buildingType)!, adControlId);

    public PlayerCleaningData GetCleaningData() => Container.Data;

    public int GetPriceToCleaningItem(RuntimeItemData item) => Settings.GetPriceToCleaningItem(item);

    public Task<bool> AddItem(int slotNumber, RuntimeItemData item) =>
        SendAddRequest(async () => (await Container.Data.AddItem(slotNumber, item.playerItemId)).isSuccess);

    public Task<bool> CollectItem(int slotNumber) => SendCollectRequest(Container.Data.GetSlot(slotNumber)?.item, () => Container.Data.CollectItem(slotNumber));

    public void OpenCollectItemView(CleaningMachineController machine) => cleaningCollectItemView.Open(machine).Forget();
}
