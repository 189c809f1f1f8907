namespace Vantor;

/// <summary>
/// Base class of the pages inside buildings with slots for items. Shows the slots in a row, those that the player can still get, and the drawer with the
/// player's items.
/// </summary>
public abstract class ItemSlotsMenu : BaseUpgradeBuildingMenu
{
    const float ShowSeconds = 0.6f;

    public RoomSlotRow row = null!;
    public NewInventory inventory = null!;
    public BuildingSlotsComponent slotsComponent = null!;
    public ItemFullView itemInfoView = null!;
    public PlayAudioData buyNewSlot = new() { audioClip = AudioList.GENERIC_BUY_NEW_SLOT, audioType = AudioType.SFX };

    /// <summary>Prevents further requests until the current one is answered.</summary>
    protected readonly SingleTaskRunner requests = new();
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerItemInfoRequest>(request =>
    {
        if (request.runtimeItemData is { } item)
            itemInfoView.FillView(item, onClose: request.onCloseCallback);
    }).Add<OnUpgradeMinorBuilding>(_ => Refresh());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public override void FillMenu()
    {
        base.FillMenu();
        slotsComponent.InitializeRentSlot(end => GetSlot(end.adLocation).Forget());
    }

    /// <summary>Returns the slot for the item that the player taps in the drawer; null if there is none.</summary>
    public abstract SlotDropItem? GetEmptySlot();

    /// <param name="adControlId">The ad that pays for the slot; null if the player buys it.</param>
    protected abstract Task<bool> RequestSlot(string? adControlId);

    /// <summary>Updates the page after the save data has changed.</summary>
    public abstract void Refresh();

    /// <summary>Sets the row of slots, and adds those that the player can still get.</summary>
    /// <param name="adLocation">The name of the ad that pays for a rented slot.</param>
    protected void SetSlotRow(RoomSlotRow places, BenefitType benefit, string adLocation)
    {
        row = places;
        slotsComponent = row.Slots.ExtraSlots(benefit, adLocation);
    }

    /// <param name="home">The object that receives the taps. They are ignored while it is inactive.</param>
    protected void SetItemDrawer(NewInventory drawer, SceneObject home)
    {
        inventory = drawer;
        var tap = ItemToSlotByClick.Build(home, drawer, GetEmptySlot);
        if (slotsComponent.rentSlot is { } rent)
            tap.offerPopup = OfferAdSlot.Build(home, rent);
    }

    /// <summary>Opens the drawer with the player's items if a slot is free for them, otherwise closes it.</summary>
    protected void OpenOrCloseDrawer() => HelperCore.OpenCloseInventory(GetEmptySlot, inventory, slotsComponent.rentSlot);

    /// <param name="hasRoom">Whether the row has space for a rented slot.</param>
    protected void ShowMoreSlots(int boughtSlots, PurchasableValueSlot[] prices, int rentalLimit, int rentedSlots, bool hasRoom = true)
    {
        if (GetBuilding(buildingType) is not { } building || building.GetBuildingData()?.settingsBuildingPath is not { } path)
            return;
        slotsComponent.CheckPurchasableSlot(path, building, boughtSlots, prices, () => GetSlot(null).Forget());
        if (hasRoom)
            slotsComponent.CheckRentSlot(rentalLimit, rentedSlots);
        slotsComponent.CheckLockedSlot(path, building, OpenUpgradeView, boughtSlots);
    }

    async Task GetSlot(string? adControlId)
    {
        var isOpen = await requests.Run(() => RequestSlot(adControlId));
        if (isOpen)
            Send(new TriggerAudio(buyNewSlot));
        if (IsDestroyed)
            return;
        Refresh();
        // scroll to the new slot, which may be partly outside the visible area
        if (isOpen)
            row.ScrollTo(row.Slots.Children.Count(static place => place.ActiveSelf && place.GetInBranch<SlotDropItem>() is not null) - 1, ShowSeconds);
    }
}
