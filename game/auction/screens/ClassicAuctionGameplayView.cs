namespace Vantor.UI;

/// <summary>The screen of the bidding: the auctioneer, the rivals with their speech balloons, and the player's buttons.</summary>
public partial class ClassicAuctionGameplayView : GameplayView
{
    const string SPLASH_TRIGGER = "splash", RESET_TRIGGER = "reset", SPLASH_STATE_NAME = "SoldSplash_play", AUCTIONEER_BEGINS_IN = "AuctioneerBeginsIn",
        DelayedHideAuctioneer = "DelayedHideAuctioneer";

    const float DELAY_TIME_ANNOUNCE = 3, AutoBidDelay = 0.2f;

    /// <summary>The seconds for which the bid button stays disabled after the bidding for a storage unit has opened, so that a late tap makes no bid.</summary>
    const float OpeningDelaySeconds = 0.8f;

    /// <summary>The seconds for which the bid button stays disabled after automatic bidding has stopped, so that a late tap makes no bid.</summary>
    const float AutoBidStopDelaySeconds = 1;

    /// <summary>The seconds after a price rise in which a tap makes no bid, because the player may not have seen the new price yet.</summary>
    const float PriceRiseDelaySeconds = 0.3f;

    const int AUCTIONEER_HIDE_BEFORE_SHOW_DELAY = 200;

    public AddressableScriptableReference<RuntimePagesScriptable> runtimePages = new();
    public AddressableScriptableReference<RuntimeClassicAuctionScriptable> classicAuctionScriptable = new();
    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsClassicScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatusScriptable = new();

    /// <summary>The speech balloons of the bidders: first the rivals by their index, then the player.</summary>
    public UIAuctionDialogView[] biddersDialog = [];
    public UIBidderThumb[] bidderThumbs = [];
    public SceneObject auctioneer = null!;
    public UIAuctionDialogView auctioneerDialog = null!;
    public Text currentUnitText = null!;
    public ButtonUI bidButton = null!, passButton = null!;
    public BidButton? bidButtonComponent;
    public UIPage playingUIPage = null!;
    public Animator soldAnimator = null!;
    public Vignette vignette = null!;
    public float goingOnceVignetteIntensity = 0.35f, goingTwiceVignetteIntensity = 0.9f;

    /// <summary>The price of the next bid.</summary>
    public Text nextBidText = null!;

    readonly Listeners listeners = new();
    int shownPrice = -1;
    float autoBidSecondsToActivate;
    double bidButtonHoldStartTime, bidEnabledTime, priceRiseTime = double.MinValue;
    bool playerPassed, holdingBidButton, hadAutoBidOnPress, autoBidding, isTooExpensive, delayNextAnnounceBefore, auctionClosed, isHiding;
    string lastAuctioneerMessage = "";
    ExpressionAuctioneer currentAuctioneerExpression = ExpressionAuctioneer.NONE;

    BidderPlayer? Player => Gameplay.bidderPlayer;

    bool IsBot(int bidder) => bidder >= 0 && bidder < bidderThumbs.Length;

    protected override void OnCreated()
    {
        classicAuctionScriptable.Value.Data.gameplayView = this;
        autoBidSecondsToActivate = settingsClassicScriptable.Value.Data.autoBid.secondsToActivate;
        listeners
            .Add<OnAuctionOpened>(OnAuctionOpened)
            .Add<OnAuctionCameraMovedToUnit>(OnAuctionCameraMovedToUnit)
            .Add<OnAuctionNextBidAnnounced>(OnAuctionNextBidAnnounced)
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionGoingOnce>(e => AnnounceGoing("AuctioneerGoingOnce", e.value, ExpressionAuctioneer.ALERT,
                ignoreExtraAnimation: true, goingOnceVignetteIntensity))
            .Add<OnAuctionGoingTwice>(e => AnnounceGoing("AuctioneerGoingTwice", e.value, ExpressionAuctioneer.URGENT,
                ignoreExtraAnimation: false, goingTwiceVignetteIntensity))
            .Add<OnAuctionClosed>(OnAuctionClosed)
            .Add<TriggerBidderDialogue>(OnTriggerBidderDialogue)
            .Add<TriggerChangePage>(e =>
            {
                if (e.pageState == StorePageNames.Store)
                    HideAllBidderBalloons();
                else if (e.pageState is AuctionPageNames.Results or NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE)
                    currentUnitText.Object.Parent!.SetActive(false);
            })
            .Add<TriggerOpenPopup>(e =>
            {
                if (e.targetPopup == PowerUpBundleOffer.PageName)
                    HideAllBidderBalloons();
            })
            .Add<OnPowerUpStarted>(_ => HideAllBidderBalloons())
            .Add<OnBotUsedKick>(_ => SetAutoBidding(false, announce: true));
        bidButton.SetEnabled(false);
        passButton.SetEnabled(false);
        HideAllBidderBalloons();
        auctioneerDialog.HideDialog();
        auctioneer.SetActive(false);
        currentUnitText.Object.Parent!.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        if (classicAuctionScriptable.Value.Data.gameplayView == this)
            classicAuctionScriptable.Value.Data.gameplayView = null;
        listeners.RemoveAll();
    }

    public void LoadBidders()
    {
        var characters = Gameplay.characterData;
        if (bidderThumbs.Length != characters.Length)
        {
            Log.Error($"Number of bots in view {bidderThumbs.Length} doesn't match amount received from backend {characters.Length}, won't set bot avatars.");
            return;
        }

        foreach (var (index, character) in characters.Index())
            bidderThumbs[index].LoadBidderIcon(character).Forget();
    }

    /// <summary>Shows the rivals and the player's buttons.</summary>
    public void ShowPlayingPage()
    {
        playingUIPage.DoPageOpen();
        HelperCore.TriggerAudio(AudioList.AUCTION_BOT_ENTER);
    }

    public void HidePlayingPage() => playingUIPage.DoPageClose();

    public SceneObject GetBidderGameObject(int bidderIndex) => bidderThumbs[bidderIndex].Object;

    public SceneObject GetAuctioneer() => auctioneer;

    protected virtual bool IsAutoBidEnabled() =>
        !playerPassed && !GuidedTutorial.IsStagePlaying
        && runtimePlayerStatusScriptable.Value.Data.level >= settingsClassicScriptable.Value.Data.autoBid.unlockLevel;

    // --- events of the auction

    protected virtual void OnAuctionOpened(OnAuctionOpened e)
    {
        auctionClosed = playerPassed = holdingBidButton = false;
        bidEnabledTime = World.Time.ScaledSeconds + OpeningDelaySeconds;
        StopRoutine(DelayedHideAuctioneer);
        bidButtonComponent?.SetEnableAutoBid(IsAutoBidEnabled());
        bidButtonComponent?.SetState(false);
    }

    void OnAuctionCameraMovedToUnit(OnAuctionCameraMovedToUnit e)
    {
        currentUnitText.Object.Parent!.SetActive(true);
        currentUnitText.Content = $"{e.unitIndex + 1}/{Gameplay.auctionUnitModels.Count}";
    }

    void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e)
    {
        if (!HelperCore.CheckTutorial(TutorialStageType.FirstAuction) || delayNextAnnounceBefore)
        {
            NextBidAnnounced(e.value);
            return;
        }

        delayNextAnnounceBefore = true;
        StartRoutine(CountDownTutorial(e.value));
    }

    IEnumerator CountDownTutorial(int value)
    {
        UpdateAuctioneerText(GetText(AUCTIONEER_BEGINS_IN), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        yield return new WaitSeconds(1);
        var previousRemainingTime = -1;
        yield return new WaitForSecondsWithPause(static () => true, DELAY_TIME_ANNOUNCE, secondsLeft =>
        {
            UpdateCountdownTutorial(secondsLeft, DELAY_TIME_ANNOUNCE, previousRemainingTime);
            previousRemainingTime = (int)MathF.Ceiling(secondsLeft);
        });
        NextBidAnnounced(value);
    }

    public void UpdateCountdownTutorial(float remainingTime, float totalTime, int previousRemainingTime)
    {
        UpdateAuctioneerTimer(remainingTime, totalTime);
        PlayCountdownSound((int)MathF.Ceiling(remainingTime), previousRemainingTime);
    }

    /// <summary>Plays the sound of the countdown if a new second has begun.</summary>
    public static void PlayCountdownSound(int seconds, int previousSeconds)
    {
        AudioList? tick = seconds == previousSeconds ? null : seconds switch
        {
            > 5 => AudioList.AUCTION_COUNTDOWN,
            5 => AudioList.AUCTION_COUNTDOWN_5,
            2 => AudioList.AUCTION_COUNTDOWN_2,
            _ => null,
        };
        if (tick is { } sound)
            HelperCore.TriggerAudio(sound);
    }

    void NextBidAnnounced(int value)
    {
        vignette.SetIntensity(0);
        UpdateAuctioneerBidValue(value);
        if (playerPassed)
        {
            UpdateBidStatus();
            return;
        }

        UpdateBidButton();
        UpdatePassButton();
    }

    protected virtual void UpdateAuctioneerBidValue(int value) =>
        UpdateAuctioneerText(GetCallText("AuctioneerNextBidValue", value), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);

    protected virtual void OnAuctionBid(OnAuctionBid e)
    {
        vignette.SetIntensity(0);
        if (HideAuctioneerTextOnBid())
        {
            auctioneerDialog.HideDialog();
            // cancels an announcement that is about to appear, because its price is outdated
            lastAuctioneerMessage = "";
        }

        var text = GetLocalizedStringWithValue("BidderBid", e.value);
        var bidder = e.bidder.bidderIndex;
        if (IsBot(bidder))
            biddersDialog[bidder].ShowBotDialog(ExpressionType.NEUTRAL, text, isBid: true);
        else
            biddersDialog[bidder].ShowPlayerDialog(ExpressionType.NEUTRAL, text);

        // hides the speech balloon of the previous bidder if it names the outbid price, but not if it shows another comment
        if (e.bidder.auctionUnitModel!.secondToLastBidder is >= 0 and var previous
            && previous != bidder && (!IsBot(previous) || biddersDialog[previous].LastDialogIsBid))
            biddersDialog[previous].HideDialog();
        if (!playerPassed)
            UpdateBidButton();
        if (!autoBidding || Player is not { } player)
            return;

        isTooExpensive |= !IsBot(bidder)
            && World.Scenes.Find<AuctionInspectView>() is { HighestShownEstimate: > 0 and var highestShownValue } && e.value > highestShownValue;
        if (player.CanBid)
            StartRoutine(BidAutomatically());
        else if (!player.HasMoneyToBid)
            SetAutoBidding(false, announce: true);
    }

    IEnumerator BidAutomatically()
    {
        yield return new WaitSeconds(AutoBidDelay);
        // doesn't bid if the player has stopped automatic bidding during the delay
        if (autoBidding)
            MakeBid();
    }

    protected virtual bool HideAuctioneerTextOnBid() => true;

    void AnnounceGoing(string key, int value, ExpressionAuctioneer expression, bool ignoreExtraAnimation, float intensity)
    {
        UpdateAuctioneerText(GetCallText(key, value), expression, ignoreExtraAnimation);
        vignette.SetIntensity(intensity, isWarning: Player?.auctionUnitModel is not { lastBidderIsPlayer: true });
    }

    protected virtual void OnAuctionClosed(OnAuctionClosed e)
    {
        vignette.SetIntensity(0);
        SetAutoBidding(false, announce: false);
        UpdateAuctioneerText(e.winner < 0 ? GetText("AuctioneerUnsold") : GetCallText("AuctioneerSold", e.value),
            ExpressionAuctioneer.SOLD, ignoreExtraAnimation: false);
        bidButton.SetEnabled(false);
        passButton.SetEnabled(false);
        CallLater(1, () =>
        {
            HideAllBidderBalloons();
            auctioneerDialog.HideDialog();
        });
        if (e.winner >= 0 && !IsBot(e.winner))
            StartRoutine(ShowSoldBanner());
        auctionClosed = true;
        StartRoutine(DelayedHideAuctioneer, HideAuctioneerAfterDelay());
    }

    IEnumerator HideAuctioneerAfterDelay()
    {
        yield return new WaitSeconds(1);
        auctioneer.SetActive(false);
    }

    IEnumerator ShowSoldBanner()
    {
        soldAnimator.SetTrigger(SPLASH_TRIGGER);
        yield return new WaitForAnimation(soldAnimator, SPLASH_STATE_NAME);
        Send(new OnAuctionSoldAnimationFinished());
        soldAnimator.SetTrigger(RESET_TRIGGER);
    }

    void OnTriggerBidderDialogue(TriggerBidderDialogue e)
    {
        if (biddersDialog.ElementAtOrDefault(e.bidderIndex) is not { } dialog)
            return;

        if (!e.doShow)
            dialog.HideDialog();
        else if (IsBot(e.bidderIndex))
            dialog.ShowBotDialog(e.expression, e.text, isBid: false);
        else
            dialog.ShowPlayerDialog(e.expression, e.text);
    }

    void HideAllBidderBalloons() => Array.ForEach(biddersDialog, static dialog => dialog.HideDialog());

    // --- the auctioneer's words

    public virtual void UpdateAuctioneerText(string text, ExpressionAuctioneer expression, bool ignoreExtraAnimation) =>
        UpdateAuctioneerDialog(expression, text, ignoreExtraAnimation).Forget();

    async Task UpdateAuctioneerDialog(ExpressionAuctioneer expression, string text, bool ignoreExtraAnimation)
    {
        currentAuctioneerExpression = expression;
        if (text != lastAuctioneerMessage)
        {
            auctioneerDialog.HideDialog();
            lastAuctioneerMessage = text;
            await Wait.Milliseconds(AUCTIONEER_HIDE_BEFORE_SHOW_DELAY);

            // doesn't show this text if the auctioneer has said something else during the delay
            if (IsDestroyed || lastAuctioneerMessage != text)
                return;
        }

        auctioneer.SetActive(true);
        auctioneerDialog.ShowAuctioneerDialog(expression, text, ignoreExtraAnimation);
    }

    public void UpdateAuctioneerTimer(float remainingTime, float totalTime)
    {
        if (isHiding)
            return;

        if (currentAuctioneerExpression != ExpressionAuctioneer.INSPECT)
        {
            PrepareTimerBalloon().Forget();
            return;
        }

        auctioneer.SetActive(true);
        auctioneerDialog.UpdateAuctioneerTimer(remainingTime, totalTime);
    }

    async Task PrepareTimerBalloon()
    {
        currentAuctioneerExpression = ExpressionAuctioneer.INSPECT;
        isHiding = true;
        auctioneerDialog.HideDialog();
        lastAuctioneerMessage = "";
        await Wait.Milliseconds(AUCTIONEER_HIDE_BEFORE_SHOW_DELAY);
        isHiding = false;
    }

    /// <summary>Returns the key of the text for one of the auctioneer's calls, such as "going once".</summary>
    protected virtual string GetAuctioneerCallTextKey(string call) => call;

    /// <summary>
    /// Returns the text of one of the auctioneer's calls. Alternates between the versions of this text, so that the auctioneer doesn't repeat the same words.
    /// </summary>
    string GetCallText(string call, int value)
    {
        var key = GetAuctioneerCallTextKey(call);
        var versionCount = 1;
        while (StringTables.HasText(TextTables.Auction, $"{key}_{versionCount + 1}"))
            versionCount++;
        var version = (Player?.auctionUnitModel?.totalBids ?? 0) % versionCount;
        return GetLocalizedStringWithValue(version == 0 ? key : $"{key}_{version + 1}", value);
    }

    public void HideAuctioneerTexts() => auctioneerDialog.HideDialog();

    static string GetText(string key) => StringTables.Get(TextTables.Auction, key);

    protected static string GetLocalizedStringWithValue(string key, int value) =>
        HelperCore.GetLocalizedString(TextTables.Auction, key, new Dictionary<string, object> { ["value"] = HelperConvertAndFormat.FormatNumber(value) });

    // --- the player's buttons

    /// <summary>True if the player has had enough time to see the price. Until then the bid button is disabled.</summary>
    protected virtual bool CanReactToPrice => World.Time.ScaledSeconds >= bidEnabledTime;

    public void UpdateBidButton()
    {
        if (Player is not { } player)
            return;

        UpdateBidStatus();
        var isOn = !auctionClosed && CanReactToPrice && !Gameplay.isUsingPowerUp && (player.BidIsAvailable || autoBidding);
        if (isOn != bidButton.button.IsInteractable)
            bidButton.SetEnabled(isOn);
    }

    /// <summary>
    /// Shows the price of the next bid on the bid button, or the player's own bid if it is the highest. The price changes with each bid, before the auctioneer
    /// announces it.
    /// </summary>
    void UpdateBidStatus()
    {
        if (Player?.auctionUnitModel is not { } unit)
            return;

        // true if the player's next bid wins the auction: a rival has the highest bid, but all rivals have left
        var haveAllRivalsLeft = IsBot(unit.lastBidder) && Array.TrueForAll(bidderThumbs, static thumb => thumb.kickedGroup.IsActiveSelf);
        if (bidButtonComponent is { } component && (component.PlayerHasHighestBid, component.HaveAllRivalsLeft) != (unit.lastBidderIsPlayer, haveAllRivalsLeft))
            component.SetBidStatus(unit.lastBidderIsPlayer, haveAllRivalsLeft);
        var value = unit.lastBidderIsPlayer ? unit.lastBidValue : unit.nextBidValue;
        if (value == shownPrice)
            return;

        if (value > shownPrice)
            priceRiseTime = World.Time.ScaledSeconds;
        shownPrice = value;
        nextBidText.Content = $"<sprite=0>{HelperConvertAndFormat.FormatNumber(value)}";
    }

    protected override void OnStep()
    {
        if (!playerPassed)
            UpdateBidButton();
        if (autoBidding)
            bidButtonComponent?.UpdateAutoBidHint(bidButton.button.State == ControlState.Pressed, isTooExpensive);

        // a press of the bid button no longer counts when the unit is sold, a rival kicks the player out, the money isn't enough for a bid, or something covers
        // the button, such as the question whether to quit
        holdingBidButton = holdingBidButton && bidButton.button is { IsInteractable: true, CanBeTapped: true }
            && !Gameplay.seeingPlayerKickedView && Player is { HasMoneyToBid: true };
        var holdProgress = holdingBidButton && !autoBidding && IsAutoBidEnabled()
            ? (float)(World.Time.ScaledSeconds - bidButtonHoldStartTime) / autoBidSecondsToActivate : 0;
        bidButtonComponent?.ShowHoldProgress(holdProgress);
        if (holdProgress <= 1)
            return;

        holdingBidButton = false;
        SetAutoBidding(true, announce: true);
        MakeBid();
    }

    public void OnPointerDown()
    {
        holdingBidButton = true;
        hadAutoBidOnPress = autoBidding;
        bidButtonHoldStartTime = World.Time.ScaledSeconds;
    }

    public void OnPointerUp() => holdingBidButton = false;

    public void OnBidButtonClicked()
    {
        if (Player is not { auctionUnitModel: { } unit } player)
            return;

        if (!player.HasMoneyToBid)
            ShowMissingMoney(unit.nextBidValue);
        else if (!autoBidding && World.Time.ScaledSeconds < priceRiseTime + PriceRiseDelaySeconds)
            bidButton.Object.PlayTapFeedback();
        else if (!autoBidding)
            MakeBid();
        else if (hadAutoBidOnPress)
        {
            SetAutoBidding(false, announce: true);
            bidButtonComponent?.ShowAutoBidStopped();
        }
        else
            // this tap is only the end of the long press that started automatic bidding. The next tap will stop automatic bidding
            hadAutoBidOnPress = true;
    }

    /// <summary>Makes the player's balance shake, because there isn't enough money for a bid. Also opens a popup that sells the missing coins.</summary>
    void ShowMissingMoney(int price) => Send(new TriggerBuyMoreStore(runtimePages.Value.Data.currentPage, runtimePages.Value.Data.GetCurrentPopup(), "",
        costData: new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price, gameProductId = "bid" }));

    /// <summary>Enables the pass button if the player may pass. In the first auction, a new player must bid until the unit is won.</summary>
    void UpdatePassButton() =>
        passButton.SetEnabled(!autoBidding && !playerPassed && !auctionClosed && !HelperCore.CheckTutorial(TutorialStageType.FirstAuction));

    void MakeBid() => Player?.MakeBid(isPlayer: true);

    void SetAutoBidding(bool value, bool announce)
    {
        // disables the bid button for a moment after automatic bidding. Otherwise a tap that should stop automatic bidding could come too late and make a bid
        if (autoBidding && !value)
            bidEnabledTime = World.Time.ScaledSeconds + AutoBidStopDelaySeconds;
        autoBidding = value;
        isTooExpensive = false;
        bidButtonComponent?.SetState(value);
        UpdateBidButton();
        UpdatePassButton();
        if (announce)
            Send(new OnAuctionPlayerPassed(value, value));
    }

    public void Pass()
    {
        playerPassed = true;
        passButton.SetEnabled(false);
        bidButton.SetEnabled(false);
        bidButtonComponent?.SetEnableAutoBid(IsAutoBidEnabled());
        Send(new OnAuctionPlayerPassed(passed: true, autoBidding: false));
    }
}
