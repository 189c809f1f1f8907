namespace Vantor;

/// <summary>Runs a classic auction. For each storage unit it opens the door, then lets the player inspect, bid and collect the items.</summary>
public class ClassicAuctionGameplayController : GameplayController
{
    const string SNEAK_PEEK_COUNT_DOWN_KEY = "sneak_peek_count_down";

    public AddressableScriptableReference<RuntimeClassicAuctionScriptable> classicAuctionScriptable = new();
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptable = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> settinsBidderBotScriptable = new();

    public AuctioneerBase auctioneer = null!;

    /// <summary>The rivals. The position in this array is also the rival's bidder index.</summary>
    public BidderBot[] bidderBots = [];
    public BidderPlayer bidderPlayer = null!;
    public FeedbacksSystem? startAuctionFeedbacks, endAuctionFeedbacks;

    /// <summary>The pages on which the auction continues. Every other page pauses it.</summary>
    readonly List<string> whiteListedPages = [CityPages.Main, AuctionPageNames.Transition, AuctionPageNames.Inspect, AuctionPageNames.Auction];

    readonly Listeners listeners = new();

    /// <summary>The popup that asks whether the player wants to quit the game.</summary>
    UIPage? quitPopup;
    bool isShowingAd, isLedByTutorial;

    /// <summary>True while a tutorial explains something. The auction is paused then.</summary>
    protected bool IsPausedForTutorial
    {
        get;
        set
        {
            field = value;
            CheckPageAndPopups();
        }
    }

    protected ClassicAuctionGameplayView View => classicAuctionScriptable.Value.Data.gameplayView!;

    protected override void OnCreated()
    {
        listeners
            .Add<OnShowAdStart>(_ => SetShowingAd(true))
            .Add<OnShowAdEnd>(_ => SetShowingAd(false))
            .Add<TriggerChangePage>(_ => CheckPageAndPopups())
            .Add<TriggerGoToPreviousPage>(_ => CheckPageAndPopups())
            .Add<TriggerOpenPopup>(_ => CheckPageAndPopups())
            .Add<TriggerClosePopup>(_ => CheckPageAndPopups())
            .Add<OnAuctionBid>(e => playerWalletScriptable.Value.Data.reservedSC = e.bidder == bidderPlayer ? e.value : 0);
        quitPopup = World.Scenes.Find<QuitGamePopup>(withInactive: true)?.thisPopup;
        quitPopup?.onEnterPage.Add(CheckPageAndPopups);
        quitPopup?.onExitPage.Add(CheckPageAndPopups);
        CheckPageAndPopups();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        quitPopup?.onEnterPage.Remove(CheckPageAndPopups);
        quitPopup?.onExitPage.Remove(CheckPageAndPopups);
        playerWalletScriptable.Value.Data.reservedSC = 0;
    }

    void SetShowingAd(bool isShowing)
    {
        isShowingAd = isShowing;
        CheckPageAndPopups();
    }

    /// <summary>Pauses the auction if an ad, a popup, another page, a power-up or a tutorial interrupts it. Otherwise resumes it.</summary>
    public void CheckPageAndPopups()
    {
        var pages = runtimePagesScriptable.Value.Data;
        new AuctionPauseSettings
        {
            pauseEverything = IsPausedForTutorial || isShowingAd || Gameplay.isUsingPowerUp || Gameplay.seeingPlayerKickedView
                || pages.HasPopupOpen || quitPopup is { isPageEnabled: true } || !whiteListedPages.Contains(pages.currentPage),
            pauseBidBot = isLedByTutorial,
        }.Trigger();
    }

    public override IEnumerator Run()
    {
        var hasTutorial = HelperCore.HasTutorial();
        var autoWin = Gameplay.autoWin && !hasTutorial;
        var skipCollect = Gameplay.skipCollect && !hasTutorial;
        var skipAuctions = autoWin || Gameplay.autoLose && !hasTutorial;
        startAuctionFeedbacks?.PlayFeedbacks();
        SetBotMoods(Gameplay.botsMoodData);
        View.LoadBidders();
        if (HasBotKick())
            PrepareBotKick();
        for (var index = 0; index < Gameplay.auctionUnitModels.Count; index++)
        {
            Gameplay.currentUnitIndex = index;
            var unit = (ClassicAuctionUnitModel)Gameplay.auctionUnitModels[index];
            yield return unit.WaitAuctionSpace();
            if (!skipAuctions)
                yield return Gameplay.autoCameraController!.FocusOnUnit(index);
            Send(new TriggerDestroyMoneyParticles());
            PrepareBidders(unit, index);
            yield return new WaitTutorialState(TutorialStageType.FirstAuction, "StartGameplayMessage");
            yield return unit.itemViews.WaitItemsPositioned();
            while (Gameplay.cannotOpenAuction)
                yield return null;
            if (skipAuctions)
            {
                if (!skipCollect)
                    StartRoutine(unit.unitView!.DoDoorAnimation(true));
                yield return CheckAutoKickBots(index);
                SimulateSkippedAuction(autoWin, unit);
                ReduceSCAndAddItems(unit);
            }
            else
                yield return PlayUnit(unit, index, skipCollect);
            endAuctionFeedbacks?.PlayFeedbacks();
        }

        yield return DoPostAuctionCollect(skipCollect, skipAuctions);
    }

    void PrepareBidders(ClassicAuctionUnitModel unit, int index)
    {
        auctioneer.Initialize(unit, Gameplay.maxBidForBots[index]);
        for (var bot = 0; bot < Gameplay.characterData.Length; bot++)
            bidderBots[bot].Initialize(bot, unit, Gameplay.maxBidForBots[index][bot], Gameplay.characterData[bot]);
        bidderPlayer.Initialize(Gameplay.characterData.Length, unit);
        Gameplay.bidderPlayer = bidderPlayer;
        Gameplay.bidderBots = bidderBots[..Gameplay.characterData.Length];
        Gameplay.auctioneer = auctioneer;
    }

    IEnumerator PlayUnit(ClassicAuctionUnitModel unit, int index, bool skipCollect)
    {
        var space = unit.unitView!;
        Send(new TriggerChangePage(CAMERA_PAGE));
        yield return space.DoDoorAnimation(true);
        yield return space.DoCameraAnimation();
        Send(new TriggerChangePage(AuctionPageNames.Transition));
        if (index == 0)
            yield return UI.PowerUpUnlockAnimation.PresentNewPowerUp(World);
        yield return Gameplay.selectedAuction.sneakPeek ? DoSneakPeak(space) : DoInspect();
        Send(new TriggerChangePage(AuctionPageNames.Auction));
        yield return DoAuction(unit, index, skipCollect);
        if (index + 1 >= Gameplay.auctionUnitModels.Count)
            yield break;
        var next = Gameplay.auctionUnitModels[index + 1];
        yield return next.WaitAuctionSpace();
        if (next.unitView != space)
            next.unitView!.ResetDoorState();
    }

    public void SetBotMoods(BotMoodData[] botsMoodData)
    {
        for (var bot = 0; bot < botsMoodData.Length; bot++)
            bidderBots[bot].SetMood(botsMoodData[bot]);
    }

    /// <summary>Lets the player look into the storage unit for three seconds, then shuts the door.</summary>
    IEnumerator DoSneakPeak(AuctionSpaceView space)
    {
        yield return new WaitSeconds(space.remainingDoorTime);
        var text = StringTables.Get(TextTables.Auction, SNEAK_PEEK_COUNT_DOWN_KEY);
        for (var secondsLeft = 3; secondsLeft > 0; secondsLeft--)
        {
            View.UpdateAuctioneerText(TextFormat.FillPlaceholders(text, secondsLeft), ExpressionAuctioneer.ALERT, ignoreExtraAnimation: true);
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN);
            yield return new WaitSeconds(1);
        }

        View.HideAuctioneerTexts();
        space.SetDoorTransitionDirectly(false);
        yield return new WaitSeconds(2);
    }

    protected virtual IEnumerator DoInspect()
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        if (tutorial is TutorialStageType.Haul)
            yield break;

        // starts to listen before the inspection begins, because the inspection may end in the same frame
        var finished = new WaitForEvent<OnAuctionInspectFinished>();
        var isFirst = tutorial is TutorialStageType.FirstAuction;
        Gameplay.skipInspectInitialAnimation |= isFirst;
        var firstInspection = tutorial is TutorialStageType.Inspect || isFirst ? new WaitForEvent<TriggerAuctionInspect>() : null;
        Send(new TriggerChangePage(AuctionPageNames.Inspect));
        Send(new TriggerStartAuctionInspect());
        if (firstInspection is not null)
        {
            yield return firstInspection;
            Send(new TriggerAuctionInspectPause(true));
            if (isFirst)
                Send(new TriggerItemViewHighlight());
            yield return new WaitTutorialState(tutorial, isFirst ? "Price" : "PostInspect");
            Send(new TriggerAuctionInspectPause(false));
            if (isFirst)
                Gameplay.skipInspectInitialAnimation = false;
        }

        yield return finished;
        var endOfExplanation = new WaitTutorialState(TutorialStageType.PowerUpCalculator, "EndPowerUpApresentation");
        if (!endOfExplanation.ShouldKeepWaiting)
            yield break;
        Send(new TriggerChangePage(AuctionPageNames.Transition));
        yield return endOfExplanation;
    }

    /// <summary>Keeps the rivals from bidding while a tutorial shows the bid button to a new player.</summary>
    protected virtual IEnumerator RunMidAuctionTutorial()
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        if (tutorial is not (TutorialStageType.FirstAuction or TutorialStageType.Haul) && !Gameplay.forceBidAuction)
            yield break;
        SetLedByTutorial(true);
        yield return new WaitTutorialState(tutorial, "BidButton");
        SetLedByTutorial(false);
    }

    void SetLedByTutorial(bool value)
    {
        isLedByTutorial = value;
        CheckPageAndPopups();
    }

    /// <summary>Kicks every rival out of the bidding if autoKickBots is set, which is an option for testing.</summary>
    IEnumerator CheckAutoKickBots(int unitIndex)
    {
        if (Gameplay.autoKickBots)
            yield return new WaitForTasks(KickAllBots(unitIndex));
    }

    async Task KickAllBots(int unitIndex)
    {
        for (var bot = 0; bot < Gameplay.bidderBots.Length; bot++)
        {
            Send(new TriggerVirtualTransactionExtraInfo(GetKickPowerUpId()));
            if ((await AuctionRequests.BuyPowerUp(GetKickPowerUpId(), "", unitIndex.ToString(CultureInfo.InvariantCulture), canFail: true)).isSuccess)
                Send(new TriggerAuctionKickBidder(bot));
        }
    }

    protected virtual IEnumerator DoAuction(ClassicAuctionUnitModel unit, int unitIndex, bool skipCollect)
    {
        yield return PowerUpGuidePopups.ShowNewGuides(Gameplay.selectedAuction.gameplayType);
        var closed = new WaitForEvent<OnAuctionClosed>();
        var soldAnimationFinished = new WaitForEvent<OnAuctionSoldAnimationFinished>();
        View.ShowPlayingPage();
        auctioneer.StartAuction();
        yield return CheckAutoKickBots(unitIndex);
        yield return RunMidAuctionTutorial();
        yield return closed;
        if (HasPlayerWon(unit))
            yield return soldAnimationFinished;
        else
        {
            soldAnimationFinished.Cancel();
            yield return new WaitSeconds(1);
        }

        View.HidePlayingPage();
        Send(new TriggerChangePage(AuctionPageNames.Transition));
        ReduceSCAndAddItems(unit);

        // the items are collected now only if the storage unit was sold and this kind of auction collects after each sale
        if (skipCollect || !DoCollectEarly() || !unit.WasBiddenOn)
            yield break;
        yield return new WaitTutorialState(TutorialStageType.FirstAuction, "CloseAuctionDialog");
        yield return Collect(new TriggerAuctionCollect { onlyUnitIndex = unitIndex });
    }

    protected static IEnumerator Collect(TriggerAuctionCollect command)
    {
        var finished = new WaitForEvent<OnAuctionCollectFinished>();
        Send(command);
        yield return finished;
    }

    protected virtual IEnumerator DoPostAuctionCollect(bool skipCollect, bool skipAuctions)
    {
        if (skipCollect || !skipAuctions && DoCollectEarly())
            yield break;
        yield return new WaitTutorialState(TutorialStageType.FirstAuction, "CloseAuctionDialog");
        while (!Gameplay.finishedPositioningItems)
            yield return null;
        yield return Collect(new TriggerAuctionCollect
        {
            ignoreCollectUnitsList = [.. Gameplay.auctionUnitModels.Where(static unit => unit.GetBuyer() < 0).Select(static unit => unit.unitIndex)],
        });
    }

    public bool HasPlayerWon(ClassicAuctionUnitModel unit) => unit.lastBidder == bidderPlayer.bidderIndex;

    /// <summary>If the player has won the storage unit, subtracts its price from the wallet and adds its items to the player's won items.</summary>
    public void ReduceSCAndAddItems(ClassicAuctionUnitModel unit)
    {
        if (!HasPlayerWon(unit))
            return;

        if (ShouldAddTemporarySC())
        {
            playerWalletScriptable.Value.Data.reservedSC = 0;
            playerWalletScriptable.Value.Data.AddTemporarySC(-unit.lastBidValue);
        }

        haulScriptable.Value.Data.AddItems(unit.itemsData);
    }

    protected virtual bool ShouldAddTemporarySC() => true;

    /// <summary>
    /// True if the items of each storage unit are collected right after its sale, false if all items are collected at the end of the auction.
    /// </summary>
    protected virtual bool DoCollectEarly() => true;

    protected virtual string GetKickPowerUpId() => "kick";

    /// <summary>True if a rival may kick the player out of the bidding during this auction.</summary>
    protected virtual bool HasBotKick() =>
        !HelperCore.HasTutorial() && playerStatusScriptable.Value.Data.level >= settinsBidderBotScriptable.Value.Data.powerUps.kick.minPlayerLevel;

    /// <summary>Calculates the result of the bidding for a storage unit immediately, without showing the bidding.</summary>
    protected virtual void SimulateSkippedAuction(bool autoWin, ClassicAuctionUnitModel unit)
    {
        auctioneer.SetInitialBidValue();
        while (true)
        {
            if (autoWin && bidderPlayer.CanBid)
            {
                unit.MakeBidWithoutEvent(bidderPlayer, isPlayer: true);
                auctioneer.SetNextBidValue();
            }

            if (Array.Find(Gameplay.bidderBots, static bot => bot.CanBid) is not { } bot)
                return;

            unit.MakeBidWithoutEvent(bot, isPlayer: false);
            auctioneer.SetNextBidValue();
        }
    }

    void PrepareBotKick()
    {
        if (World.Random.NextSingle() >= settinsBidderBotScriptable.Value.Data.powerUps.kick.chanceToUse)
            return;
        var unit = World.Random.Next(Gameplay.auctionUnitModels.Count);
        RandomUtils.GetRandomFromDistribution([.. bidderBots.Select(static bot => (bot, bot.moodData.chanceToPowerUp.kick))]).SetUnitToUseKick(unit);
    }
}
