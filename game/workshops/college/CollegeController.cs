namespace Vantor.College;

/// <summary>The college's page. The player leaves rare items there to find out whether they are authentic.</summary>
public class CollegeController : WorkshopMenu<CollegeSlotController, CollegeSlotData>
{
    static readonly SorterItemsSettings unappraisedItems = new()
    {
        possibleAppraisalStatuses = AppraisalStatusFlag.UNAPPRAISED,
        sorterDictionary = { [ItemSorter.RARITY] = new(true, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    public CollegeRevealItemMenu revealMenu = null!;

    readonly Listeners listeners = new();

    static RuntimeCollegeScriptable CollegeContainer => DataContainers.Get<RuntimeCollegeScriptable>();

    static SettingsCollegeData Settings => DataContainers.Get<SettingsCollegeScriptable>().Data;

    protected override PlayerWorkshopData<CollegeSlotData> WorkshopData => CollegeContainer.Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.COLLEGE;

    protected override TutorialStageType WorkshopTutorial => TutorialStageType.College;

    public static CollegeController Build(SceneObject canvas, WorkshopRoom room) => canvas.AddChild("college").FillParent().Add<CollegeController>(menu =>
    {
        menu.addItemSound = new() { audioClip = AudioList.COLLEGE_RELEASE, audioType = AudioType.SFX };
        menu.BuildPage(room, BuildingType.COLLEGE, "college", unappraisedItems, WorkshopItemInfoTemplates.AppraisalCellTemplate);
        menu.dialogText = menu.controls.Object.AddWorkerSpeechBubble(CharacterType.ZEZUDI);
        menu.revealMenu = CollegeRevealItemMenu.Build(menu.Object, menu);
    });

    protected override void LinkMachineControls(CollegeSlotController machine) => machine.collegeController = this;

    protected override void OnEnabled() => listeners.Add<OnUpdateCollege>(_ => Refresh());

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void SetBenefits(Func<BenefitType, float> getBenefitValue) => CollegeContainer.Data.SetBenefits(getBenefitValue(BenefitType.TIME));

    protected override string GetSpeechKey(bool isReady, bool isWorking) => isReady ? "college_ready" : isWorking ? "college_busy" : "college_hint";

    protected override Task LoadWorkshopData(string playerBuildingId) => CollegeContainer.ClearDataAndLoadBuilding(playerBuildingId);

    protected override async Task<bool> RequestNewSlot(string? adControlId) =>
        adControlId is null ? (await CollegeContainer.Data.BuySlot()).isSuccess : (await CollegeContainer.Data.RentSlot(adControlId)).isSuccess;

    public Task<bool> AddItem(int slotNumber, RuntimeItemData item) =>
        SendAddRequest(async () => (await CollegeContainer.Data.AddItem(slotNumber, item.playerItemId)).isSuccess);

    public Task<bool> CollectItem(int slotNumber) =>
        SendCollectRequest(CollegeContainer.Data.GetSlot(slotNumber)?.item, async () => (await CollegeContainer.Data.CollectItem(slotNumber)).isSuccess);
}
