using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Page over the map. It also starts all auctions, wherever the player has chosen them.</summary>
public partial class MapControllerMenu : Component
{
    /// <summary>Number of free storage slots below which the player is warned before an auction.</summary>
    const int MINIMUM_SLOTS_TO_PLAY = 3;
    const int MinUnloadMilliseconds = 500;

    public BaseTransition baseTransition = null!;

    /// <summary>Switches back to the city's camera and page.</summary>
    public DoTriggerCameraWithPage doTriggerCityCamera = null!;

    /// <summary>Distance in metres that one press moves the camera.</summary>
    public float scrollButtonSpeed = 40;

    /// <summary>Buttons that scroll west and east.</summary>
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
        // the page was opened without the map's camera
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
            Map.mapController?.UpdateFromRecords();
    }

    void UpdateScrollButtons()
    {
        if (mapCameraController is null)
            return;
        for (var index = 0; index < scrollButtons.Length; index++)
            scrollButtons[index].SetActive(!mapCameraController.IsAtBound(GetDirection(index)));
    }

    static Vector3 GetDirection(int button) => button < 1 ? -Vector3.UnitX : Vector3.UnitX;

    /// <param name="direction">0 scrolls west, 1 scrolls east.</param>
    public void OnReleaseScrollButton(int direction) => mapCameraController?.MoveCamera(GetDirection(direction) * scrollButtonSpeed, true);

    // --- an auction is chosen

    void OnAuctionEnterButtonPressed(OnAuctionEnterButtonPressed choice)
    {
        if (Gameplay.hasEntered)
            return;
        if (!choice.auctionData.IsSupported)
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

    static void OpenInventoryFullPopup() => Send(new TriggerOpenPopup(MapPages.InventoryFull));

    void CallDecisionCallback()
    {
        var decided = onFinishAuctionDecision;
        onFinishAuctionDecision = null;
        decided?.Invoke();
    }

    /// <summary>Starts the chosen auction. Its data is requested while the city is being unloaded.</summary>
    public async Task StartAuction()
    {
        if (Gameplay.hasEntered)
            return;
        Gameplay.hasEntered = true;
        CallDecisionCallback();
        HelperCore.StartLoading(LoadingScreenType.SCENE_AUCTION);
        Send(new TriggerClosePopup(closeAllPopups: true));
        Gameplay.requestTask = Gameplay.playingThroughTool ? null : DoRequest();
        CountPlay();
        await HelperCore.WaitAtLeastOneFrame();
        var leave = new TriggerUnloadScene(GameScenes.City, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(leave);
        var rest = Wait.Milliseconds(MinUnloadMilliseconds);
        await leave.Task;
        await rest;
        // the game is restarting
        if (World.Scenes.Find(GameScenes.Reset) is not null)
            return;
        Send(new TriggerChangeSecondaryVirtualCamera());
        Gameplay.InstantiateAuctionScene();
        await Gameplay.sceneTask!;
    }

    static void CountPlay()
    {
        var local = Player.playerLocalGameplayData;
        var counters = local.GetAuctionLocalData(Gameplay.selectedAuction.parentAuction.id);
        counters.numberTimesPlayedInThisState++;
        counters.lastNumberAuctionsPlayed = ++local.numberAuctionsPlayed;
    }

    static async Task<bool> DoRequest()
    {
        var auction = Gameplay.selectedAuction.id;
        var pin = Map.selectedPin?.gameplayPinData is { } selected && selected.Offers(auction)
            ? selected
            : DataContainers.Get<DatabaseAuctionsScriptable>().ftueAuctionIds.Contains(auction) ? null
            : DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auction);
        var answer = await AuctionRequests.GetAuction(auction, pin?.id ?? "", HelperCore.GetCurrentTutorial(), Gameplay.hasDiscount, Gameplay.paymentCurrency);
        Gameplay.auctionUnitsData = answer.isSuccess ? answer.Result : null;
        if (!answer.isSuccess)
            return false;
        Player.playerGameplayData.SetAuctionData([answer.Result?.auctionCooldown]);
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
