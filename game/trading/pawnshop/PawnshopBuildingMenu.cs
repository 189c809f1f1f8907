using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The pawnshop's page. It shows the slots on the counter and the player's inventory, and sends the pawnshop's requests.</summary>
public partial class PawnshopBuildingMenu : ItemSlotsMenu
{
    const string MANAGER_ICON_LOCALIZATION_KEY = "manager_reduce_time_button",
        MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY = "manager_popup", ManagerId = "pawnshop";
    const string CONFIRM_SELL_REPEATED_KEY = "scout_pawnshop_trade", CONFIRM_SELL_NEW_KEY = "scout_pawnshop_collection",
        CONFIRM_SELL_REPEATED_BUTTON_KEY = "go_to_trade", CONFIRM_SELL_NEW_BUTTON_KEY = "go_to_collections",
        CONFIRM_SELL_REPEATED_DATE = "confirm_sell_repeated_date", CollectionsPath = "collection_path";

    /// <summary>The highest number of slots on the counter. With so many, the player can't rent another one.</summary>
    const int max_slots = 9;
    const int MaxTillSounds = 7;
    const float TillSoundSeconds = 0.2f;

    public PawnshopRoom room = null!;
    public GroupTransition noItemMessage = null!;
    public PawnshopCheckOfferPopup offerPopup = null!;
    public PawnshopRemoveItemPopup removeItemPopup = null!;
    public ScoutDialog scoutDialog = null!;
    public GroupTransition dialogTransition = null!;
    public UICharacter character = null!;
    public ManagerController managerController = null!;

    readonly List<SlotPawnshop> slotsPawnshop = [];

    /// <summary>Numbers of the slots whose new item the server hasn't confirmed yet. Updates leave these slots unchanged.</summary>
    readonly HashSet<int> unconfirmedSlotNumbers = [];

    /// <summary>The item that the scout's popup will select if the player decides to exchange it instead of selling it.</summary>
    RuntimeItemData? repeatedItem;

    /// <summary>True while the player is asked about an item that was put into a slot.</summary>
    bool isQuestionOpen;

    /// <summary>True if a buyer was in the shop in the last step.</summary>
    bool hadBuyerInside;

    /// <summary>Raised after all slots have been updated with new data from the server.</summary>
    public event Action? OnUpdateSlots;

    static SlotsMetadata SlotMetadata => GameData.Get<RuntimeSlotsMetadata>().Data;

    static SettingsPawnshopData PawnshopSettings => GameData.Get<SettingsPawnshopScriptable>().Data;

    static GameUpdateResponseFeedbackData Feedback => GameData.Get<RuntimeGameUpdateResponseFeedback>().Data;

    string PlayerBuildingId => GameData.Pawnshop.playerPawnshop?.playerBuildingId ?? "";

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CancelItemDrop();
    }

    // --- opening and closing

    public override async Task Load()
    {
        ResetSlots();
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.PAWNSHOP);
        await GameData.Get<RuntimePawnshopScriptable>().LoadBuilding(GetBuildingId(BuildingType.PAWNSHOP) ?? "");
        await BuildMeshesOfItemsOnCounter();
    }

    /// <summary>Builds the models of the items on another thread, so that the game doesn't stutter when the room appears.</summary>
    static async Task BuildMeshesOfItemsOnCounter()
    {
        var itemIds = GameData.Pawnshop.Slots.Where(static slot => slot.HasItem).Select(static slot => slot.item!.itemConfigId);
        var itemModels = itemIds.Where(ModelLibrary.Shared.ContainsModel).Select(static itemId => (Model: itemId, State: "")).ToArray();
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(itemModels));
    }

    public override void FillMenu()
    {
        base.FillMenu();

        // shows the slots on the counter
        Refresh();
        inventory.FillList();
        FillManager();

        // the first slot stays touchable while a tutorial blocks all other taps
        if (slotsPawnshop.Count > 0)
            slotsPawnshop[0].Object.Add<TagIgnoreDisableComponent>();
        OpenDrawerIfPlayerHasItems();
    }

    /// <summary>Shows the manager whom the player has hired, or the offer to hire one.</summary>
    void FillManager()
    {
        var managerSettings = GameData.Get<SettingsBuffsScriptable>().Data.pawnshopManager;
        var playersManager = GameData.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager;
        managerController.InitializeManager(managerSettings, playersManager, ManagerId,
            iconLocalized: StringTables.Get(TextTables.Pawnshop, MANAGER_ICON_LOCALIZATION_KEY),
            popUpLocalized: StringTables.Get(TextTables.Pawnshop, MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY));
    }

    void OpenDrawerIfPlayerHasItems()
    {
        if (GameData.Inventory.itemsData.Count > 0)
            OpenOrCloseDrawer();
    }

    public override void LeaveBuilding()
    {
        CancelItemDrop();
        base.LeaveBuilding();
    }

    void ResetSlots()
    {
        inventory.Clear();
        foreach (var slot in slotsPawnshop)
            slot.Object.Destroy();
        slotsPawnshop.Clear();
    }

    // --- slots

    public List<SlotPawnshop> GetSlots() => slotsPawnshop;

    /// <summary>Returns the free slot for a tapped item. Rented slots come first, because they expire.</summary>
    public override SlotDropItem? GetEmptySlot()
    {
        var rentedSlot = slotsPawnshop.FindLast(static slot => slot.IsFree && slot.GetTypeSlot() == SlotType.RENTAL);
        return rentedSlot ?? slotsPawnshop.Find(static slot => slot.IsFree);
    }

    /// <summary>Updates the waiting times and all slots. Also called when the player upgrades the building while the page is open.</summary>
    public override void Refresh()
    {
        var building = GetBuilding(BuildingType.PAWNSHOP);
        var waitingTimePercent = building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.TIME);
        GameData.Pawnshop.SetBenefits(waitingTimePercent ?? 100);
        UpdateSlots();
    }

    /// <summary>Shows the current data of all slots, and the slots that the player can still buy, rent or unlock.</summary>
    public void UpdateSlots()
    {
        if (GameData.Pawnshop.playerPawnshop is not { pawnshopSlots: { } slots } shop)
            return;

        RemoveEndedSlots(remainingSlotCount: slots.Length);
        for (var index = 0; index < slots.Length; index++)
            UpdateSlot(index, slots[index]);

        UpdateEmptyCounterMessage();
        var hasSpaceForRentSlot = slots.Length < max_slots;
        ShowExtraSlots(shop.boughtSlots, PawnshopSettings.purchasableSlots, PawnshopSettings.rentalSlotsLimit,
            rentedSlots: shop.GetAmountRentedSlots(), canShowRentSlot: hasSpaceForRentSlot);
        UpdateCounterSlots();
        offerPopup.CloseIfOfferEnded();

        // the update has started the countdowns again, but they must wait for the player's answer
        if (isQuestionOpen)
            PauseAllSlotTimers();

        OnUpdateSlots?.Invoke();
    }

    protected override void OnStep()
    {
        // the message appears when the last buyer has left
        var hasBuyerInside = room.door.HasBuyerInside;
        if (hadBuyerInside && !hasBuyerInside)
            UpdateEmptyCounterMessage();

        // a hand that shows how to put an item on the counter would distract the player from the buyer
        if (hasBuyerInside && !hadBuyerInside)
            World.Scenes.Find<IdleTipTrigger>()?.HideTip();
        hadBuyerInside = hasBuyerInside;
    }

    void UpdateEmptyCounterMessage()
    {
        var isCounterEmpty = GameData.Pawnshop.IsEmpty() && unconfirmedSlotNumbers.Count == 0;

        // during a tutorial, a character is speaking instead. The last buyers may still be paying or leaving
        var isMessageShown = isCounterEmpty && !HelperCore.HasTutorial() && !room.door.HasBuyerInside;
        noItemMessage.DoTween(isMessageShown);
    }

    /// <summary>Removes slots at the end of the counter whose rent has ended.</summary>
    void RemoveEndedSlots(int remainingSlotCount)
    {
        while (slotsPawnshop.Count > remainingSlotCount)
        {
            var slot = slotsPawnshop[^1];

            // empties the slot before it is removed, so that its item disappears from the room
            var emptySlotData = new PawnShopSlotData();
            slot.UpdateSlot(emptySlotData);
            slot.Object.Destroy();
            slotsPawnshop.Remove(slot);
        }
    }

    /// <summary>Shows the data of one slot, and adds the slot to the counter if it is new.</summary>
    void UpdateSlot(int index, PawnShopSlotData slotData)
    {
        if (index == slotsPawnshop.Count)
            slotsPawnshop.Add(AddSlot(index, slotData.slotNumber));

        // while the server hasn't confirmed a new item, the slot keeps showing it
        var slot = slotsPawnshop[index];
        var isConfirmed = !unconfirmedSlotNumbers.Contains(slotData.slotNumber);
        if (isConfirmed)
            slot.UpdateSlot(slotData);
        slot.ShowSlot(show: true);

        // marks this buyer as seen, so that the pawnshop gets no badge for this offer in the city
        if (slotData.offer is { HasBuyer: true } offer)
            GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.UpdateDeals(slotData.slotNumber, offer.offerId);
    }

    SlotPawnshop AddSlot(int index, int slotNumber)
    {
        var slot = SlotPawnshop.Build(slotRow.SlotsParent, inventory.draggingParent, inventory.uiItemList.optionalItemScrollView);
        slot.InitializePawnshopItemSlot(this, GetCounterSlot(index), slotNumber, PawnshopSettings.pawnshopCancelOffer.IsCancelOfferActive);
        slot.onClick.Add(inventory.OpenOrHighlight);
        return slot;
    }

    /// <summary>Returns a slot on the counter of the 3D room. Creates the slot if it doesn't exist yet.</summary>
    PawnshopCounterSlot GetCounterSlot(int index)
    {
        var slotObject = slotRow.GetOrCreateSlotAnchor(index);
        return slotObject.Get<PawnshopCounterSlot>() ?? PawnshopCounterSlot.Build(slotObject, room.door);
    }

    /// <summary>
    /// Shows a place on the counter of the 3D room for each visible slot of the page: with a cushion if the player owns the slot, otherwise with a glass dome.
    /// </summary>
    void UpdateCounterSlots()
    {
        var counterIndex = 0;
        foreach (var slot in slotRow.SlotsParent.Children)
        {
            // a hidden slot has no place on the counter
            if (GetVisibleSlotKind(slot) is not { } kind)
                continue;

            GetCounterSlot(counterIndex).SetSlotKind(kind);
            counterIndex++;
        }
    }

    /// <summary>Returns the kind of a slot, or null if the slot is hidden.</summary>
    static PawnshopCounterSlotKind? GetVisibleSlotKind(SceneObject slot)
    {
        // a slot is visible if its transition has entered
        if (slot.Get<SlotPawnshop>() is { slotTransition.hasEntered: true })
            return PawnshopCounterSlotKind.Cushion;

        // a slot that the player can rent looks like one that the player can buy
        var isForSale = slot.Get<PurchasableSlot>() is { slotTransition.hasEntered: true };
        var isForRent = slot.Get<RentSlot>() is { slotTransition.hasEntered: true };
        if (isForSale || isForRent)
            return PawnshopCounterSlotKind.Purchasable;
        return slot.Get<LockedSlot>() is { slotTransition.hasEntered: true } ? PawnshopCounterSlotKind.Locked : null;
    }

    public void PauseAllSlotTimers() => slotsPawnshop.ForEach(static slot => slot.PauseTimer(true));

    /// <summary>Pauses all countdowns while the player is asked about an item, so that the slots aren't updated before the player answers.</summary>
    public void SetQuestionOpen(bool isOpen)
    {
        isQuestionOpen = isOpen;
        slotsPawnshop.ForEach(slot => slot.PauseTimer(isOpen));
    }

    // --- requests

    /// <summary>
    /// Waits for the response to a request, and stores the pawnshop's data that it contains. Returns null if the request has failed or the page has been
    /// closed.
    /// </summary>
    async Task<T?> SendRequest<T>(Task<WebResult<T>> request) where T : GetPawnshopResponse
    {
        // the countdowns continue when UpdateSlots shows the new data
        PauseAllSlotTimers();
        var result = await request;
        if (!result.TryGetResponse(out var response) || response.playerPawnshop is null)
        {
            // the failed request has already shown an error to the player
            LogFailedRequest(result.response);
            return null;
        }

        GameData.Pawnshop.FillBuildingRuntimeData(response.playerPawnshop);
        return IsDestroyed ? null : response;
    }

    static void LogFailedRequest(WebRequestController.WebRequestResponse response) =>
        Log.Warning($"Game will reload. Error:{response.responseCode} - {response.responseInfoMessage}");

    /// <summary>Sends a request for which the player pays or is paid. Further calls do nothing until the response has arrived.</summary>
    Task<T?> SendRequestOnce<T>(Func<Task<WebResult<T>>> request) where T : GetPawnshopResponse => requestRunner.RunUnlessBusy(() => SendRequest(request()));

    /// <summary>Tells the server that the player has put an item into a slot. If the server refuses, the item returns to the inventory.</summary>
    public async Task SetRequestPostAddItemPawnshop(int slotNumber, RuntimeItemData item)
    {
        unconfirmedSlotNumbers.Add(slotNumber);
        GameData.Inventory.RemoveItem(item);
        ShowSlotOfAddedItem(slotNumber);

        FreezeBalancesOnScreen();
        var isOnSale = false;
        try
        {
            var response = await SendRequest(PawnshopRequests.PostAddItemPawnshop(PlayerBuildingId,
                slotNumber, item.playerItemId, HelperCore.GetCurrentTutorial()));

            // if the player has closed the page, the response is null although the item may be on sale
            var slotWithItem = Array.Find(GameData.Pawnshop.Slots, slot => slot.item?.playerItemId == item.playerItemId);
            isOnSale = slotWithItem is not null;
            if (response is null)
                return;

            if (slotWithItem is null)
                Log.Warning($"Not found item, playerItemId: {item.playerItemId}");
            else
                ReportItemOnSale(slotWithItem);
            await HelperCore.WaitAtLeastOneFrame();
        }
        finally
        {
            EndWaitForAnswer(slotNumber, item, isOnSale);
        }

        if (!IsDestroyed)
            OpenOrCloseDrawer();
    }

    /// <summary>Scrolls the counter if the slot into which the player has put an item is outside the window.</summary>
    void ShowSlotOfAddedItem(int slotNumber)
    {
        const float scrollSeconds = 0.3f;
        var index = slotsPawnshop.FindIndex(slot => slot.slotNumber == slotNumber);
        if (index < 0)
            return;

        var slot = slotsPawnshop[index];
        slotRow.ScrollToSlotIfHidden(slot.Object, index, scrollSeconds);

        // the text about the added item appears when the item has arrived, and the slot no longer moves
        slot.TaskBeforeAddedMessage = Wait.Seconds(SlotPawnshop.ItemFlightSeconds);
    }

    /// <summary>Shows the slots as they are now on the server. If the item isn't on sale, returns it to the inventory.</summary>
    void EndWaitForAnswer(int slotNumber, RuntimeItemData item, bool isOnSale)
    {
        unconfirmedSlotNumbers.Remove(slotNumber);
        UnfreezeBalancesOnScreen();
        if (!isOnSale)
            ReturnToInventory(item);
        if (!IsDestroyed)
            UpdateSlots();
    }

    /// <summary>Keeps the displayed balances unchanged, and prevents rewards from flying to them, until the server has answered.</summary>
    static void FreezeBalancesOnScreen() => Feedback.SetStopAllGameUpdateFeedbacks(stop: true);

    static void UnfreezeBalancesOnScreen() => Feedback.SetStopAllGameUpdateFeedbacks(stop: false);

    static void ReportItemOnSale(PawnShopSlotData slot)
    {
        // without the benefit of the building's level
        var timeToOffer = PawnshopSettings.GetTimeByItemData(slot.item!, benefitTime: 1);
        Send(new OnPawnshopItemAdded(slot, (int)(timeToOffer?.TotalSeconds ?? 0)));
    }

    /// <summary>Returns an item to the inventory, unless the server's response has already done so.</summary>
    static void ReturnToInventory(RuntimeItemData item)
    {
        var isInInventory = GameData.Inventory.itemsData.Exists(other => other.playerItemId == item.playerItemId);
        if (!isInInventory)
            GameData.Inventory.AddItem(item);
    }

    /// <summary>Returns an item from the counter to the inventory, if the inventory has space.</summary>
    public async Task RemoveItem(SlotPawnshop slot, CurrencyType currency)
    {
        if (!GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        var item = slot.pawnshopSlotData.item!;
        var response = await SendRequestOnce(() => PawnshopRequests.PostRemoveItemPawnshop(PlayerBuildingId, slot.GetSlotNumber(), currency));
        if (response is null)
            return;

        SlotMetadata.ResetMetadata(GameFeature.PAWN_SHOP, item.playerItemId);
        UpdateSlots();
        inventory.ResetItems();
    }

    /// <summary>Sells the item in a slot to its buyer.</summary>
    public async Task AcceptOffer(SlotPawnshop slot, PawnshopOfferData offer)
    {
        var soldItem = slot.pawnshopSlotData.item!;
        var slotNumber = slot.GetSlotNumber();
        var response = await SendRequestOnce(() => PawnshopRequests.PostAcceptOfferPawnshop(PlayerBuildingId, slotNumber, offer.offerId));
        if (response is null)
            return;

        // the server doesn't sell the item if it has already replaced this offer by another one
        var isStillInSlot = Array.Exists(response.playerPawnshop!.pawnshopSlots!, slotData => slotData.item?.playerItemId == soldItem.playerItemId);
        if (isStillInSlot)
        {
            UpdateSlots();
            return;
        }

        // the buyer must take the item before UpdateSlots empties the slot
        AnimateSale(slot, price: offer.value ?? 0);
        UpdateSlots();
        Send(new OnPawnshopItemSold(soldItem, offer.priceDiff, slotNumber));
        SlotMetadata.ResetMetadata(GameFeature.PAWN_SHOP, soldItem.playerItemId);
    }

    /// <summary>
    /// Lets the buyer pay and take the item away. The coins fly from the counter to the wallet, but never in front of an offer.
    /// </summary>
    void AnimateSale(SlotPawnshop slot, int price)
    {
        var secondsUntilPaid = slot.counterSlot.SecondsUntilPaid;
        slot.counterSlot.GiveItemToBuyer();
        Send(new TriggerRewardStartPosition(slot.counterSlot.CoinFlightStartPosition, secondsUntilPaid,
            isCovered: () => offerPopup is { IsDestroyed: false, transition.hasEntered: true }));
        StartRoutine(PlayTillSound(price, secondsUntilPaid));
    }

    /// <summary>Plays the sound of the cash register after the payment. It is repeated more often for a higher price.</summary>
    static IEnumerator PlayTillSound(int price, float secondsUntilPaid)
    {
        yield return new WaitSeconds(secondsUntilPaid);

        var soundCount = GetTillSoundCount(price);
        for (var index = 0; index < soundCount; index++)
        {
            // each sound is a little higher than the last one
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_ITEM_SELL, pitch: 1 + 0.06f * index);
            yield return new WaitSeconds(TillSoundSeconds);
        }
    }

    /// <summary>Returns how often the sound is played: once for low prices, 2 times for 300, and 2 times more for each tenfold price, up to a limit.</summary>
    static int GetTillSoundCount(int price)
    {
        var tenfoldStepsAbove30 = MathF.Log10(Math.Max(1, price) / 30f);
        return Math.Clamp((int)(2 * tenfoldStepsAbove30), 1, MaxTillSounds);
    }

    /// <summary>Shortens the wait for the next buyer. If a buyer is already there, replaces this buyer by the next one.</summary>
    public async Task DoHurryUp(SlotPawnshop slot, bool paysWithAd)
    {
        var item = slot.pawnshopSlotData.item!;
        var response = await SendRequestOnce(() => PawnshopRequests.PostHurryUpItemPawnshop(PlayerBuildingId, slot.GetSlotNumber(), paysWithAd));
        if (response is null)
            return;

        // remembers the currency until the item is sold, because the analytics event of the sale contains it
        var currency = paysWithAd ? CurrencyType.AD_WATCH : CurrencyType.HC;
        SlotMetadata.SetMetadata(GameFeature.PAWN_SHOP, item.playerItemId, MetadataInfo.HURRY_UP, $"{currency}");
        UpdateSlots();
    }

    /// <summary>Loads the pawnshop again after a countdown has ended.</summary>
    public async Task OnUpdatePawnshop()
    {
        var response = await SendRequest(PawnshopRequests.GetPawnshopInfo(PlayerBuildingId));
        if (response is not null)
            UpdateSlots();
    }

    protected override async Task<bool> RequestNewSlot(string? adControlId)
    {
        GetPawnshopResponse? response = adControlId is null
            ? await SendRequest(PawnshopRequests.PostBuySlotPawnshop(PlayerBuildingId))
            : await SendRequest(PawnshopRequests.PostRentSlotPawnshop(PlayerBuildingId, adControlId));
        return response is not null;
    }

    // --- manager

    /// <summary>Shows the button for hiring a manager if each slot contains an item. Opens the manager's popup if no buyer is there either.</summary>
    void CheckManagerPopUpTrigger()
    {
        var isCounterFull = GameData.Pawnshop.IsFull();
        if (isCounterFull)
            managerController.ShowIconFirstTime();

        var canOnlyWait = slotsPawnshop.TrueForAll(static slot => slot.pawnshopSlotData.HasItem && !slot.HasBuyer);
        if (canOnlyWait)
            managerController.TriggerManagerPopUp();
    }

    /// <summary>Shows or hides the manager in the room and in all slots.</summary>
    void UpdateManager(bool enable)
    {
        room.manager.SetManagerPresent(enable);
        slotsPawnshop.ForEach(slot => slot.ToggleManager(enable));
    }

    // --- popups

    public void OpenOffer() => offerPopup.FillMenu();

    public void OpenRemoveItemPopup()
    {
        removeItemPopup.FillMenu();
        removeItemPopup.Open();
    }

    // --- question before the sale of an item that is useful for collections

    /// <summary>Asks the player whether to sell an item that belongs to a collection. Returns true if the item may be sold.</summary>
    /// <param name="isRepeated">True if none of the player's collections needs the item any more.</param>
    /// <param name="item">The item to select for the exchange if the player decides to go to the scout.</param>
    public async Task<bool> CollectionCheck(bool isRepeated, RuntimeItemData? item = null)
    {
        // for a repeated item, the question suggests an exchange with the scout, but only once a day
        var isQuestionNeeded = !isRepeated || TryUseDailyExchangeQuestion();
        if (!isQuestionNeeded)
            return true;

        repeatedItem = item;
        var answer = WaitForAnswer();
        await ShowSaleQuestion(isRepeated);
        return await answer;
    }

    /// <summary>Returns a task that ends when AnswerQuestion passes on the player's answer.</summary>
    Task<bool> WaitForAnswer()
    {
        var answerSource = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        scoutDialog.answer = answerSource.SetResult;
        return answerSource.Task;
    }

    /// <summary>Returns whether the player can be asked to exchange an item with the scout. If so, the next question is possible only a day later.</summary>
    static bool TryUseDailyExchangeQuestion()
    {
        var scout = GameData.Get<RuntimeScoutScriptable>();
        if (!scout.IsUnlocked || scout.IsExchanging)
            return false;

        var now = GameTimeController.GetServerCurrentTime();
        var nextQuestionDate = PlayerPrefs.GetObject(CONFIRM_SELL_REPEATED_DATE, DateTime.MinValue);
        if (now < nextQuestionDate)
            return false;

        PlayerPrefs.SetObject(CONFIRM_SELL_REPEATED_DATE, now.AddDays(1));
        return true;
    }

    /// <summary>Shows the question before the sale of an item, with the character who asks it and the possible answers.</summary>
    /// <param name="isRepeated">True if none of the player's collections needs the item any more.</param>
    public async Task ShowSaleQuestion(bool isRepeated)
    {
        await character.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE);

        scoutDialog.continueButton.FillButton(ProceedSelling, StringTables.Get(TextTables.Collection, "scout_sell_anyway"));
        scoutDialog.cancelButton.FillButton(CancelItemDrop, StringTables.Get(TextTables.Collection, "scout_keep_it"));

        // the third answer leads to what the player can do instead of selling the item
        var isNeededForCollection = !isRepeated;
        if (isNeededForCollection)
            scoutDialog.redirectButton.FillButton(GoToCollection, StringTables.Get(TextTables.College, CONFIRM_SELL_NEW_BUTTON_KEY));
        else
            scoutDialog.redirectButton.FillButton(GoToTrade, StringTables.Get(TextTables.Collection, CONFIRM_SELL_REPEATED_BUTTON_KEY));

        var questionKey = isNeededForCollection ? CONFIRM_SELL_NEW_KEY : CONFIRM_SELL_REPEATED_KEY;
        scoutDialog.FillDialog(questionKey, showArrow: false, showButtons: true);
        dialogTransition.Show();
    }

    public void ProceedSelling() => AnswerQuestion(isSold: true);

    public void CancelItemDrop() => AnswerQuestion(isSold: false);

    /// <summary>Closes the question and passes on the player's answer. Does nothing if no question is open.</summary>
    void AnswerQuestion(bool isSold)
    {
        if (!dialogTransition.hasEntered)
            return;

        dialogTransition.Hide();
        character.Dispose();
        var onAnswer = scoutDialog.answer;
        scoutDialog.answer = null;
        onAnswer?.Invoke(isSold);
    }

    /// <summary>Leaves the pawnshop and opens the scout's popup, with the item already selected for an exchange.</summary>
    public void GoToTrade()
    {
        CancelItemDrop();
        var scout = GameData.Get<RuntimeScoutScriptable>();
        scout.DeselectSearch();
        scout.repeatedItem = repeatedItem;
        HelperCity.RunInCity(static () => Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP)));
    }

    /// <summary>Leaves the pawnshop and enters the building that shows the collections.</summary>
    public void GoToCollection()
    {
        CancelItemDrop();
        HelperCity.GoToBuildingByPath(CollectionsPath, enterBuildingDirectly: true);
    }
}
