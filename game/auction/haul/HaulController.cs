namespace Vantor;

/// <summary>Decides what may go on the car or off it, what is offered when something is full, and when the car may leave.</summary>
public class HaulController : Component
{
    const string HAUL_CONFIRMATION_BIG5 = "haul_BF_item", HAUL_CONFIRMATION_COLLECTION = "haul_collection_item",
        HAUL_CONFIRMATION_HIGH_RARITY = "haul_high_rarity_item", HAUL_CONFIRMATION_DEFAULT = "haul_confirmation_text";

    /// <summary>The first that holds for anything left behind is asked about.</summary>
    static readonly (string Key, Predicate<RuntimeItemData> Matters)[] reasonsToAsk =
    [
        (HAUL_CONFIRMATION_BIG5, static item => item.Kind.IsBig5() && IsNeeded(item)),
        (HAUL_CONFIRMATION_COLLECTION, IsNeeded),
        (HAUL_CONFIRMATION_HIGH_RARITY, static item => item.Kind.rarity > Rarity.RARE),
    ];

    /// <summary>Whoever has seen one of them knows that something must stay behind.</summary>
    static readonly string[] aboutRoom = [HaulCarSlotsIAPView.PageName, HaulCarUpgradePopup.PageName, CityPages.Upgrade, InventoryIsFull.PageName];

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

    /// <summary>The car is on its way: nothing goes on it or off it any more.</summary>
    bool hasFinished;

    /// <summary>The last window that has opened here; none once the load has changed. One about a full car doesn't follow another at once.</summary>
    string lastWindow = "";

    HaulData Haul => haulScriptable.Value.Data;

    static bool IsNeeded(RuntimeItemData item) => Containers.Get<RuntimeHaulScriptable>().Data.IsNeeded(item);

    /// <summary>What the confirmation asks, and about which finds.</summary>
    public LocalizedText Question { get; private set; } = new(Texts.Haul, HAUL_CONFIRMATION_DEFAULT);
    public List<RuntimeItemData> Doubtful { get; private set; } = [];

    protected override void OnCreated() => listeners
        .Add<OnItemCellClicked>(e =>
        {
            if (Object.ActiveInHierarchy && !hasFinished && e.itemCell.runtimeItemData is { } item && Haul.allItems.Contains(item))
                OnItemClicked(item);
        })
        .Add<TriggerOpenPopup>(open => lastWindow = open.targetPopup)
        .Add<TriggerHaulUpgradeCar>(_ => PurchaseHaulCarSlot().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnItemClicked(RuntimeItemData item)
    {
        // who taps twice to load a find doesn't take it off again
        TapShield.AfterTap();
        if (Haul.IsItemOnCar(item))
        {
            if (!Haul.CanRemove(item))
                return;
            lastWindow = "";
            Send(new TriggerAudio(removeItemAudio));
            Haul.RemoveItemFromCar(item);
        }
        else if (!Haul.HasSpaceOnInventory)
            OfferInventoryUpgrade();
        else if (!Haul.HasSpaceOnCar)
            OfferLargerCar();
        else
        {
            lastWindow = "";
            Send(new TriggerAudio(addItemAudio));
            Haul.AddItemOnCar(item);
            if (Haul.carItems.Count == Haul.allItems.Count || !Haul.HasSpaceOnCar || !Haul.HasSpaceOnInventory)
                Send(new OnCompleteCollectItemsForCar());
        }
    }

    /// <summary>Who was asked a moment ago what to leave behind decides that first: the way to a larger car only nods, once.</summary>
    void OfferLargerCar()
    {
        Send(new TriggerAudio(addItemFailSound));
        haulView.DoCarFullFeedback();
        if (lastWindow == HaulConfirmation.PageName)
        {
            lastWindow = "";
            return;
        }
        if (!playerHaulShopScriptable.Value.Data.HasCarOffer && !haulView.CanUpgradeCar())
            return;
        FirstGlance.Guard().Forget();
        Send(new TriggerOpenPopup(playerHaulShopScriptable.Value.Data.HasCarOffer ? HaulCarSlotsIAPView.PageName : HaulCarUpgradePopup.PageName));
    }

    /// <summary>Sells places on the car, unless the finds on them would have none at home.</summary>
    public void OfferMoreRoom()
    {
        if (Haul.IsStorageTheLimit)
            OfferInventoryUpgrade();
        else
            Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }

    void OfferInventoryUpgrade()
    {
        haulView.DoInventoryFullFeedback();
        FirstGlance.Guard().Forget();
        var deposit = runtimePlayerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);
        if (deposit?.HasNextStep() != true)
        {
            InventoryIsFull.Open();
            return;
        }
        var selected = runtimeSelectedSaveBuilding.Value.Data;
        selected.SetSelectedSaveBuilding(deposit);
        runtimeUpgradingBuilding.Value.Data.SetSelectedSaveBuilding(deposit, selected.ResetSelectedSaveBuilding, AuctionPages.Haul, upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.Upgrade));
    }

    /// <summary>Leaves at once, unless something would stay behind that could come along. Who has just read that there is no room for it isn't asked again: what stays is shown before it is sold.</summary>
    public void TryToLeaveHaul()
    {
        var knows = !HasRoom && aboutRoom.Contains(lastWindow);
        if (knows || FindDoubt() is not var (key, items))
        {
            FinishHaul();
            return;
        }
        (Question, Doubtful) = (new(Texts.Haul, key), items);
        Send(new TriggerOpenPopup(HaulConfirmation.PageName));
    }

    /// <summary>What the player is asked before he leaves now, and about which finds.</summary>
    (string Key, List<RuntimeItemData> Items)? FindDoubt()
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

    /// <summary>Something on the car could make room: no collection needs it, or a second one of its kind is there.</summary>
    bool CanSpareSomething => Haul.carItems.Exists(item => Haul.CanRemove(item)
        && (!Containers.Get<RuntimeCollectionsScriptable>().PlayerData.WaitsFor(item) || Haul.carItems.Exists(other => other != item && other.itemConfigId == item.itemConfigId)));

    /// <summary>The page opens, perhaps again after a change of mind.</summary>
    public void Open() => (hasFinished, lastWindow) = (false, "");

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
