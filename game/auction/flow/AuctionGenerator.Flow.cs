using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class AuctionGenerator
{
    const float DoorsShutSeconds = 0.5f, SceneChangeSeconds = 0.5f, CarDepartureSeconds = 1.8f;
    const int UnloadDelayMilliseconds = 1000;

    public PlayAudioData auctionMusic = new() { audioClip = AudioList.MAIN_AUCTION, audioType = AudioType.BGM };

    /// <summary>The money that the player got for the items that weren't taken home.</summary>
    int unshippedItemsProfit;

    IEnumerator ExecuteAuctionFlow()
    {
        if (auctionSpaces[0].HasDoor)
        {
            // places the items while the doors are still shut
            StartRoutine(PositionItems());
            yield return new WaitSeconds(DoorsShutSeconds);
        }
        else
            yield return PositionItems();
        spawnedItems.ForEach(static views => views.SetActive(false));
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
        yield return null;
        Send(new TriggerChangePage(""));
        AuctionRequests.ForgetPaidEntry(Gameplay.selectedAuction.id);
        Gameplay.failedAuctionId = "";
        Send(new OnGameplayStarted(playerScriptable.Value.Data.playerGameplayData.GetAuctionData(Gameplay.selectedAuction.id),
            Gameplay.selectedAuction, Gameplay.auctionUnitModels));
        Gameplay.auctionStartTime = GameTimeController.GetServerCurrentTime();
        Send(new TriggerAudio(auctionMusic));
        yield return PowerUpAutoOffer.CheckOffers();
        if (Gameplay.viewMode)
            yield return gameplayController.RunViewMode();
        else
        {
            yield return gameplayController.Run();
            // stores the auction's report even if the player has won nothing, because the server also calculates the gained experience from it
            SaveReport();
            auctionScreens.Alpha = 0;
            auctionScreens.CatchesTouches = false;
            var finished = new WaitForEvent<OnGameplayResultsFinished>();
            Gameplay.gameplayStrategy!.GoToResults();
            yield return finished;
        }

        // doesn't destroy the item of a big-five auction yet, because it stays visible until the loading screen covers it
        if (Gameplay.selectedAuction.gameplayType != GameplayType.BIG_5)
            StartRoutine(DestroyAuctionSlowly());
        yield return PlayHaul();
        yield return FinishAuction();
    }

    IEnumerator PositionItems()
    {
        Gameplay.finishedPositioningItems = false;
        yield return Gameplay.gameplayStrategy!.PositionItems(spawnedItems, Gameplay.auctionUnitModels, auctionSpaces);
        Gameplay.finishedPositioningItems = true;
    }

    /// <summary>
    /// Lets the player load the car and decide what happens to the other items. Skips both steps if no item was won, or if this auction sends all items
    /// home anyway.
    /// </summary>
    IEnumerator PlayHaul()
    {
        var haul = haulScriptable.Value.Data;
        var won = haul.allItems.Count;
        if (won == 0 || Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5 || HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
        {
            haul.AddAllItems();
            AnnounceHaul();
            yield break;
        }

        Send(new TriggerShowHaulScene(auctionUnitsData.createdAt));
        Send(new TriggerAudio(new() { audioClip = AudioList.MAIN_HAUL, audioType = AudioType.BGM }));
        while (true)
        {
            var loaded = new WaitForEvent<OnHaulFinished>();
            Send(new TriggerChangePage(AuctionPageNames.Haul));
            yield return loaded;
            Send(new TriggerChangePage(""));
            yield return new WaitForSecondsOrTap(CarDepartureSeconds);
            if (haul.carItems.Count == won)
            {
                AnnounceHaul();
                yield break;
            }

            var chosen = new WaitForEvent<OnHaulChoiceFinished>();
            var cancelled = new WaitForEvent<OnHaulChoiceCancel>();
            AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
            Send(new TriggerChangePage(AuctionPageNames.HaulChoice));
            while (chosen.keepWaiting && cancelled.keepWaiting)
                yield return null;
            var isDone = !chosen.keepWaiting;
            unshippedItemsProfit = chosen.gameEvent?.profit ?? 0;
            chosen.Cancel();
            cancelled.Cancel();
            if (isDone)
                yield break;
        }

        void AnnounceHaul() => Send(new OnHaulChoiceFinished([.. haul.carItems], haulShopScriptable.Value.Data.GetCarSelected()!));
    }

    void SaveReport() => AuctionReportSender.SaveReport(CreateReport(haulScriptable.Value.Data.GetItemsToTakeHome()));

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
                // stores the auction's report again, because new slots on the car or in the storage change which items can be taken home
                if (haulScriptable.Value.Data.allItems.Count > 0)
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

        // remembers whether this is the player's first auction; this can't be checked later, because leaving the auction ends the tutorial
        var isFirst = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        Gameplay.isLeavingAuction = true;
        var player = playerScriptable.Value.Data;
        var paidCoins = player.playerWallet.tempSC;

        // no longer counts the paid bids as unconfirmed, because the balance in the server's answer would otherwise be reduced by them again
        player.playerWallet.MakeTemporaryAmountPermanent(CurrencyType.SC, paidCoins);
        var gainedExperience = player.playerStatus.tempExperience;

        // clears the experience that was counted on this device, because the server's answer already contains it
        player.playerStatus.tempExperience = 0;
        var task = AuctionReportSender.SendReport(CreateReport(haulScriptable.Value.Data.carItems));
        yield return new WaitForTasks(task);
        var isSettled = task.Result;

        // waits until the text effects have ended, if this scene shows any
        if (World.Scenes.Find<TextualFeedbackFX>() is not null)
            yield return HelperCore.WaitForParticles();
        if (!isSettled)
        {
            player.playerStatus.tempExperience = gainedExperience;
            player.playerStatus.ResetTemporaryExperience();
            if (haulScriptable.Value.Data.quizBonusItem is { } bonus)
                player.playerInventory.RemoveItem(bonus);
            if (!AuctionReportSender.HasUnsentReport)
                UndoPayments(player.playerWallet, paidCoins);
            else
            {
                // The price of a big-five auction is reserved until the server's answer subtracts it. Without an answer, it is subtracted here.
                player.playerWallet.Coins -= player.playerWallet.reservedSC;
                // reserves space in the storage for the won items, because the server will add them as soon as it receives the report
                player.playerInventory.incomingItems = haulScriptable.Value.Data.carItems.Count;
            }
        }

        var screen = isFirst ? LoadingScreenType.CLOUNDS_TRANSITION : LoadingScreenType.SCENE_AUCTION;
        HelperCore.StartLoading(screen);
        if (isFirst)
            yield return GameData.Get<RuntimeDownloadFilesScriptable>().Data.WaitDownloadDependencies();
        yield return new WaitSeconds(SceneChangeSeconds);
        Send(new TriggerStopCarSound());
        Send(new TriggerChangePage(CityPages.Main));
        var load = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive,
            isFirstLoad: false, screen, changeScenes: false, tetrahedralizeLights: false);
        ShowArrivalInCity(load, Gameplay, hasItems: isSettled && haulScriptable.Value.Data.carItems.Count > 0).Forget();
        Send(load);
        yield return new WaitSeconds(SceneChangeSeconds);
        Object.Scene!.Roots.First(static root => root.Name == AUCTION_SCENE_OBJECT_NAME).Destroy();
    }

    /// <summary>Undoes all payments and sales, because the server doesn't know this auction.</summary>
    void UndoPayments(PlayerWalletData wallet, int paidCoins)
    {
        wallet.tempSC += paidCoins + unshippedItemsProfit;
        wallet.ResetTemporarySC();
    }

    FinishAuctionRequest CreateReport(IEnumerable<RuntimeItemData> itemsToTakeHome)
    {
        var haul = haulScriptable.Value.Data;
        return new()
        {
            playerAuctionId = auctionUnitsData.playerAuctionId,
            // counts a storage unit as bought only if the player has received its items, not if the player just has the highest bid so far
            boughtUnits = Gameplay.auctionUnitModels.ConvertAll(unit => unit.itemsData.Exists(haul.allItems.Contains) ? 1 : 0),
            unitsFinalBids = Gameplay.auctionUnitModels.ConvertAll(static unit => unit.GetPaidValue()),
            chosenItemsData = [.. itemsToTakeHome.Select(static item => item.playerItemId)],
            boughtAD = haul.boughtAd,
            boughtHC = haul.boughtHc,
            ftue = (HelperCore.GetCurrentTutorial() is var tutorial
                and (TutorialStageType.FirstAuction or TutorialStageType.Haul or TutorialStageType.Collections) ? tutorial : TutorialStageType.None).ToString(),
            biddersProfits = Gameplay.GetBidderResults()
                .ToDictionary(result => result.isPlayer ? SaveGameController.UserID : Gameplay.botNames[result.bidderIndex], static result => result.profit),
        };
    }

    /// <summary>Waits until the city is loaded, then shows the arriving car and adds its items to the storage.</summary>
    static async Task ShowArrivalInCity(TriggerLoadScene load, RuntimeGameplayData gameplay, bool hasItems)
    {
        await load.Task;
        HelperCore.FinishLoading(load.loadingScreenType, forced: true);
        if (hasItems)
            Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        Send(new TriggerCheckAndUpdate());

        // empties the car, because its items are now in the storage
        GameData.Haul.Clear();

        // scrolls the lists of items back to the top, because they have changed
        World.Current.GetSingleton<InventoryScrollPositions>().Clear();
        gameplay.selectedAuction = new();
        gameplay.hasEntered = false;
        if (AuctionReportSender.HasUnsentWonItems)
            Send(new TriggerOpenPopup(AuctionProblemPopups.ResultNotSentPage));
        await Wait.Seconds(UnloadDelayMilliseconds / 1000f);
        await SceneLoader.UnloadScene(gameplay.sceneId);
        while (World.Current.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true })
            await Wait.NextFrame();
        gameplay.isLeavingAuction = false;
    }

    /// <summary>Destroys the items of the auction one by one, to spread the work over several frames.</summary>
    IEnumerator DestroyAuctionSlowly()
    {
        Send(new TriggerDestroyMoneyParticles());
        foreach (var views in spawnedItems)
            if (views.IsReady)
                foreach (var view in views.GetSpawnedItemViews())
                    if (!view.IsDestroyed)
                    {
                        view.Object.Destroy();
                        yield return null;
                    }

        gameplayController.Object.Destroy();
    }
}
