namespace Vantor.College;

/// <summary>The page that reveals the result of an appraisal. It shows the item, and then a stamp with the result.</summary>
public partial class CollegeRevealItemMenu : Component
{
    public ItemRevealView itemRevealView = null!;
    public CollegeController collegeController = null!;

    readonly Dictionary<AppraisalStatus, CollegeRevealState> collegeStates = [];
    WorkshopMachine? machine;
    CollegeRevealState? shownState;
    CollegeSlotData? selectedSlot;
    readonly SingleTaskRunner requests = new();

    /// <summary>The item's price before the appraisal.</summary>
    public int itemPrice { get; private set; }
    public int itemNetworth { get; private set; }

    static PlayerCollegeData College => DataContainers.Get<RuntimeCollegeScriptable>().Data;

    /// <summary>Shows the item in the selected slot, then reveals the result of its appraisal.</summary>
    public async Task Open(WorkshopMachine machine)
    {
        if (this.machine is not null || College.selectedSlot?.item is not { } item)
            return;

        this.machine = machine;
        collegeController.ShowMachine(machine);
        await machine.OpenAndShowItem(item);
        if (IsDestroyed)
            return;

        SetCurrentSlotValues();
        StartRevealAnimation();
    }

    void SetCurrentSlotValues()
    {
        selectedSlot = College.selectedSlot;
        if (selectedSlot?.item is { } item)
        {
            itemPrice = item.price;
            itemNetworth = item.Networth;
        }
    }

    void StartRevealAnimation()
    {
        itemRevealView.Fill(selectedSlot!.item!, () => SetRevealState(selectedSlot.appraisalResult?.finalStatus ?? AppraisalStatus.NONE));
        itemRevealView.Open();
    }

    /// <summary>Shows the page for the result of an appraisal. Closes the menu if this result has no page.</summary>
    void SetRevealState(AppraisalStatus status)
    {
        shownState?.Exit();
        shownState = collegeStates.GetValueOrDefault(status);
        if (shownState is null)
            Close();
        else
            shownState.Enter(selectedSlot!);
    }

    /// <summary>Collects the item, if the storage has space.</summary>
    public Task CollectItem() => requests.RunUnlessBusy(async () =>
    {
        if (!collegeController.CanCollectItem())
            InventoryFullPopup.Open();
        else if (await collegeController.CollectItem(selectedSlot!.slotNumber))
            Close();
    });

    /// <summary>Appraises a replica once more, and reveals the new result.</summary>
    public Task Retry() => requests.RunUnlessBusy(async () =>
    {
        var item = selectedSlot!.item!;
        if (!await collegeController.SendRequest(async () => (await College.RetryAppraisal(selectedSlot.slotNumber)).isSuccess))
            return;

        DataContainers.Get<RuntimeSlotsMetadata>().Data.IncrementMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS);
        SetCurrentSlotValues();
        shownState?.Exit();
        shownState = null;
        StartRevealAnimation();
    });

    /// <summary>Closes the page without collecting the item. The player can open it again later.</summary>
    public void LeaveWithoutCollecting()
    {
        if (!requests.IsBusy)
            Close();
    }

    void Close()
    {
        shownState?.Exit();
        shownState = null;
        machine = null;
        collegeController.ShowMachineRow();
    }
}
