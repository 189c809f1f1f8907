using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class AuctionGenerator
{
    const float DoorsStayShut = 0.5f, SceneSettles = 0.5f, CarLeaves = 1.8f;
    const int UnloadAfter = 1000;

    public PlayAudioData music = new() { audioClip = AudioList.MAIN_AUCTION, audioType = AudioType.BGM };

    /// <summary>What the sale of the finds that stayed behind has brought.</summary>
    int earned;

    IEnumerator ExecuteAuctionFlow()
    {
        if (auctionSpaces[0].HasDoor)
        {
            // the finds take their places behind shut doors
            StartRoutine(PositionItems());
            yield return new WaitSeconds(DoorsStayShut);
        }
        else
            yield return PositionItems();
        spawnedItems.ForEach(static views => views.SetActive(false));
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
        yield return null;
        Send(new TriggerChangePage(""));
        AuctionRequests.ForgetEntry(Gameplay.selectedAuction.id);
        Send(new OnGameplayStarted(playerScriptable.Value.Data.playerGameplayData.GetAuctionData(Gameplay.selectedAuction.id), Gameplay.selectedAuction, Gameplay.auctionUnitModels));
        Gameplay.auctionStartTime = GameTimeController.GetServerCurrentTime();
        Send(new TriggerAudio(music));
        yield return PowerUpAutoOffer.CheckOffers();
        if (Gameplay.viewMode)
            yield return gameplayController.RunViewMode();
        else
        {
            yield return gameplayController.Run();
            // who has seen it to its end has learned from it, though he may have won nothing
            Keep();
            screen.Alpha = 0;
            screen.BlocksRays = false;
            var finished = new WaitForEvent<OnGameplayResultsFinished>();
            Gameplay.gameplayStrategy!.GoToResults();
            yield return finished;
        }
        // a great find is looked at to the end
        if (Gameplay.selectedAuction.gameplayType != GameplayType.BIG_5)
            StartRoutine(DestroyAuctionSlowly());
        yield return Haul();
        yield return Finish();
    }

    IEnumerator PositionItems()
    {
        Gameplay.finishedPositioningItems = false;
        yield return Gameplay.gameplayStrategy!.PositionItems(spawnedItems, Gameplay.auctionUnitModels, auctionSpaces);
        Gameplay.finishedPositioningItems = true;
    }

    /// <summary>What goes on the car, and what becomes of the rest. Whoever has won nothing goes home.</summary>
    IEnumerator Haul()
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
            Send(new TriggerChangePage(AuctionPages.Haul));
            yield return loaded;
            Send(new TriggerChangePage(""));
            yield return new WaitOrTap(CarLeaves);
            if (haul.carItems.Count == won)
            {
                AnnounceHaul();
                yield break;
            }
            var (chosen, cancelled) = (new WaitForEvent<OnHaulChoiceFinished>(), new WaitForEvent<OnHaulChoiceCancel>());
            FirstGlance.Guard().Forget();
            Send(new TriggerChangePage(AuctionPages.HaulChoice));
            while (chosen.keepWaiting && cancelled.keepWaiting)
                yield return null;
            var isDone = !chosen.keepWaiting;
            earned = chosen.gameEvent?.profit ?? 0;
            chosen.Cancel();
            cancelled.Cancel();
            if (isDone)
                yield break;
        }

        void AnnounceHaul() => Send(new OnHaulChoiceFinished([.. haul.carItems], haulShopScriptable.Value.Data.GetCarSelected()!));
    }

    void Keep() => AuctionReports.Keep(CreateReport(haulScriptable.Value.Data.GetCarItemsFilledUp()));

    /// <summary>From the first hammer on, what was won outlives the game.</summary>
    void KeepReport()
    {
        IsPlaying = true;
        listeners.Add<OnGameplayStarted>(static _ => AuctionReports.SetIsOpen(true)).Add<OnItemsWon>(_ => Keep()).Add<OnItemAddedOnCar>(_ => Keep()).Add<OnItemRemovedFromCar>(_ => Keep())
            .Add<OnRecordsChanged>(_ =>
            {
                // places on the car or in the storage that were just paid are filled up, too
                if (haulScriptable.Value.Data.allItems.Count > 0)
                    Keep();
            });
    }

    void StopKeepingReport()
    {
        listeners.RemoveAll();
        IsPlaying = false;
    }

    /// <summary>Settles the auction with the server, and goes home.</summary>
    IEnumerator Finish()
    {
        StopKeepingReport();
        AuctionReports.SetIsOpen(false);
        // the lesson ends as soon as he leaves
        var isFirst = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        Gameplay.isLeavingAuction = true;
        var player = playerScriptable.Value.Data;
        // the bids are owed now: what the answer says is compared with what is left after them
        var paid = player.playerWallet.tempSC;
        player.playerWallet.ConfirmTemporary(CurrencyType.SC, paid);
        // and the experience that he has seen is in it too
        var learned = player.playerStatus.tempExperience;
        player.playerStatus.tempExperience = 0;
        var task = AuctionReports.Send(CreateReport(haulScriptable.Value.Data.carItems));
        yield return new WaitForTasks(task);
        var isSettled = task.Result;
        // where no words rise, nobody has to wait for them
        if (World.Scenes.Find<TextualFeedbackFX>() is not null)
            yield return HelperCore.WaitForParticles();
        if (!isSettled)
        {
            player.playerStatus.tempExperience = learned;
            player.playerStatus.ResetTemporaryExperience();
            if (haulScriptable.Value.Data.bonus is { } bonus)
                player.playerInventory.RemoveItem(bonus);
            if (!AuctionReports.HasUnsent)
                GiveBack(player.playerWallet, paid);
            else
            {
                // a great find is paid with the answer: until then he owes its price
                player.playerWallet.sc -= player.playerWallet.heldSC;
                // the server hears of them before anything else: what is taken out of a workshop then finds no place of theirs
                player.playerInventory.awaited = haulScriptable.Value.Data.carItems.Count;
            }
        }
        var screen = isFirst ? LoadingScreenType.CLOUNDS_TRANSITION : LoadingScreenType.SCENE_AUCTION;
        HelperCore.StartLoading(screen);
        if (isFirst)
            yield return Containers.Get<RuntimeDownloadFilesScriptable>().Data.WaitDownloadDependencies();
        yield return new WaitSeconds(SceneSettles);
        Send(new TriggerStopCarSound());
        Send(new TriggerChangePage(CityPages.Main));
        var load = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: false, screen, changeScenes: false, tetrahedralizeLights: false);
        Arrive(load, Gameplay, hasFinds: isSettled && haulScriptable.Value.Data.carItems.Count > 0).Forget();
        Send(load);
        yield return new WaitSeconds(SceneSettles);
        Object.Scene!.Roots.First(static root => root.Name == AUCTION_SCENE_OBJECT_NAME).Destroy();
    }

    /// <summary>The server knows no such auction: nothing was bought in it, and nothing sold.</summary>
    void GiveBack(PlayerWalletData wallet, int paid)
    {
        wallet.tempSC += paid + earned;
        wallet.ResetTemporarySC();
    }

    FinishAuctionRequest CreateReport(IEnumerable<RuntimeItemData> comingHome)
    {
        var haul = haulScriptable.Value.Data;
        return new()
        {
            playerAuctionId = auctionUnitsData.playerAuctionId,
            // who leads in a bidding hasn't won yet
            boughtUnits = Gameplay.auctionUnitModels.ConvertAll(unit => unit.itemsData.Exists(haul.allItems.Contains) ? 1 : 0),
            unitsFinalBids = Gameplay.auctionUnitModels.ConvertAll(static unit => unit.GetPaidValue()),
            chosenItemsData = [.. comingHome.Select(static item => item.playerItemId)],
            boughtAD = haul.boughtAd,
            boughtHC = haul.boughtHc,
            ftue = (HelperCore.GetCurrentTutorial() is var lesson and (TutorialStageType.FirstAuction or TutorialStageType.Haul or TutorialStageType.Collections) ? lesson : TutorialStageType.None).ToString(),
            biddersProfits = Gameplay.GetBidderResults().ToDictionary(result => result.isPlayer ? SaveGameController.UserID : Gameplay.botNames[result.bidderIndex], static result => result.profit),
        };
    }

    /// <summary>The city stands again: the car drives in, and what it brings goes into the storage.</summary>
    static async Task Arrive(TriggerLoadScene load, RuntimeGameplayData gameplay, bool hasFinds)
    {
        await load.Task;
        HelperCore.FinishLoading(load.loadingScreenType, forced: true);
        if (hasFinds)
            Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        Send(new TriggerCheckAndUpdate());
        // it lies in the storage now, and stands first there
        Containers.Get<RuntimeHaulScriptable>().Data.Clear();
        World.Current.Slot<RowPlaces>().Clear();
        (gameplay.selectedAuction, gameplay.hasEntered) = (new(), false);
        if (AuctionReports.HasUnsentFinds)
            Send(new TriggerOpenPopup(AuctionNotices.Unsettled));
        await Wait.Seconds(UnloadAfter / 1000f);
        await SceneLoader.UnloadScene(gameplay.sceneId);
        while (World.Current.Scenes.Find<AnimatedTruckView>() is { IsFollowed: true })
            await Wait.NextFrame();
        gameplay.isLeavingAuction = false;
    }

    /// <summary>Clears what the way home doesn't need, a little in each frame.</summary>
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
