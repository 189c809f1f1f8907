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

    const int max_slots = 9, MaxTillSounds = 7;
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
    readonly HashSet<int> unsavedSlotNumbers = [];
    RuntimeItemData? repeatedItem;
    bool isQuestionOpen;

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
        var itemModels = (GameData.Pawnshop.playerPawnshop?.pawnshopSlots ?? [])
            .Where(static slot => slot.HasItem && ModelLibrary.Shared.ContainsModel(slot.item!.itemConfigId))
            .Select(static slot => (slot.item!.itemConfigId, "")).ToArray();

        // builds the models on another thread, so that the game doesn't stutter
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(itemModels));
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();
        inventory.FillList();
        managerController.InitializeManager(GameData.Get<SettingsBuffsScriptable>().Data.pawnshopManager,
            GameData.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager,
            ManagerId, StringTables.Get(TextTables.Pawnshop, MANAGER_ICON_LOCALIZATION_KEY),
            StringTables.Get(TextTables.Pawnshop, MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY));
        if (slotsPawnshop is [var first, ..])
            first.Object.Add<TagIgnoreDisableComponent>();
        CallLater(DrawerDelaySeconds, () =>
        {
            if (GameData.Inventory.itemsData.Count > 0)
                OpenOrCloseDrawer();
        });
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
    public override SlotDropItem? GetEmptySlot() =>
        slotsPawnshop.FindLast(static slot => slot.IsFree && slot.GetTypeSlot() == SlotType.RENTAL) ?? slotsPawnshop.Find(static slot => slot.IsFree);

    /// <summary>Updates the waiting times and all slots. Also called when the player upgrades the building while the page is open.</summary>
    public override void Refresh()
    {
        var building = GetBuilding(BuildingType.PAWNSHOP);
        GameData.Pawnshop.SetBenefits(building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.TIME) ?? 100);
        UpdateSlots();
    }

    public void UpdateSlots()
    {
        if (GameData.Pawnshop.playerPawnshop is not { pawnshopSlots: { } slots } shop)
            return;

        while (slotsPawnshop.Count > slots.Length)
        {
            // empties the slot before it is removed, so that its item disappears from the room
            slotsPawnshop[^1].UpdateSlot(new());
            slotsPawnshop[^1].Object.Destroy();
            slotsPawnshop.RemoveAt(slotsPawnshop.Count - 1);
        }

        for (var index = 0; index < slots.Length; index++)
        {
            if (index == slotsPawnshop.Count)
                slotsPawnshop.Add(AddSlot(index, slots[index].slotNumber));
            if (!unsavedSlotNumbers.Contains(slots[index].slotNumber))
                slotsPawnshop[index].UpdateSlot(slots[index]);
            slotsPawnshop[index].ShowSlot(true);

            // marks this buyer as seen, so that the pawnshop gets no badge for this offer in the city
            if (slots[index].offer is { HasBuyer: true, offerId: var buyer })
                GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.UpdateDeals(slots[index].slotNumber, buyer);
        }

        noItemMessage.DoTween(GameData.Pawnshop.IsEmpty() && unsavedSlotNumbers.Count == 0 && !HelperCore.HasTutorial());

        ShowExtraSlots(shop.boughtSlots, PawnshopSettings.purchasableSlots, PawnshopSettings.rentalSlotsLimit, shop.GetAmountRentedSlots(),
            canShowRentSlot: slots.Length < max_slots);
        UpdateCounterSlots();
        offerPopup.CloseIfOfferEnded();
        if (isQuestionOpen)
            PauseAllSlotTimers();
        OnUpdateSlots?.Invoke();
    }

    SlotPawnshop AddSlot(int index, int slotNumber)
    {
        var slot = SlotPawnshop.Build(slotRow.SlotsParent, inventory.draggingParent, inventory.uiItemList.optionalItemScrollView);
        slot.InitializePawnshopItemSlot(this, GetCounterSlot(index), slotNumber, PawnshopSettings.pawnshopCancelOffer.IsCancelOfferActive);
        slot.onClick.Add(inventory.OpenOrHighlight);
        return slot;
    }

    PawnshopCounterSlot GetCounterSlot(int index)
    {
        var slotObject = slotRow.GetSlotAnchor(index);
        return slotObject.Get<PawnshopCounterSlot>() ?? PawnshopCounterSlot.Build(slotObject, room.door);
    }

    /// <summary>Shows the counter's slots in the room: with a cushion if the player owns the slot, otherwise with a glass dome.</summary>
    void UpdateCounterSlots()
    {
        var index = 0;
        foreach (var slot in slotRow.SlotsParent.Children)
            if (slot.Get<SlotPawnshop>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).SetSlotKind(PawnshopCounterSlotKind.Cushion);
            else if (slot.Get<PurchasableSlot>() is { slotTransition.hasEntered: true } || slot.Get<RentSlot>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).SetSlotKind(PawnshopCounterSlotKind.Purchasable);
            else if (slot.Get<LockedSlot>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).SetSlotKind(PawnshopCounterSlotKind.Locked);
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
    /// Waits for the response to a request, and stores the pawnshop's data that it contains. Meanwhile, all countdowns are paused. Returns null if the request
    /// has failed or the page has been closed.
    /// </summary>
    async Task<T?> SendRequest<T>(Task<WebResult<T>> request) where T : GetPawnshopResponse
    {
        PauseAllSlotTimers();
        var response = await request;
        if (response is not { isSuccess: true, Result: { playerPawnshop: { } shop } result })
        {
            Log.Warning($"Game will reload. Error:{response.response.responseCode} - {response.response.responseInfoMessage}");
            return null;
        }

        GameData.Pawnshop.FillBuildingRuntimeData(shop);
        return IsDestroyed ? null : result;
    }

    /// <summary>Sends a request for which the player pays or is paid. Further calls do nothing until the response has arrived.</summary>
    Task<T?> SendRequestOnce<T>(Func<Task<WebResult<T>>> request) where T : GetPawnshopResponse => requestRunner.RunUnlessBusy(() => SendRequest(request()));

    /// <summary>Tells the server that the player has put an item into a slot. If the server refuses, the item returns to the inventory.</summary>
    public async Task SetRequestPostAddItemPawnshop(int slotNumber, RuntimeItemData item)
    {
        unsavedSlotNumbers.Add(slotNumber);
        GameData.Inventory.RemoveItem(item);
        Feedback.SetStopAllGameUpdateFeedbacks(true);
        var isSaved = false;
        try
        {
            var response = await SendRequest(PawnshopRequests.PostAddItemPawnshop(PlayerBuildingId,
                slotNumber, item.playerItemId, HelperCore.GetCurrentTutorial()));
            var savedSlot = Array.Find(GameData.Pawnshop.playerPawnshop?.pawnshopSlots ?? [], slot => slot.item?.playerItemId == item.playerItemId);
            isSaved = savedSlot is not null;
            if (response is null)
                return;

            if (savedSlot is null)
                Log.Warning($"Not found item, playerItemId: {item.playerItemId}");
            else
                Send(new OnPawnshopItemAdded(savedSlot, (int)(PawnshopSettings.GetTimeByItemData(savedSlot.item!, 1)?.TotalSeconds ?? 0)));
            await HelperCore.WaitAtLeastOneFrame();
        }
        finally
        {
            unsavedSlotNumbers.Remove(slotNumber);
            Feedback.SetStopAllGameUpdateFeedbacks(false);
            if (!isSaved && GameData.Inventory.itemsData.TrueForAll(other => other.playerItemId != item.playerItemId))
                GameData.Inventory.AddItem(item);
            if (!IsDestroyed)
                UpdateSlots();
        }

        if (IsDestroyed)
            return;

        OpenOrCloseDrawer();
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
        if (await SendRequestOnce(() => PawnshopRequests.PostRemoveItemPawnshop(PlayerBuildingId, slot.GetSlotNumber(), currency)) is null)
            return;

        SlotMetadata.ResetMetadata(GameFeature.PAWN_SHOP, item.playerItemId);
        UpdateSlots();
        inventory.ResetItems();
    }

    public async Task AcceptOffer(SlotPawnshop slot, PawnshopOfferData offer)
    {
        var soldItem = slot.pawnshopSlotData.item!;
        var slotNumber = slot.GetSlotNumber();
        if (await SendRequestOnce(() => PawnshopRequests.PostAcceptOfferPawnshop(PlayerBuildingId, slotNumber, offer.offerId)) is not { } response)
            return;

        // if the server had already replaced this offer, the item isn't sold and is still in its slot
        var isSold = Array.TrueForAll(response.playerPawnshop!.pawnshopSlots!, slotData => slotData.item?.playerItemId != soldItem.playerItemId);
        if (isSold)
        {
            Send(new TriggerRewardStartPosition(slot.counterSlot.CoinFlightStartPosition));
            StartRoutine(PlayTillSound(offer.value ?? 0));
            slot.counterSlot.GiveItemToBuyer();
        }

        UpdateSlots();
        if (isSold)
        {
            Send(new OnPawnshopItemSold(soldItem, offer.priceDiff, slotNumber));
            SlotMetadata.ResetMetadata(GameFeature.PAWN_SHOP, soldItem.playerItemId);
        }
    }

    /// <summary>Plays the sound of the cash register. It is repeated more often for a higher price.</summary>
    static IEnumerator PlayTillSound(int value)
    {
        var rings = Math.Clamp((int)(2 * MathF.Log10(Math.Max(1, value) / 30f)), 1, MaxTillSounds);
        for (var ring = 0; ring < rings; ring++)
        {
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_ITEM_SELL, 1 + 0.06f * ring);
            yield return new WaitSeconds(TillSoundSeconds);
        }
    }

    public async Task DoHurryUp(SlotPawnshop slot, bool paysWithAd)
    {
        var item = slot.pawnshopSlotData.item!;
        if (await SendRequestOnce(() => PawnshopRequests.PostHurryUpItemPawnshop(PlayerBuildingId, slot.GetSlotNumber(), paysWithAd)) is null)
            return;

        SlotMetadata.SetMetadata(GameFeature.PAWN_SHOP, item.playerItemId, MetadataInfo.HURRY_UP, $"{(paysWithAd ? CurrencyType.AD_WATCH : CurrencyType.HC)}");
        UpdateSlots();
    }

    /// <summary>Loads the pawnshop again after a countdown has ended.</summary>
    public async Task OnUpdatePawnshop()
    {
        if (await SendRequest(PawnshopRequests.GetPawnshopInfo(PlayerBuildingId)) is not null)
            UpdateSlots();
    }

    protected override async Task<bool> RequestNewSlot(string? adControlId) => adControlId is null
        ? await SendRequest(PawnshopRequests.PostBuySlotPawnshop(PlayerBuildingId)) is not null
        : await SendRequest(PawnshopRequests.PostRentSlotPawnshop(PlayerBuildingId, adControlId)) is not null;

    // --- manager

    /// <summary>Offers the player to hire a manager if all slots have an item and no buyer is there, so that the player can only wait.</summary>
    void CheckManagerPopUpTrigger()
    {
        if (GameData.Pawnshop.IsFull())
            managerController.ShowIconFirstTime();
        if (slotsPawnshop.TrueForAll(static slot => slot.pawnshopSlotData.HasItem && slot.GetOfferData() is not { HasBuyer: true }))
            managerController.TriggerManagerPopUp();
    }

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

    /// <summary>Asks the player for a confirmation before an item of a collection is sold. Returns true if the item may be sold.</summary>
    /// <param name="isRepeated">False if one of the player's collections still needs the item. If true, the question suggests an exchange with the scout, and
    /// is asked at most once a day. Without a question, the item may be sold.</param>
    /// <param name="item">The item to select for the exchange if the player decides to go to the scout.</param>
    public async Task<bool> CollectionCheck(bool isRepeated, RuntimeItemData? item = null)
    {
        if (isRepeated && !CanAskAboutExchange())
            return true;

        repeatedItem = item;
        var answerSource = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        scoutDialog.answer = answerSource.SetResult;
        await ShowSaleQuestion(isRepeated);
        return await answerSource.Task;
    }

    static bool CanAskAboutExchange()
    {
        var scout = GameData.Get<RuntimeScoutScriptable>();
        var now = GameTimeController.GetServerCurrentTime();
        if (!scout.CanTrade || scout.IsTrading || now < PlayerPrefs.GetObject(CONFIRM_SELL_REPEATED_DATE, DateTime.MinValue))
            return false;

        PlayerPrefs.SetObject(CONFIRM_SELL_REPEATED_DATE, now.AddDays(1));
        return true;
    }

    /// <summary>Shows the question before the sale of an item, with the character who asks it and the possible answers.</summary>
    public async Task ShowSaleQuestion(bool isRepeated)
    {
        await character.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE);
        scoutDialog.continueButton.FillButton(ProceedSelling, StringTables.Get(TextTables.Collection, "scout_sell_anyway"));
        scoutDialog.redirectButton.FillButton(isRepeated ? GoToTrade : GoToCollection,
            isRepeated ? StringTables.Get(TextTables.Collection, CONFIRM_SELL_REPEATED_BUTTON_KEY)
                : StringTables.Get(TextTables.College, CONFIRM_SELL_NEW_BUTTON_KEY));
        scoutDialog.cancelButton.FillButton(CancelItemDrop, StringTables.Get(TextTables.Collection, "scout_keep_it"));
        scoutDialog.FillDialog(isRepeated ? CONFIRM_SELL_REPEATED_KEY : CONFIRM_SELL_NEW_KEY, showArrow: false, showButtons: true);
        dialogTransition.DoTween(true);
    }

    public void ProceedSelling() => AnswerQuestion(true);

    public void CancelItemDrop() => AnswerQuestion(false);

    void AnswerQuestion(bool isSold)
    {
        if (!dialogTransition.hasEntered)
            return;

        dialogTransition.DoTween(false);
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
        scout.SelectSearch(null, "");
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
