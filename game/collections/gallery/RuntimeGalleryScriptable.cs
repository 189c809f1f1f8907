namespace Vantor.RuntimeData;

/// <summary>The player's own gallery, the galleries of other players, and the one that is shown.</summary>
public class RuntimeGalleryData
{
    /// <summary>The suffix with the room's number under which analytics records the purchase of a room.</summary>
    public const string ACTION_ID_ROOM_FORMAT = "_room{0}";

    const string MIGRATION_KEY = "gallery_migrated_1_12";

    // the client and the server round the net worth differently, so differences below this value are ignored
    const long MaxRoundingError = 2;

    /// <summary>The player's own gallery; null until it is loaded.</summary>
    public GalleryData? playerGalleryData;

    /// <summary>The galleries of the other player whom the player visits or has visited last.</summary>
    public List<GalleryData> othersGalleryData = [];

    /// <summary>The gallery that the pages show: the player's own one, or one of another player.</summary>
    public GalleryData? selectedGallery;
    public readonly GallerySessionData gallerySessionData = new();

    /// <summary>The parent of the net worth labels over the items.</summary>
    public SceneObject? tooltipParent;
    public bool networthTooltipsEnabled;

    /// <summary>True while the player's own or another player's gallery is on the screen. Data that is loaded meanwhile must not replace it.</summary>
    public bool isAnyGalleryOnScreen;

    public GalleryData? GetPlayerGallery() => playerGalleryData;

    public GalleryData? GetSelectedGallery() => selectedGallery;

    public GallerySessionData GetGallerySessionData() => gallerySessionData;

    public int GetAmountOfBoughtRooms() => playerGalleryData?.rooms.Count(static room => room.bought) ?? 0;

    /// <summary>Links a gallery from the server with the game's settings, and calculates its net worth and likes.</summary>
    public static void FillGalleryDataReferences(GalleryData gallery) =>
        gallery.LinkToSettingsAndUpdateNetworth(GameData.Get<SettingsGalleryScriptable>(), GameData.Items);

    public void SetSelectedGallery(GalleryData gallery)
    {
        selectedGallery = gallery;
        FillGalleryDataReferences(gallery);
    }

    public static void SetBenefits(GalleryData gallery, float benefit) => gallery.SetBenefits(benefit);

    /// <summary>Sets the factor by which the building's level raises the net worth of all items.</summary>
    static void ApplyBuildingLevel(GalleryData gallery, BuildingSaveData building)
    {
        var benefit = building.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0;
        gallery.SetBenefits(benefit);
    }

    // --- the player's own

    /// <summary>Requests the player's own gallery from the server. A gallery that is already on the screen stays as it is.</summary>
    /// <param name="setSelectedPlayerGallery">True if the pages will show the player's own gallery next.</param>
    public async Task<WebResult<GalleryResponse>> LoadPlayerGallery(BuildingSaveData building, bool setSelectedPlayerGallery, bool canFail)
    {
        var result = await GalleryRequests.GetGallery(building.playerBuildingId, canFail);

        var gallery = ReadOwnGallery(result);
        var hasMovedItemsToNewRooms = result.Result?.migrated_1_12 == true;
        if (hasMovedItemsToNewRooms)
            MustAnnounceMigration = true;

        var isOwnGalleryOnScreen = isAnyGalleryOnScreen && selectedGallery?.galleryType == GalleryType.Edit;
        if (isOwnGalleryOnScreen)
            return result;

        // while the player looks at another gallery, that one stays selected
        playerGalleryData = gallery;
        if (setSelectedPlayerGallery && !isAnyGalleryOnScreen)
            SelectOwnGallery(gallery, building, result.Result?.playerStatus);
        return result;
    }

    /// <summary>Selects the player's own gallery, after its net worth was calculated for the building's level.</summary>
    void SelectOwnGallery(GalleryData gallery, BuildingSaveData building, PlayerStatusData? status)
    {
        ApplyBuildingLevel(gallery, building);
        SelectInSameRoom(gallery);
        if (status is not null)
            AdjustNetworthValue(gallery, status);
    }

    /// <summary>Returns the player's gallery from a response. Throws an exception if the response has none.</summary>
    static GalleryData ReadOwnGallery(WebResult<GalleryResponse> result)
    {
        var gallery = result.Result?.playerGallery ?? throw new InvalidOperationException("the server has sent no gallery");
        gallery.galleryType = GalleryType.Edit;
        return gallery;
    }

    /// <summary>Selects a gallery without changing the number of the current room.</summary>
    void SelectInSameRoom(GalleryData gallery)
    {
        var previousRoomNumber = selectedGallery?.currentRoomNumber;
        SetSelectedGallery(gallery);
        gallery.currentRoomNumber = previousRoomNumber ?? gallery.currentRoomNumber;
    }

    /// <summary>Replaces the net worth that the client has calculated with the server's value if the two differ.</summary>
    public static void AdjustNetworthValue(GalleryData gallery, PlayerStatusData status)
    {
        var difference = status.galleryNetWorth - gallery.lastCalculatedTotalNetworth;
        if (Math.Abs(difference) < MaxRoundingError)
            return;

        Log.Info($"Backend gallery networth ({status.galleryNetWorth}) differs from local calculation ({gallery.lastCalculatedTotalNetworth}).");
        gallery.lastCalculatedTotalNetworth = status.galleryNetWorth;
    }

    /// <summary>Buys the room that the gallery shows now. Throws an exception if the server refuses this.</summary>
    public async Task<WebResult<GalleryResponse>> BuyRoom(BuildingSaveData building)
    {
        var gallery = playerGalleryData ?? throw new InvalidOperationException("the player's gallery isn't loaded");
        var roomNumber = gallery.currentRoomNumber;

        // tells analytics which room the player buys
        HelperCore.SetVirtualPurchaseExtraInfo(TextFormat.FillPlaceholders(ACTION_ID_ROOM_FORMAT, roomNumber));
        var result = await GalleryRequests.PostBuyGalleryRoom(building.playerBuildingId, roomNumber);

        // the response contains the whole gallery with the new room, and replaces the old one
        var newGallery = ReadOwnGallery(result);
        playerGalleryData = newGallery;
        ApplyBuildingLevel(newGallery, building);
        SelectInSameRoom(newGallery);
        return result;
    }

    // --- visits

    /// <summary>Loads the galleries of another player and selects the first one.</summary>
    /// <param name="isUncounted">True if the player has already visited the gallery.</param>
    public async Task<WebResult<OthersGalleryInfoResponse>> LoadOtherGalleryAsync(string playerId, bool isUncounted)
    {
        var result = await GetOthersGalleryInfo(playerId, isUncounted);
        if (othersGalleryData.Count > 0)
            SetSelectedGallery(othersGalleryData[0]);
        return result;
    }

    /// <summary>Loads the galleries of another player, without selecting one.</summary>
    public async Task<WebResult<OthersGalleryInfoResponse>> GetOthersGalleryInfo(string playerId, bool isUncounted)
    {
        var result = await GalleryRequests.GetOthersGalleryInfo(playerId, canFail: false, isUncounted);
        othersGalleryData = result.Result?.galleryList ?? throw new InvalidOperationException("the server has sent no galleries");
        othersGalleryData.ForEach(static gallery => gallery.galleryType = GalleryType.Visit);
        return result;
    }

    public GalleryData GetRandomOtherGallery() => RandomUtils.GetRandomFromList(othersGalleryData.FindAll(gallery => gallery != selectedGallery));

    // --- the visit

    public void StartSessionGallery(GalleryType type)
    {
        if (!gallerySessionData.sessionHasStarted)
            gallerySessionData.StartGallerySession(type);
    }

    /// <summary>Ends the player's stay in the gallery, and reports it to analytics.</summary>
    public void FinishedSessionGallery()
    {
        if (gallerySessionData.sessionHasFinished)
            return;

        gallerySessionData.SetItemsPlaced(playerGalleryData?.ItemsCount ?? 0);
        gallerySessionData.FinishedGallerySession();

        // a copy, because the data is cleared for the next stay
        Send(new OnGalleryFinished(gallerySessionData.Copy()));
        gallerySessionData.Clear();
    }

    public void OnClickEditPin() => gallerySessionData.SetClickedEditPin();

    public void OnVisitOtherGallery() => gallerySessionData.AddGalleriesVisited();

    public void OnVisitRoom(int roomNumber) => gallerySessionData.AddRoomVisited(roomNumber);

    public void OnNetworthViewed() => gallerySessionData.AddNetworthViewed();

    // --- the move to new rooms in version 1.12

    public static void SetMigrationValue_1_12(bool hasMigrated) => PlayerPrefs.SetBool(MIGRATION_KEY, hasMigrated);

    public static bool GetMigrationValue_1_12() => PlayerPrefs.GetBool(MIGRATION_KEY);

    /// <summary>True after the server has moved the player's items to the new rooms, until the player has been told about it.</summary>
    public static bool MustAnnounceMigration
    {
        get => GetMigrationValue_1_12();
        set => SetMigrationValue_1_12(value);
    }

    public virtual void UpdateValues(RuntimeGalleryData other)
    {
        othersGalleryData = other.othersGalleryData;
        playerGalleryData = other.playerGalleryData;
        selectedGallery = other.selectedGallery;
    }
}

public class RuntimeGalleryScriptable : RuntimeScriptable<RuntimeGalleryData>, ILoad
{
    /// <summary>Loads the player's own gallery. Does nothing if the player has no gallery building.</summary>
    public Task Load()
    {
        var building = GameData.FindFinishedBuilding(BuildingType.GALLERY);
        return building is null ? Task.CompletedTask : LoadBuilding(building);
    }

    public async Task LoadBuilding(BuildingSaveData building)
    {
        var result = await Data.LoadPlayerGallery(building, setSelectedPlayerGallery: true, canFail: false);
        if (result.isSuccess)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetGallery);
    }
}
