namespace Vantor;

/// <summary>The page of a gallery: the player's own, from which he furnishes it, or somebody else's.</summary>
public partial class GalleryVisualizationMenu : BaseUpgradeBuildingMenu
{
    public bool showCardItemWhenClickedItem = true;
    public PopupItemCardView popupItemCardView = null!;
    public UIGalleryItem galleryItem = null!;
    public UIGallery header = null!;

    /// <summary>Says whose guest the player is; none in his own gallery.</summary>
    public VisitingCityView? visitingCityView;

    /// <summary>On the brush while there are walls and floors that the player hasn't looked at; none in another's gallery.</summary>
    public SceneObject? restyleMark;

    readonly Listeners listeners = new(), upgrades = new();

    static RuntimeGalleryData runtimeGalleryData => Containers.Get<RuntimeGalleryScriptable>().Data;

    /// <summary>The building can also rise from the page of a locked room.</summary>
    protected override void OnCreated()
    {
        if (visitingCityView is null)
            upgrades.Add<OnUpgradeBuilding>(_ => RefreshOnUpgradeBuilding()).Add<OnUpgradeMinorBuilding>(_ => RefreshOnUpgradeBuilding());
    }

    public override Task Load() => Task.CompletedTask;

    public override void FillMenu()
    {
        StartListening();
        base.FillMenu();
        header.Fill();
        if (visitingCityView is not null)
        {
            visitingCityView.FillView();
            return;
        }
        restyleMark!.SetActive(NotificationHelper.CheckHasSkinNotification(SkinType.INTERN_GALLERY));
        UpdateNotifications();
    }

    /// <summary>What the player has seen here is no news any more.</summary>
    public static void UpdateNotifications()
    {
        var seen = Containers.Get<RuntimeOneTimeNotificationsScriptable>().Data.galleryItems;
        seen.Clear();
        seen.AddRange(Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Select(static item => item.playerItemId));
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

    public void OnAuctionItemClickedEvent(OnAuctionItemClicked click)
    {
        if (popupItemCardView.IsEnabled || click.itemView.itemData is not { } item)
            return;
        popupItemCardView.Fill(item);
        galleryItem.Fill(item);
        popupItemCardView.OpenPopup();
    }

    /// <summary>A larger building makes all that is shown worth more.</summary>
    public void RefreshOnUpgradeBuilding()
    {
        if (GetBuilding(BuildingType.GALLERY) is not { } building || runtimeGalleryData.selectedGallery is not { } gallery)
            return;
        gallery.SetBenefits(building.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0);
        gallery.CalculateTotalNetworth();
        // nothing is unsaved here
        gallery.rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
        base.FillMenu();
    }

    public static void GoToEditMode()
    {
        Send(new TriggerChangePage(GalleryPages.Edit));
        runtimeGalleryData.OnClickEditPin();
    }

    public static void GoToPhotoGallery() => Send(new TriggerChangePage(GalleryPages.Photo));

    public void OnBackButtonClicked() => Close();

    protected override void GoToCityAfterTransition() => UnloadRooms().Forget();

    /// <summary>The way to the city goes on, whatever becomes of the rooms.</summary>
    async Task UnloadRooms()
    {
        runtimeGalleryData.FinishedSessionGallery();
        try
        {
            if (runtimeGalleryData.selectedGallery is { } gallery)
                await gallery.UnloadGalleryScene();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, "the gallery's rooms");
        }
        base.GoToCityAfterTransition();
    }
}
