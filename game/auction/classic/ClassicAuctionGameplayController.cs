namespace Vantor;

/// <summary>Runs a classic auction. For each storage unit it opens the door, then lets the player inspect, bid and collect the items.</summary>
public class ClassicAuctionGameplayController : GameplayController
{
    const string SNEAK_PEEK_COUNT_DOWN_KEY = "sneak_peek_count_down";
    const int SneakPeekSeconds = 3;
    const float DoorShutSeconds = 2;

    /// <summary>How long the auctioneer's last words stay on the screen after the sale.</summary>
    const float LastWordsSeconds = 1;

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
    bool isShowingAd, areRivalsPaused;

    /// <summary>True while a tutorial explains something. The auction is paused then.</summary>
    protected bool IsPausedForTutorial
    {
        get;
        set
        {
            field = value;
            PauseOrResume();
        }
    }

    protected ClassicAuctionGameplayView View => classicAuctionScriptable.Value.Data.gameplayView!;

    PlayerWalletData Wallet => playerWalletScriptable.Value.Data;

    /// <summary>The settings for rivals who kick the player out of the bidding.</summary>
    BotPowerUpData BotKickSettings => settinsBidderBotScriptable.Value.Data.powerUps.kick;

    protected override void OnCreated()
    {
        // an ad, another page or a popup pauses the auction
        listeners
            .Add<OnShowAdStart>(_ => SetShowingAd(true))
            .Add<OnShowAdEnd>(_ => SetShowingAd(false))
            .Add<TriggerChangePage>(_ => PauseOrResume())
            .Add<TriggerGoToPreviousPage>(_ => PauseOrResume())
            .Add<TriggerOpenPopup>(_ => PauseOrResume())
            .Add<TriggerClosePopup>(_ => PauseOrResume());
        listeners.Add<OnAuctionBid>(ReservePlayersBid);

        // no event announces this popup, so the page itself reports when it opens and closes
        quitPopup = World.Scenes.Find<QuitGamePopup>(withInactive: true)?.thisPopup;
        quitPopup?.onEnterPage.Add(PauseOrResume);
        quitPopup?.onExitPage.Add(PauseOrResume);

        PauseOrResume();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        quitPopup?.onEnterPage.Remove(PauseOrResume);
        quitPopup?.onExitPage.Remove(PauseOrResume);
        Wallet.reservedSC = 0;
    }

    /// <summary>Reserves the coins of the player's bid as long as it is the highest, so that the player can't spend them on anything else.</summary>
    void ReservePlayersBid(OnAuctionBid bid)
    {
        var isPlayersBid = bid.bidder == bidderPlayer;
        Wallet.reservedSC = isPlayersBid ? bid.value : 0;
    }

    // --- pauses

    void SetShowingAd(bool isShowing)
    {
        isShowingAd = isShowing;
        PauseOrResume();
    }

    void SetRivalsPaused(bool arePaused)
    {
        areRivalsPaused = arePaused;
        PauseOrResume();
    }

    /// <summary>Pauses the auction if something interrupts it, such as a popup. Otherwise resumes it.</summary>
    void PauseOrResume() => CheckPageAndPopups();

    /// <summary>Pauses the auction if an ad, a popup, another page, a power-up or a tutorial interrupts it. Otherwise resumes it.</summary>
    public void CheckPageAndPopups()
    {
        var pages = runtimePagesScriptable.Value.Data;
        var isPopupOpen = pages.HasPopupOpen || quitPopup is { isPageEnabled: true };
        var isOnOtherPage = !whiteListedPages.Contains(pages.currentPage);
        var isKickOrPowerUpShown = Gameplay.isUsingPowerUp || Gameplay.seeingPlayerKickedView;
        var isInterrupted = IsPausedForTutorial || isShowingAd || isPopupOpen || isOnOtherPage || isKickOrPowerUpShown;

        // the auctioneer and all bidders receive these settings
        new AuctionPauseSettings { pauseEverything = isInterrupted, pauseBidBot = areRivalsPaused }.Trigger();
    }

    // --- the whole auction

    public override IEnumerator Run()
    {
        // the options for testing have no effect during a tutorial, because they would skip its steps
        var canSkip = !HelperCore.HasTutorial();
        var autoWin = canSkip && Gameplay.autoWin;
        var skipAuctions = canSkip && (Gameplay.autoWin || Gameplay.autoLose);
        var skipCollect = canSkip && Gameplay.skipCollect;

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

            // removes the coins that the items of the previous storage unit have left on the floor
            Send(new TriggerDestroyMoneyParticles());
            PrepareBidders(unit, index);
            yield return WaitUntilDoorMayOpen(unit);

            if (skipAuctions)
                yield return SkipUnit(unit, index, autoWin, skipCollect);
            else
                yield return PlayUnit(unit, index, skipCollect);

            endAuctionFeedbacks?.PlayFeedbacks();
        }

        yield return DoPostAuctionCollect(skipCollect, skipAuctions);
    }

    public void SetBotMoods(BotMoodData[] botsMoodData)
    {
        for (var bot = 0; bot < botsMoodData.Length; bot++)
            bidderBots[bot].SetMood(botsMoodData[bot]);
    }

    /// <summary>True if a rival may kick the player out of the bidding during this auction.</summary>
    protected virtual bool HasBotKick() => !HelperCore.HasTutorial() && playerStatusScriptable.Value.Data.level >= BotKickSettings.minPlayerLevel;

    /// <summary>Decides at random whether a rival will kick the player out of the bidding, for which storage unit, and which rival it is.</summary>
    void PrepareBotKick()
    {
        var isKickPlanned = World.Random.NextSingle() < BotKickSettings.chanceToUse;
        if (!isKickPlanned)
            return;

        var unitIndex = World.Random.Next(Gameplay.auctionUnitModels.Count);
        var botsWithProbabilities = bidderBots.Select(static bot => (bot, bot.moodData.chanceToPowerUp.kick));
        var kickingBot = RandomUtils.GetRandomFromDistribution([.. botsWithProbabilities]);
        kickingBot.SetUnitToUseKick(unitIndex);
    }

    void PrepareBidders(ClassicAuctionUnitModel unit, int index)
    {
        var botCount = Gameplay.characterData.Length;
        var maxBids = Gameplay.maxBidForBots[index];

        auctioneer.Initialize(unit, maxBids);
        for (var bot = 0; bot < botCount; bot++)
            bidderBots[bot].Initialize(bidderIndex: bot, unit, maxBids[bot], Gameplay.characterData[bot]);

        // the player is the last bidder, after all rivals
        bidderPlayer.Initialize(bidderIndex: botCount, unit);

        Gameplay.bidderPlayer = bidderPlayer;
        Gameplay.bidderBots = bidderBots[..botCount];
        Gameplay.auctioneer = auctioneer;
    }

    /// <summary>Waits until the storage unit's items are in their places, and no tutorial keeps the door shut.</summary>
    IEnumerator WaitUntilDoorMayOpen(ClassicAuctionUnitModel unit)
    {
        yield return new WaitTutorialState(TutorialStageType.FirstAuction, "StartGameplayMessage");
        yield return unit.itemViews.WaitItemsPositioned();
        while (Gameplay.cannotOpenAuction)
            yield return null;
    }

    // --- one storage unit

    /// <summary>Opens a storage unit, lets the player look inside, and sells it.</summary>
    IEnumerator PlayUnit(ClassicAuctionUnitModel unit, int index, bool skipCollect)
    {
        var room = unit.unitView!;
        Send(new TriggerChangePage(CAMERA_PAGE));
        yield return room.DoDoorAnimation(doOpen: true);
        yield return room.DoCameraAnimation();

        Send(new TriggerChangePage(AuctionPageNames.Transition));
        if (index == 0)
            yield return UI.PowerUpUnlockAnimation.PresentNewPowerUp(World);

        // the player either looks into the storage unit for a moment, or can inspect its items
        if (Gameplay.selectedAuction.sneakPeek)
            yield return DoSneakPeak(room);
        else
            yield return DoInspect();

        Send(new TriggerChangePage(AuctionPageNames.Auction));
        yield return DoAuction(unit, index, skipCollect);

        // if there are more storage units than rooms, the next unit's room may still be open from an earlier unit
        var hasNextUnit = index + 1 < Gameplay.auctionUnitModels.Count;
        if (hasNextUnit)
            yield return ShutNextRoom(Gameplay.auctionUnitModels[index + 1], currentRoom: room);
    }

    /// <summary>Shuts the room of the next storage unit, unless it is also the room of the current one.</summary>
    static IEnumerator ShutNextRoom(GameplayUnitModel nextUnit, AuctionSpaceView currentRoom)
    {
        yield return nextUnit.WaitAuctionSpace();
        if (nextUnit.unitView != currentRoom)
            nextUnit.unitView!.ResetDoorState();
    }

    /// <summary>Lets the player look into the storage unit for three seconds, then shuts the door.</summary>
    IEnumerator DoSneakPeak(AuctionSpaceView room)
    {
        // if the player has skipped the door's animation, first waits for the rest of its time
        yield return new WaitSeconds(room.remainingDoorTime);

        var text = StringTables.Get(TextTables.Auction, SNEAK_PEEK_COUNT_DOWN_KEY);
        for (var secondsLeft = SneakPeekSeconds; secondsLeft > 0; secondsLeft--)
        {
            View.UpdateAuctioneerText(TextFormat.FillPlaceholders(text, secondsLeft), ExpressionAuctioneer.ALERT, ignoreExtraAnimation: true);
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN);
            yield return new WaitSeconds(1);
        }

        View.HideAuctioneerTexts();
        yield return ShutDoor(room);
    }

    static IEnumerator ShutDoor(AuctionSpaceView room)
    {
        room.SetDoorTransitionDirectly(doOpen: false);
        yield return new WaitSeconds(DoorShutSeconds);
    }

    /// <summary>Lets the player inspect the items before the bidding. The first times, a tutorial explains how.</summary>
    protected virtual IEnumerator DoInspect()
    {
        var tutorial = HelperCore.GetCurrentTutorial();

        // the tutorial about loading the car needs won items, so its auction goes straight to the bidding
        if (tutorial is TutorialStageType.Haul)
            yield break;

        // starts to listen before the inspection begins, because the inspection may begin and end in the same frame
        var inspectionFinished = new WaitForEvent<OnAuctionInspectFinished>();
        if (tutorial is TutorialStageType.FirstAuction or TutorialStageType.Inspect)
            yield return StartInspectionWithTutorial(tutorial);
        else
            StartInspection();

        yield return inspectionFinished;
        yield return WaitForCalculatorTutorial();
    }

    static void StartInspection()
    {
        Send(new TriggerChangePage(AuctionPageNames.Inspect));
        Send(new TriggerStartAuctionInspect());
    }

    /// <summary>Starts the inspection, and waits until the tutorial has explained how to inspect an item.</summary>
    IEnumerator StartInspectionWithTutorial(TutorialStageType tutorial)
    {
        // only the very first inspection begins without the usual animation
        var isFirstAuction = tutorial is TutorialStageType.FirstAuction;
        if (isFirstAuction)
            Gameplay.skipInspectInitialAnimation = true;

        var inspectionBegun = new WaitForEvent<TriggerAuctionInspect>();
        StartInspection();
        yield return inspectionBegun;
        yield return PauseInspectionForTutorial(tutorial);

        if (isFirstAuction)
            Gameplay.skipInspectInitialAnimation = false;
    }

    /// <summary>Waits until the tutorial has presented the calculator, if it is doing so.</summary>
    static IEnumerator WaitForCalculatorTutorial()
    {
        var calculatorTutorial = new WaitTutorialState(TutorialStageType.PowerUpCalculator, "EndPowerUpApresentation");
        if (!calculatorTutorial.ShouldKeepWaiting)
            yield break;

        // leaves the page of the bidding, which the inspection has already opened
        Send(new TriggerChangePage(AuctionPageNames.Transition));
        yield return calculatorTutorial;
    }

    /// <summary>Stops the countdown of the inspection until the tutorial has explained how to inspect an item.</summary>
    static IEnumerator PauseInspectionForTutorial(TutorialStageType tutorial)
    {
        var isFirstAuction = tutorial is TutorialStageType.FirstAuction;
        var lastStepName = isFirstAuction ? "Price" : "PostInspect";

        Send(new TriggerAuctionInspectPause(pauseInspect: true));
        if (isFirstAuction)
            Send(new TriggerItemViewHighlight());
        yield return new WaitTutorialState(tutorial, lastStepName);
        Send(new TriggerAuctionInspectPause(pauseInspect: false));
    }

    /// <summary>Runs the bidding for a storage unit. Afterwards lets the buyer collect the items, if this kind of auction does so after each sale.</summary>
    protected virtual IEnumerator DoAuction(ClassicAuctionUnitModel unit, int unitIndex, bool skipCollect)
    {
        yield return PowerUpGuidePopups.ShowNewGuides(Gameplay.selectedAuction.gameplayType);
        yield return RunBidding(unit, unitIndex);

        View.HidePlayingPage();
        Send(new TriggerChangePage(AuctionPageNames.Transition));
        SettlePurchaseIfPlayerWon(unit);

        var isCollectedNow = unit.WasBiddenOn && IsCollectedAfterEachSale && !skipCollect;
        if (!isCollectedNow)
            yield break;

        yield return new WaitTutorialState(TutorialStageType.FirstAuction, "CloseAuctionDialog");
        yield return Collect(new TriggerAuctionCollect { onlyUnitIndex = unitIndex });
    }

    /// <summary>Opens the bidding for a storage unit, and waits until it is sold and the player has seen the result.</summary>
    IEnumerator RunBidding(ClassicAuctionUnitModel unit, int unitIndex)
    {
        // starts to listen before the bidding opens, because the storage unit may be sold before the tutorial has ended
        var closed = new WaitForEvent<OnAuctionClosed>();
        var soldAnimationFinished = new WaitForEvent<OnAuctionSoldAnimationFinished>();
        View.ShowPlayingPage();
        auctioneer.StartAuction();
        yield return KickAllBotsIfTesterWants(unitIndex);
        yield return RunMidAuctionTutorial();
        yield return closed;

        // the animation is only shown if the player has won
        if (HasPlayerWon(unit))
            yield return soldAnimationFinished;
        else
        {
            soldAnimationFinished.Cancel();
            yield return new WaitSeconds(LastWordsSeconds);
        }
    }

    /// <summary>If a new player must bid in this auction, keeps the rivals from bidding until the tutorial has shown the bid button.</summary>
    protected virtual IEnumerator RunMidAuctionTutorial()
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        var mustPlayerBid = tutorial is TutorialStageType.FirstAuction or TutorialStageType.Haul || Gameplay.forceBidAuction;
        if (!mustPlayerBid)
            yield break;

        SetRivalsPaused(true);
        yield return new WaitTutorialState(tutorial, "BidButton");
        SetRivalsPaused(false);
    }

    // --- skipping the bidding

    /// <summary>Sells a storage unit without showing the bidding, because a tester has chosen this.</summary>
    /// <param name="autoWin">True if the player takes part in the bidding, false if only the rivals do.</param>
    /// <param name="skipCollect">True if the items aren't collected afterwards.</param>
    IEnumerator SkipUnit(ClassicAuctionUnitModel unit, int unitIndex, bool autoWin, bool skipCollect)
    {
        // opens the door now, because the items are shown when they are collected
        if (!skipCollect)
            StartRoutine(unit.unitView!.DoDoorAnimation(doOpen: true));
        yield return KickAllBotsIfTesterWants(unitIndex);
        RunBiddingAtOnce(autoWin, unit);
        SettlePurchaseIfPlayerWon(unit);
    }

    /// <summary>Runs the whole bidding for a storage unit immediately, without showing it.</summary>
    /// <param name="autoWin">True if the player takes part, false if only the rivals do.</param>
    protected void RunBiddingAtOnce(bool autoWin, ClassicAuctionUnitModel unit) => SimulateSkippedAuction(autoWin, unit);

    /// <summary>Lets the rivals outbid each other immediately, until none of them can bid. The player only takes part if autoWin is true.</summary>
    protected virtual void SimulateSkippedAuction(bool autoWin, ClassicAuctionUnitModel unit)
    {
        auctioneer.SetInitialBidValue();
        while (true)
        {
            if (autoWin && bidderPlayer.CanBid)
                MakeBid(bidderPlayer, isPlayer: true);

            var nextBot = Array.Find(Gameplay.bidderBots, static bot => bot.CanBid);
            if (nextBot is null)
                return;

            MakeBid(nextBot, isPlayer: false);
        }

        void MakeBid(Bidder bidder, bool isPlayer)
        {
            unit.MakeBidWithoutEvent(bidder, isPlayer);
            auctioneer.GoToNextPrice();
        }
    }

    IEnumerator KickAllBotsIfTesterWants(int unitIndex) => CheckAutoKickBots(unitIndex);

    /// <summary>Kicks every rival out of the bidding if autoKickBots is set, which is an option for testing.</summary>
    IEnumerator CheckAutoKickBots(int unitIndex)
    {
        if (Gameplay.autoKickBots)
            yield return new WaitForTasks(KickAllBots(unitIndex));
    }

    /// <summary>Buys a kick for each rival. A rival whose kick can't be bought stays.</summary>
    async Task KickAllBots(int unitIndex)
    {
        var kickPowerUp = GetKickPowerUpId();
        var unitId = unitIndex.ToString(CultureInfo.InvariantCulture);
        for (var bot = 0; bot < Gameplay.bidderBots.Length; bot++)
        {
            // tells analytics what the next purchase is for
            Send(new TriggerVirtualTransactionExtraInfo(kickPowerUp));
            var purchase = await AuctionRequests.BuyPowerUp(kickPowerUp, adControlId: "", targetId: unitId, canFail: true);
            if (purchase.isSuccess)
                Send(new TriggerAuctionKickBidder(bidderIndex: bot));
        }
    }

    /// <summary>Returns the id of the power-up with which the player kicks a rival out in this kind of auction.</summary>
    protected virtual string GetKickPowerUpId() => "kick";

    // --- the won items

    public bool HasPlayerWon(ClassicAuctionUnitModel unit) => unit.lastBidder == bidderPlayer.bidderIndex;

    /// <summary>If the player has won the storage unit, takes the price from the wallet and gives the items to the player.</summary>
    protected void SettlePurchaseIfPlayerWon(ClassicAuctionUnitModel unit) => ReduceSCAndAddItems(unit);

    public void ReduceSCAndAddItems(ClassicAuctionUnitModel unit)
    {
        if (HasPlayerWon(unit))
            SettlePurchase(unit);
    }

    void SettlePurchase(ClassicAuctionUnitModel unit)
    {
        // the price of a big-five auction stays reserved instead, until the server subtracts it
        if (IsPaidRightAfterSale)
            PayFromWallet(unit.lastBidValue);
        haulScriptable.Value.Data.AddItems(unit.itemsData);
    }

    void PayFromWallet(int price)
    {
        Wallet.reservedSC = 0;
        Wallet.AddTemporarySC(-price);
    }

    protected virtual bool ShouldAddTemporarySC() => true;

    /// <summary>True if the price is subtracted right after the sale, false if it stays reserved until the server subtracts it.</summary>
    bool IsPaidRightAfterSale => ShouldAddTemporarySC();

    /// <summary>
    /// True if the items of each storage unit are collected right after its sale, false if all items are collected at the end of the auction.
    /// </summary>
    protected virtual bool DoCollectEarly() => true;

    bool IsCollectedAfterEachSale => DoCollectEarly();

    /// <summary>Lets the buyers collect their items at the end of the auction, unless they have already done so after each sale.</summary>
    /// <param name="skipAuctions">True if the bidding was skipped. The items are then always collected at the end.</param>
    protected virtual IEnumerator DoPostAuctionCollect(bool skipCollect, bool skipAuctions)
    {
        var isAlreadyCollected = IsCollectedAfterEachSale && !skipAuctions;
        if (skipCollect || isAlreadyCollected)
            yield break;

        yield return new WaitTutorialState(TutorialStageType.FirstAuction, "CloseAuctionDialog");
        while (!Gameplay.finishedPositioningItems)
            yield return null;

        // the items of unsold storage units stay where they are
        var unsoldUnits = Gameplay.auctionUnitModels.FindAll(static unit => unit.GetBuyer() < 0);
        var unsoldIndices = unsoldUnits.ConvertAll(static unit => unit.unitIndex);
        yield return Collect(new TriggerAuctionCollect { ignoreCollectUnitsList = unsoldIndices });
    }

    protected static IEnumerator Collect(TriggerAuctionCollect command)
    {
        var finished = new WaitForEvent<OnAuctionCollectFinished>();
        Send(command);
        yield return finished;
    }
}
