namespace Vantor.UI;

/// <summary>The controls of one slot on the pawnshop's counter: the timer, the buyer's words and the buttons.</summary>
public partial class SlotPawnshop : SlotDropItem
{
    const string LOCALIZATION_CHARACTER_DIALOG = "pawnshop_character_offer_dialog{0}";

    /// <summary>The number of seconds before the end of a countdown at which the buttons disappear and the next buyer's steps can be heard.</summary>
    const double LastSeconds = 3;

    public GroupTransition slotTransition = null!, characterGroup = null!, waitingButtons = null!, offerButtons = null!;

    /// <summary>The countdown to the next offer.</summary>
    public GroupTransition nextOfferObj = null!;

    /// <summary>The text that is shown while the slot is empty.</summary>
    public GroupTransition noOfferObj = null!;

    /// <summary>The manager's portrait, shown while the manager shortens the wait for the next buyer.</summary>
    public GroupTransition managerBuffTransition = null!;
    public UICharacter character = null!;
    public Text characterText = null!;
    public TimerUI offerTimer = null!;
    public CostButtonUI hurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public ButtonUI checkOfferButton = null!;
    public Text rentedSlotText = null!;

    /// <summary>The plus sign that pulses over an empty slot.</summary>
    AutoScale plusSign = null!;

    string lastOfferId = "";
    int offerTextNumber;
    bool isFistItemPlaced = true, areLastSeconds;

    /// <summary>True if the countdown has ended while a popup was open. The slot is then updated after the popup has closed.</summary>
    bool needsUpdate;

    public PawnshopBuildingMenu pawnshopBuilding { get; private set; } = null!;

    /// <summary>This slot in the 3D room, with its cushion, its item and its buyer.</summary>
    public PawnshopCounterSlot counterSlot { get; private set; } = null!;

    public PawnShopSlotData pawnshopSlotData { get; private set; } = new();

    static SettingsPawnshopScriptable Settings => GameData.Get<SettingsPawnshopScriptable>();

    public PawnshopOfferData? GetOfferData() => pawnshopSlotData.offer;

    public SlotType GetTypeSlot() => pawnshopSlotData.slotType;

    public void InitializePawnshopItemSlot(PawnshopBuildingMenu menu, PawnshopCounterSlot counterSlot, int slotNumber, bool showRemoveButton)
    {
        pawnshopBuilding = menu;
        this.counterSlot = counterSlot;
        checkOfferButton.SetAction(OpenCheckOfferPopup);
        onClickRemove.Add(OnClickRemoveItem);
        InitializeSlot(slotNumber, ValidateSlotCondition, canDragBack: false, showRemoveButton, updatePrefab: true);
    }

    /// <summary>Handles a tap on the slot: chooses an item for an empty slot, opens the buyer's offer, or shows the item's details.</summary>
    void OnTap()
    {
        if (!IsOccupied())
            onClick.Invoke();
        else if (GetOfferData() is { HasBuyer: true })
            OpenCheckOfferPopup();
        else if (pawnshopSlotData.item is { } item)
            Send(new TriggerItemInfoRequest(item));
    }

    // --- data from the server

    public void UpdateSlot(PawnShopSlotData slot)
    {
        pawnshopSlotData = slot;
        needsUpdate = false;
        UpdateSlotNumber(slot.slotNumber);
        UpdateItemCell(slot.item);
        counterSlot.ShowItem(slot.HasItem ? slot.item : null);
        UpdateOffer();
        var rentedHours = slot.GetRemainingRentHours(GameTimeController.GetServerCurrentTime());
        rentedSlotText.Localize(new(TextTables.Pawnshop, "rented_place"), rentedHours).Object.SetActive(rentedHours > 0);
    }

    public void ShowSlot(bool show) => slotTransition.DoTween(show);

    void UpdateOffer()
    {
        var offer = pawnshopSlotData.offer;
        if (!pawnshopSlotData.HasItem || offer?.offerId != lastOfferId)
            ResetOffer();
        if (offer is { HasBuyer: true } && offer.offerId != lastOfferId)
            offerTextNumber = ChooseOfferText(offer.offerId);
        lastOfferId = offer?.offerId ?? "";
        if (offer is null)
            ShowTimerOffer(false);
        else if (offer.HasBuyer)
            SetOffer(offer);
        else
            SetNoOffer(offer);
    }

    /// <summary>Shows or hides the portrait of the manager, who shortens the wait for a buyer. Does nothing unless this slot is waiting for a buyer.</summary>
    public void ToggleManager(bool enable)
    {
        if (GetOfferData() is { HasBuyer: false })
            managerBuffTransition.DoTween(enable);
    }

    public void ResetOffer()
    {
        foreach (var part in (GroupTransition[])[nextOfferObj, noOfferObj, waitingButtons, offerButtons, characterGroup, managerBuffTransition])
            part.DoTween(false);
        offerTimer.StopTimer();
        character.Dispose();
        if (GetOfferData() is not { HasBuyer: true })
            counterSlot.DismissBuyer();
    }

    void SetOffer(PawnshopOfferData offer)
    {
        characterText.Localize(new(TextTables.Pawnshop, TextFormat.FillPlaceholders(LOCALIZATION_CHARACTER_DIALOG, offerTextNumber)));
        var buyerType = Settings.GetCharacterByIndex(offer.character);
        character.FillCharacter(buyerType, ExpressionType.NEUTRAL).Forget();
        ShowOffer(true);
        SetTimer(offer);
        counterSlot.CallBuyer(offer, buyerType, pawnshopSlotData.item!.price, () => characterGroup.DoTween(true));
    }

    /// <summary>Chooses what the buyer says. The choice stays the same for an offer, and differs from what the other buyers are saying.</summary>
    int ChooseOfferText(string offerId)
    {
        var sum = 17u;
        var amount = Math.Max(1, Settings.Data.amountCharacterDialogs);
        foreach (var letter in offerId)
            sum = sum * 131 + letter;
        var slotsWithBuyer = pawnshopBuilding.GetSlots().FindAll(slot => slot != this && slot.GetOfferData() is { HasBuyer: true });
        var chosen = (int)(sum % (uint)amount);
        for (var tries = 1; tries < amount && slotsWithBuyer.Exists(slot => slot.offerTextNumber == chosen); tries++)
            chosen = (chosen + 1) % amount;
        return chosen;
    }

    void SetNoOffer(PawnshopOfferData offer)
    {
        CheckHurryUp();
        ShowOffer(false);
        ToggleManager(GameData.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager.IsActive);
        SetTimer(offer);
    }

    void ShowTimerOffer(bool nextOffer)
    {
        nextOfferObj.DoTween(nextOffer);
        noOfferObj.DoTween(!nextOffer);
    }

    void ShowOffer(bool hasOffer)
    {
        offerButtons.DoTween(hasOffer);
        waitingButtons.DoTween(!hasOffer);
        PositionTimer(hasOffer);
    }

    void SetTimer(PawnshopOfferData offer)
    {
        ShowTimerOffer(true);
        areLastSeconds = false;
        var item = pawnshopSlotData.item!;
        var total = offer.HasBuyer ? Settings.Data.GetOfferTime(item, GameData.Pawnshop.timeBenefit) : Settings.Data.GetTimeByItemData(item, 1);
        if (isFistItemPlaced && HelperCore.CheckTutorial(TutorialStageType.Pawnshop))
        {
            isFistItemPlaced = false;
            total = offer.endTime - GameTimeController.GetServerCurrentTime();
        }

        offerTimer.SetTimer(offer.endTime, OnNeedUpdatePawnshop, total);
    }

    /// <summary>Updates the buttons that shorten the wait for the next buyer.</summary>
    void CheckHurryUp()
    {
        if (GetOfferData() is not { } offer)
            return;

        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Common, "hurry_up"), offer.endTime);
        adHurryUpButton.FillAdButton(end => DoAdHurryUp(end).Forget());
        adHurryUpButton.SetHurryTextFromMinutes(offer.adHurryReductionTime, offer.endTime ?? GameTimeController.GetServerCurrentTime());
    }

    protected override void OnStep()
    {
        plusSign.Enabled = !IsOccupied();
        if (needsUpdate && !IsPopupOpen)
        {
            if (IsOfferOpen)
                ExtendOffer(GetOfferData()!);
            else
                OnNeedUpdatePawnshop();
        }

        if (areLastSeconds || offerTimer.pauseTime || GetOfferData() is not { endTime: { } end } offer
            || (end - GameTimeController.GetServerCurrentTime()).TotalSeconds > LastSeconds)
            return;

        areLastSeconds = true;
        (offer.HasBuyer ? offerButtons : waitingButtons).DoTween(false);
        if (!offer.HasBuyer)
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_STEPS);
    }

    public void PauseTimer(bool pause) => offerTimer.SetPauseTimer(pause);

    /// <summary>True while an ad is playing, or while any popup except the upgrade popup is open.</summary>
    static bool IsPopupOpen => ExpiryGracePeriod.IsAdPlaying
        || GameData.Pages is { HasPopupOpen: true } pages && !pages.IsTopPopup(CityPages.UpgradePopup);

    bool IsOfferOpen => GetOfferData() is { HasBuyer: true } offer && pawnshopBuilding.offerPopup.IsOfferShown(offer);

    /// <summary>Extends an offer that ended while the player was buying gems or watching an ad, so that the player can still accept it.</summary>
    void ExtendOffer(PawnshopOfferData offer)
    {
        needsUpdate = false;
        offer.endTime = GameTimeController.GetServerCurrentTime().AddSeconds(ExpiryGracePeriod.GraceSecondsAfterPopup);
        ShowOffer(true);
        SetTimer(offer);
        pawnshopBuilding.offerPopup.UpdateTimer();
    }

    /// <summary>Loads the pawnshop again when the countdown has ended. If a popup is open, loads the pawnshop after the popup has closed.</summary>
    void OnNeedUpdatePawnshop()
    {
        offerTimer.SetText(StringTables.Get(TextTables.Pawnshop, "right_now"));
        // waits while a popup or an ad is open. After it has closed, waits only if an offer is shown, because the new data could replace this offer
        needsUpdate = IsPopupOpen || ExpiryGracePeriod.HasPopupJustClosed && pawnshopBuilding.offerPopup.transition.hasEntered;
        if (!needsUpdate)
            pawnshopBuilding.OnUpdatePawnshop().Forget();
    }

    // --- actions of the player

    /// <summary>Pays gems to skip the rest of the wait for the next buyer.</summary>
    public void DoHurryUp() => HurryUp(hurryUpButton.costsData ?? []).Forget();

    /// <returns>A task that ends when the next buyer has come.</returns>
    public Task HurryUp(CostData[] costs)
    {
        var nextOfferTask = pawnshopBuilding.DoHurryUp(this, paysWithAd: false);
        Send(new OnHurryUpPaid(costs, GameFeature.PAWN_SHOP));
        return nextOfferTask;
    }

    public Task DoAdHurryUp(OnShowAdEnd end) => pawnshopBuilding.DoHurryUp(this, paysWithAd: true);

    public void AcceptOffer(PawnshopOfferData offer) => pawnshopBuilding.AcceptOffer(this, offer).Forget();

    public void OpenCheckOfferPopup()
    {
        GameData.Pawnshop.SetSelectedSlot(this);
        pawnshopBuilding.OpenOffer();
    }

    void OnClickRemoveItem()
    {
        GameData.Pawnshop.SetSelectedSlot(this);
        pawnshopBuilding.OpenRemoveItemPopup();
    }

    public void ConfirmRemoveItem(CurrencyType currency) => pawnshopBuilding.RemoveItem(this, currency).Forget();

    /// <summary>Returns whether an item may be sold. If it is important or a collection needs it, asks the player first.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell itemCell)
    {
        var item = itemCell.runtimeItemData!;
        pawnshopBuilding.SetQuestionOpen(true);
        try
        {
            if (!await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.PAWN_SHOP, item) || !await CheckCollections(item))
                return false;
        }
        finally
        {
            pawnshopBuilding.SetQuestionOpen(false);
        }

        Send(new TriggerAudio(droppedSound));
        pawnshopBuilding.SetRequestPostAddItemPawnshop(slotNumber, item).Forget();
        return true;
    }

    Task<bool> CheckCollections(RuntimeItemData item) =>
        item.state == ItemState.NORMAL && item.Definition.GetCollection()?.IsEnable() == true && item.Definition.IsTradable()
            ? pawnshopBuilding.CollectionCheck(isRepeated: !GameData.Collections
                .CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId), item)
            : Task.FromResult(true);
}
