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

    /// <summary>Called when the chosen auction starts, or when the player returns to the city instead.</summary>
    Action? onFinishAuctionDecision;
    MapCameraControllerNew? mapCameraController;
    bool pageIsOpen;

    static bool IsMapShown => GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP;

    static bool IsStartedByStaffTool => GameData.Gameplay.playingThroughTool;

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

    /// <summary>Shows the buttons over the map while the page is open and the camera shows the map. Otherwise, hides them.</summary>
    void RefreshPage() => baseTransition.DoTween(pageIsOpen && IsMapShown);

    /// <param name="hasArrived">True if the player has just come to the map, false if the map was already open.</param>
    void OnStartMap(bool hasArrived)
    {
        GameData.MapPins.mapController?.OnStartMap(hasArrived);
        Send(new OnAuctionMapOpened());
    }

    public void OnEnterPage()
    {
        pageIsOpen = true;
        RefreshPage();
        mapCameraController = GameData.MapPins.mapCameraController;

        // moves the camera back to the pin whose panel has just been closed
        GameData.MapPins.mapController?.SetClosedPinPosition();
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
        var isAuctionStarting = GameData.Gameplay.hasEntered;
        if (IsMapShown && !isAuctionStarting)
            GameData.MapPins.mapController?.UpdateFromPlayerData();
    }

    /// <summary>Hides a scroll button while the camera is at that edge of the map.</summary>
    void UpdateScrollButtons()
    {
        if (mapCameraController is null)
            return;

        for (var index = 0; index < scrollButtons.Length; index++)
            scrollButtons[index].SetActive(!mapCameraController.IsAtBound(GetDirection(index)));
    }

    /// <summary>Returns the direction of a scroll button: west for the first button, east for the second.</summary>
    static Vector3 GetDirection(int buttonIndex) => buttonIndex == 0 ? -Vector3.UnitX : Vector3.UnitX;

    /// <param name="direction">The index of the scroll button.</param>
    public void OnReleaseScrollButton(int direction) => mapCameraController?.MoveCamera(GetDirection(direction) * scrollButtonSpeed, true);

    // --- an auction is chosen

    /// <summary>Remembers the chosen auction and starts it. If the storage is almost full, first asks the player.</summary>
    void OnAuctionEnterButtonPressed(OnAuctionEnterButtonPressed choice)
    {
        if (GameData.Gameplay.hasEntered)
            return;

        if (!choice.auctionData.IsGameplayTypeImplemented)
        {
            Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
            return;
        }

        RememberChoice(choice);
        if (NeedsStorageWarning(choice))
            OpenInventoryFullPopup();
        else
            StartAuction().Forget();
    }

    void RememberChoice(OnAuctionEnterButtonPressed choice)
    {
        GameData.Gameplay.selectedAuction = choice.auctionData;
        GameData.Gameplay.hasDiscount = choice.hasDiscount;
        GameData.Gameplay.paymentCurrency = choice.paymentCurrency;
        GameData.Gameplay.enableScout = GameData.MapPins.selectedPin?.IsScoutPin() == true;
        onFinishAuctionDecision = choice.onFinish;
    }

    /// <summary>Returns whether the player must be warned that the storage is almost full, before the chosen auction starts.</summary>
    static bool NeedsStorageWarning(OnAuctionEnterButtonPressed choice)
    {
        var hasEnoughSpace = GameData.Inventory.GetEmptySpaces() >= MINIMUM_SLOTS_TO_PLAY;
        if (hasEnoughSpace)
            return false;

        // the panels of Big 5 auctions check the storage themselves
        var isBig5Auction = choice.auctionData.gameplayType == GameplayType.BIG_5;
        if (isBig5Auction)
            return false;

        // the player has already watched an ad for the discount
        if (choice.hasDiscount)
            return false;

        return !IsStartedByStaffTool && !HelperCore.HasTutorial();
    }

    static void OpenInventoryFullPopup() => Send(new TriggerOpenPopup(MapPageNames.InventoryFull));

    /// <summary>Lets the panel in which the player has chosen the auction close, if there is one.</summary>
    void CloseAuctionPanel()
    {
        var closePanel = onFinishAuctionDecision;
        onFinishAuctionDecision = null;
        closePanel?.Invoke();
    }

    /// <summary>Starts the auction that the player has chosen. Requests its data from the server while the city is being unloaded.</summary>
    public async Task StartAuction()
    {
        if (GameData.Gameplay.hasEntered)
            return;

        GameData.Gameplay.hasEntered = true;
        CloseAuctionPanel();
        HelperCore.StartLoading(LoadingScreenType.SCENE_AUCTION);
        Send(new TriggerClosePopup(closeAllPopups: true));

        RequestAuction();
        CountAuctionEntry();

        await HelperCore.WaitAtLeastOneFrame();
        await UnloadCity();

        var isGameRestarting = World.Scenes.Find(GameSceneNames.GameRestart) is not null;
        if (!isGameRestarting)
            await ShowAuctionScene();
    }

    /// <summary>Sends the request for the chosen auction. The auction's scene waits for the response.</summary>
    static void RequestAuction()
    {
        // after a start by a staff tool, the scene sends its own request
        GameData.Gameplay.requestTask = IsStartedByStaffTool ? null : DoRequest();
    }

    static async Task UnloadCity()
    {
        var unloading = new TriggerUnloadScene(GameSceneNames.City, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(unloading);

        // the minimum time begins together with the unloading, not after it
        var minimumWait = Wait.Milliseconds(MinUnloadMilliseconds);
        await unloading.Task;
        await minimumWait;
    }

    static Task ShowAuctionScene()
    {
        HelperCore.ReturnToMainCamera();
        GameData.Gameplay.InstantiateAuctionScene();
        return GameData.Gameplay.sceneTask!;
    }

    /// <summary>Counts on this device how often the player has entered any auction, and how often the chosen one.</summary>
    static void CountAuctionEntry()
    {
        var allAuctions = GameData.Player.playerLocalGameplayData;
        allAuctions.numberAuctionsPlayed++;

        // by default, an auction is its own parent
        var parentId = GameData.Gameplay.selectedAuction.parentAuction.id;
        var chosenAuction = allAuctions.GetAuctionLocalData(parentId);
        CountEntry(chosenAuction);
        chosenAuction.lastNumberAuctionsPlayed = allAuctions.numberAuctionsPlayed;
    }

    static void CountEntry(AuctionLocalData auction) => auction.numberTimesPlayedInThisState++;

    /// <summary>Pays the entry to the chosen auction, and loads its storage units. Returns whether the request was successful.</summary>
    static async Task<bool> DoRequest()
    {
        var auctionId = GameData.Gameplay.selectedAuction.id;
        var pinId = FindPinOfAuction(auctionId)?.id ?? "";
        var result = await AuctionRequests.GetAuction(auctionId, pinId, HelperCore.GetCurrentTutorial(),
            GameData.Gameplay.hasDiscount, GameData.Gameplay.paymentCurrency);

        // a failed request removes the units of the previous auction
        GameData.Gameplay.auctionUnitsData = result.isSuccess ? result.Result : null;
        if (!result.isSuccess)
            return false;

        // stores how often the player has entered this auction, and when its waiting time ends
        var entryRecord = result.Result?.auctionCooldown;
        GameData.Player.playerGameplayData.SetAuctionData([entryRecord]);

        // reloads the other server data that auctions use
        GameData.PreloadState.LoadFeatureDependencies(GameFeature.AUCTION);
        return true;
    }

    /// <summary>Returns the map pin that offers an auction, or null if there is none. If several pins offer it, prefers the selected one.</summary>
    static GameplayPinData? FindPinOfAuction(string auctionId)
    {
        var selectedPin = GameData.MapPins.selectedPin?.gameplayPinData;
        if (selectedPin?.HasAuction(auctionId) == true)
            return selectedPin;

        // the tutorial starts its auction itself, without a map pin
        var isTutorialAuction = GameData.Get<DatabaseAuctionsScriptable>().ftueAuctionIds.Contains(auctionId);
        if (isTutorialAuction)
            return null;

        return GameData.MapPinSettings.GetPinByAuctionId(auctionId);
    }

    // --- back to the city

    public void GoToCity()
    {
        CloseAuctionPanel();
        Send(new TriggerClosePopup(closeAllPopups: true));
        HelperCore.ReturnToMainCamera();
        doTriggerCityCamera.DipatchEvent();
    }
}
