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
    /// The reasons for which the player must confirm that items are left behind. Key identifies the text of the question. If several reasons apply, the first
    /// one is used.
    /// </summary>
    static readonly (string Key, Predicate<RuntimeItemData> Matters)[] reasonsToAsk =
    [
        (HAUL_CONFIRMATION_BIG5, static item => item.Definition.IsBig5() && IsNeededForCollection(item)),
        (HAUL_CONFIRMATION_COLLECTION, IsNeededForCollection),
        (HAUL_CONFIRMATION_HIGH_RARITY, static item => item.Definition.rarity > Rarity.RARE),
    ];

    /// <summary>
    /// The popups that tell the player that there is no space left. After one of them, the player can let the car leave without another question.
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
    /// The last popup that has opened on this page, or empty once the player has changed the load. Used to avoid two popups about a full car in a row.
    /// </summary>
    string lastPopup = "";

    HaulData Haul => haulScriptable.Value.Data;

    static bool IsNeededForCollection(RuntimeItemData item) => GameData.Haul.IsNeededForCollection(item);

    /// <summary>The question that the player must answer before the car leaves.</summary>
    public LocalizedText LeaveQuestionText { get; private set; } = new(TextTables.Haul, HAUL_CONFIRMATION_DEFAULT);

    /// <summary>The items that are shown in the popup that asks whether the player really wants to leave them behind.</summary>
    public List<RuntimeItemData> ItemsToAskAbout { get; private set; } = [];

    protected override void OnCreated() => listeners
        .Add<OnItemCellClicked>(e =>
        {
            if (Object.IsActiveInHierarchy && !hasFinished && e.itemCell.runtimeItemData is { } item && Haul.allItems.Contains(item))
                OnItemClicked(item);
        })
        .Add<TriggerOpenPopup>(popup => lastPopup = popup.targetPopup)
        .Add<TriggerHaulUpgradeCar>(_ => PurchaseHaulCarSlot().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnItemClicked(RuntimeItemData item)
    {
        // ignores the second tap of a double tap, which would take the item off the car again
        World.Ui.Input.IgnoreDoubleTap();
        if (Haul.IsItemOnCar(item))
        {
            if (!Haul.CanRemove(item))
                return;

            lastPopup = "";
            Send(new TriggerAudio(removeItemAudio));
            Haul.RemoveItemFromCar(item);
        }
        else if (!Haul.HasSpaceOnInventory)
            OfferInventoryUpgrade();
        else if (!Haul.HasSpaceOnCar)
            OfferLargerCar();
        else
        {
            lastPopup = "";
            Send(new TriggerAudio(addItemAudio));
            Haul.AddItemOnCar(item);
            if (Haul.carItems.Count == Haul.allItems.Count || !Haul.HasSpaceOnCar || !Haul.HasSpaceOnInventory)
                Send(new OnCompleteCollectItemsForCar());
        }
    }

    /// <summary>
    /// Called when the player wants to load an item, but the car is full. Offers a larger car, unless the player was just asked whether items may stay behind.
    /// </summary>
    void OfferLargerCar()
    {
        Send(new TriggerAudio(addItemFailSound));
        haulView.DoCarFullFeedback();
        if (lastPopup == LeaveItemsBehindPopup.PageName)
        {
            lastPopup = "";
            return;
        }

        if (!playerHaulShopScriptable.Value.Data.HasCarOffer && !haulView.CanUpgradeCar())
            return;

        AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
        Send(new TriggerOpenPopup(playerHaulShopScriptable.Value.Data.HasCarOffer ? HaulCarSlotsIAPView.PageName : HaulCarUpgradePopup.PageName));
    }

    /// <summary>Offers more slots on the car, or more slots in the storage if the storage has no space for the items of a larger car.</summary>
    public void OfferMoreSlots()
    {
        if (Haul.IsLimitedByStorage)
            OfferInventoryUpgrade();
        else
            Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }

    void OfferInventoryUpgrade()
    {
        haulView.DoInventoryFullFeedback();
        AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
        var deposit = runtimePlayerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);
        if (deposit?.HasNextUpgrade() != true)
        {
            InventoryFullPopup.Open();
            return;
        }

        var selected = runtimeSelectedSaveBuilding.Value.Data;
        selected.SetSelectedSaveBuilding(deposit);
        runtimeUpgradingBuilding.Value.Data.SetSelectedSaveBuilding(deposit,
            selected.ResetSelectedSaveBuilding, AuctionPageNames.Haul, upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.UpgradePopup));
    }

    /// <summary>
    /// Lets the car leave. First asks for confirmation if the player could still load more or better items, unless a popup has just said that there is no
    /// space.
    /// </summary>
    public void TryToLeaveHaul()
    {
        var knowsThatCarIsFull = !HasFreeSlot && noSpacePopups.Contains(lastPopup);
        if (knowsThatCarIsFull || FindLeaveQuestion() is not var (key, items))
        {
            FinishHaul();
            return;
        }

        LeaveQuestionText = new(TextTables.Haul, key);
        ItemsToAskAbout = items;
        Send(new TriggerOpenPopup(LeaveItemsBehindPopup.PageName));
    }

    /// <summary>
    /// Returns the text key of the question that the player must answer before leaving, with the items concerned, or null if there is no question.
    /// </summary>
    (string Key, List<RuntimeItemData> Items)? FindLeaveQuestion()
    {
        var itemsLeftBehind = Haul.GetItemsNotOnCar();
        if (itemsLeftBehind.Count == 0 || !HasFreeSlot && !CanReplaceItem)
            return null;

        foreach (var (key, isImportant) in reasonsToAsk)
            if (itemsLeftBehind.FindAll(isImportant) is { Count: > 0 } importantItems)
                return (key, importantItems);
        return HasFreeSlot ? (HAUL_CONFIRMATION_DEFAULT, itemsLeftBehind) : null;
    }

    bool HasFreeSlot => Haul.HasSpaceOnCar && Haul.HasSpaceOnInventory;

    /// <summary>
    /// True if the player could exchange an item on the car for a better one. An item can be exchanged if no collection needs it, or if another item of its
    /// kind is on the car.
    /// </summary>
    bool CanReplaceItem => Haul.carItems.Exists(item => Haul.CanRemove(item)
        && (!GameData.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item)
            || Haul.carItems.Exists(other => other != item && other.itemConfigId == item.itemConfigId)));

    /// <summary>Lets the player put items on the car and take them off again. Called each time the page for loading the car opens.</summary>
    public void AllowLoadChanges() => (hasFinished, lastPopup) = (false, "");

    public void FinishHaul()
    {
        if (hasFinished)
            return;

        hasFinished = true;
        haulView.FinishHaul();
        runtimeSelectedSaveBuilding.Value.Data.ResetSelectedSaveBuilding();
        Send(new OnHaulFinished());
    }

    public async Task PurchaseHaulCarSlot()
    {
        await haulView.PurchaseHaulCarSlot();
        Send(new TriggerOpenPopup(HaulCarIncreasedPopup.PageName));
    }
}
