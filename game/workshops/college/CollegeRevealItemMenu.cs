namespace Vantor.College;

/// <summary>The page that reveals the result of an appraisal. It shows the item, and then a stamp with the result.</summary>
public partial class CollegeRevealItemMenu : Component
{
    /// <summary>Presents the item, before its result is shown.</summary>
    public ItemRevealView itemRevealView = null!;
    public CollegeController collegeController = null!;

    /// <summary>One page for each possible result.</summary>
    readonly Dictionary<AppraisalStatus, CollegeRevealState> collegeStates = [];
    readonly SingleTaskRunner requests = new();

    /// <summary>The machine whose item is shown; null while this page is closed.</summary>
    WorkshopMachine? machine;

    /// <summary>The page of the result that is shown now; null before the result is revealed.</summary>
    CollegeRevealState? shownState;
    CollegeSlotData? selectedSlot;

    /// <summary>The item's price before the appraisal.</summary>
    public int itemPrice { get; private set; }

    /// <summary>The item's net worth before the appraisal.</summary>
    public int itemNetworth { get; private set; }

    /// <summary>The card that shows the item: that of the result, or the one before the result is revealed.</summary>
    public UIItemCard ResultCard => shownState?.itemCard ?? itemRevealView.itemCard;

    static PlayerCollegeData College => GameData.Get<RuntimeCollegeScriptable>().Data;

    /// <summary>Shows the item in the selected slot, then reveals the result of its appraisal. Does nothing if this page is already open.</summary>
    /// <param name="machine">The machine of the selected slot.</param>
    public async Task Open(WorkshopMachine machine)
    {
        var isAlreadyOpen = this.machine is not null;
        var item = College.selectedSlot?.item;
        if (isAlreadyOpen || item is null)
            return;

        // moves the camera to the machine, and opens the machine's hood
        this.machine = machine;
        collegeController.ShowMachine(machine);
        await machine.OpenAndShowItem(item);

        // the player may have left the college in the meantime
        if (IsDestroyed)
            return;

        SetCurrentSlotValues();
        StartRevealAnimation();
    }

    /// <summary>Remembers the slot that the player has selected in the college, and the values of its item before the appraisal.</summary>
    void SetCurrentSlotValues()
    {
        selectedSlot = College.selectedSlot;
        if (selectedSlot?.item is not { } item)
            return;

        // the result page compares them with the new values
        itemPrice = item.price;
        itemNetworth = item.Networth;
    }

    /// <summary>Presents the item for a moment, then shows the result of its appraisal.</summary>
    void StartRevealAnimation()
    {
        var item = selectedSlot!.item!;
        itemRevealView.Fill(item, callbackAnimation: ShowResult);
        itemRevealView.Open();

        // already fills the card on the page with the result, which would otherwise show a flat picture until the item's model is loaded
        var result = selectedSlot.appraisalResult?.finalStatus ?? AppraisalStatus.NONE;
        if (collegeStates.TryGetValue(result, out var resultPage))
            resultPage.itemCard.Fill(item).Forget();
    }

    void ShowResult()
    {
        var result = selectedSlot!.appraisalResult;
        SetRevealState(result?.finalStatus ?? AppraisalStatus.NONE);
    }

    /// <summary>Shows the page for the result of an appraisal. Closes the menu if this result has no page.</summary>
    void SetRevealState(AppraisalStatus status)
    {
        HideResult();
        shownState = collegeStates.GetValueOrDefault(status);
        if (shownState is null)
            Close();
        else
            shownState.Enter(selectedSlot!);
    }

    /// <summary>Lets the expert beside the machine react to the result.</summary>
    public void ShowExpertReaction(bool isAuthentic) => machine?.ShowWorkerReaction(isHappy: isAuthentic);

    void HideResult()
    {
        shownState?.Exit();
        shownState = null;
    }

    /// <summary>Collects the item and closes the page, if the storage has space. Does nothing while the server handles another request.</summary>
    public Task CollectItem() => requests.RunUnlessBusy(async () =>
    {
        var hasSpaceInStorage = collegeController.CanCollectItem();
        if (!hasSpaceInStorage)
        {
            InventoryFullPopup.Open();
            return;
        }

        var isCollected = await collegeController.CollectItem(selectedSlot!.slotNumber);
        if (isCollected)
            Close();
    });

    /// <summary>Has a replica appraised once more, and reveals the new result. Does nothing while the server handles another request.</summary>
    public Task Retry() => requests.RunUnlessBusy(async () =>
    {
        var item = selectedSlot!.item!;
        var isAppraisedAgain = await collegeController.SendRequest(RequestRetry);
        if (!isAppraisedAgain)
            return;

        CountRetryForAnalytics(item);
        SetCurrentSlotValues();

        // the item is shown at once, because the screen is dark already
        HideResult();
        itemRevealView.groupTransition.SetState(true);
        StartRevealAnimation();
    });

    async Task<bool> RequestRetry()
    {
        var result = await College.RetryAppraisal(selectedSlot!.slotNumber);
        return result.isSuccess;
    }

    static void CountRetryForAnalytics(RuntimeItemData item) =>
        GameData.Get<RuntimeSlotsMetadata>().Data.IncrementMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS);

    /// <summary>Closes the page without collecting the item. The player can open it again later. Does nothing while the server handles a request.</summary>
    public void LeaveWithoutCollecting()
    {
        if (!requests.IsBusy)
            Close();
    }

    void Close()
    {
        HideResult();
        machine = null;
        collegeController.ShowMachineRow();
    }
}
