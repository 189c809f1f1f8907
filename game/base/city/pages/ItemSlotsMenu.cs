namespace Vantor;

/// <summary>
/// Base class of the pages inside buildings in which the player puts items into slots. Shows the slots in a row, and a drawer with the player's items.
/// </summary>
public abstract class ItemSlotsMenu : BaseUpgradeBuildingMenu
{
    const float ScrollSeconds = 0.6f;

    public RoomSlotRow slotRow = null!;
    public NewInventory inventory = null!;
    public BuildingSlotsComponent slotsComponent = null!;
    public ItemFullView itemInfoView = null!;
    public PlayAudioData buyNewSlot = new() { audioClip = AudioList.GENERIC_BUY_NEW_SLOT, audioType = AudioType.SFX };

    /// <summary>Runs the page's requests to the server. While one is running, others are ignored.</summary>
    protected readonly SingleTaskRunner requestRunner = new();
    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        listeners.Add<TriggerItemInfoRequest>(request =>
        {
            if (request.runtimeItemData is { } item)
                itemInfoView.FillView(item, onClose: request.onCloseCallback);
        });
        listeners.Add<OnUpgradeMinorBuilding>(_ => Refresh());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Called each time the page appears. An override calls this base method first, and then shows the slots.</summary>
    public override void FillMenu()
    {
        base.FillMenu();
        slotsComponent.InitializeRentSlot(end => AddNewSlot(end.adLocation).Forget());
    }

    /// <summary>Returns the slot that receives the next item that the player taps in the drawer. Null if all slots are full.</summary>
    public abstract SlotDropItem? GetEmptySlot();

    /// <summary>Asks the server for another slot, and returns whether the player has got it.</summary>
    /// <param name="adControlId">The ad that the player has watched for the slot; null if the player buys the slot.</param>
    protected abstract Task<bool> RequestNewSlot(string? adControlId);

    /// <summary>Called when the building's slots or benefits may have changed. An override shows the current data on the page.</summary>
    public abstract void Refresh();

    /// <summary>Sets the row with the player's slots. Adds further slots at its end that the player can buy, rent or unlock.</summary>
    /// <param name="adLocation">The name of the ad that the player watches to rent a slot.</param>
    protected void SetSlotRow(RoomSlotRow slotRow, BenefitType benefit, string adLocation)
    {
        this.slotRow = slotRow;
        slotsComponent = slotRow.SlotsParent.AddSlotsForSaleAndRent(benefit, adLocation);
    }

    /// <summary>Builds the component that moves an item from the drawer into an empty slot when the player taps the item. Set the drawer first.</summary>
    /// <param name="tapOwner">The object that handles these taps. They are ignored while it is inactive.</param>
    protected ItemToSlotByClick BuildItemTapHandler(SceneObject tapOwner)
    {
        var itemTapHandler = ItemToSlotByClick.Build(tapOwner, inventory, GetEmptySlot);
        if (slotsComponent.rentSlot is { } rentSlot)
            itemTapHandler.offerPopup = OfferAdSlot.Build(tapOwner, rentSlot);
        return itemTapHandler;
    }

    /// <summary>Opens the drawer with the player's items if there is an empty slot or one to rent, otherwise closes it.</summary>
    protected void OpenOrCloseDrawer() => HelperCore.OpenCloseInventory(GetEmptySlot, inventory, slotsComponent.rentSlot);

    /// <summary>Shows the slots that the player can buy, rent or unlock.</summary>
    /// <param name="canShowRentSlot">Whether the row has space for a slot that the player can rent.</param>
    protected void ShowExtraSlots(int boughtSlots, PurchasableValueSlot[] prices, int rentalLimit, int rentedSlots, bool canShowRentSlot = true)
    {
        // the path contains the settings of all levels
        var building = GetBuilding(buildingType);
        var path = building?.GetBuildingData()?.settingsBuildingPath;
        if (building is null || path is null)
            return;

        slotsComponent.ShowSlotsForSale(path, building, boughtSlots, prices, onBuy: () => BuySlot().Forget());
        if (canShowRentSlot)
            slotsComponent.ShowSlotForRent(rentalLimit, rentedSlots);
        slotsComponent.ShowLockedSlots(path, building, OpenUpgradeView, boughtSlots);
    }

    Task BuySlot() => AddNewSlot(adControlId: null);

    /// <summary>Buys or rents another slot, and shows it on the page.</summary>
    /// <param name="adControlId">The ad that the player has watched for the slot; null if the player buys the slot.</param>
    async Task AddNewSlot(string? adControlId)
    {
        var hasNewSlot = await requestRunner.RunUnlessBusy(() => RequestNewSlot(adControlId));
        if (hasNewSlot)
            Send(new TriggerAudio(buyNewSlot));
        if (IsDestroyed)
            return;

        // if the request has failed, this shows the slot again that was hidden during the request
        Refresh();
        if (hasNewSlot)
            ScrollToLastOwnSlot();
    }

    /// <summary>Scrolls to the slot that was added last, because it may be partly outside the visible area.</summary>
    void ScrollToLastOwnSlot()
    {
        var ownSlotCount = slotRow.SlotsParent.Children.Count(static child => child.IsActiveSelf && child.GetInBranch<SlotDropItem>() is not null);
        slotRow.ScrollToSlot(ownSlotCount - 1, ScrollSeconds);
    }
}
