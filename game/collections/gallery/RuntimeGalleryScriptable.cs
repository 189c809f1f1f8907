namespace Vantor.RuntimeData;

/// <summary>The player's own gallery, the galleries of other players, and the one that is shown.</summary>
public class RuntimeGalleryData
{
    public const string ACTION_ID_ROOM_FORMAT = "_room{0}";

    const string MIGRATION_KEY = "gallery_migrated_1_12";

    // the client and the server round the net worth differently, so differences below this value are ignored
    const long MaxRoundingError = 2;

    public GalleryData? playerGalleryData;
    public List<GalleryData> othersGalleryData = [];

    /// <summary>The gallery that is shown.</summary>
    public GalleryData? selectedGallery;
    public readonly GallerySessionData gallerySessionData = new();

    /// <summary>The parent of the net worth labels over the items.</summary>
    public SceneObject? tooltipParent;
    public bool networthTooltipsEnabled;

    /// <summary>True while a gallery is on the screen. Data that is loaded meanwhile must not replace it.</summary>
    public bool isOnScreen;

    public GalleryData? GetPlayerGallery() => playerGalleryData;

    public GalleryData? GetSelectedGallery() => selectedGallery;

    public GallerySessionData GetGallerySessionData() => gallerySessionData;

    public int GetAmountOfBoughtRooms() => playerGalleryData?.rooms.Count(static room => room.bought) ?? 0;

    public static void FillGalleryDataReferences(GalleryData gallery) =>
        gallery.LinkToSettingsAndUpdateNetworth(GameData.Get<SettingsGalleryScriptable>(), GameData.Items);

    public void SetSelectedGallery(GalleryData gallery)
    {
        selectedGallery = gallery;
        FillGalleryDataReferences(gallery);
    }

    public static void SetBenefits(GalleryData gallery, float benefit) => gallery.SetBenefits(benefit);

    static void SetBenefits(GalleryData gallery, BuildingSaveData building) =>
        gallery.SetBenefits(building.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0);

    // --- the player's own

    /// <summary>Requests the player's own gallery from the server. If a gallery is already on the screen, the new data doesn't replace it there.</summary>
    public async Task<WebResult<GalleryResponse>> LoadPlayerGallery(BuildingSaveData building, bool setSelectedPlayerGallery, bool canFail)
    {
        var answer = await GalleryRequests.GetGallery(building.playerBuildingId, canFail);
        var gallery = ReadOwnGallery(answer);
        if (answer.Result!.migrated_1_12)
            SetMigrationValue_1_12(true);
        if (isOnScreen && selectedGallery?.galleryType == GalleryType.Edit)
            return answer;

        playerGalleryData = gallery;
        if (!setSelectedPlayerGallery || isOnScreen)
            return answer;

        SetBenefits(gallery, building);
        SelectInSameRoom(gallery);
        if (answer.Result.playerStatus is { } status)
            AdjustNetworthValue(gallery, status);
        return answer;
    }

    static GalleryData ReadOwnGallery(WebResult<GalleryResponse> answer)
    {
        var gallery = answer.Result?.playerGallery ?? throw new InvalidOperationException("the server has sent no gallery");
        gallery.galleryType = GalleryType.Edit;
        return gallery;
    }

    /// <summary>Selects a gallery without changing the number of the current room.</summary>
    void SelectInSameRoom(GalleryData gallery)
    {
        var room = selectedGallery?.currentRoomNumber;
        SetSelectedGallery(gallery);
        gallery.currentRoomNumber = room ?? gallery.currentRoomNumber;
    }

    /// <summary>Replaces the net worth that the client has calculated with the server's value if the two differ.</summary>
    public static void AdjustNetworthValue(GalleryData gallery, PlayerStatusData status)
    {
        if (Math.Abs(status.galleryNetWorth - gallery.lastCalculatedTotalNetworth) < MaxRoundingError)
            return;
        Log.Info($"Backend gallery networth ({status.galleryNetWorth}) differs from local calculation ({gallery.lastCalculatedTotalNetworth}).");
        gallery.lastCalculatedTotalNetworth = status.galleryNetWorth;
    }

    /// <summary>Buys the gallery room that the page shows.</summary>
    public async Task<WebResult<GalleryResponse>> BuyRoom(BuildingSaveData building)
    {
        var room = (playerGalleryData ?? throw new InvalidOperationException("the player's gallery isn't loaded")).currentRoomNumber;
        HelperCore.SetVirtualPurchaseExtraInfo(TextFormat.FillPlaceholders(ACTION_ID_ROOM_FORMAT, room));
        var answer = await GalleryRequests.PostBuyGalleryRoom(building.playerBuildingId, room);
        playerGalleryData = ReadOwnGallery(answer);
        SetBenefits(playerGalleryData, building);
        SelectInSameRoom(playerGalleryData);
        return answer;
    }

    // --- visits

    /// <summary>Loads the galleries of another player and selects the first one.</summary>
    /// <param name="isUncounted">True if the player has already visited the gallery.</param>
    public async Task<WebResult<OthersGalleryInfoResponse>> LoadOtherGalleryAsync(string playerId, bool isUncounted)
    {
        var answer = await GetOthersGalleryInfo(playerId, isUncounted);
        if (othersGalleryData is [var first, ..])
            SetSelectedGallery(first);
        return answer;
    }

    public async Task<WebResult<OthersGalleryInfoResponse>> GetOthersGalleryInfo(string playerId, bool isUncounted)
    {
        var answer = await GalleryRequests.GetOthersGalleryInfo(playerId, canFail: false, isUncounted);
        othersGalleryData = answer.Result?.galleryList ?? throw new InvalidOperationException("the server has sent no galleries");
        othersGalleryData.ForEach(static gallery => gallery.galleryType = GalleryType.Visit);
        return answer;
    }

    public GalleryData GetRandomOtherGallery() => RandomUtils.GetRandomFromList(othersGalleryData.FindAll(gallery => gallery != selectedGallery));

    // --- the visit

    public void StartSessionGallery(GalleryType type)
    {
        if (!gallerySessionData.sessionHasStarted)
            gallerySessionData.StartGallerySession(type);
    }

    public void FinishedSessionGallery()
    {
        if (gallerySessionData.sessionHasFinished)
            return;

        gallerySessionData.SetItemsPlaced(playerGalleryData?.ItemsCount ?? 0);
        gallerySessionData.FinishedGallerySession();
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

    public virtual void UpdateValues(RuntimeGalleryData other)
    {
        othersGalleryData = other.othersGalleryData;
        playerGalleryData = other.playerGalleryData;
        selectedGallery = other.selectedGallery;
    }
}

public class RuntimeGalleryScriptable : RuntimeScriptable<RuntimeGalleryData>, ILoad
{
    public Task Load() => GameData.FindFinishedBuilding(BuildingType.GALLERY) is { } building ? LoadBuilding(building) : Task.CompletedTask;

    public async Task LoadBuilding(BuildingSaveData building)
    {
        if ((await Data.LoadPlayerGallery(building, setSelectedPlayerGallery: true, canFail: false)).isSuccess)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetGallery);
    }
}
