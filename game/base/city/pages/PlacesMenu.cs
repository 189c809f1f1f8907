namespace Vantor;

/// <summary>Base of the pages of buildings with places for finds: a row of them, further ones to buy, to rent or still closed, and the drawer from which the finds come.</summary>
public abstract class PlacesMenu : BaseUpgradeBuildingMenu
{
    const float ShowSeconds = 0.6f;

    public PlaceRow row = null!;
    public NewInventory inventory = null!;
    public BuildingSlotsComponent slotsComponent = null!;
    public ItemFullView itemInfoView = null!;
    public PlayAudioData buyNewSlot = new() { audioClip = AudioList.GENERIC_BUY_NEW_SLOT, audioType = AudioType.SFX };

    /// <summary>What is tapped while one runs does nothing.</summary>
    protected readonly OneAtATime requests = new();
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
        slotsComponent.InitializeRentSlot(end => GetPlace(end.adLocation).Forget());
    }

    /// <summary>Where a tapped find goes.</summary>
    public abstract SlotDropItem? GetEmptySlot();

    /// <param name="adControlId">The ad that pays for the place; none when it is bought.</param>
    protected abstract Task<bool> RequestSlot(string? adControlId);

    /// <summary>Shows everything as the record says.</summary>
    public abstract void Refresh();

    /// <summary>Builds the row, and the places beyond those that the player has.</summary>
    /// <param name="adLocation">Names the ad that pays for a rented place.</param>
    protected void BuildRow(PlaceRow places, BenefitType benefit, string adLocation)
    {
        row = places;
        slotsComponent = row.Slots.MoreSlots(benefit, adLocation);
    }

    /// <param name="home">Hears the taps while it is active.</param>
    protected void UseDrawer(NewInventory drawer, SceneObject home)
    {
        inventory = drawer;
        var tap = ItemToSlotByClick.Build(home, drawer, GetEmptySlot);
        if (slotsComponent.rentSlot is { } rent)
            tap.offerPopup = OfferAdSlot.Build(home, rent);
    }

    /// <summary>The player first sees his places, and then what he could put there.</summary>
    protected void OpenDrawer() => HelperCore.OpenCloseInventory(GetEmptySlot, inventory, slotsComponent.rentSlot);

    /// <param name="hasRoom">Whether the row has room for one that is rented.</param>
    protected void ShowFurtherPlaces(int boughtSlots, PurchasableValueSlot[] prices, int rentalLimit, int rentedSlots, bool hasRoom = true)
    {
        if (GetBuilding(buildingType) is not { } building || building.GetBuildingData()?.settingsBuildingPath is not { } path)
            return;
        slotsComponent.CheckPurchasableSlot(path, building, boughtSlots, prices, () => GetPlace(null).Forget());
        if (hasRoom)
            slotsComponent.CheckRentSlot(rentalLimit, rentedSlots);
        slotsComponent.CheckLockedSlot(path, building, OpenUpgradeView, boughtSlots);
    }

    async Task GetPlace(string? adControlId)
    {
        var isOpen = await requests.Do(() => RequestSlot(adControlId));
        if (isOpen)
            Send(new TriggerAudio(buyNewSlot));
        if (IsDestroyed)
            return;
        Refresh();
        // it may have opened half outside the picture
        if (isOpen)
            row.Show(row.Slots.Children.Count(static place => place.ActiveSelf && place.GetInBranch<SlotDropItem>() is not null) - 1, ShowSeconds);
    }
}
