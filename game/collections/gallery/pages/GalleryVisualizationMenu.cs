namespace Vantor;

/// <summary>The page that shows a gallery. From the page of the player's own gallery, the player can start to edit it.</summary>
public partial class GalleryVisualizationMenu : BaseUpgradeBuildingMenu
{
    /// <summary>True if a tap on an item opens its card.</summary>
    public bool showCardItemWhenClickedItem = true;
    public PopupItemCardView popupItemCardView = null!;
    public UIGalleryItem galleryItem = null!;
    public UIGallery header = null!;

    /// <summary>The sign with the name of the visited player. Null in the player's own gallery.</summary>
    public VisitingCityView? visitingCityView;

    /// <summary>The badge on the button for skins, shown while there are skins that the player hasn't seen. Null in another player's gallery.</summary>
    public SceneObject? newSkinsBadge;

    readonly Listeners listeners = new();

    /// <summary>Listens for upgrades even while this page is closed, because the player can also upgrade the gallery from the page of a locked room.</summary>
    readonly Listeners upgrades = new();

    bool IsOwnGallery => visitingCityView is null;

    protected override void OnCreated()
    {
        if (IsOwnGallery)
            upgrades.Add<OnUpgradeBuilding>(_ => RefreshOnUpgradeBuilding()).Add<OnUpgradeMinorBuilding>(_ => RefreshOnUpgradeBuilding());
    }

    public override Task Load() => Task.CompletedTask;

    public override void FillMenu()
    {
        StartListening();
        base.FillMenu();
        header.Fill();
        if (IsOwnGallery)
            FillOwnGallery();
        else
            ShowNameOfOwner();
    }

    void ShowNameOfOwner() => visitingCityView?.FillView();

    void FillOwnGallery()
    {
        var hasNewSkins = NotificationHelper.CheckHasSkinNotification(SkinType.INTERN_GALLERY);
        newSkinsBadge!.SetActive(hasNewSkins);

        // removes the gallery's badge in the city, because the player is looking at the gallery now
        UpdateNotifications();
    }

    /// <summary>Marks all items in the player's storage as seen. The gallery's badge then appears only for newer items.</summary>
    public static void UpdateNotifications()
    {
        var seenItemIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.galleryItems;
        seenItemIds.Clear();
        seenItemIds.AddRange(GameData.Inventory.itemsData.Select(static item => item.playerItemId));
    }

    public void StartListening()
    {
        StopListening();
        if (showCardItemWhenClickedItem)
            listeners.Add<OnAuctionItemClicked>(OnAuctionItemClickedEvent);
    }

    public void StopListening() => listeners.RemoveAll();

    public void OnExitPage() => StopListening();

    protected override void OnDestroyed()
    {
        StopListening();
        upgrades.RemoveAll();
    }

    /// <summary>Opens the card of a tapped item, unless a card is already open.</summary>
    public void OnAuctionItemClickedEvent(OnAuctionItemClicked click)
    {
        if (popupItemCardView.IsEnabled)
            return;
        if (click.itemView.itemData is not { } item)
            return;

        popupItemCardView.Fill(item);
        galleryItem.Fill(item);
        popupItemCardView.OpenPopup();
    }

    /// <summary>Updates the net worth after an upgrade of the building, which raises the net worth of all items in the gallery.</summary>
    public void RefreshOnUpgradeBuilding()
    {
        if (GetBuilding(BuildingType.GALLERY) is not { } building)
            return;
        if (GameData.Galleries.selectedGallery is not { } gallery)
            return;

        var benefit = building.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0;
        gallery.SetBenefits(benefit);
        gallery.CalculateTotalNetworth();

        // the new net worth is also the saved one. Otherwise, the page would show the increase as an unsaved change
        gallery.rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);

        ItemNetworthTooltip.UpdateNetworthTexts();
        base.FillMenu();
    }

    /// <summary>Opens the editor of the current room.</summary>
    public static void GoToEditMode()
    {
        Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
        GameData.Galleries.OnClickEditPin();
    }

    public static void GoToPhotoGallery() => Send(new TriggerChangePage(GalleryPageNames.PhotoMode));

    public void OnBackButtonClicked() => Close();

    protected override void GoToCityAfterTransition() => UnloadRoomsAndGoToCity().Forget();

    /// <summary>Unloads the gallery's rooms, and then returns to the city, even if the unloading fails.</summary>
    async Task UnloadRoomsAndGoToCity()
    {
        GameData.Galleries.FinishedSessionGallery();
        try
        {
            if (GameData.Galleries.selectedGallery is { } gallery)
                await gallery.UnloadGalleryScene();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, "the gallery's rooms");
        }

        base.GoToCityAfterTransition();
    }
}
