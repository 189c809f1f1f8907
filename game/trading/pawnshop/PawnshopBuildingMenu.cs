using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The pawnshop's page: shows the slots on the counter and the player's inventory, and sends the pawnshop's requests.</summary>
public partial class PawnshopBuildingMenu : ItemSlotsMenu
{
    const string MANAGER_ICON_LOCALIZATION_KEY = "manager_reduce_time_button",
        MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY = "manager_popup", Manager = "pawnshop";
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

    /// <summary>Numbers of the slots whose item is still being sent to the server. Updates leave them unchanged.</summary>
    readonly HashSet<int> savingSlots = [];
    RuntimeItemData? repeatedItem;
    bool isQuestionOpen;

    /// <summary>Raised after all slots have been updated to the server's last data.</summary>
    public event Action? OnUpdateSlots;

    static RuntimePawnshopData Pawnshop => DataContainers.Get<RuntimePawnshopScriptable>().Data;

    static SlotsMetadata Notes => DataContainers.Get<RuntimeSlotsMetadata>().Data;

    static SettingsPawnshopData Rules => DataContainers.Get<SettingsPawnshopScriptable>().Data;

    static PlayerInventoryData Inventory => DataContainers.Get<RuntimePlayerInventoryScriptable>().Data;

    static GameUpdateResponseFeedbackData Feedback => DataContainers.Get<RuntimeGameUpdateResponseFeedback>().Data;

    string ShopId => Pawnshop.playerPawnshop?.playerBuildingId ?? "";

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CancelItemDrop();
    }

    // --- opening and closing

    public override async Task Load()
    {
        ResetSlots();
        DataContainers.Get<RuntimePreloadScriptable>().Data.LoadBuildingDependencies(BuildingType.PAWNSHOP);
        await DataContainers.Get<RuntimePawnshopScriptable>().LoadBuilding(GetBuildingId(BuildingType.PAWNSHOP) ?? "");
        // prepares the models in the background, so that no frame has to wait for them
        var finds = (Pawnshop.playerPawnshop?.pawnshopSlots ?? []).Where(static slot => slot.HasItem && ModelLibrary.Content.Exists(slot.item!.itemConfigId))
            .Select(static slot => (slot.item!.itemConfigId, "")).ToArray();
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes(finds));
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();
        inventory.FillList();
        managerController.InitializeManager(DataContainers.Get<SettingsBuffsScriptable>().Data.pawnshopManager,
            DataContainers.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager,
            Manager, StringTables.Get(Texts.Pawnshop, MANAGER_ICON_LOCALIZATION_KEY),
            StringTables.Get(Texts.Pawnshop, MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY));
        if (slotsPawnshop is [var first, ..])
            first.Object.Add<TagIgnoreDisableComponent>();
        CallLater(DrawerDelay, () =>
        {
            if (Inventory.itemsData.Count > 0)
                OpenOrCloseDrawer();
        });
    }

    public override void Leave()
    {
        CancelItemDrop();
        base.Leave();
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

    /// <summary>Updates the page, because the building may have been upgraded while the player is in it.</summary>
    public override void Refresh()
    {
        var building = GetBuilding(BuildingType.PAWNSHOP);
        Pawnshop.SetBenefits(building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.TIME) ?? 100);
        UpdateSlots();
    }

    public void UpdateSlots()
    {
        if (Pawnshop.playerPawnshop is not { pawnshopSlots: { } slots } shop)
            return;
        while (slotsPawnshop.Count > slots.Length)
        {
            // removes the item of a slot that no longer exists
            slotsPawnshop[^1].UpdateSlot(new());
            slotsPawnshop[^1].Object.Destroy();
            slotsPawnshop.RemoveAt(slotsPawnshop.Count - 1);
        }
        for (var index = 0; index < slots.Length; index++)
        {
            if (index == slotsPawnshop.Count)
                slotsPawnshop.Add(AddSlot(index, slots[index].slotNumber));
            if (!savingSlots.Contains(slots[index].slotNumber))
                slotsPawnshop[index].UpdateSlot(slots[index]);
            slotsPawnshop[index].ShowSlot(true);
            // the player has now seen this buyer, so the city needs no badge for him
            if (slots[index].offer is { HasBuyer: true, offerId: var buyer })
                DataContainers.Get<RuntimeOneTimeNotificationsScriptable>().Data.UpdateDeals(slots[index].slotNumber, buyer);
        }
        noItemMessage.DoTween(Pawnshop.IsEmpty() && savingSlots.Count == 0 && !HelperCore.HasTutorial());

        ShowMoreSlots(shop.boughtSlots, Rules.purchasableSlots, Rules.rentalSlotsLimit, shop.GetAmountRentedSlots(), canShowRentSlot: slots.Length < max_slots);
        UpdateCounterSlots();
        offerPopup.CheckOffer();
        if (isQuestionOpen)
            PauseAllSlotTimers();
        OnUpdateSlots?.Invoke();
    }

    SlotPawnshop AddSlot(int index, int slotNumber)
    {
        var slot = SlotPawnshop.Build(row.Slots, inventory.draggingParent, inventory.uiItemList.optionalItemScrollView);
        slot.InitializePawnshopItemSlot(this, GetCounterSlot(index), slotNumber, Rules.pawnshopCancelOffer.IsCancelOfferActive);
        slot.onClick.Add(inventory.PointOut);
        return slot;
    }

    CounterSlot GetCounterSlot(int index)
    {
        var place = row.GetPlace(index);
        return place.Get<CounterSlot>() ?? CounterSlot.Build(place, room.door);
    }

    /// <summary>Shows a cushion in each of the player's slots, and glass over the others.</summary>
    void UpdateCounterSlots()
    {
        var index = 0;
        foreach (var slot in row.Slots.Children)
            if (slot.Get<SlotPawnshop>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).Show(CounterSlotKind.Cushion);
            else if (slot.Get<PurchasableSlot>() is { slotTransition.hasEntered: true } || slot.Get<RentSlot>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).Show(CounterSlotKind.ForSale);
            else if (slot.Get<LockedSlot>() is { slotTransition.hasEntered: true })
                GetCounterSlot(index++).Show(CounterSlotKind.Locked);
    }

    public void PauseAllSlotTimers() => slotsPawnshop.ForEach(static slot => slot.PauseTimer(true));

    /// <summary>Pauses all countdowns while the player is asked about an item, because the end of one would close the question.</summary>
    public void PauseForQuestion(bool isOpen)
    {
        isQuestionOpen = isOpen;
        slotsPawnshop.ForEach(slot => slot.PauseTimer(isOpen));
    }

    // --- requests

    /// <summary>Pauses all countdowns and stores the pawnshop from the response. Returns null if the request failed or the page has been closed.</summary>
    async Task<T?> SendRequest<T>(Task<WebResult<T>> request) where T : GetPawnshopResponse
    {
        PauseAllSlotTimers();
        var answer = await request;
        if (answer is not { isSuccess: true, Result: { playerPawnshop: { } shop } result })
        {
            Log.Warning($"Game will reload. Error:{answer.response.responseCode} - {answer.response.responseInfoMessage}");
            return null;
        }
        Pawnshop.FillBuildingRuntimeData(shop);
        return IsDestroyed ? null : result;
    }

    /// <summary>Sends a request that costs or pays something. Further calls do nothing until its response has arrived.</summary>
    Task<T?> SendRequestOnce<T>(Func<Task<WebResult<T>>> request) where T : GetPawnshopResponse => requests.Run(() => SendRequest(request()));

    /// <summary>Sends an item that the player has put into a slot. If the server refuses it, it returns to the inventory.</summary>
    public async Task SetRequestPostAddItemPawnshop(int slotNumber, RuntimeItemData item)
    {
        savingSlots.Add(slotNumber);
        Inventory.RemoveItem(item);
        Feedback.SetStopAllGameUpdateFeedbacks(true);
        var isLaid = false;
        try
        {
            var answer = await SendRequest(PawnshopRequests.PostAddItemPawnshop(ShopId, slotNumber, item.playerItemId, HelperCore.GetCurrentTutorial()));
            var laid = Array.Find(Pawnshop.playerPawnshop?.pawnshopSlots ?? [], slot => slot.item?.playerItemId == item.playerItemId);
            isLaid = laid is not null;
            if (answer is null)
                return;
            if (laid is null)
                Log.Warning($"Not found item, playerItemId: {item.playerItemId}");
            else
                Send(new OnPawnshopItemAdded(laid, (int)(Rules.GetTimeByItemData(laid.item!, 1)?.TotalSeconds ?? 0)));
            await HelperCore.WaitAtLeastOneFrame();
        }
        finally
        {
            savingSlots.Remove(slotNumber);
            Feedback.SetStopAllGameUpdateFeedbacks(false);
            if (!isLaid && Inventory.itemsData.TrueForAll(one => one.playerItemId != item.playerItemId))
                Inventory.AddItem(item);
            if (!IsDestroyed)
                UpdateSlots();
        }
        if (IsDestroyed)
            return;
        OpenOrCloseDrawer();
    }

    /// <summary>Takes an item back. Checks the space in the inventory again, because a box from the store may have filled it meanwhile.</summary>
    public async Task RemoveItem(SlotPawnshop slot, CurrencyType currency)
    {
        if (!Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }
        var item = slot.pawnshopSlotData.item!;
        if (await SendRequestOnce(() => PawnshopRequests.PostRemoveItemPawnshop(ShopId, slot.GetSlotNumber(), currency)) is null)
            return;
        Notes.ResetMetadata(GameFeature.PAWN_SHOP, item.playerItemId);
        UpdateSlots();
        inventory.ResetItems();
    }

    public async Task AcceptOffer(SlotPawnshop slot, PawnshopOfferData offer)
    {
        var (soldItem, slotNumber) = (slot.pawnshopSlotData.item!, slot.GetSlotNumber());
        if (await SendRequestOnce(() => PawnshopRequests.PostAcceptOfferPawnshop(ShopId, slotNumber, offer.offerId)) is not { } answer)
            return;
        // the server may have replaced this offer with a newer one; then the item isn't sold
        var isSold = Array.TrueForAll(answer.playerPawnshop!.pawnshopSlots!, one => one.item?.playerItemId != soldItem.playerItemId);
        if (isSold)
        {
            Send(new TriggerRewardStartPosition(slot.place.CoinOrigin));
            StartRoutine(PlayTillSound(offer.value ?? 0));
            slot.place.GiveItemToBuyer();
        }
        UpdateSlots();
        if (isSold)
        {
            Send(new OnPawnshopItemSold(soldItem, offer.priceDiff, slotNumber));
            Notes.ResetMetadata(GameFeature.PAWN_SHOP, soldItem.playerItemId);
        }
    }

    /// <summary>Plays the sound of the till, more often for a higher price.</summary>
    static IEnumerator PlayTillSound(int value)
    {
        var rings = Math.Clamp((int)(2 * MathF.Log10(Math.Max(1, value) / 30f)), 1, MaxTillSounds);
        for (var ring = 0; ring < rings; ring++)
        {
            HelperCore.TriggerAudio(AudioList.PAWNSHOP_ITEM_SELL, 1 + 0.06f * ring);
            yield return new WaitSeconds(TillSoundSeconds);
        }
    }

    public async Task DoHurryUp(SlotPawnshop slot, bool boughtAD)
    {
        var item = slot.pawnshopSlotData.item!;
        if (await SendRequestOnce(() => PawnshopRequests.PostHurryUpItemPawnshop(ShopId, slot.GetSlotNumber(), boughtAD)) is null)
            return;
        Notes.SetMetadata(GameFeature.PAWN_SHOP, item.playerItemId, MetadataInfo.HURRY_UP, $"{(boughtAD ? CurrencyType.AD_WATCH : CurrencyType.HC)}");
        UpdateSlots();
    }

    /// <summary>Loads the pawnshop again after a countdown has ended.</summary>
    public async Task OnUpdatePawnshop()
    {
        if (await SendRequest(PawnshopRequests.GetPawnshopInfo(ShopId)) is not null)
            UpdateSlots();
    }

    protected override async Task<bool> RequestSlot(string? adControlId) => adControlId is null
        ? await SendRequest(PawnshopRequests.PostBuySlotPawnshop(ShopId)) is not null
        : await SendRequest(PawnshopRequests.PostRentSlotPawnshop(ShopId, adControlId)) is not null;

    // --- manager

    /// <summary>Offers the player a manager if he can do nothing but wait: every slot has an item, and no buyer is there.</summary>
    void CheckManagerPopUpTrigger()
    {
        if (Pawnshop.IsFull())
            managerController.ShowFirstTime();
        if (slotsPawnshop.TrueForAll(static slot => slot.pawnshopSlotData.HasItem && slot.GetOfferData() is not { HasBuyer: true }))
            managerController.TriggerManagerPopUp();
    }

    void UpdateManager(bool enable)
    {
        room.manager.SetPresent(enable);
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

    /// <summary>Asks the player whether he really wants to sell an item that is useful for collections. Returns true if it may be sold.</summary>
    /// <param name="isRepeated">True if no collection needs the item, but the scout could exchange it. This question comes at most once a day.</param>
    /// <param name="item">The item that is already selected for the exchange if the player goes to the scout.</param>
    public async Task<bool> CollectionCheck(bool isRepeated, RuntimeItemData? item = null)
    {
        if (isRepeated && !CanAskAboutExchange())
            return true;
        repeatedItem = item;
        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        scoutDialog.answer = answer.SetResult;
        await ShowQuestion(isRepeated);
        return await answer.Task;
    }

    static bool CanAskAboutExchange()
    {
        var (scout, now) = (DataContainers.Get<RuntimeScoutScriptable>(), GameTimeController.GetServerCurrentTime());
        if (!scout.CanTrade || scout.IsTrading || now < PlayerPrefs.GetObject(CONFIRM_SELL_REPEATED_DATE, DateTime.MinValue))
            return false;
        PlayerPrefs.SetObject(CONFIRM_SELL_REPEATED_DATE, now.AddDays(1));
        return true;
    }

    /// <summary>Shows the character who asks, and the possible answers.</summary>
    public async Task ShowQuestion(bool isRepeated)
    {
        await character.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE);
        scoutDialog.continueButton.FillButton(ProceedSelling, StringTables.Get(Texts.Collection, "scout_sell_anyway"));
        scoutDialog.redirectButton.FillButton(isRepeated ? GoToTrade : GoToCollection,
            isRepeated ? StringTables.Get(Texts.Collection, CONFIRM_SELL_REPEATED_BUTTON_KEY) : StringTables.Get(Texts.College, CONFIRM_SELL_NEW_BUTTON_KEY));
        scoutDialog.cancelButton.FillButton(CancelItemDrop, StringTables.Get(Texts.Collection, "scout_keep_it"));
        scoutDialog.FillDialog(isRepeated ? CONFIRM_SELL_REPEATED_KEY : CONFIRM_SELL_NEW_KEY, showArrow: false, showButtons: true);
        dialogTransition.DoTween(true);
    }

    public void ProceedSelling() => Answer(true);

    public void CancelItemDrop() => Answer(false);

    void Answer(bool sells)
    {
        if (!dialogTransition.hasEntered)
            return;
        dialogTransition.DoTween(false);
        character.Dispose();
        var told = scoutDialog.answer;
        scoutDialog.answer = null;
        told?.Invoke(sells);
    }

    /// <summary>Leaves the pawnshop and opens the scout's popup, with the item already selected for an exchange.</summary>
    public void GoToTrade()
    {
        CancelItemDrop();
        var scout = DataContainers.Get<RuntimeScoutScriptable>();
        scout.Select(null, "");
        scout.repeatedItem = repeatedItem;
        HelperCity.RunInCity(static () => Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP)));
    }

    /// <summary>Leaves the pawnshop and enters the building of the collections.</summary>
    public void GoToCollection()
    {
        CancelItemDrop();
        HelperCity.GoToBuildingByPath(CollectionsPath, enterBuildingDirectly: true);
    }
}
