using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The page that is shown over the world map. It also starts every auction, even if the player has chosen it elsewhere.</summary>
public partial class MapControllerMenu : Component
{
    /// <summary>If the player's storage has fewer free slots than this, a popup warns before an auction.</summary>
    const int MINIMUM_SLOTS_TO_PLAY = 3;
    const int MinUnloadMilliseconds = 500;

    public BaseTransition baseTransition = null!;

    /// <summary>Switches from the map back to the city's camera and page.</summary>
    public DoTriggerCameraWithPage doTriggerCityCamera = null!;

    /// <summary>Distance by which one tap on a scroll button moves the camera, in metres.</summary>
    public float scrollButtonSpeed = 40;

    /// <summary>The buttons that scroll the map: first to the west, then to the east.</summary>
    public SceneObject[] scrollButtons = [];

    readonly Listeners listeners = new();
    Action? onFinishAuctionDecision;
    MapCameraControllerNew? mapCameraController;
    bool pageIsOpen;

    static RuntimeGameplayData Gameplay => DataContainers.Get<RuntimeGameplayScriptable>().Data;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    static PlayerMapLocalGameplayPinsData Map => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    static bool IsMapShown => DataContainers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP;

    protected override void OnCreated() => listeners
        .Add<OnAuctionEnterButtonPressed>(OnAuctionEnterButtonPressed)
        .Add<OnChangeCamera>(OnChangeCamera)
        .Add<TriggerMapGoToCity>(_ => GoToCity())
        .Add<TriggerStartChosenAuction>(_ => StartAuction().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    // --- the page

    void OnChangeCamera(OnChangeCamera change)
    {
        RefreshPage();
        if (change.currentCamera == MyCameraType.MAP)
            OnStartMap(hasArrived: change.previousCamera != MyCameraType.MAP);
    }

    void RefreshPage() => baseTransition.DoTween(pageIsOpen && IsMapShown);

    void OnStartMap(bool hasArrived)
    {
        Map.mapController?.OnStartMap(hasArrived);
        Send(new OnAuctionMapOpened());
    }

    public void OnEnterPage()
    {
        pageIsOpen = true;
        RefreshPage();
        Map.mapController?.SetClosedPinPosition();
        mapCameraController = Map.mapCameraController;
        UpdateScrollButtons();

        // switches to the map's camera if the page was opened without it
        if (!IsMapShown)
            HelperCore.GoToGameplayPin(null, null);
    }

    public void OnExitpage()
    {
        pageIsOpen = false;
        RefreshPage();
    }

    protected override void OnStep()
    {
        if (!pageIsOpen || !HelperCore.IsFrameToUpdate())
            return;

        UpdateScrollButtons();
        if (IsMapShown && !Gameplay.hasEntered)
            Map.mapController?.UpdateFromPlayerData();
    }

    void UpdateScrollButtons()
    {
        if (mapCameraController is null)
            return;
        for (var index = 0; index < scrollButtons.Length; index++)
            scrollButtons[index].SetActive(!mapCameraController.IsAtBound(GetDirection(index)));
    }

    static Vector3 GetDirection(int buttonIndex) => buttonIndex < 1 ? -Vector3.UnitX : Vector3.UnitX;

    /// <param name="direction">The number of the scroll button: 0 scrolls to the west, 1 to the east.</param>
    public void OnReleaseScrollButton(int direction) => mapCameraController?.MoveCamera(GetDirection(direction) * scrollButtonSpeed, true);

    // --- an auction is chosen

    void OnAuctionEnterButtonPressed(OnAuctionEnterButtonPressed choice)
    {
        if (Gameplay.hasEntered)
            return;

        if (!choice.auctionData.IsGameplayTypeImplemented)
        {
            Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
            return;
        }

        Gameplay.selectedAuction = choice.auctionData;
        Gameplay.hasDiscount = choice.hasDiscount;
        Gameplay.paymentCurrency = choice.paymentCurrency;
        Gameplay.enableScout = Map.selectedPin?.IsScoutPin() == true;
        onFinishAuctionDecision = choice.onFinish;
        if (Player.playerInventory.GetEmptySpaces() >= MINIMUM_SLOTS_TO_PLAY || choice.auctionData.gameplayType == GameplayType.BIG_5
            || choice.hasDiscount || Gameplay.playingThroughTool || HelperCore.HasTutorial())
            StartAuction().Forget();
        else
            OpenInventoryFullPopup();
    }

    static void OpenInventoryFullPopup() => Send(new TriggerOpenPopup(MapPageNames.InventoryFull));

    void CallDecisionCallback()
    {
        var callback = onFinishAuctionDecision;
        onFinishAuctionDecision = null;
        callback?.Invoke();
    }

    /// <summary>Starts the auction that the player has chosen. Requests its data from the server while the city is being unloaded.</summary>
    public async Task StartAuction()
    {
        if (Gameplay.hasEntered)
            return;

        Gameplay.hasEntered = true;
        CallDecisionCallback();
        HelperCore.StartLoading(LoadingScreenType.SCENE_AUCTION);
        Send(new TriggerClosePopup(closeAllPopups: true));
        Gameplay.requestTask = Gameplay.playingThroughTool ? null : DoRequest();
        CountAuctionEntry();
        await HelperCore.WaitAtLeastOneFrame();
        var unloading = new TriggerUnloadScene(GameSceneNames.City, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(unloading);
        var minimumWait = Wait.Milliseconds(MinUnloadMilliseconds);
        await unloading.Task;
        await minimumWait;

        // doesn't open the auction if the game has begun to restart meanwhile
        if (World.Scenes.Find(GameSceneNames.GameRestart) is not null)
            return;

        Send(new TriggerChangeSecondaryVirtualCamera());
        Gameplay.InstantiateAuctionScene();
        await Gameplay.sceneTask!;
    }

    static void CountAuctionEntry()
    {
        var localData = Player.playerLocalGameplayData;
        var counters = localData.GetAuctionLocalData(Gameplay.selectedAuction.parentAuction.id);
        counters.numberTimesPlayedInThisState++;
        counters.lastNumberAuctionsPlayed = ++localData.numberAuctionsPlayed;
    }

    static async Task<bool> DoRequest()
    {
        var auction = Gameplay.selectedAuction.id;
        var pin = Map.selectedPin?.gameplayPinData is { } selected && selected.HasAuction(auction)
            ? selected
            : DataContainers.Get<DatabaseAuctionsScriptable>().ftueAuctionIds.Contains(auction) ? null
            : DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auction);
        var result = await AuctionRequests.GetAuction(auction, pin?.id ?? "", HelperCore.GetCurrentTutorial(), Gameplay.hasDiscount, Gameplay.paymentCurrency);
        Gameplay.auctionUnitsData = result.isSuccess ? result.Result : null;
        if (!result.isSuccess)
            return false;

        Player.playerGameplayData.SetAuctionData([result.Result?.auctionCooldown]);
        DataContainers.Get<RuntimePreloadScriptable>().Data.LoadFeatureDependencies(GameFeature.AUCTION);
        return true;
    }

    // --- back to the city

    public void GoToCity()
    {
        CallDecisionCallback();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangeSecondaryVirtualCamera());
        doTriggerCityCamera.DipatchEvent();
    }
}
