namespace Vantor.College;

/// <summary>One slot of the college.</summary>
public class CollegeSlotController : WorkshopSlotController
{
    public static readonly FreeUse FirstFind = new(TutorialStageType.College, TutorialFreeChargeType.CollegeHurryUp, EndpointType.PostCollegeHurryUpItem);

    public CollegeController collegeController = null!;

    static PlayerCollegeData College => Containers.Get<RuntimeCollegeScriptable>().Data;

    protected override WorkshopSlotData? Slot => College.GetSlot(slotNumber);

    protected override GameFeature Feature => GameFeature.COLLEGE;

    protected override FreeUse Gift => FirstFind;

    protected override TimeSpan GetTotal(WorkshopSlotData slot) => Containers.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(slot.item!.Kind.rarity, College.timeBenefit);

    protected override async Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { AppraisalStatus: AppraisalStatus.UNAPPRAISED } item || !await collegeController.AddItem(slotNumber, item))
            return false;
        UpdateSlotState();
        FinishFirst();
        return true;
    }

    protected override Task<bool> RequestHurryUp(bool boughtHC, bool boughtAD) =>
        collegeController.Ask(async () => (await College.HurryUpItem(slotNumber, boughtHC, boughtAD)).isSuccess);

    protected override void OpenResult()
    {
        if (!collegeController.CanCollectItem())
        {
            InventoryIsFull.Open();
            return;
        }
        College.SetSelectedSlotNumber(slotNumber);
        collegeController.revealMenu.Open(machine).Forget();
    }
}
