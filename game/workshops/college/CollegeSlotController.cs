namespace Vantor.College;

/// <summary>The controls of one slot in the college.</summary>
public class CollegeSlotController : WorkshopSlotController
{
    public static readonly OneTimeFreeOperation FreeHurryUpInTutorial = new(TutorialStageType.College,
        TutorialFreeChargeType.CollegeHurryUp, EndpointType.PostCollegeHurryUpItem);

    public CollegeController collegeController = null!;

    static PlayerCollegeData College => DataContainers.Get<RuntimeCollegeScriptable>().Data;

    protected override WorkshopSlotData? SlotData => College.GetSlot(slotNumber);

    protected override GameFeature Feature => GameFeature.COLLEGE;

    protected override OneTimeFreeOperation FreeHurryUp => FreeHurryUpInTutorial;

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot) =>
        DataContainers.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(slot.item!.Definition.rarity, College.timeBenefit);

    protected override async Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { AppraisalStatus: AppraisalStatus.UNAPPRAISED } item || !await collegeController.AddItem(slotNumber, item))
            return false;

        UpdateSlotState();
        FinishTutorialItem();
        return true;
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) =>
        collegeController.SendRequest(async () => (await College.HurryUpItem(slotNumber, paysWithGems, paysWithAd)).isSuccess);

    protected override void OpenResult()
    {
        if (!collegeController.CanCollectItem())
        {
            InventoryFullPopup.Open();
            return;
        }

        College.SetSelectedSlotNumber(slotNumber);
        collegeController.revealMenu.Open(machine).Forget();
    }
}
