namespace Vantor;

/// <summary>Loads and unloads the car, offers more slots when something is full, and decides whether the car may leave.</summary>
public class HaulController : Component
{
    const string HAUL_CONFIRMATION_BIG5 = "haul_BF_item", HAUL_CONFIRMATION_COLLECTION = "haul_collection_item",
        HAUL_CONFIRMATION_HIGH_RARITY = "haul_high_rarity_item", HAUL_CONFIRMATION_DEFAULT = "haul_confirmation_text";

    /// <summary>The reasons to ask before leaving, by importance. The first one that applies to an item left behind is used.</summary>
    static readonly (string Key, Predicate<RuntimeItemData> Matters)[] reasonsToAsk =
    [
        (HAUL_CONFIRMATION_BIG5, static item => item.Kind.IsBig5() && IsNeeded(item)),
        (HAUL_CONFIRMATION_COLLECTION, IsNeeded),
        (HAUL_CONFIRMATION_HIGH_RARITY, static item => item.Kind.rarity > Rarity.RARE),
    ];

    /// <summary>The popups about missing room. A player who has seen one of them knows that something must stay behind.</summary>
    static readonly string[] missingRoomPopups = [HaulCarSlotsIAPView.PageName, HaulCarUpgradePopup.PageName, CityPages.Upgrade, InventoryFullPopup.PageName];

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

    /// <summary>True once the car is leaving. Its load can't be changed any more.</summary>
    bool hasFinished;

    /// <summary>The last popup that has opened here; empty once the load has changed. Prevents two popups about a full car in a row.</summary>
    string lastPopup = "";

    HaulData Haul => haulScriptable.Value.Data;

    static bool IsNeeded(RuntimeItemData item) => DataContainers.Get<RuntimeHaulScriptable>().Data.IsNeededForCollection(item);

    /// <summary>The question that the confirmation asks, and the items that it is about.</summary>
    public LocalizedText ConfirmationText { get; private set; } = new(Texts.Haul, HAUL_CONFIRMATION_DEFAULT);
    public List<RuntimeItemData> ItemsInQuestion { get; private set; } = [];

    protected override void OnCreated() => listeners
        .Add<OnItemCellClicked>(e =>
        {
            if (Object.ActiveInHierarchy && !hasFinished && e.itemCell.runtimeItemData is { } item && Haul.allItems.Contains(item))
                OnItemClicked(item);
        })
        .Add<TriggerOpenPopup>(open => lastPopup = open.targetPopup)
        .Add<TriggerHaulUpgradeCar>(_ => PurchaseHaulCarSlot().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnItemClicked(RuntimeItemData item)
    {
        // ignores the second tap of a double tap, which would take the item off again
        TapShield.BlockDoubleTap();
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

    /// <summary>Offers a larger car. If the player was just asked what to leave behind, this only highlights the buttons for more slots, once.</summary>
    void OfferLargerCar()
    {
        Send(new TriggerAudio(addItemFailSound));
        haulView.DoCarFullFeedback();
        if (lastPopup == HaulConfirmationPopup.PageName)
        {
            lastPopup = "";
            return;
        }
        if (!playerHaulShopScriptable.Value.Data.HasCarOffer && !haulView.CanUpgradeCar())
            return;
        AutomaticPopupGuard.BlockTaps().Forget();
        Send(new TriggerOpenPopup(playerHaulShopScriptable.Value.Data.HasCarOffer ? HaulCarSlotsIAPView.PageName : HaulCarUpgradePopup.PageName));
    }

    /// <summary>Offers more slots on the car, or in the storage if that is what limits the load.</summary>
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
        AutomaticPopupGuard.BlockTaps().Forget();
        var deposit = runtimePlayerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);
        if (deposit?.HasNextUpgrade() != true)
        {
            InventoryFullPopup.Open();
            return;
        }
        var selected = runtimeSelectedSaveBuilding.Value.Data;
        selected.SetSelectedSaveBuilding(deposit);
        runtimeUpgradingBuilding.Value.Data.SetSelectedSaveBuilding(deposit,
            selected.ResetSelectedSaveBuilding, AuctionPages.Haul, upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.Upgrade));
    }

    /// <summary>
    /// Lets the car leave. Asks first if items would stay behind that could come along, unless a popup has just told the player that there is no room.
    /// </summary>
    public void TryToLeaveHaul()
    {
        var knows = !HasRoom && missingRoomPopups.Contains(lastPopup);
        if (knows || FindQuestion() is not var (key, items))
        {
            FinishHaul();
            return;
        }
        (ConfirmationText, ItemsInQuestion) = (new(Texts.Haul, key), items);
        Send(new TriggerOpenPopup(HaulConfirmationPopup.PageName));
    }

    /// <summary>Returns the question that the player must answer before leaving, with the items concerned, or null if there is none.</summary>
    (string Key, List<RuntimeItemData> Items)? FindQuestion()
    {
        var left = Haul.GetItemsNotOnCar();
        if (left.Count == 0 || !HasRoom && !CanSpareSomething)
            return null;
        foreach (var (key, matters) in reasonsToAsk)
            if (left.FindAll(matters) is { Count: > 0 } precious)
                return (key, precious);
        return HasRoom ? (HAUL_CONFIRMATION_DEFAULT, left) : null;
    }

    bool HasRoom => Haul.HasSpaceOnCar && Haul.HasSpaceOnInventory;

    /// <summary>True if an item on the car could make room for another one: no collection needs it, or the car carries a second one of its kind.</summary>
    bool CanSpareSomething => Haul.carItems.Exists(item => Haul.CanRemove(item)
        && (!DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item)
            || Haul.carItems.Exists(other => other != item && other.itemConfigId == item.itemConfigId)));

    /// <summary>Allows changes to the load. Called each time the page opens.</summary>
    public void Open() => (hasFinished, lastPopup) = (false, "");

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
