namespace Vantor;

/// <summary>One place on a workshop's page: the slot over its machine, and what can be done there.</summary>
public abstract partial class WorkshopSlotController : Component
{
    public SlotDropItem slotDropItem = null!;

    /// <summary>Says what is worked on, and how long it takes.</summary>
    public SceneObject clockTimerPainel = null!;
    public Text itemName = null!, prospect = null!;
    public TimerUI timerUI = null!;
    public AdButton adWatchButton = null!;
    public CostButtonUI hcCostButton = null!;

    /// <summary>Shows what came out.</summary>
    public ButtonUI readyButton = null!;
    public Text rentedSlotText = null!;
    public SceneObject readyTouch = null!;
    public WorkMachine machine = null!;

    public int slotNumber { get; private set; }

    protected abstract WorkshopSlotData? Slot { get; }

    protected abstract GameFeature Feature { get; }

    /// <summary>What he can't wait for costs nothing the first time.</summary>
    protected virtual FreeUse? Gift => null;

    protected virtual string HurryUpText => StringTables.Get(Texts.Base, "hurry_up");

    /// <summary>What else the player wants to know before he pays; empty for nothing.</summary>
    protected virtual string Prospect => "";

    /// <summary>The whole time of the work that goes on.</summary>
    protected abstract TimeSpan GetTotal(WorkshopSlotData slot);

    /// <summary>Takes a find that was dropped on the machine, or refuses it.</summary>
    protected abstract Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem);

    protected abstract Task<bool> RequestHurryUp(bool boughtHC, bool boughtAD);

    protected abstract void OpenResult();

    /// <summary>Shows the place of this number as it is now.</summary>
    public void Fill(int slotNumber)
    {
        this.slotNumber = slotNumber;
        slotDropItem.InitializeSlot(slotNumber, ValidateSlot, canDragBack: false);
        slotDropItem.UpdateItemCell(Slot?.item);
        UpdateSlotState();
    }

    /// <summary>A clock that was switched off with its page has stopped.</summary>
    protected override void OnEnabled()
    {
        if (slotNumber > 0)
            UpdateSlotState();
    }

    public void UpdateSlotState()
    {
        // the page may be gone when an answer comes
        if (IsDestroyed)
            return;
        var slot = Slot;
        var total = slot is { endTime: not null } && slot.HasItem() && !slot.TimeIsUp(GameTimeController.GetServerCurrentTime()) ? GetTotal(slot) : TimeSpan.Zero;
        machine.Show(slot, total);
        var isWorking = machine.State == MachineState.Working;
        clockTimerPainel.SetActive(isWorking);
        hcCostButton.Object.SetActive(isWorking);
        adWatchButton.Object.SetActive(false);
        readyTouch.SetActive(machine.State == MachineState.Ready);
        ShowReady(machine.State == MachineState.Ready);
        var rentedHours = slot?.GetRentedHours(GameTimeController.GetServerCurrentTime());
        rentedSlotText.Localized(new(Texts.Workshops, "rented"), rentedHours).Object.SetActive(machine.State == MachineState.Free && rentedHours > 0);
        if (!isWorking)
        {
            timerUI.StopTimer();
            Stopped();
            return;
        }
        itemName.Content = slot!.item!.GetItemName();
        prospect.Content = Prospect;
        prospect.Object.Parent!.SetActive(Prospect.Length > 0);
        timerUI.SetTimer(slot.endTime, TimeIsUp, total);
        hcCostButton.SetIsFreeButton(Gift is { IsOpen: true });
        hcCostButton.FillCheckTimeHcCostButton(() => HurryUp(true, false).Forget(), HurryUpText, slot.endTime);
        adWatchButton.FillAdButton(_ => HurryUp(false, true).Forget());
        adWatchButton.SetHurryTextFromMinutes(slot.adHurryReductionTime, slot.endTime!.Value);
    }

    /// <summary>What the player taps to take what came out.</summary>
    public virtual SceneObject Result => readyButton.Object.ActiveSelf ? readyButton.Object : readyTouch;

    /// <summary>Lets the player take what came out.</summary>
    protected virtual void ShowReady(bool isReady) => readyButton.Object.SetActive(isReady);

    /// <summary>The work has ended by itself.</summary>
    protected virtual void TimeIsUp() => UpdateSlotState();

    /// <summary>Nothing is worked on any more.</summary>
    protected virtual void Stopped() { }

    /// <summary>Whoever lays something down for the first time has it done at once.</summary>
    protected void FinishFirst()
    {
        if (Gift is { IsOpen: true })
            HurryUp(true, false).Forget();
    }

    async Task HurryUp(bool boughtHC, bool boughtAD)
    {
        var item = Slot?.item;
        if (boughtHC && Gift is { IsOpen: true } gift)
            gift.Claim();
        if (await RequestHurryUp(boughtHC, boughtAD) && item is not null)
            Containers.Get<RuntimeSlotsMetadata>().Data.SetMetadata(Feature, item.playerItemId, MetadataInfo.HURRY_UP, $"{(boughtAD ? CurrencyType.AD_WATCH : CurrencyType.HC)}");
        UpdateSlotState();
    }
}
