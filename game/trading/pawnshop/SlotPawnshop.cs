namespace Vantor.UI;

/// <summary>The controls of one slot on the pawnshop's counter: the timer, the buyer's words and the buttons.</summary>
public partial class SlotPawnshop : SlotDropItem
{
    const string LOCALIZATION_CHARACTER_DIALOG = "pawnshop_character_offer_dialog{0}";

    /// <summary>The number of seconds before the end of a countdown at which the buttons disappear and the next buyer's steps can be heard.</summary>
    const double LastSeconds = 3;

    /// <summary>How long the picture of a tapped item flies from its card to the cushion.</summary>
    public const float ItemFlightSeconds = 0.4f;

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

    /// <summary>Lets the plus sign over an empty slot grow and shrink.</summary>
    AutoScale plusSignPulse = null!;

    /// <summary>The id of the offer that the slot shows; empty if there is none.</summary>
    string lastOfferId = "";

    /// <summary>The number of the text that the buyer says.</summary>
    int offerTextNumber;

    /// <summary>True until this slot has shown a countdown during the pawnshop's tutorial.</summary>
    bool isFistItemPlaced = true;

    /// <summary>True if the buttons are already hidden, because the countdown ends in a few seconds.</summary>
    bool areButtonsHidden;

    /// <summary>True if the countdown has ended while a popup was open. The pawnshop's data is then loaded again after the popup has closed.</summary>
    bool isReloadPostponed;

    public PawnshopBuildingMenu pawnshopBuilding { get; private set; } = null!;

    /// <summary>This slot in the 3D room, with its cushion, its item and its buyer.</summary>
    public PawnshopCounterSlot counterSlot { get; private set; } = null!;

    public PawnShopSlotData pawnshopSlotData { get; private set; } = new();

    static SettingsPawnshopScriptable Settings => GameData.Get<SettingsPawnshopScriptable>();

    public PawnshopOfferData? GetOfferData() => pawnshopSlotData.offer;

    /// <summary>True while a buyer waits for the player's answer.</summary>
    public bool HasBuyer => GetOfferData() is { HasBuyer: true };

    public SlotType GetTypeSlot() => pawnshopSlotData.slotType;

    public void InitializePawnshopItemSlot(PawnshopBuildingMenu menu, PawnshopCounterSlot counterSlot, int slotNumber, bool showRemoveButton)
    {
        pawnshopBuilding = menu;
        this.counterSlot = counterSlot;
        speechBalloonFollower.target = counterSlot.SpeechBalloonPoint;
        checkOfferButton.SetAction(OpenCheckOfferPopup);
        onClickRemove.Add(OnClickRemoveItem);
        InitializeSlot(slotNumber, ValidateSlotCondition, canDragBack: false, showRemoveButton, updatePrefab: true);
    }

    /// <summary>Handles a tap on the slot: chooses an item for an empty slot, opens the buyer's offer, or shows the item's details.</summary>
    void OnTap()
    {
        if (!IsOccupied())
            onClick.Invoke();
        else if (HasBuyer)
            OpenCheckOfferPopup();
        else if (pawnshopSlotData.item is { } item)
            Send(new TriggerItemInfoRequest(item));
    }

    // --- data from the server

    /// <summary>Shows new data from the server: the item, the buyer's offer, and for how many hours the player has rented the slot.</summary>
    public void UpdateSlot(PawnShopSlotData slot)
    {
        // a postponed reload isn't needed any more, because this data is new
        pawnshopSlotData = slot;
        isReloadPostponed = false;
        UpdateSlotNumber(slot.slotNumber);

        // the slot holds the item, and the room shows it as a model on the counter
        UpdateItemCell(slot.item);
        counterSlot.ShowItem(slot.HasItem ? slot.item : null);
        UpdateOffer();

        // 0 if the player owns the slot
        var rentedHours = slot.GetRemainingRentHours(GameTimeController.GetServerCurrentTime());
        rentedSlotText.Localize(new(TextTables.Pawnshop, "rented_place"), rentedHours);
        rentedSlotText.Object.SetActive(rentedHours > 0);
    }

    public void ShowSlot(bool show) => slotTransition.DoTween(show);

    /// <summary>Shows the buyer's offer or, if no buyer has come yet, the countdown to the next one. For an empty slot, shows only a text.</summary>
    void UpdateOffer()
    {
        var offer = pawnshopSlotData.offer;
        var hasOfferChanged = offer is null || offer.offerId != lastOfferId;
        lastOfferId = offer?.offerId ?? "";
        if (hasOfferChanged || !pawnshopSlotData.HasItem)
            ResetOffer();

        // an offer without a buyer only says when the next buyer comes
        if (offer is null)
            ShowEmptySlotText();
        else if (offer.HasBuyer)
            ShowBuyersOffer(offer, isNew: hasOfferChanged);
        else
            ShowWaitForBuyer(offer);
    }

    void ShowBuyersOffer(PawnshopOfferData offer, bool isNew)
    {
        if (isNew)
            offerTextNumber = ChooseOfferText(offer.offerId);
        SetOffer(offer);
    }

    void ShowWaitForBuyer(PawnshopOfferData offer) => SetNoOffer(offer);

    /// <summary>Shows or hides the portrait of the manager, who shortens the wait for a buyer. Does nothing unless this slot is waiting for a buyer.</summary>
    public void ToggleManager(bool enable)
    {
        if (GetOfferData() is { HasBuyer: false })
            managerBuffTransition.DoTween(enable);
    }

    /// <summary>Hides everything that belongs to the last offer. The slot already has its new data when this is called.</summary>
    public void ResetOffer()
    {
        GroupTransition[] offerParts = [nextOfferObj, noOfferObj, waitingButtons, offerButtons, characterGroup, managerBuffTransition];
        foreach (var part in offerParts)
            part.Hide();
        offerTimer.StopTimer();
        character.Dispose();

        // if the new data contains the next buyer, the last one leaves when SetOffer calls the next one
        var hasNextBuyer = HasBuyer;
        if (!hasNextBuyer)
            counterSlot.DismissBuyer();
    }

    /// <summary>Shows the offer of a buyer, who comes to the counter.</summary>
    void SetOffer(PawnshopOfferData offer)
    {
        var buyersTextKey = TextFormat.FillPlaceholders(LOCALIZATION_CHARACTER_DIALOG, offerTextNumber);
        characterText.Localize(new(TextTables.Pawnshop, buyersTextKey));

        var buyerType = Settings.GetCharacterByIndex(offer.character);
        character.FillCharacter(buyerType, ExpressionType.NEUTRAL).Forget();
        ShowOffer(hasOffer: true);
        SetTimer(offer);

        // behind the offer's popup, the next buyer is there at once, and can pay as soon as the player accepts the new offer
        var isCounterCovered = pawnshopBuilding.offerPopup.IsWaitingForNextBuyerAt(this);
        counterSlot.CallBuyer(offer, buyerType, pawnshopSlotData.item!.price, isCounterCovered, onReachedCounter: () => characterGroup.Show());
    }

    /// <summary>Chooses what the buyer says. The choice stays the same for an offer, and differs from what the other buyers are saying.</summary>
    int ChooseOfferText(string offerId)
    {
        var textCount = Math.Max(1, Settings.Data.amountCharacterDialogs);
        var otherSlotsWithBuyer = pawnshopBuilding.GetSlots().FindAll(slot => slot != this && slot.HasBuyer);

        // begins with a text that depends only on the offer, and takes the next one while another buyer says the same
        var chosenText = (int)(CalculateHash(offerId) % (uint)textCount);
        for (var triedTexts = 1; triedTexts < textCount && IsUsedByOtherBuyer(chosenText); triedTexts++)
            chosenText = (chosenText + 1) % textCount;
        return chosenText;

        bool IsUsedByOtherBuyer(int textNumber) => otherSlotsWithBuyer.Exists(slot => slot.offerTextNumber == textNumber);
    }

    /// <summary>Returns a number that is always the same for the same text.</summary>
    static uint CalculateHash(string text)
    {
        var hash = 17u;
        foreach (var letter in text)
            hash = hash * 131 + letter;
        return hash;
    }

    /// <summary>Shows the countdown to the next buyer, with the buttons that shorten it.</summary>
    void SetNoOffer(PawnshopOfferData offer)
    {
        CheckHurryUp();
        ShowOffer(hasOffer: false);
        ToggleManager(GameData.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager.IsActive);
        SetTimer(offer);
    }

    void ShowCountdown() => ShowTimerOffer(nextOffer: true);

    void ShowEmptySlotText() => ShowTimerOffer(nextOffer: false);

    /// <param name="nextOffer">True to show the countdown to the next offer or to the end of the current one, false to show the text for an empty slot.</param>
    void ShowTimerOffer(bool nextOffer)
    {
        nextOfferObj.DoTween(nextOffer);
        noOfferObj.DoTween(!nextOffer);
    }

    /// <summary>
    /// Prepares the controls for an offer, whose button appears when the buyer stands at the counter. Without an offer, shows the buttons that shorten the
    /// wait for a buyer, except in the last seconds of the countdown.
    /// </summary>
    void ShowOffer(bool hasOffer)
    {
        if (!hasOffer)
            offerButtons.Hide();
        waitingButtons.DoTween(!hasOffer && !IsCountdownEnding);
        PositionTimer(hasOffer);
    }

    /// <summary>Shows the button that opens the offer, except in the offer's last seconds.</summary>
    void ShowOfferButton() => offerButtons.DoTween(!IsCountdownEnding);

    /// <summary>Starts the countdown to the end of a buyer's offer or, if no buyer has come yet, to the arrival of the next one.</summary>
    void SetTimer(PawnshopOfferData offer)
    {
        ShowCountdown();

        // the next buyer's steps are heard only once, even if the slot is updated in the last seconds
        areButtonsHidden &= IsCountdownEnding;

        // the first buyer of the tutorial comes earlier than usual
        var isFirstOfTutorial = TryBeginFirstTutorialCountdown();
        var timeLeft = offer.endTime - GameTimeController.GetServerCurrentTime();
        var wholeTime = isFirstOfTutorial ? timeLeft : GetUsualWaitingTime(offer);

        // the ring around the timer shows which part of the whole time is left
        offerTimer.SetTimer(offer.endTime, callback: OnNeedUpdatePawnshop, totalTime: wholeTime);
    }

    /// <summary>Returns true only once: for the slot's first countdown during the pawnshop's tutorial.</summary>
    bool TryBeginFirstTutorialCountdown()
    {
        if (!isFistItemPlaced || !HelperCore.CheckTutorial(TutorialStageType.Pawnshop))
            return false;

        isFistItemPlaced = false;
        return true;
    }

    /// <summary>Returns how long a buyer waits for the player's answer or, if no buyer has come yet, how long the player waits for one.</summary>
    TimeSpan? GetUsualWaitingTime(PawnshopOfferData offer)
    {
        var item = pawnshopSlotData.item!;
        return offer.HasBuyer ? Settings.Data.GetOfferDuration(item, GameData.Pawnshop.timeBenefit) : Settings.Data.GetTimeByItemData(item, benefitTime: 1);
    }

    void CheckHurryUp() => FillHurryUpButtons();

    /// <summary>Fills the two buttons that shorten the wait for the next buyer: one for gems, and one that plays an ad.</summary>
    void FillHurryUpButtons()
    {
        if (GetOfferData() is not { } offer)
            return;

        // the price in gems falls as less time is left until the next buyer comes
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Common, "hurry_up"), offer.endTime);
        adHurryUpButton.FillAdButton(onFullAdWatchedCallback: ad => DoAdHurryUp(ad).Forget());

        // the label of the ad button says how many minutes the ad saves
        var nextBuyerTime = offer.endTime ?? GameTimeController.GetServerCurrentTime();
        adHurryUpButton.SetHurryTextFromMinutes(offer.adHurryReductionTime, endTime: nextBuyerTime);
    }

    protected override void OnStep()
    {
        plusSignPulse.Enabled = !IsOccupied();

        // during a sale, the slot is already empty, but the buyer still takes the item. The plus sign and the text would cover the buyer's hands
        var isSaleShown = counterSlot.IsSaleShown;
        plusSignPulse.Object.SetActive(!isSaleShown);
        emptySlotSign.SetActive(!isSaleShown);

        // the countdown has ended while a popup was open, and the popup is closed now
        if (isReloadPostponed && !IsPopupOpen)
            ExtendOfferOrReload();

        if (HasBuyer && counterSlot.IsBuyerAtCounter && !offerButtons.hasEntered)
            ShowOfferButton();
        HideButtonsInLastSeconds();
    }

    /// <summary>Called if the countdown has ended while a popup was open. Gives the player more time for an open offer, or loads the next one.</summary>
    void ExtendOfferOrReload()
    {
        if (IsOfferOpen)
            ExtendOffer(GetOfferData()!);
        else
            OnNeedUpdatePawnshop();
    }

    /// <summary>True in the last seconds of the countdown to the next buyer or to the end of an offer.</summary>
    bool IsCountdownEnding
    {
        get
        {
            var timeLeft = GetOfferData()?.endTime - GameTimeController.GetServerCurrentTime();
            return timeLeft?.TotalSeconds <= LastSeconds;
        }
    }

    /// <summary>Hides the buttons a few seconds before the end of the countdown, so that the player doesn't tap them too late.</summary>
    void HideButtonsInLastSeconds()
    {
        var isCountdownPaused = offerTimer.pauseTime;
        if (areButtonsHidden || isCountdownPaused || !IsCountdownEnding)
            return;

        areButtonsHidden = true;
        if (HasBuyer)
            offerButtons.Hide();
        else
        {
            // the next buyer is already coming
            waitingButtons.Hide();
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_STEPS);
        }
    }

    public void PauseTimer(bool pause) => offerTimer.SetPauseTimer(pause);

    /// <summary>True while an ad is playing, or while any popup except the upgrade popup is open.</summary>
    static bool IsPopupOpen => ExpiryGracePeriod.IsAdPlaying
        || GameData.Pages.HasPopupOpen && !GameData.Pages.IsTopPopup(CityPages.UpgradePopup);

    /// <summary>True if the player is looking at an offer again after a visit to another popup, such as the store.</summary>
    bool HasPlayerJustReturnedToOffer => pawnshopBuilding.offerPopup.transition.hasEntered && ExpiryGracePeriod.HasPopupJustClosed;

    /// <summary>True while the popup shows the offer for the item in this slot.</summary>
    bool IsOfferOpen => GetOfferData() is { HasBuyer: true } offer && pawnshopBuilding.offerPopup.IsOfferShown(offer);

    /// <summary>Extends an offer that ended while the player was buying gems or watching an ad, so that the player can still accept it.</summary>
    void ExtendOffer(PawnshopOfferData offer)
    {
        isReloadPostponed = false;
        offer.endTime = GameTimeController.GetServerCurrentTime().AddSeconds(ExpiryGracePeriod.GraceSecondsAfterPopup);
        ShowOffer(hasOffer: true);
        ShowOfferButton();
        SetTimer(offer);
        pawnshopBuilding.offerPopup.UpdateTimer();
    }

    /// <summary>Called when the countdown has ended. Loads the pawnshop again, or postpones this while the player is looking at a popup.</summary>
    void OnNeedUpdatePawnshop()
    {
        offerTimer.SetText(StringTables.Get(TextTables.Pawnshop, "right_now"));

        // new data could replace the offer that the player wants to accept
        isReloadPostponed = IsPopupOpen || HasPlayerJustReturnedToOffer;
        if (!isReloadPostponed)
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

    /// <summary>Called when the player has dropped an item into this slot. Puts the item on sale. Returns false if the player keeps the item.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell itemCell)
    {
        var item = itemCell.runtimeItemData!;
        var canBeSold = await ConfirmSale(item);
        if (!canBeSold)
            return false;

        LetItemFlyFromCard(itemCell, item.itemConfigId);

        // the slot already shows the item while the server handles the request
        Send(new TriggerAudio(droppedSound));
        pawnshopBuilding.SetRequestPostAddItemPawnshop(slotNumber, item).Forget();
        return true;
    }

    /// <summary>Lets the picture of a tapped item fly from its card to the cushion, where the item's model then takes its place.</summary>
    void LetItemFlyFromCard(ItemCell card, string itemConfigId)
    {
        // the player may have left while a popup asked about the item
        if (IsDestroyed || card.IsDestroyed)
            return;

        var start = card.Rect.WorldBounds.Centre;
        var wasDraggedHere = Rect.Contains(start);
        if (wasDraggedHere)
            return;

        const float pictureSize = 130, firstScale = 0.6f;
        var picture = draggingParent.AddEmptyPicture(pictureSize);
        picture.PinAt(Anchor.Centre, size: new(pictureSize));
        picture.Picture = Icons.GetModelPicture(itemConfigId);
        ShowFlight(progress: 0);
        picture.TweenValue(static () => 0, 1, ShowFlight, ItemFlightSeconds, Ease.Linear).OnEnd = picture.Object.Destroy;

        // the model appears a little earlier, so that the item is always visible
        const float overlapSeconds = 0.05f;
        counterSlot.LetNextItemArriveIn(ItemFlightSeconds - overlapSeconds);

        void ShowFlight(float progress)
        {
            // the picture flies in an arc, because its height changes faster at first. The counter may scroll during the flight
            var end = World.Cameras.WorldToScreen(counterSlot.ItemPosition);
            var x = Maths.Lerp(start.X, end.X, Ease.QuadInOut.GetProgress(progress));
            var y = Maths.Lerp(start.Y, end.Y, Ease.QuadOut.GetProgress(progress));
            picture.Object.Position = new(x, y, 0);
            picture.Object.LocalScale = new(Maths.Lerp(firstScale, 1, progress));
        }
    }

    /// <summary>Returns whether an item may be sold. Asks the player first if the item is important or belongs to a collection.</summary>
    async Task<bool> ConfirmSale(RuntimeItemData item)
    {
        pawnshopBuilding.SetQuestionOpen(true);
        try
        {
            return await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.PAWN_SHOP, item) && await ConfirmSaleOfCollectionItem(item);
        }
        finally
        {
            pawnshopBuilding.SetQuestionOpen(false);
        }
    }

    /// <summary>Returns whether an item may be sold. If it belongs to a collection, asks the player first.</summary>
    async Task<bool> ConfirmSaleOfCollectionItem(RuntimeItemData item)
    {
        // dirty and broken items can't be placed in a collection
        if (item.state != ItemState.NORMAL)
            return true;

        var belongsToCollection = item.Definition.GetCollection()?.IsEnable() == true;
        if (!belongsToCollection || !item.Definition.IsTradable())
            return true;

        var isNeeded = GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId);
        return await pawnshopBuilding.CollectionCheck(isRepeated: !isNeeded, item);
    }
}
