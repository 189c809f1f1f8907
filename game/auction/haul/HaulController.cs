namespace Vantor;

/// <summary>
/// Controls the page on which the player loads the car after an auction. Offers more slots when the car or the storage is full, and decides whether the car may
/// leave.
/// </summary>
public class HaulController : Component
{
    const string HAUL_CONFIRMATION_BIG5 = "haul_BF_item", HAUL_CONFIRMATION_COLLECTION = "haul_collection_item",
        HAUL_CONFIRMATION_HIGH_RARITY = "haul_high_rarity_item", HAUL_CONFIRMATION_DEFAULT = "haul_confirmation_text";

    /// <summary>
    /// The questions that the player must answer before important items are left behind, and which items each one is about. If several questions apply, the
    /// first one is asked.
    /// </summary>
    static readonly (string TextKey, Predicate<RuntimeItemData> IsImportant)[] reasonsToAsk =
    [
        (HAUL_CONFIRMATION_BIG5, static item => item.Definition.IsBig5() && IsNeededForCollection(item)),
        (HAUL_CONFIRMATION_COLLECTION, IsNeededForCollection),
        (HAUL_CONFIRMATION_HIGH_RARITY, static item => item.Definition.rarity > Rarity.RARE),
    ];

    /// <summary>
    /// The names of the popups that tell the player that there is no space left. After one of them, the car may leave without another question.
    /// </summary>
    static readonly string[] noSpacePopups = [HaulCarSlotsIAPView.PageName, HaulCarUpgradePopup.PageName, CityPages.UpgradePopup, InventoryFullPopup.PageName];

    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();
    public AddressableScriptableReference<RuntimePlayerCityScriptable> runtimePlayerCityScriptable = new();
    public AddressableScriptableReference<RuntimeSelectedSaveBuildingScriptable> runtimeSelectedSaveBuilding = new();
    public AddressableScriptableReference<RuntimeUpgradingBuildingScriptable> runtimeUpgradingBuilding = new();
    public HaulView haulView = null!;

    public PlayAudioData addItemAudio = new() { audioClip = AudioList.HAUL_ADD_ITEM };
    public PlayAudioData removeItemAudio = new() { audioClip = AudioList.HAUL_REMOVE_ITEM };
    public PlayAudioData addItemFailSound = new() { audioClip = AudioList.HAUL_TRUCK_FULL };

    readonly Listeners listeners = new();

    /// <summary>True once the car is leaving. The player can't change its load any more.</summary>
    bool hasFinished;

    /// <summary>
    /// The name of the last popup that has opened on this page, or empty once the player has changed the load. Used to avoid two popups about a full car in
    /// a row.
    /// </summary>
    string lastPopup = "";

    HaulData Haul => haulScriptable.Value.Data;

    static bool IsNeededForCollection(RuntimeItemData item) => GameData.Haul.IsNeededForCollection(item);

    /// <summary>The question that the player must answer before the car leaves.</summary>
    public LocalizedText LeaveQuestionText { get; private set; } = new(TextTables.Haul, HAUL_CONFIRMATION_DEFAULT);

    /// <summary>The items that are shown in the popup that asks whether the player really wants to leave them behind.</summary>
    public List<RuntimeItemData> ItemsToAskAbout { get; private set; } = [];

    /// <summary>True if another item fits both on the car and into the storage.</summary>
    bool HasFreeSlot => Haul.HasSpaceOnCar && Haul.HasSpaceOnInventory;

    protected override void OnCreated() => listeners
        .Add<OnItemCellClicked>(click => HandleCellClick(click.itemCell))
        .Add<TriggerOpenPopup>(popup => lastPopup = popup.targetPopup)
        .Add<TriggerHaulUpgradeCar>(_ => PurchaseHaulCarSlot().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Handles a tap on the cell of an item, if the item was won in this auction and the car hasn't left yet.</summary>
    void HandleCellClick(ItemCell cell)
    {
        if (hasFinished || !Object.IsActiveInHierarchy)
            return;

        // item cells on other pages send the same event
        var item = cell.runtimeItemData;
        if (item is not null && Haul.allItems.Contains(item))
            OnItemClicked(item);
    }

    /// <summary>Lets the next popup about a full car appear, because the last one no longer matters.</summary>
    void ForgetLastPopup() => lastPopup = "";

    /// <summary>Takes an item off the car if it is there, and otherwise loads it. If there is no space for it, offers more slots.</summary>
    public void OnItemClicked(RuntimeItemData item)
    {
        // ignores the second tap of a double tap, which would take the item off the car again
        World.Ui.Input.IgnoreDoubleTap();

        if (Haul.IsItemOnCar(item))
            UnloadItem(item);
        else if (!Haul.HasSpaceOnInventory)
            OfferInventoryUpgrade();
        else if (!Haul.HasSpaceOnCar)
            OfferLargerCar();
        else
            LoadItem(item);
    }

    void UnloadItem(RuntimeItemData item)
    {
        if (!Haul.CanRemove(item))
            return;

        ForgetLastPopup(); // it was about the previous load
        Send(new TriggerAudio(removeItemAudio));
        Haul.RemoveItemFromCar(item);
    }

    void LoadItem(RuntimeItemData item)
    {
        ForgetLastPopup(); // it was about the previous load
        Send(new TriggerAudio(addItemAudio));
        Haul.AddItemOnCar(item);

        var areAllItemsLoaded = Haul.carItems.Count == Haul.allItems.Count;
        if (areAllItemsLoaded || !HasFreeSlot)
            Send(new OnCompleteCollectItemsForCar());
    }

    /// <summary>Called when the player wants to load an item, but the car is full. Offers a larger car or more slots, if there is such an offer.</summary>
    void OfferLargerCar()
    {
        Send(new TriggerAudio(addItemFailSound));
        haulView.DoCarFullFeedback();

        // opens no offer directly after the question about the items left behind. The next attempt opens it
        if (lastPopup == LeaveItemsBehindPopup.PageName)
        {
            ForgetLastPopup();
            return;
        }

        var hasCarOffer = playerHaulShopScriptable.Value.Data.HasCarOffer;
        if (hasCarOffer)
            OpenPopupWhilePlayerTapsItems(HaulCarSlotsIAPView.PageName);
        else if (haulView.CanUpgradeCar())
            OpenPopupWhilePlayerTapsItems(HaulCarUpgradePopup.PageName);
    }

    /// <summary>Opens a popup that ignores taps at first, because the player may just be tapping the next item.</summary>
    static void OpenPopupWhilePlayerTapsItems(string pageName)
    {
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        Send(new TriggerOpenPopup(pageName));
    }

    /// <summary>Offers more slots on the car, or more slots in the storage if the storage has no space for the items of a larger car.</summary>
    public void OfferMoreSlots()
    {
        if (Haul.IsLimitedByStorage)
            OfferInventoryUpgrade();
        else
            Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }

    /// <summary>Offers an upgrade of the building in which the player's items are stored. If it has none left, only says that the storage is full.</summary>
    void OfferInventoryUpgrade()
    {
        haulView.DoInventoryFullFeedback();

        // the popup ignores taps at first, because the player may just be tapping the next item
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();

        var storageBuilding = runtimePlayerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);
        if (storageBuilding is not null && storageBuilding.HasNextUpgrade())
            OpenUpgradePopup(storageBuilding);
        else
            InventoryFullPopup.Open();
    }

    void OpenUpgradePopup(BuildingSaveData building)
    {
        // selects the building until the popup closes
        var selection = runtimeSelectedSaveBuilding.Value.Data;
        selection.SetSelectedSaveBuilding(building);

        // tells the popup which building it upgrades, and what happens afterwards
        var popupSettings = runtimeUpgradingBuilding.Value.Data;
        popupSettings.SetSelectedSaveBuilding(building,
            callbackClose: selection.ResetSelectedSaveBuilding,
            previousPageUpgrade: AuctionPageNames.Haul,
            upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.UpgradePopup));
    }

    /// <summary>
    /// Lets the car leave. First asks for confirmation if the player could still load more or better items, unless a popup has just said that there is no
    /// space.
    /// </summary>
    public void TryToLeaveHaul()
    {
        var knowsThatNothingFits = !HasFreeSlot && noSpacePopups.Contains(lastPopup);
        var question = FindLeaveQuestion();
        if (knowsThatNothingFits || question is null)
        {
            FinishHaul();
            return;
        }

        LeaveQuestionText = new(TextTables.Haul, question.TextKey);
        ItemsToAskAbout = question.Items;
        Send(new TriggerOpenPopup(LeaveItemsBehindPopup.PageName));
    }

    /// <summary>Returns the question that the player must answer before leaving, or null if there is none.</summary>
    LeaveQuestion? FindLeaveQuestion()
    {
        var itemsLeftBehind = Haul.GetItemsNotOnCar();
        var canImproveLoad = HasFreeSlot || CanReplaceAnyItem;
        if (itemsLeftBehind.Count == 0 || !canImproveLoad)
            return null;

        foreach (var (textKey, isImportant) in reasonsToAsk)
        {
            var importantItems = itemsLeftBehind.FindAll(isImportant);
            if (importantItems.Count > 0)
                return new(textKey, importantItems);
        }

        // the player is only asked about ordinary items if they still fit on the car
        return HasFreeSlot ? new(HAUL_CONFIRMATION_DEFAULT, itemsLeftBehind) : null;
    }

    /// <summary>True if the player could exchange an item on the car for a better one.</summary>
    bool CanReplaceAnyItem => Haul.carItems.Exists(CanReplace);

    /// <summary>Checks whether the player can do without an item on the car: no collection needs it, or another item of its kind is on the car.</summary>
    bool CanReplace(RuntimeItemData item)
    {
        if (!Haul.CanRemove(item))
            return false;

        var isNeeded = GameData.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);
        return !isNeeded || Haul.carItems.Exists(other => other != item && other.itemConfigId == item.itemConfigId);
    }

    /// <summary>Lets the player put items on the car and take them off again. Called each time the page for loading the car opens.</summary>
    public void AllowLoadChanges()
    {
        hasFinished = false;
        ForgetLastPopup();
    }

    /// <summary>Lets the car drive off with its load, without asking any more.</summary>
    public void FinishHaul()
    {
        if (hasFinished)
            return;

        hasFinished = true;
        haulView.FinishHaul();

        // the offer to upgrade the storage may have selected a building
        runtimeSelectedSaveBuilding.Value.Data.ResetSelectedSaveBuilding();
        Send(new OnHaulFinished());
    }

    public async Task PurchaseHaulCarSlot()
    {
        await haulView.PurchaseHaulCarSlot();
        Send(new TriggerOpenPopup(HaulCarIncreasedPopup.PageName));
    }

    /// <param name="TextKey">The key of the question's text.</param>
    /// <param name="Items">The items about which the player is asked.</param>
    sealed record LeaveQuestion(string TextKey, List<RuntimeItemData> Items);
}
