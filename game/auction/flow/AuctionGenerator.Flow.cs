using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class AuctionGenerator
{
    const float DoorsShutSeconds = 0.5f, ScreensFadeSeconds = 0.18f, SceneChangeSeconds = 0.5f, UnloadDelaySeconds = 1;

    /// <summary>How long the player sees the rivals in front of the doors. The loading screen still covers them during the first half second.</summary>
    const float ArrivalSeconds = 2;

    /// <summary>How long the game waits until the loaded car has left the screen.</summary>
    const float CarDepartureSeconds = 1.3f;

    /// <summary>How long the game waits at most for short texts such as "+40" before the player leaves the auction.</summary>
    const float MaxRisingTextSeconds = 2;

    public PlayAudioData auctionMusic = new() { audioClip = AudioList.MAIN_AUCTION, audioType = AudioType.BGM };

    /// <summary>The money that the player got for the items that weren't taken home.</summary>
    int unshippedItemsProfit;

    HaulData Haul => haulScriptable.Value.Data;

    /// <summary>Runs the auction, from the moment when its storage units are ready until the player is back in the city.</summary>
    IEnumerator ExecuteAuctionFlow()
    {
        // shut doors hide the items, so the auction can begin while the items are still being placed
        var areDoorsShut = auctionSpaces[0].HasDoor;
        if (areDoorsShut)
        {
            StartRoutine(PositionItems());
            yield return new WaitSeconds(DoorsShutSeconds);
        }
        else
            yield return PositionItems();

        // the items of a storage unit become visible when the camera moves there
        spawnedItems.ForEach(static views => views.SetActive(false));
        RemoveLoadingScreens();

        // the auction begins in the next frame
        yield return null;
        StartGameplay();
        yield return PowerUpAutoOffer.CheckOffers();

        // the player sees who else bids, before the camera moves to the first storage unit
        if (AuctionPlaces.GetPlace(Gameplay.sceneId).HasWaitingBidders)
            yield return ShowWaitingRivals();

        if (Gameplay.viewMode)
            yield return gameplayController.RunViewMode();
        else
            yield return PlayAuctionAndShowResults();

        // the item of a big-five auction isn't destroyed yet, because it stays visible until the loading screen covers it
        if (Gameplay.selectedAuction.gameplayType != GameplayType.BIG_5)
            StartRoutine(DestroyAuctionSlowly());
        yield return PlayHaul();
        yield return FinishAuction();
    }

    /// <summary>Moves the camera slowly towards the people in front of the doors, until the time is over or the player taps.</summary>
    IEnumerator ShowWaitingRivals()
    {
        // in a tall window, the people at the sides would leave the screen
        const float metresForward = 1.6f;
        if (!World.Ui.IsScreenTall && initialCamera?.Get<VirtualCamera>() is { } camera)
            camera.TweenValue(static () => 0f, metresForward, metres => camera.ViewShift = new(0, 0, metres), ArrivalSeconds, Ease.QuadOut);
        yield return new WaitForSecondsOrTap(ArrivalSeconds);
    }

    IEnumerator PositionItems()
    {
        Gameplay.finishedPositioningItems = false;
        yield return Gameplay.gameplayStrategy!.PositionItems(spawnedItems, Gameplay.auctionUnitModels, auctionSpaces);
        Gameplay.finishedPositioningItems = true;
    }

    static void RemoveLoadingScreens()
    {
        // a new player's first auction begins directly after the start of the game, behind the game's own loading screen
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
    }

    void StartGameplay()
    {
        ClosePage();

        // from now on, the entry fee counts as used, and an earlier failure to enter no longer matters
        var auction = Gameplay.selectedAuction;
        AuctionRequests.ForgetPaidEntry(auction.id);
        Gameplay.failedAuctionId = "";

        var playersAuctionData = playerScriptable.Value.Data.playerGameplayData.GetAuctionData(auction.id);
        Send(new OnGameplayStarted(playersAuctionData, auction, Gameplay.auctionUnitModels));
        Gameplay.auctionStartTime = GameTimeController.GetServerCurrentTime();
        Send(new TriggerAudio(auctionMusic));
    }

    IEnumerator PlayAuctionAndShowResults()
    {
        yield return gameplayController.Run();

        // stores the auction's report even if the player has won nothing, because the server also calculates the gained experience from it
        SaveReport();
        HideAuctionScreens();

        var resultsFinished = new WaitForEvent<OnGameplayResultsFinished>();
        Gameplay.gameplayStrategy!.GoToResults();
        yield return resultsFinished;
    }

    void HideAuctionScreens()
    {
        auctionScreens.TweenAlpha(0, ScreensFadeSeconds);
        auctionScreens.CatchesTouches = false;
    }

    /// <summary>
    /// Lets the player load the car and decide what happens to the other items. Skips both steps if no item was won, or if this auction sends all items
    /// home anyway.
    /// </summary>
    IEnumerator PlayHaul()
    {
        var wonItemCount = Haul.allItems.Count;
        var sendsAllItemsHome = Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5 || HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        if (wonItemCount == 0 || sendsAllItemsHome)
        {
            Haul.AddAllItems();
            AnnounceHaul();
            yield break;
        }

        Send(new TriggerShowHaulScene(auctionUnitsData.createdAt));
        Send(new TriggerAudio(new() { audioClip = AudioList.MAIN_HAUL, audioType = AudioType.BGM }));

        bool hasReturnedToCar;
        do
        {
            yield return LoadCar();
            if (Haul.carItems.Count == wonItemCount)
            {
                AnnounceHaul();
                yield break;
            }

            var choice = new WaitForEvent<OnHaulChoiceFinished>();
            yield return WaitForChoiceOrReturnToCar(choice);
            hasReturnedToCar = !choice.eventOccurred;
            unshippedItemsProfit = choice.gameEvent?.profit ?? 0;

            // the server's answer can take a while, and the offer is over
            ClosePage();
        }
        while (hasReturnedToCar);
    }

    /// <summary>Waits until the player has put items on the car and the car has left.</summary>
    static IEnumerator LoadCar()
    {
        // the page with the results disappears first
        ClosePage();
        yield return new WaitSeconds(ScreensFadeSeconds);

        var haulFinished = new WaitForEvent<OnHaulFinished>();
        Send(new TriggerChangePage(AuctionPageNames.Haul));
        yield return haulFinished;

        ClosePage();
        yield return new WaitSeconds(CarDepartureSeconds);
    }

    /// <summary>Closes the current page without opening another one.</summary>
    static void ClosePage() => Send(new TriggerChangePage(""));

    /// <summary>Asks what happens to the items that aren't on the car. Ends without the awaited choice if the player returns to the car to load other
    /// items.</summary>
    static IEnumerator WaitForChoiceOrReturnToCar(WaitForEvent<OnHaulChoiceFinished> choice)
    {
        var cancellation = new WaitForEvent<OnHaulChoiceCancel>();

        // the page opens by itself, so taps are ignored for a moment
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        Send(new TriggerChangePage(AuctionPageNames.HaulChoice));
        while (!choice.eventOccurred && !cancellation.eventOccurred)
            yield return null;

        // stops listening. The caller can still read the event that was received
        choice.Cancel();
        cancellation.Cancel();
    }

    /// <summary>Announces which items go home, and with which car. No items are sold.</summary>
    void AnnounceHaul() => Send(new OnHaulChoiceFinished([.. Haul.carItems], haulShopScriptable.Value.Data.GetCarSelected()!));

    void SaveReport() => AuctionReportSender.SaveReport(CreateReport(Haul.GetItemsToTakeHome()));

    /// <summary>From now on, stores the state of the auction on the device after each change, so that won items aren't lost if the game is closed.</summary>
    void StartSavingReport()
    {
        IsAuctionRunning = true;
        listeners
            .Add<OnGameplayStarted>(static _ => AuctionReportSender.SaveIsInAuction(true))
            .Add<OnItemsWon>(_ => SaveReport())
            .Add<OnItemAddedOnCar>(_ => SaveReport())
            .Add<OnItemRemovedFromCar>(_ => SaveReport())
            .Add<OnPlayerDataChanged>(_ =>
            {
                // new slots on the car or in the storage change which of the won items can be taken home
                var hasWonItems = Haul.allItems.Count > 0;
                if (hasWonItems)
                    SaveReport();
            });
    }

    void StopSavingReport()
    {
        listeners.RemoveAll();
        IsAuctionRunning = false;
    }

    /// <summary>Sends the result to the server and returns to the city.</summary>
    IEnumerator FinishAuction()
    {
        StopSavingReport();
        AuctionReportSender.SaveIsInAuction(false);

        // can't be checked later, because leaving the auction ends the tutorial
        var isFirstAuction = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        Gameplay.isLeavingAuction = true;

        // the response to the report will contain these changes, so the game must not add them to it once more
        var player = playerScriptable.Value.Data;
        var (coinChange, gainedExperience) = TakeUnconfirmedChanges(player);

        var sending = AuctionReportSender.SendReport(CreateReport(Haul.carItems));
        yield return new WaitForTasks(sending);
        var isConfirmed = sending.Result;

        yield return WaitForRisingTexts();
        if (!isConfirmed)
            HandleMissingConfirmation(player, coinChange, gainedExperience);
        yield return ReturnToCity(isFirstAuction, isConfirmed);
    }

    /// <summary>Waits until short texts such as "+40" have risen and disappeared.</summary>
    WaitWhile WaitForRisingTexts()
    {
        var latestEnd = World.Time.ScaledSeconds + MaxRisingTextSeconds;
        return new(() => World.Time.ScaledSeconds < latestEnd && World.Scenes.Find<TextualFeedbackFX>() is not null);
    }

    /// <summary>Returns how much this auction has changed the player's coins and experience, and marks these changes as known to the server.</summary>
    static (int CoinChange, long GainedExperience) TakeUnconfirmedChanges(PlayerData player)
    {
        var coinChange = player.playerWallet.tempSC;
        var gainedExperience = player.playerStatus.tempExperience;
        player.playerWallet.tempSC = 0;
        player.playerStatus.tempExperience = 0;
        return (coinChange, gainedExperience);
    }

    /// <summary>Corrects the player's data, because the server hasn't confirmed the result of the auction.</summary>
    void HandleMissingConfirmation(PlayerData player, int coinChange, long gainedExperience)
    {
        TakeBackRewards(player, gainedExperience);

        // the report was deleted if the server doesn't know this auction. Otherwise it is sent again later
        if (AuctionReportSender.HasUnsentReport)
            PrepareForLateItems(player);
        else
            UndoPayments(player.playerWallet, coinChange);
    }

    /// <summary>Reserves slots in the storage for the won items. The server will add the items when it has received the report.</summary>
    void PrepareForLateItems(PlayerData player)
    {
        // pays the reserved price of a big-five auction, which the server's response usually subtracts
        player.playerWallet.Coins -= player.playerWallet.reservedSC;
        player.playerInventory.incomingItems = Haul.carItems.Count;
    }

    /// <summary>Takes back the experience and the bonus item of this auction, because the server doesn't know them yet.</summary>
    void TakeBackRewards(PlayerData player, long gainedExperience)
    {
        // ResetTemporaryExperience subtracts the unconfirmed experience
        player.playerStatus.tempExperience = gainedExperience;
        player.playerStatus.ResetTemporaryExperience();
        if (Haul.quizBonusItem is { } bonusItem)
            player.playerInventory.RemoveItem(bonusItem);
    }

    /// <summary>Takes back all payments and sales of this auction.</summary>
    /// <param name="coinChange">How much the auction has changed the player's coins, without the items that were sold after it. Negative for payments.</param>
    void UndoPayments(PlayerWalletData wallet, int coinChange)
    {
        // ResetTemporarySC subtracts the unconfirmed amount from the balance
        wallet.tempSC += coinChange + unshippedItemsProfit;
        wallet.ResetTemporarySC();
    }

    /// <summary>Loads the city behind a loading screen, and destroys this scene.</summary>
    IEnumerator ReturnToCity(bool isFirstAuction, bool isConfirmed)
    {
        var loadingScreen = isFirstAuction ? LoadingScreenType.CLOUNDS_TRANSITION : LoadingScreenType.SCENE_AUCTION;
        HelperCore.StartLoading(loadingScreen);

        // the game may still download its files while a new player is in the first auction
        if (isFirstAuction)
            yield return GameData.Get<RuntimeDownloadFilesScriptable>().Data.WaitDownloadDependencies();
        yield return new WaitSeconds(SceneChangeSeconds);

        Send(new TriggerStopCarSound());
        Send(new TriggerChangePage(CityPages.Main));
        LoadCity(loadingScreen, isConfirmed);

        yield return new WaitSeconds(SceneChangeSeconds);
        Object.Scene!.Roots.First(static root => root.Name == AUCTION_SCENE_OBJECT_NAME).Destroy();
    }

    void LoadCity(LoadingScreenType loadingScreen, bool isConfirmed)
    {
        var cityLoad = CreateCityLoad(loadingScreen);
        var broughtItemCount = isConfirmed ? Haul.carItems.Count : 0;
        ShowArrivalWhenCityIsLoaded(cityLoad, Gameplay, broughtItemCount).Forget();
        Send(cityLoad);
    }

    /// <summary>Creates the event that loads the city beside the scene of the auction.</summary>
    static TriggerLoadScene CreateCityLoad(LoadingScreenType loadingScreen) =>
        new(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: false, loadingScreen, changeScenes: false, tetrahedralizeLights: false);

    FinishAuctionRequest CreateReport(IEnumerable<RuntimeItemData> itemsToTakeHome)
    {
        var units = Gameplay.auctionUnitModels;
        return new()
        {
            playerAuctionId = auctionUnitsData.playerAuctionId,
            boughtUnits = units.ConvertAll(unit => IsBought(unit) ? 1 : 0),
            unitsFinalBids = units.ConvertAll(static unit => unit.GetPaidValue()),
            chosenItemsData = [.. itemsToTakeHome.Select(static item => item.playerItemId)],

            // whether the player has watched an ad or paid gems for a better price of the items that were left behind
            boughtAD = Haul.boughtAd,
            boughtHC = Haul.boughtHc,

            ftue = GetTutorialOfAuction().ToString(),
            biddersProfits = Gameplay.GetBidderResults().ToDictionary(GetBidderId, static result => result.profit),
        };

        // the player has the items of a bought unit. The highest bid isn't enough, because a rival can still outbid it
        bool IsBought(GameplayUnitModel unit) => unit.itemsData.Exists(Haul.allItems.Contains);
    }

    /// <summary>Returns the current tutorial if it takes place in an auction, otherwise none.</summary>
    static TutorialStageType GetTutorialOfAuction()
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        return tutorial is TutorialStageType.FirstAuction or TutorialStageType.Haul or TutorialStageType.Collections ? tutorial : TutorialStageType.None;
    }

    string GetBidderId(BidderResultInfo result) => result.isPlayer ? SaveGameController.UserID : Gameplay.botNames[result.bidderIndex];

    /// <summary>Waits until the city is loaded. Then shows the arriving car, adds its items to the storage, and ends the auction.</summary>
    /// <param name="broughtItemCount">The number of items that the car brings. Without items, it doesn't appear.</param>
    static async Task ShowArrivalWhenCityIsLoaded(TriggerLoadScene cityLoad, RuntimeGameplayData gameplay, int broughtItemCount)
    {
        await cityLoad.Task;
        HelperCore.FinishLoading(cityLoad.loadingScreenType, forced: true);
        if (broughtItemCount > 0)
            ShowArrivingCar(broughtItemCount);

        // the player owns the items from now on, although the car is still on its way
        AddWonItemsToInventory();

        gameplay.selectedAuction = new();
        gameplay.hasEntered = false;
        if (AuctionReportSender.HasUnsentWonItems)
            Send(new TriggerOpenPopup(AuctionProblemPopups.ResultNotSentPage));

        await Wait.Seconds(UnloadDelaySeconds);
        await SceneLoader.UnloadScene(gameplay.sceneId);

        while (IsPlayerWatchingCar())
            await Wait.NextFrame();

        // allows popups to open by themselves again. Until now, they would have covered the arriving car
        gameplay.isLeavingAuction = false;
    }

    static bool IsPlayerWatchingCar() => World.Current.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true };

    static void ShowArrivingCar(int itemCount)
    {
        World.Current.Scenes.Find<AnimatedTruckView>()?.ItemCount = itemCount;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
    }

    static void AddWonItemsToInventory()
    {
        // applies the server's response to the auction's report, which contains the won items
        HelperCore.ApplyDelayedUpdates();
        GameData.Haul.Clear();

        // scrolls the lists of items back to the top, because they have changed
        World.Current.GetSingleton<InventoryScrollPositions>().Clear();
    }

    /// <summary>Destroys the items of the auction one by one, to spread the work over several frames.</summary>
    IEnumerator DestroyAuctionSlowly()
    {
        Send(new TriggerDestroyMoneyParticles());
        var itemViews = spawnedItems.Where(static unitItems => unitItems.IsReady).SelectMany(static unitItems => unitItems.GetSpawnedItemViews());
        foreach (var view in itemViews)
        {
            if (view.IsDestroyed)
                continue;

            view.Object.Destroy();
            yield return null;
        }

        gameplayController.Object.Destroy();
    }
}
