namespace Vantor.UI;

/// <summary>The screen of the bidding: the auctioneer, the rivals with their speech balloons, and the player's buttons.</summary>
public partial class ClassicAuctionGameplayView : GameplayView
{
    const string SPLASH_TRIGGER = "splash", RESET_TRIGGER = "reset", SPLASH_STATE_NAME = "SoldSplash_play", AUCTIONEER_BEGINS_IN = "AuctioneerBeginsIn",
        DelayedHideAuctioneer = "DelayedHideAuctioneer";

    const float DELAY_TIME_ANNOUNCE = 3, AutoBidDelay = 0.2f, AuctioneerMoveSeconds = 0.3f, ControlsFadeSeconds = 0.15f;

    /// <summary>How long the words of the bidders stay visible after the sale, in seconds.</summary>
    const float LastWordsSeconds = 1;

    /// <summary>How long the auctioneer stays after the sale, in seconds. It is long enough to strike with the hammer and be glad.</summary>
    const float AuctioneerStaySeconds = 1.4f;

    /// <summary>The seconds for which the bid button stays disabled after the bidding for a storage unit has opened, so that a late tap makes no bid.</summary>
    const float OpeningDelaySeconds = 0.8f;

    /// <summary>The seconds for which the bid button stays disabled after automatic bidding has stopped, so that a late tap makes no bid.</summary>
    const float AutoBidStopDelaySeconds = 1;

    /// <summary>The seconds after a price rise in which a tap makes no bid, because the player may not have seen the new price yet.</summary>
    const float PriceRiseDelaySeconds = 0.3f;

    /// <summary>How long each shown bid stays visible after the player has passed. The rivals bid faster then.</summary>
    const float FastBidSeconds = 0.6f, FastBidPauseSeconds = 0.1f;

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

    /// <summary>The moving parts of the auctioneer's face; null if the auctioneer is a larger figure.</summary>
    AuctioneerFace? auctioneerFace;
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
    bool playerPassed, holdingBidButton, autoBidding, isTooExpensive, auctionClosed;

    /// <summary>The last bid since the player has passed, or null if all bids have been shown.</summary>
    OnAuctionBid? latestFastBid;

    bool delayNextAnnounceBefore;

    /// <summary>True once the countdown before the first price in a new player's first auction was shown.</summary>
    bool HasShownFirstCountdown { get => delayNextAnnounceBefore; set => delayNextAnnounceBefore = value; }

    bool isHiding;

    /// <summary>True while the auctioneer's last text disappears, before a countdown takes its place.</summary>
    bool IsLastTextDisappearing { get => isHiding; set => isHiding = value; }

    bool hadAutoBidOnPress;

    /// <summary>True if the next tap must not stop automatic bidding, because it is the end of the long press that has started it.</summary>
    bool IsNextTapEndOfLongPress { get => !hadAutoBidOnPress; set => hadAutoBidOnPress = !value; }

    string lastAuctioneerMessage = "";
    ExpressionAuctioneer currentAuctioneerExpression = ExpressionAuctioneer.NONE;

    BidderPlayer? Player => Gameplay.bidderPlayer;

    /// <summary>True while the auctioneer's speech balloon shows a countdown instead of a text.</summary>
    bool ShowsCountdown => currentAuctioneerExpression == UIAuctionDialogView.CountdownExpression;

    protected bool IsBot(int bidder) => bidder >= 0 && bidder < bidderThumbs.Length;

    protected override void OnCreated()
    {
        classicAuctionScriptable.Value.Data.gameplayView = this;
        autoBidSecondsToActivate = settingsClassicScriptable.Value.Data.autoBid.secondsToActivate;
        listeners
            .Add<OnAuctionOpened>(OnAuctionOpened)
            .Add<OnAuctionCameraMovedToUnit>(OnAuctionCameraMovedToUnit)
            .Add<OnAuctionNextBidAnnounced>(OnAuctionNextBidAnnounced)
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionGoingOnce>(AnnounceGoingOnce)
            .Add<OnAuctionGoingTwice>(AnnounceGoingTwice)
            .Add<OnAuctionClosed>(OnAuctionClosed)
            .Add<TriggerBidderDialogue>(OnTriggerBidderDialogue)
            .Add<TriggerChangePage>(OnPageChange)
            .Add<TriggerOpenPopup>(HideBalloonsBehindOffer)
            .Add<OnPowerUpStarted>(_ => HideAllBidderBalloons())
            .Add<OnBotUsedKick>(_ => OnPlayerKickedOut())
            .Add<OnPlayerKickedViewClosed>(_ => UpdatePassButton());

        // everything stays hidden or disabled until the bidding begins
        bidButton.SetEnabled(false);
        passButton.SetEnabled(false);
        HideAllBidderBalloons();
        auctioneerDialog.HideDialog();
        auctioneer.SetActive(false);
        currentUnitText.Object.Parent!.SetActive(false);
    }

    /// <summary>Disables the player's buttons while a rival kicks the player out of the bidding.</summary>
    void OnPlayerKickedOut()
    {
        SetAutoBidding(value: false, announce: true);
        passButton.SetEnabled(false);
    }

    void HideBalloonsBehindOffer(TriggerOpenPopup e)
    {
        if (e.targetPopup == PowerUpBundleOffer.PageName)
            HideAllBidderBalloons();
    }

    void OnPageChange(TriggerChangePage e)
    {
        if (e.pageState == StorePageNames.Store)
            HideAllBidderBalloons();
        else if (e.pageState is AuctionPageNames.Results or NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE)
            currentUnitText.Object.Parent!.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        if (classicAuctionScriptable.Value.Data.gameplayView == this)
            classicAuctionScriptable.Value.Data.gameplayView = null;
        listeners.RemoveAll();
    }

    /// <summary>Shows the portraits of the rivals.</summary>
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
        World.Tweens.Kill(controls);
        controls.Alpha = 1;

        // tutorials that need won items hide the pass button, so that the hand that points at the bid button has space
        var needsWonItems = HelperCore.GetCurrentTutorial() is TutorialStageType.FirstAuction or TutorialStageType.Haul;
        passButton.Object.SetActive(!needsWonItems);

        // the faces still show the reactions to the last sale
        Array.ForEach(bidderThumbs, static thumb => thumb.SetNeutralExpression());
        playingUIPage.DoPageOpen();
        HelperCore.TriggerAudio(AudioList.AUCTION_BOT_ENTER);
    }

    public virtual void HidePlayingPage() => playingUIPage.DoPageClose();

    public SceneObject GetBidderGameObject(int bidderIndex) => bidderThumbs[bidderIndex].Object;

    public SceneObject GetAuctioneer() => auctioneer;

    protected virtual bool IsAutoBidEnabled()
    {
        if (playerPassed || GuidedTutorial.IsStagePlaying)
            return false;

        var playerLevel = runtimePlayerStatusScriptable.Value.Data.level;
        return playerLevel >= settingsClassicScriptable.Value.Data.autoBid.unlockLevel;
    }

    // --- events of the auction

    protected virtual void OnAuctionOpened(OnAuctionOpened e)
    {
        auctionClosed = playerPassed = holdingBidButton = false;
        DisableBidButtonFor(OpeningDelaySeconds);
        KeepAuctioneerVisible();
        bidButtonComponent?.SetEnableAutoBid(IsAutoBidEnabled());
        bidButtonComponent?.SetState(autoBidding: false);
    }

    void OnAuctionCameraMovedToUnit(OnAuctionCameraMovedToUnit e)
    {
        currentUnitText.Object.Parent!.SetActive(true);
        currentUnitText.Content = $"{e.unitIndex + 1}/{Gameplay.auctionUnitModels.Count}";
    }

    /// <summary>Hides the player's buttons, because they have no function any more until the next storage unit.</summary>
    protected void HideControls() => controls.TweenAlpha(0, ControlsFadeSeconds);

    void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e)
    {
        // a countdown gives a new player more time before the very first price
        var needsCountdown = HelperCore.CheckTutorial(TutorialStageType.FirstAuction) && !HasShownFirstCountdown;
        if (needsCountdown)
        {
            HasShownFirstCountdown = true;
            StartRoutine(nameof(CountDownToFirstPrice), CountDownToFirstPrice(e.value));
        }
        else
            AnnouncePrice(e.value);
    }

    /// <summary>Counts down aloud until the bidding begins, then announces the first price.</summary>
    IEnumerator CountDownToFirstPrice(int price)
    {
        UpdateAuctioneerText(GetText(AUCTIONEER_BEGINS_IN), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        yield return new WaitSeconds(1);

        var shownSeconds = -1;
        yield return new WaitForSecondsWithPause(CountsEvenDuringPause, DELAY_TIME_ANNOUNCE, ShowRemainingTime);
        AnnouncePrice(price);

        static bool CountsEvenDuringPause() => true;

        void ShowRemainingTime(float secondsLeft) => shownSeconds = ShowCountdown(secondsLeft, DELAY_TIME_ANNOUNCE, previousSeconds: shownSeconds);
    }

    /// <summary>Shows the remaining time of a countdown, and plays a sound when a new second begins. Called in each frame.</summary>
    /// <returns>The remaining time in whole seconds, for the next call.</returns>
    public int ShowCountdown(float remainingTime, float totalTime, int previousSeconds)
    {
        UpdateCountdownTutorial(remainingTime, totalTime, previousSeconds);
        return (int)MathF.Ceiling(remainingTime);
    }

    public void UpdateCountdownTutorial(float remainingTime, float totalTime, int previousRemainingTime)
    {
        UpdateAuctioneerTimer(remainingTime, totalTime);
        PlayCountdownSound((int)MathF.Ceiling(remainingTime), previousRemainingTime);
    }

    /// <summary>Plays a sound when a new second of a countdown begins. There are special sounds for 5 and 2 seconds, and none for 4, 3 and 1.</summary>
    static void PlayCountdownSound(int seconds, int previousSeconds)
    {
        if (seconds == previousSeconds)
            return;

        if (seconds > 5)
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN);
        else if (seconds == 5)
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN_5);
        else if (seconds == 2)
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN_2);
    }

    void AnnouncePrice(int price) => NextBidAnnounced(price);

    /// <summary>Lets the auctioneer name the next price, and shows it on the bid button. The buttons stay disabled if the player has passed.</summary>
    void NextBidAnnounced(int value)
    {
        HideVignette();
        UpdateAuctioneerBidValue(value);
        if (playerPassed)
            ShowPriceAndLabel();
        else
        {
            LetRivalsLookAt(auctioneer);
            UpdateBidButton();
            UpdatePassButton();
        }
    }

    /// <summary>Removes the colour from the edges of the screen. It only appears while the auctioneer says "going once" or "going twice".</summary>
    void HideVignette() => vignette.SetIntensity(0);

    protected virtual void UpdateAuctioneerBidValue(int value)
    {
        // after the player has passed, the rivals bid so quickly that nobody could read these words
        if (!playerPassed)
            UpdateAuctioneerText(GetCallText("AuctioneerNextBidValue", value), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
    }

    protected virtual void OnAuctionBid(OnAuctionBid e)
    {
        HideVignette();

        // a new player may bid before the countdown is over, and the first price is then outdated
        StopRoutine(nameof(CountDownToFirstPrice));

        var mustHideAuctioneerText = HideAuctioneerTextOnBid();
        if (mustHideAuctioneerText)
            CancelAuctioneerText();

        if (playerPassed)
            ShowFastBid(e);
        else
        {
            ShowBidInBalloon(e.bidder.bidderIndex, e.value);
            LetRivalsLookAtBidder(e.bidder.bidderIndex);
            HideOutbidBalloon(e.bidder);
            UpdateBidButton();
        }

        if (autoBidding && Player is { } player)
            ContinueAutoBidding(player, e);
    }

    /// <summary>Remembers a bid that was made after the player has passed, and shows it as soon as the player has been able to read the one before.</summary>
    void ShowFastBid(OnAuctionBid bid)
    {
        var isShowingFastBids = latestFastBid is not null;
        latestFastBid = bid;
        if (!isShowingFastBids)
            StartRoutine(ShowLatestFastBids());
    }

    /// <summary>Shows one bid at a time. Leaves out those that are outbid before it is their turn.</summary>
    IEnumerator ShowLatestFastBids()
    {
        OnAuctionBid? shownBid = null;
        while (!auctionClosed && latestFastBid != shownBid)
        {
            yield return WaitForOtherBidder(shownBid);
            var bid = latestFastBid!;

            // the last bid disappears first, so that there is only one price at any time
            HideAllBidderBalloons();
            yield return new WaitSeconds(FastBidPauseSeconds);
            if (auctionClosed)
                break;

            ShowBidInBalloon(bid.bidder.bidderIndex, bid.value);
            foreach (var thumb in bidderThumbs)
                thumb.ShowFastBid(isOwnBid: thumb.bidderIndex == bid.bidder.bidderIndex);
            LetRivalsLookAtBidder(bid.bidder.bidderIndex);
            shownBid = bid;
            yield return new WaitSeconds(FastBidSeconds);
        }

        latestFastBid = null;
    }

    /// <summary>Waits until the latest bid is from another rival than the shown one, because no rival should seem to outbid itself. Stops waiting after a moment,
    /// because nobody may answer the last bid.</summary>
    IEnumerator WaitForOtherBidder(OnAuctionBid? shownBid)
    {
        const float longestWaitSeconds = 0.3f;
        var endTime = World.Time.ScaledSeconds + longestWaitSeconds;
        while (latestFastBid!.bidder == shownBid?.bidder && World.Time.ScaledSeconds < endTime)
            yield return null;
    }

    void LetRivalsLookAtBidder(int bidderIndex) => LetRivalsLookAt(IsBot(bidderIndex) ? bidderThumbs[bidderIndex].Frame : bidButton.Object);

    void LetRivalsLookAt(SceneObject target)
    {
        foreach (var thumb in bidderThumbs)
            thumb.LookAt(target.Position);
    }

    protected virtual void ShowBidInBalloon(int bidderIndex, int price)
    {
        var text = GetLocalizedStringWithValue("BidderBid", price);
        if (IsBot(bidderIndex))
            biddersDialog[bidderIndex].ShowBotDialog(ExpressionType.NEUTRAL, text, isBid: true);
        else
            biddersDialog[bidderIndex].ShowPlayerDialog(ExpressionType.NEUTRAL, text);
    }

    /// <summary>Hides the speech balloon of the bidder who was outbid. Only a rival's comment stays.</summary>
    void HideOutbidBalloon(Bidder newBidder)
    {
        var unit = newBidder.auctionUnitModel!;
        var outbidBidder = unit.secondToLastBidder;
        var isFirstBid = outbidBidder < 0;
        if (isFirstBid || outbidBidder == newBidder.bidderIndex)
            return;

        var balloon = biddersDialog[outbidBidder];
        var showsRivalsComment = IsBot(outbidBidder) && !balloon.LastDialogIsBid;
        if (!showsRivalsComment)
            balloon.HideDialog();
    }

    /// <summary>Reacts to each bid while the game bids for the player. Outbids rivals, or stops if the player's money isn't enough for the next bid.</summary>
    void ContinueAutoBidding(BidderPlayer player, OnAuctionBid lastBid)
    {
        // automatic bidding goes on above the estimated value, but the hint beside the bid button then warns the player
        var isPlayersBid = !IsBot(lastBid.bidder.bidderIndex);
        if (isPlayersBid && IsAboveEstimate(lastBid.value))
            isTooExpensive = true;

        // this is false after the player's own bid
        var canOutbidRival = player.CanBid;
        if (!player.HasMoneyToBid)
            SetAutoBidding(value: false, announce: true);
        else if (canOutbidRival)
            StartRoutine(BidAutomatically());
    }

    /// <summary>Checks whether a price is above the highest estimate that the player has seen. Returns false if the player has seen none.</summary>
    bool IsAboveEstimate(int price)
    {
        var highestEstimate = World.Scenes.Find<AuctionInspectView>()?.HighestShownEstimate ?? 0;
        return highestEstimate > 0 && price > highestEstimate;
    }

    IEnumerator BidAutomatically()
    {
        yield return new WaitSeconds(AutoBidDelay);

        // doesn't bid if the player has stopped automatic bidding during the delay
        if (autoBidding)
            MakeBid();
    }

    /// <summary>Returns true if the auctioneer's text must disappear after each bid, because the price in it is outdated.</summary>
    protected virtual bool HideAuctioneerTextOnBid() => true;

    void AnnounceGoingOnce(OnAuctionGoingOnce e) =>
        AnnounceGoing("AuctioneerGoingOnce", e.value, ExpressionAuctioneer.ALERT, ignoreExtraAnimation: true, goingOnceVignetteIntensity);

    void AnnounceGoingTwice(OnAuctionGoingTwice e) =>
        AnnounceGoing("AuctioneerGoingTwice", e.value, ExpressionAuctioneer.URGENT, ignoreExtraAnimation: false, goingTwiceVignetteIntensity);

    /// <summary>Lets the auctioneer say "going once" or "going twice". The edges of the screen warn the player if a rival has the highest bid.</summary>
    void AnnounceGoing(string key, int value, ExpressionAuctioneer expression, bool ignoreExtraAnimation, float vignetteIntensity)
    {
        // after the player has passed, the countdown is too short for these words, and there is nothing to warn of
        if (playerPassed)
            return;

        UpdateAuctioneerText(GetCallText(key, value), expression, ignoreExtraAnimation);
        var isPlayerLeading = Player?.auctionUnitModel is { lastBidderIsPlayer: true };
        vignette.SetIntensity(vignetteIntensity, isWarning: !isPlayerLeading);
    }

    protected virtual void OnAuctionClosed(OnAuctionClosed e)
    {
        HideVignette();
        SetAutoBidding(value: false, announce: false);
        bidButton.SetEnabled(false);
        passButton.SetEnabled(false);
        auctionClosed = true;

        HideControls();

        var isSold = e.winner >= 0;
        var auctioneerText = isSold ? GetCallText("AuctioneerSold", e.value) : GetText("AuctioneerUnsold");
        UpdateAuctioneerText(auctioneerText, ExpressionAuctioneer.SOLD, ignoreExtraAnimation: false);

        // the last words of all stay visible for a moment
        CallLater(LastWordsSeconds, HideAllBidderBalloons);
        CallLater(AuctioneerStaySeconds, auctioneerDialog.HideDialog);

        var isSoldToPlayer = isSold && !IsBot(e.winner);
        if (isSoldToPlayer)
            StartRoutine(ShowSoldBanner());

        // the auctioneer leaves at the moment when the auctioneer's last words disappear
        HideAuctioneer(delaySeconds: AuctioneerStaySeconds);
    }

    /// <summary>Lets the auctioneer leave the screen after a delay, unless <see cref="KeepAuctioneerVisible"/> is called before.</summary>
    protected void HideAuctioneer(float delaySeconds) => StartRoutine(DelayedHideAuctioneer, MoveAuctioneerOut(delaySeconds));

    IEnumerator MoveAuctioneerOut(float delaySeconds)
    {
        yield return new WaitSeconds(delaySeconds);

        yield return MoveAuctioneer(AuctioneerOffscreenOffset, Ease.QuadIn);
        auctioneer.SetActive(false);
        auctioneer.Rect!.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Stops hiding the auctioneer. The figure may already be on the way out.</summary>
    void KeepAuctioneerVisible()
    {
        StopRoutine(DelayedHideAuctioneer);
        World.Tweens.Kill(auctioneer.Rect!);
        auctioneer.Rect!.AnchoredPosition = Vector2.Zero;
    }

    /// <param name="offset">Where the auctioneer moves, relative to the usual place.</param>
    Tween MoveAuctioneer(Vector2 offset, Ease ease)
    {
        var rect = auctioneer.Rect!;
        World.Tweens.Kill(rect);
        var start = rect.AnchoredPosition;
        return rect.TweenValue(static () => 0f, 1, progress => rect.AnchoredPosition = Vector2.Lerp(start, offset, progress), AuctioneerMoveSeconds, ease);
    }

    IEnumerator ShowSoldBanner()
    {
        soldAnimator.SetTrigger(SPLASH_TRIGGER);
        yield return new WaitForAnimation(soldAnimator, SPLASH_STATE_NAME);
        Send(new OnAuctionSoldAnimationFinished());
        soldAnimator.SetTrigger(RESET_TRIGGER);
    }

    /// <summary>Shows or hides the comment of a bidder.</summary>
    void OnTriggerBidderDialogue(TriggerBidderDialogue e)
    {
        var dialog = biddersDialog.ElementAtOrDefault(e.bidderIndex);
        if (dialog is null)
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

    /// <summary>Shows a text in the auctioneer's speech balloon. If the balloon shows another text, hides it for a moment first.</summary>
    async Task UpdateAuctioneerDialog(ExpressionAuctioneer expression, string text, bool ignoreExtraAnimation)
    {
        var isBalloonHidden = lastAuctioneerMessage == "" && !ShowsCountdown;
        currentAuctioneerExpression = expression;
        var isNewText = text != lastAuctioneerMessage;
        if (isNewText)
        {
            auctioneerDialog.HideDialog();
            lastAuctioneerMessage = text;
            if (!isBalloonHidden)
                await Wait.Milliseconds(AUCTIONEER_HIDE_BEFORE_SHOW_DELAY);

            // doesn't show this text if the auctioneer has said something else during the delay
            if (IsDestroyed || lastAuctioneerMessage != text)
                return;
        }

        var isArriving = !auctioneer.IsActiveSelf;
        ShowAuctioneer();
        if (isArriving)
        {
            // speaks after the arrival, unless the words are outdated by then
            await Wait.Seconds(AuctioneerMoveSeconds);
            if (IsDestroyed || lastAuctioneerMessage != text)
                return;
        }

        auctioneerDialog.ShowAuctioneerDialog(expression, text, ignoreExtraAnimation);
        auctioneerFace?.Speak();
    }

    /// <summary>Moves the auctioneer onto the screen, unless the figure is already visible.</summary>
    protected internal void ShowAuctioneer()
    {
        if (auctioneer.IsActiveSelf)
            return;

        auctioneer.SetActive(true);
        auctioneer.Rect!.AnchoredPosition = AuctioneerOffscreenOffset;
        MoveAuctioneer(Vector2.Zero, Ease.QuadOut);
    }

    /// <summary>Shows the remaining seconds of a countdown in the auctioneer's speech balloon, after the balloon with the last text has disappeared.</summary>
    public void UpdateAuctioneerTimer(float remainingTime, float totalTime)
    {
        if (IsLastTextDisappearing)
            return;

        if (!ShowsCountdown)
        {
            currentAuctioneerExpression = UIAuctionDialogView.CountdownExpression;
            HideLastText().Forget();
            return;
        }

        ShowAuctioneer();
        auctioneerDialog.UpdateAuctioneerTimer(remainingTime, totalTime);
    }

    /// <summary>Hides the auctioneer's last text, and waits until it has disappeared.</summary>
    async Task HideLastText()
    {
        CancelAuctioneerText();
        IsLastTextDisappearing = true;
        await Wait.Milliseconds(AUCTIONEER_HIDE_BEFORE_SHOW_DELAY);
        IsLastTextDisappearing = false;
    }

    /// <summary>Hides the auctioneer's speech balloon. A text that is about to appear won't be shown either.</summary>
    void CancelAuctioneerText()
    {
        auctioneerDialog.HideDialog();
        lastAuctioneerMessage = "";
    }

    /// <summary>Returns the key of the text for one of the auctioneer's calls, such as "going once".</summary>
    protected virtual string GetAuctioneerCallTextKey(string call) => call;

    /// <summary>
    /// Returns the text of one of the auctioneer's calls. Alternates between the versions of this text, so that the auctioneer doesn't repeat the same words.
    /// </summary>
    string GetCallText(string call, int value)
    {
        // the key of the first version has no number, the next ones end with "_2", "_3" and so on
        var firstKey = GetAuctioneerCallTextKey(call);
        var versionCount = 1;
        while (StringTables.HasText(TextTables.Auction, $"{firstKey}_{versionCount + 1}"))
            versionCount++;

        // each bid leads to the next version
        var bidCount = Player?.auctionUnitModel?.totalBids ?? 0;
        var version = bidCount % versionCount + 1;
        var key = version == 1 ? firstKey : $"{firstKey}_{version}";
        return GetLocalizedStringWithValue(key, value);
    }

    public void HideAuctioneerTexts() => auctioneerDialog.HideDialog();

    static string GetText(string key) => StringTables.Get(TextTables.Auction, key);

    internal static string GetLocalizedStringWithValue(string key, int value) =>
        HelperCore.GetLocalizedString(TextTables.Auction, key, new Dictionary<string, object> { ["value"] = HelperConvertAndFormat.FormatNumber(value) });

    // --- the player's buttons

    /// <summary>True if the player has had enough time to see the price. Until then the bid button is disabled.</summary>
    protected virtual bool CanReactToPrice => World.Time.ScaledSeconds >= bidEnabledTime;

    /// <summary>Updates the price on the bid button, and enables the button if the player can bid now or stop automatic bidding.</summary>
    public void UpdateBidButton()
    {
        if (Player is not { } player)
            return;

        ShowPriceAndLabel();

        // during automatic bidding, a tap on the button stops it
        var hasFunction = player.BidIsAvailable || autoBidding;
        var isBiddingRunning = !auctionClosed && !Gameplay.isUsingPowerUp && !Gameplay.seeingPlayerKickedView;
        var isEnabled = hasFunction && isBiddingRunning && CanReactToPrice;
        if (isEnabled != bidButton.button.IsInteractable)
            bidButton.SetEnabled(isEnabled);
    }

    /// <summary>Updates the texts on the bid button. The price is that of the next bid, or the player's own bid if it is the highest.</summary>
    void ShowPriceAndLabel()
    {
        if (Player?.auctionUnitModel is not { } unit)
            return;

        UpdateBidButtonLabel(unit);
        var price = unit.lastBidderIsPlayer ? unit.lastBidValue : unit.nextBidValue;
        if (price != shownPrice)
            ShowPrice(price);
    }

    void ShowPrice(int price)
    {
        // for a moment after a rise, taps make no bid, because the player may not have seen the new price yet
        if (price > shownPrice)
            priceRiseTime = World.Time.ScaledSeconds;

        shownPrice = price;
        nextBidText.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.SC) + HelperConvertAndFormat.FormatNumber(price);
    }

    /// <summary>Lets the button say whether the player has the highest bid, and whether the next bid wins the storage unit.</summary>
    void UpdateBidButtonLabel(ClassicAuctionUnitModel unit)
    {
        // the next bid wins if a rival has the highest bid, but all rivals have left
        var haveAllRivalsLeft = Array.TrueForAll(bidderThumbs, static thumb => thumb.HasLeft);
        var isNextBidWinning = IsBot(unit.lastBidder) && haveAllRivalsLeft;
        bidButtonComponent?.SetBidStatus(isLeading: unit.lastBidderIsPlayer, isNextBidWinning);
    }

    protected override void OnStep()
    {
        if (!playerPassed)
            UpdateBidButton();
        if (autoBidding)
            bidButtonComponent?.UpdateAutoBidHint(isHeld: bidButton.button.State == ControlState.Pressed, isTooExpensive);
        UpdateLongPress();
    }

    /// <summary>Shows how long the player has held the bid button. A long press starts automatic bidding with a first bid.</summary>
    void UpdateLongPress()
    {
        holdingBidButton = holdingBidButton && CanHoldBidButton();
        var holdProgress = GetHoldProgress();
        bidButtonComponent?.ShowHoldProgress(holdProgress);
        var isHeldLongEnough = holdProgress > 1;
        if (!isHeldLongEnough)
            return;

        holdingBidButton = false;
        SetAutoBidding(value: true, announce: true);
        MakeBid();
    }

    /// <summary>
    /// Returns false if a press of the bid button no longer counts. Then the unit is sold, a rival has kicked the player out, the money isn't enough for a bid,
    /// or something covers the button, such as the question whether to quit.
    /// </summary>
    bool CanHoldBidButton()
    {
        if (bidButton.button is not { IsInteractable: true, CanBeTapped: true })
            return false;
        return !Gameplay.seeingPlayerKickedView && Player is { HasMoneyToBid: true };
    }

    /// <summary>Returns how long the player has held the bid button, as a fraction of the time after which automatic bidding starts.</summary>
    float GetHoldProgress()
    {
        if (!holdingBidButton || autoBidding || !IsAutoBidEnabled())
            return 0;

        var heldSeconds = (float)(World.Time.ScaledSeconds - bidButtonHoldStartTime);
        return heldSeconds / autoBidSecondsToActivate;
    }

    public void OnPointerDown()
    {
        holdingBidButton = true;

        // without automatic bidding, this press may become the long press that starts it
        IsNextTapEndOfLongPress = !autoBidding;
        bidButtonHoldStartTime = World.Time.ScaledSeconds;
    }

    public void OnPointerUp() => holdingBidButton = false;

    public void OnBidButtonClicked()
    {
        var player = Player;
        if (player?.auctionUnitModel is not { } unit)
            return;

        if (!player.HasMoneyToBid)
        {
            ShowMissingMoney(unit.nextBidValue);
            return;
        }

        if (autoBidding)
        {
            StopAutoBiddingByTap();
            return;
        }

        // the player may have meant the previous price, so the button reacts to this tap, but makes no bid
        var hasPriceJustRisen = World.Time.ScaledSeconds < priceRiseTime + PriceRiseDelaySeconds;
        if (hasPriceJustRisen)
            bidButton.Object.PlayTapFeedback();
        else
            MakeBid();
    }

    /// <summary>Stops automatic bidding, unless this tap is only the end of the long press that has started it.</summary>
    void StopAutoBiddingByTap()
    {
        if (IsNextTapEndOfLongPress)
        {
            IsNextTapEndOfLongPress = false;
            return;
        }

        SetAutoBidding(value: false, announce: true);
        bidButtonComponent?.ShowAutoBidStopped();
    }

    /// <summary>Makes the player's balance shake, because there isn't enough money for a bid. Also opens a popup that sells the missing coins.</summary>
    void ShowMissingMoney(int price)
    {
        var pages = runtimePages.Value.Data;
        var cost = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price, gameProductId = "bid" };
        Send(new TriggerBuyMoreStore(pages.currentPage, pages.GetCurrentPopup(), storeSession: "", costData: cost));
    }

    /// <summary>Enables the pass button if the player may pass. In the first auction, a new player must bid until the unit is won.</summary>
    void UpdatePassButton()
    {
        var mustBid = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        passButton.SetEnabled(!autoBidding && !playerPassed && !auctionClosed && !mustBid);
    }

    void MakeBid() => Player?.MakeBid(isPlayer: true);

    /// <summary>Starts or stops automatic bidding, in which the game makes each bid for the player.</summary>
    /// <param name="announce">True to tell the auctioneer and the rivals about the change.</param>
    void SetAutoBidding(bool value, bool announce)
    {
        // a tap that should stop automatic bidding may come too late, and must not make a bid then
        var isStopping = autoBidding && !value;
        if (isStopping)
            DisableBidButtonFor(AutoBidStopDelaySeconds);

        autoBidding = value;
        isTooExpensive = false;
        bidButtonComponent?.SetState(autoBidding: value);
        UpdateBidButton();
        UpdatePassButton();
        if (announce)
            AnnounceAutoBidding();
    }

    /// <summary>Tells the auctioneer and the rivals whether the game bids for the player. If it does, the player counts as having passed.</summary>
    void AnnounceAutoBidding() => Send(new OnAuctionPlayerPassed(passed: autoBidding, autoBidding));

    void DisableBidButtonFor(float seconds) => bidEnabledTime = World.Time.ScaledSeconds + seconds;

    public void Pass()
    {
        playerPassed = true;
        passButton.SetEnabled(false);
        bidButton.SetEnabled(false);
        HideControls();
        bidButtonComponent?.SetEnableAutoBid(IsAutoBidEnabled());
        Send(new OnAuctionPlayerPassed(passed: true, autoBidding: false));
    }
}
