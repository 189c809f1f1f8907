namespace Vantor.UI;

/// <summary>What is seen of one place of the counter beside find and buyer: how long it still takes, what the buyer says, and what the player can do.</summary>
public partial class SlotPawnshop : SlotDropItem
{
    const string LOCALIZATION_CHARACTER_DIALOG = "pawnshop_character_offer_dialog{0}";

    /// <summary>In the last seconds before somebody comes steps are heard, and nothing is for sale that would be over at once.</summary>
    const double LastSeconds = 3;

    public GroupTransition slotTransition = null!, characterGroup = null!, waitingButtons = null!, offerButtons = null!;

    /// <summary>The time that is left, and what is said of a place where nothing is due.</summary>
    public GroupTransition nextOfferObj = null!, noOfferObj = null!;

    /// <summary>The manager hurries the next buyer.</summary>
    public GroupTransition managerBuffTransition = null!;
    public UICharacter character = null!;
    public Text characterText = null!;
    public TimerUI offerTimer = null!;
    public CostButtonUI hurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public ButtonUI checkOfferButton = null!;
    public Text rentedSlotText = null!;

    /// <summary>Breathes over a free cushion.</summary>
    AutoScale invitation = null!;

    string lastOfferId = "";
    int line;
    bool isFistItemPlaced = true, areLastSeconds;

    /// <summary>Its countdown has ended while the player read something.</summary>
    bool isDue;

    public PawnshopBuildingMenu pawnshopBuilding { get; private set; } = null!;

    /// <summary>The place in the room.</summary>
    public CounterPlace place { get; private set; } = null!;

    public PawnShopSlotData pawnshopSlotData { get; private set; } = new();

    static SettingsPawnshopScriptable Settings => Containers.Get<SettingsPawnshopScriptable>();

    static RuntimePawnshopData Pawnshop => Containers.Get<RuntimePawnshopScriptable>().Data;

    public PawnshopOfferData? GetOfferData() => pawnshopSlotData.offer;

    public SlotType GetTypeSlot() => pawnshopSlotData.slotType;

    public void InitializePawnshopItemSlot(PawnshopBuildingMenu page, CounterPlace place, int slotNumber, bool showRemoveButton)
    {
        (pawnshopBuilding, this.place) = (page, place);
        checkOfferButton.SetAction(OpenCheckOfferPopup);
        onClickRemove.Add(OnClickRemoveItem);
        InitializeSlot(slotNumber, ValidateSlotCondition, canDragBack: false, showRemoveButton, updatePrefab: true);
    }

    /// <summary>The place itself was tapped: what there is to do with it is done.</summary>
    void OnTap()
    {
        if (!IsOccupied())
            onClick.Invoke();
        else if (GetOfferData() is { IsOnTable: true })
            OpenCheckOfferPopup();
        else if (pawnshopSlotData.item is { } item)
            Send(new TriggerItemInfoRequest(item));
    }

    // --- what the server says

    public void UpdateSlot(PawnShopSlotData slot)
    {
        (pawnshopSlotData, isDue) = (slot, false);
        UpdateSlotNumber(slot.slotNumber);
        UpdateItemCell(slot.item);
        place.Lay(slot.HasItem ? slot.item : null);
        UpdateOffer();
        var rentedHours = slot.GetRentedHours(GameTimeController.GetServerCurrentTime());
        rentedSlotText.Localized(new(Texts.Pawnshop, "rented_place"), rentedHours).Object.SetActive(rentedHours > 0);
    }

    public void ShowSlot(bool show) => slotTransition.DoTween(show);

    void UpdateOffer()
    {
        var offer = pawnshopSlotData.offer;
        if (!pawnshopSlotData.HasItem || offer?.offerId != lastOfferId)
            ResetOffer();
        if (offer is { IsOnTable: true } && offer.offerId != lastOfferId)
            line = ChooseLine(offer.offerId);
        lastOfferId = offer?.offerId ?? "";
        if (offer is null)
            ShowTimerOffer(false);
        else if (offer.IsOnTable)
            SetOffer(offer);
        else
            SetNoOffer(offer);
    }

    /// <summary>A buyer who is here takes his time.</summary>
    public void ToggleManager(bool enable)
    {
        if (GetOfferData() is { IsOnTable: false })
            managerBuffTransition.DoTween(enable);
    }

    public void ResetOffer()
    {
        foreach (var part in (GroupTransition[])[nextOfferObj, noOfferObj, waitingButtons, offerButtons, characterGroup, managerBuffTransition])
            part.DoTween(false);
        offerTimer.StopTimer();
        character.Dispose();
        if (GetOfferData() is not { IsOnTable: true })
            place.SendAway();
    }

    void SetOffer(PawnshopOfferData offer)
    {
        characterText.Localized(new(Texts.Pawnshop, TextFormat.Fill(LOCALIZATION_CHARACTER_DIALOG, line)));
        var who = Settings.GetCharacterByIndex(offer.character);
        character.FillCharacter(who, ExpressionType.NEUTRAL).Forget();
        ShowOffer(true);
        SetTimer(offer);
        place.Call(offer, who, pawnshopSlotData.item!.price, () => characterGroup.DoTween(true));
    }

    /// <summary>Any of the lines that nobody else at the counter says. It stays as long as the offer.</summary>
    int ChooseLine(string offerId)
    {
        var (sum, amount) = (17u, Math.Max(1, Settings.Data.amountCharacterDialogs));
        foreach (var letter in offerId)
            sum = sum * 131 + letter;
        var others = pawnshopBuilding.GetSlots().FindAll(slot => slot != this && slot.GetOfferData() is { IsOnTable: true });
        var chosen = (int)(sum % (uint)amount);
        for (var tries = 1; tries < amount && others.Exists(slot => slot.line == chosen); tries++)
            chosen = (chosen + 1) % amount;
        return chosen;
    }

    void SetNoOffer(PawnshopOfferData offer)
    {
        CheckHurryUp();
        ShowOffer(false);
        ToggleManager(Containers.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager.IsActive);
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
        PlaceTime(hasOffer);
    }

    void SetTimer(PawnshopOfferData offer)
    {
        ShowTimerOffer(true);
        areLastSeconds = false;
        var item = pawnshopSlotData.item!;
        var total = offer.IsOnTable ? Settings.Data.GetOfferTime(item, Pawnshop.timeBenefit) : Settings.Data.GetTimeByItemData(item, 1);
        if (isFistItemPlaced && HelperCore.CheckTutorial(TutorialStageType.Pawnshop))
        {
            isFistItemPlaced = false;
            total = offer.endTime - GameTimeController.GetServerCurrentTime();
        }
        offerTimer.SetTimer(offer.endTime, OnNeedUpdatePawnshop, total);
    }

    /// <summary>The price of the rest of the wait.</summary>
    void CheckHurryUp()
    {
        if (GetOfferData() is not { } offer)
            return;
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(Texts.Base, "hurry_up"), offer.endTime);
        adHurryUpButton.FillAdButton(end => DoAdHurryUp(end).Forget());
        adHurryUpButton.SetHurryTextFromMinutes(offer.adHurryReductionTime, offer.endTime ?? GameTimeController.GetServerCurrentTime());
    }

    protected override void OnStep()
    {
        invitation.Enabled = !IsOccupied();
        if (isDue && !IsReading)
        {
            if (IsLookedAt)
                Prolong(GetOfferData()!);
            else
                OnNeedUpdatePawnshop();
        }
        if (areLastSeconds || offerTimer.pauseTime || GetOfferData() is not { endTime: { } end } offer || (end - GameTimeController.GetServerCurrentTime()).TotalSeconds > LastSeconds)
            return;
        areLastSeconds = true;
        (offer.IsOnTable ? offerButtons : waitingButtons).DoTween(false);
        if (!offer.IsOnTable)
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_STEPS);
    }

    public void PauseTimer(bool pause) => offerTimer.SetPauseTimer(pause);

    /// <summary>A window lies over the shop, other than the one in which it grows, or a play.</summary>
    static bool IsReading => Errand.IsInPlay || Containers.Get<RuntimePagesScriptable>().Data is { HasPopupOpen: true } pages && pages.GetCurrentPopup() != CityPages.Upgrade;

    bool IsLookedAt => GetOfferData() is { IsOnTable: true } offer && pawnshopBuilding.offerPopup.Shows(offer);

    /// <summary>The player was only away for the gems or the play that a better offer costs: he still decides about this one.</summary>
    void Prolong(PawnshopOfferData offer)
    {
        isDue = false;
        offer.endTime = GameTimeController.GetServerCurrentTime().AddSeconds(Errand.SecondsAfter);
        ShowOffer(true);
        SetTimer(offer);
        pawnshopBuilding.offerPopup.ShowTime();
    }

    /// <summary>The countdown has ended. Whoever reads something finishes first.</summary>
    void OnNeedUpdatePawnshop()
    {
        offerTimer.SetText(StringTables.Get(Texts.Pawnshop, "right_now"));
        // a new buyer at any place would send away the one with whom the player still deals
        isDue = IsReading || Errand.IsJustOver && pawnshopBuilding.offerPopup.transition.hasEntered;
        if (!isDue)
            pawnshopBuilding.OnUpdatePawnshop().Forget();
    }

    // --- what the player does

    /// <summary>Sells the rest of the wait, also from the popup about the offer.</summary>
    public void DoHurryUp() => HurryUp(hurryUpButton.costsData ?? []).Forget();

    /// <returns>Ends when the next buyer is here.</returns>
    public Task HurryUp(CostData[] costs)
    {
        var comes = pawnshopBuilding.DoHurryUp(this, boughtAD: false);
        Send(new OnHurryUpPaid(costs, GameFeature.PAWN_SHOP));
        return comes;
    }

    public Task DoAdHurryUp(OnShowAdEnd end) => pawnshopBuilding.DoHurryUp(this, boughtAD: true);

    public void AcceptOffer(PawnshopOfferData offer) => pawnshopBuilding.AcceptOffer(this, offer).Forget();

    public void OpenCheckOfferPopup()
    {
        Pawnshop.SetSelectedSlot(this);
        pawnshopBuilding.OpenOffer();
    }

    void OnClickRemoveItem()
    {
        Pawnshop.SetSelectedSlot(this);
        pawnshopBuilding.OpenRemoveItemPopup();
    }

    public void ConfirmRemoveItem(CurrencyType currency) => pawnshopBuilding.RemoveItem(this, currency).Forget();

    /// <summary>Lets the player think twice about what a collection needs.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell itemCell)
    {
        var item = itemCell.runtimeItemData!;
        pawnshopBuilding.RestForQuestion(true);
        try
        {
            if (!await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.PAWN_SHOP, item) || !await CheckCollections(item))
                return false;
        }
        finally
        {
            pawnshopBuilding.RestForQuestion(false);
        }
        Send(new TriggerAudio(droppedSound));
        pawnshopBuilding.SetRequestPostAddItemPawnshop(slotNumber, item).Forget();
        return true;
    }

    Task<bool> CheckCollections(RuntimeItemData item) =>
        item.state == ItemState.NORMAL && item.Kind.GetCollection()?.IsEnable() == true && item.Kind.IsTradable()
            ? pawnshopBuilding.CollectionCheck(isRepeated: !Containers.Get<RuntimeCollectionsScriptable>().CurrentData.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId), item)
            : Task.FromResult(true);
}
