namespace Vantor.College;

/// <summary>The college's page. The player leaves rare items there to find out whether they are authentic.</summary>
public class CollegeController : WorkshopMenu<CollegeSlotController, CollegeSlotData>
{
    static readonly SorterItemsSettings unappraisedItems = new()
    {
        possibleAppraisalStatuses = AppraisalStatusFlag.UNAPPRAISED,
        sorterDictionary =
        {
            [ItemSorter.RARITY] = new(descending: true, order: 0),
            [ItemSorter.PRICE] = new(descending: true, order: 1),
        },
    };

    /// <summary>The page that reveals the result of an appraisal.</summary>
    public CollegeRevealItemMenu revealMenu = null!;

    readonly Listeners listeners = new();

    static RuntimeCollegeScriptable CollegeContainer => GameData.Get<RuntimeCollegeScriptable>();

    static PlayerCollegeData College => CollegeContainer.Data;

    static SettingsCollegeData Settings => GameData.Get<SettingsCollegeScriptable>().Data;

    protected override PlayerWorkshopData<CollegeSlotData> WorkshopData => College;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.COLLEGE;

    protected override TutorialStageType WorkshopTutorial => TutorialStageType.College;

    public static CollegeController Build(SceneObject canvas, WorkshopRoom room)
    {
        var page = canvas.AddChild("college").FillParent();
        return page.Add<CollegeController>(menu =>
        {
            menu.addItemSound = new() { audioClip = AudioList.COLLEGE_RELEASE, audioType = AudioType.SFX };
            menu.BuildPage(room, BuildingType.COLLEGE, textKeyPrefix: "college",
                listedItems: unappraisedItems, WorkshopItemInfoTemplates.AppraisalCellTemplate);
            menu.dialogText = menu.controls.Object.AddWorkerSpeechBalloon(CharacterType.ZEZUDI);
            menu.revealMenu = CollegeRevealItemMenu.Build(page, menu);
        });
    }

    protected override void LinkMachineControls(CollegeSlotController machine) => machine.collegeController = this;

    protected override void OnEnabled() => listeners.Add<OnUpdateCollege>(_ => Refresh());

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void SetBenefits(Func<BenefitType, float> getBenefitValue) => College.SetBenefits(getBenefitValue(BenefitType.TIME));

    protected override string GetSpeechKey(bool isReady, bool isWorking)
    {
        if (isReady)
            return "college_ready";
        return isWorking ? "college_busy" : "college_hint";
    }

    protected override Task LoadWorkshopData(string playerBuildingId) => CollegeContainer.ClearDataAndLoadBuilding(playerBuildingId);

    protected override async Task<bool> RequestNewSlot(string? adControlId)
    {
        // without an ad, the player pays for the slot and keeps it
        if (adControlId is null)
        {
            var purchase = await College.BuySlot();
            return purchase.isSuccess;
        }

        // for a watched ad, the player gets the slot for some time
        var rental = await College.RentSlot(adControlId);
        return rental.isSuccess;
    }

    /// <summary>Puts an item into a slot, which starts its appraisal. Returns whether the server has accepted it.</summary>
    public Task<bool> AddItem(int slotNumber, RuntimeItemData item) => SendAddRequest(async () =>
    {
        var result = await College.AddItem(slotNumber, item.playerItemId);
        return result.isSuccess;
    });

    /// <summary>Moves an appraised item from its slot to the player's storage. Returns whether the server has accepted it.</summary>
    public Task<bool> CollectItem(int slotNumber)
    {
        var item = College.GetSlot(slotNumber)?.item;
        return SendCollectRequest(item, revealMenu.ResultCard, async () =>
        {
            var result = await College.CollectItem(slotNumber);
            return result.isSuccess;
        });
    }
}
