namespace Vantor.College;

/// <summary>Reveals what the college has found out about an item: first the item itself, then the stamp.</summary>
public partial class CollegeRevealItemMenu : Component
{
    public ItemRevealView itemRevealView = null!;
    public CollegeController collegeController = null!;

    readonly Dictionary<AppraisalStatus, CollegeRevealState> collegeStates = [];
    WorkMachine? machine;
    CollegeRevealState? shown;
    CollegeSlotData? selectedSlot;
    readonly OneAtATime wishes = new();

    /// <summary>What the item was worth before.</summary>
    public int itemPrice { get; private set; }
    public int itemNetworth { get; private set; }

    static PlayerCollegeData College => Containers.Get<RuntimeCollegeScriptable>().Data;

    /// <summary>Lifts the cloth from the selected place.</summary>
    public async Task Open(WorkMachine machine)
    {
        if (this.machine is not null || College.selectedSlot?.item is not { } item)
            return;
        this.machine = machine;
        collegeController.LookAt(machine);
        await machine.Open(item);
        if (IsDestroyed)
            return;
        SetCurrentSlotValues();
        StartRevealAnimation();
    }

    void SetCurrentSlotValues()
    {
        selectedSlot = College.selectedSlot;
        if (selectedSlot?.item is { } item)
            (itemPrice, itemNetworth) = (item.price, item.Networth);
    }

    void StartRevealAnimation()
    {
        itemRevealView.Fill(selectedSlot!.item!, () => SetRevealState(selectedSlot.appraisalResult?.finalStatus ?? AppraisalStatus.NONE));
        itemRevealView.Open();
    }

    /// <summary>Shows a result; one that nobody has an answer to leads back to the machines.</summary>
    void SetRevealState(AppraisalStatus status)
    {
        shown?.Exit();
        shown = collegeStates.GetValueOrDefault(status);
        if (shown is null)
            Close();
        else
            shown.Enter(selectedSlot!);
    }

    /// <summary>A box from the store may have filled the storage meanwhile.</summary>
    public Task CollectItem() => wishes.Do(async () =>
    {
        if (!collegeController.CanCollectItem())
            InventoryIsFull.Open();
        else if (await collegeController.CollectItem(selectedSlot!.slotNumber))
            Close();
    });

    /// <summary>Looks once more at a replica, and reveals what came of it.</summary>
    public Task Retry() => wishes.Do(async () =>
    {
        var item = selectedSlot!.item!;
        if (!await collegeController.Ask(async () => (await College.Retry(selectedSlot.slotNumber)).isSuccess))
            return;
        Containers.Get<RuntimeSlotsMetadata>().Data.IncrementMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS);
        SetCurrentSlotValues();
        shown?.Exit();
        shown = null;
        StartRevealAnimation();
    });

    /// <summary>What the college has found out can be heard again.</summary>
    public void Leave()
    {
        if (!wishes.IsBusy)
            Close();
    }

    void Close()
    {
        shown?.Exit();
        (shown, machine) = (null, null);
        collegeController.CoverAgain();
    }
}
