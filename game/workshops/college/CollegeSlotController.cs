namespace Vantor.College;

/// <summary>The controls of one slot in the college.</summary>
public class CollegeSlotController : WorkshopSlotController
{
    public static readonly OneTimeFreeOperation FreeHurryUpInTutorial = new(TutorialStageType.College,
        TutorialFreeChargeType.CollegeHurryUp, EndpointType.PostCollegeHurryUpItem);

    public CollegeController collegeController = null!;

    static PlayerCollegeData College => GameData.Get<RuntimeCollegeScriptable>().Data;

    protected override WorkshopSlotData? SlotData => College.GetSlot(slotNumber);

    protected override GameFeature Feature => GameFeature.COLLEGE;

    protected override OneTimeFreeOperation FreeHurryUp => FreeHurryUpInTutorial;

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot)
    {
        var settings = GameData.Get<SettingsCollegeScriptable>().Data;
        return settings.GetAppraisalTime(slot.item!.Definition.rarity, College.timeBenefit);
    }

    /// <summary>Puts a dropped item into the machine, which starts its appraisal. Returns false if the item isn't accepted.</summary>
    protected override async Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem)
    {
        var item = droppedItem.runtimeItemData;
        if (item is null || item.AppraisalStatus != AppraisalStatus.UNAPPRAISED)
            return false;

        var isAdded = await collegeController.AddItem(slotNumber, item);
        if (!isAdded)
            return false;

        UpdateSlotState();
        FinishTutorialItem();
        return true;
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) => collegeController.SendRequest(async () =>
    {
        var result = await College.HurryUpItem(slotNumber, paysWithGems, paysWithAd);
        return result.isSuccess;
    });

    /// <summary>Opens the page that reveals the result of the appraisal, if the player's storage has space for the item.</summary>
    protected override void OpenResult()
    {
        var hasSpaceInStorage = collegeController.CanCollectItem();
        if (!hasSpaceInStorage)
        {
            InventoryFullPopup.Open();
            return;
        }

        // the page shows the item in the selected slot
        College.SetSelectedSlotNumber(slotNumber);
        collegeController.revealMenu.Open(machine).Forget();
    }
}
