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

    /// <summary>Hides the scroll button whose direction leads out of the map.</summary>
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

        GameData.Gameplay.selectedAuction = choice.auctionData;
        GameData.Gameplay.hasDiscount = choice.hasDiscount;
        GameData.Gameplay.paymentCurrency = choice.paymentCurrency;
        GameData.Gameplay.enableScout = GameData.MapPins.selectedPin?.IsScoutPin() == true;
        onFinishAuctionDecision = choice.onFinish;

        if (NeedsStorageWarning(choice))
            OpenInventoryFullPopup();
        else
            StartAuction().Forget();
    }

    /// <summary>Returns whether the player must be warned that the storage is almost full, before the chosen auction starts.</summary>
    static bool NeedsStorageWarning(OnAuctionEnterButtonPressed choice)
    {
        var hasEnoughSpace = GameData.Inventory.GetEmptySpaces() >= MINIMUM_SLOTS_TO_PLAY;
        // the panels of Big 5 auctions check the storage themselves
        var isBig5Auction = choice.auctionData.gameplayType == GameplayType.BIG_5;
        if (hasEnoughSpace || isBig5Auction)
            return false;

        // gives no warning after an ad for a lower price, in auctions that a staff tool has started, and during tutorials
        var hasWatchedAd = choice.hasDiscount;
        return !hasWatchedAd && !GameData.Gameplay.playingThroughTool && !HelperCore.HasTutorial();
    }

    static void OpenInventoryFullPopup() => Send(new TriggerOpenPopup(MapPageNames.InventoryFull));

    /// <summary>Calls <see cref="onFinishAuctionDecision"/> once.</summary>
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
        GameData.Gameplay.requestTask = GameData.Gameplay.playingThroughTool ? null : PayEntryAndLoadUnits();
        CountAuctionEntry();

        await HelperCore.WaitAtLeastOneFrame();
        await UnloadCity();

        var isGameRestarting = World.Scenes.Find(GameSceneNames.GameRestart) is not null;
        if (isGameRestarting)
            return;

        // without arguments, this ends the close view of a map pin
        HelperCore.ReturnToMainCamera();
        GameData.Gameplay.InstantiateAuctionScene();
        await GameData.Gameplay.sceneTask!;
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

    /// <summary>Updates the numbers of entered auctions, which the game stores on this device.</summary>
    static void CountAuctionEntry()
    {
        var localData = GameData.Player.playerLocalGameplayData;
        localData.numberAuctionsPlayed++;

        var auctionCounters = localData.GetAuctionLocalData(GameData.Gameplay.selectedAuction.parentAuction.id);
        auctionCounters.numberTimesPlayedInThisState++;
        auctionCounters.lastNumberAuctionsPlayed = localData.numberAuctionsPlayed;
    }

    /// <summary>Pays the entry to the chosen auction, and loads its storage units. Returns whether the request was successful.</summary>
    static async Task<bool> PayEntryAndLoadUnits()
    {
        var auctionId = GameData.Gameplay.selectedAuction.id;
        var pinId = FindPinOfAuction(auctionId)?.id ?? "";
        var result = await AuctionRequests.GetAuction(auctionId, pinId, HelperCore.GetCurrentTutorial(),
            GameData.Gameplay.hasDiscount, GameData.Gameplay.paymentCurrency);

        // after a failed request, there must be no units left from an earlier auction
        GameData.Gameplay.auctionUnitsData = result.isSuccess ? result.Result : null;
        if (!result.isSuccess)
            return false;

        // updates how often the player has entered this auction, and when its waiting time ends
        var playerAuctionData = result.Result?.auctionCooldown;
        GameData.Player.playerGameplayData.SetAuctionData([playerAuctionData]);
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
        CallDecisionCallback();
        Send(new TriggerClosePopup(closeAllPopups: true));
        HelperCore.ReturnToMainCamera();
        doTriggerCityCamera.DipatchEvent();
    }
}
