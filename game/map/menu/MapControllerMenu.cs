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

    static bool IsMapShown => GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP;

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
        GameData.MapPins.mapController?.OnStartMap(hasArrived);
        Send(new OnAuctionMapOpened());
    }

    public void OnEnterPage()
    {
        pageIsOpen = true;
        RefreshPage();
        GameData.MapPins.mapController?.SetClosedPinPosition();
        mapCameraController = GameData.MapPins.mapCameraController;
        UpdateScrollButtons();

        // switches to the map's camera if the page was opened without it
        if (!IsMapShown)
            HelperCore.GoToMap();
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
        if (IsMapShown && !GameData.Gameplay.hasEntered)
            GameData.MapPins.mapController?.UpdateFromPlayerData();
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
    public void OnReleaseScrollButton(int direction) =>
        mapCameraController?.MoveCamera(GetDirection(direction) * scrollButtonSpeed, updateOriginalPosition: true);

    // --- an auction is chosen

    void OnAuctionEnterButtonPressed(OnAuctionEnterButtonPressed choice)
    {
        if (GameData.Gameplay.hasEntered)
            return;

        if (!choice.auctionData.IsGameplayTypeImplemented)
        {
            Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
            return;
        }

        GameData.Gameplay.selectedAuction = choice.auctionData;
        GameData.Gameplay.hasDiscount = choice.hasDiscount;
        GameData.Gameplay.paymentCurrency = choice.paymentCurrency;
        GameData.Gameplay.enableScout = GameData.MapPins.selectedPin?.IsScoutPin() == true;
        onFinishAuctionDecision = choice.onFinish;
        if (GameData.Inventory.GetEmptySpaces() >= MINIMUM_SLOTS_TO_PLAY || choice.auctionData.gameplayType == GameplayType.BIG_5
            || choice.hasDiscount || GameData.Gameplay.playingThroughTool || HelperCore.HasTutorial())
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
        if (GameData.Gameplay.hasEntered)
            return;

        GameData.Gameplay.hasEntered = true;
        CallDecisionCallback();
        HelperCore.StartLoading(LoadingScreenType.SCENE_AUCTION);
        Send(new TriggerClosePopup(closeAllPopups: true));
        GameData.Gameplay.requestTask = GameData.Gameplay.playingThroughTool ? null : DoRequest();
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

        HelperCore.ReturnToMainCamera();
        GameData.Gameplay.InstantiateAuctionScene();
        await GameData.Gameplay.sceneTask!;
    }

    static void CountAuctionEntry()
    {
        var localData = GameData.Player.playerLocalGameplayData;
        var counters = localData.GetAuctionLocalData(GameData.Gameplay.selectedAuction.parentAuction.id);
        counters.numberTimesPlayedInThisState++;
        counters.lastNumberAuctionsPlayed = ++localData.numberAuctionsPlayed;
    }

    static async Task<bool> DoRequest()
    {
        var auction = GameData.Gameplay.selectedAuction.id;
        var pin = GameData.MapPins.selectedPin?.gameplayPinData is { } selected && selected.HasAuction(auction)
            ? selected
            : GameData.Get<DatabaseAuctionsScriptable>().ftueAuctionIds.Contains(auction) ? null
            : GameData.MapPinSettings.GetPinByAuctionId(auction);
        var result = await AuctionRequests.GetAuction(auction, pin?.id ?? "", HelperCore.GetCurrentTutorial(),
            GameData.Gameplay.hasDiscount, GameData.Gameplay.paymentCurrency);
        GameData.Gameplay.auctionUnitsData = result.isSuccess ? result.Result : null;
        if (!result.isSuccess)
            return false;

        GameData.Player.playerGameplayData.SetAuctionData([result.Result?.auctionCooldown]);
        GameData.PreloadState.LoadFeatureDependencies(GameFeature.AUCTION);
        return true;
    }

    // --- back to the city

    public void GoToCity()
    {
        CallDecisionCallback();
        Send(new TriggerClosePopup(closeAllPopups: true));
        HelperCore.ReturnToMainCamera();
        doTriggerCityCamera.DipatchEvent();
    }
}
