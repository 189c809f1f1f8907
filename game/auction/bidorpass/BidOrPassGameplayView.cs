namespace Vantor.UI;

/// <summary>The screen of a bid-or-pass auction: one price, a bar that shows the remaining time, and two buttons.</summary>
public partial class BidOrPassGameplayView : ClassicAuctionGameplayView
{
    const string PRICE_KEY = "bid_or_pass_bid";
    const float WarningFraction = 0.3f, SlowHeartbeatSeconds = 1.1f, FastHeartbeatSeconds = 0.36f;

    /// <summary>The angle by which the auctioneer leans while naming the price, in degrees.</summary>
    const float LeanAngle = -7;

    /// <summary>The auctioneer's scale while naming the price.</summary>
    const float LeanScale = 1.16f;
    const float LeanSeconds = 0.5f;

    /// <summary>How much the auctioneer grows and shrinks while breathing, as a fraction of the height.</summary>
    const float BreathDepth = 0.008f;

    /// <summary>The seconds until the auctioneer's speech balloon disappears. It covers the items, so it can't stay.</summary>
    const float BalloonSeconds = 2;

    readonly Listeners offerListeners = new();

    /// <summary>True once the player has answered or the time has run out.</summary>
    public bool isOfferOver { get; private set; }

    public UIPage bidOrPassUIPage = null!;
    public CostButtonUI priceButton = null!;
    public BidOrPassTimer bidOrPassTimer = null!;

    /// <summary>Shows and hides the sign that appears after the player has declined to buy the storage unit.</summary>
    public GroupTransition passTransition = null!;

    /// <summary>Shows and hides the sign that appears when the time has run out.</summary>
    public GroupTransition timesUpTransition = null!;
    public float transitionDuration = 0.75f;
    public float timerVignetteIntensity = 0.8f;

    UICharacter auctioneerFigure = null!;

    bool setVignetteIntensity;

    /// <summary>The remaining time at which the next heartbeat is heard, in seconds.</summary>
    float nextHeartbeat;

    /// <summary>True once the screen warns the player that the time has nearly run out.</summary>
    bool HasWarned
    {
        get => setVignetteIntensity;
        set => setVignetteIntensity = value;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        offerListeners
            .Add<OnAuctionBidOrPass>(OnAuctionBidOrPass)
            .Add<OnWalletUpdated>(_ => RestartTimerAfterPurchase());
    }

    /// <summary>Gives the player the full time again after a purchase in the store, during which the timer was paused.</summary>
    void RestartTimerAfterPurchase()
    {
        var isOfferPaused = bidOrPassUIPage.isPageEnabled && bidOrPassTimer.IsPaused;
        if (!isOfferPaused)
            return;

        StopTimer();
        StartTimer();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        offerListeners.RemoveAll();
    }

    public void ShowBidOrPassPage() => bidOrPassUIPage.DoPageOpen();

    public void HideBidOrPassPage() => bidOrPassUIPage.DoPageClose();

    public void StartTimer()
    {
        HasWarned = isOfferOver = false;

        // the first heartbeat is heard at once, because the remaining time is always below this value
        nextHeartbeat = float.MaxValue;
        bidOrPassTimer.StartTimer(settingsClassicScriptable.Value.Data.bidOrPassTime, OnUpdateTimer);
    }

    public void StopTimer()
    {
        bidOrPassTimer.StopTimer();
        vignette.SetIntensity(0);
        bidOrPassTimer.DisableShakeBar();
    }

    /// <summary>Plays heartbeats that get faster, and shows a warning when the time has nearly run out.</summary>
    void OnUpdateTimer(float remainingSeconds, float totalSeconds)
    {
        var remainingFraction = remainingSeconds / totalSeconds;
        if (remainingSeconds <= nextHeartbeat)
        {
            HelperCore.TriggerAudio(AudioList.AUCTION_HEARTBEAT);
            var pauseSeconds = Maths.Lerp(FastHeartbeatSeconds, SlowHeartbeatSeconds, remainingFraction);
            nextHeartbeat = remainingSeconds - pauseSeconds;
        }

        // the elapsed time is longer than the remaining one, so the bar shakes to the end
        if (!HasWarned && remainingFraction <= WarningFraction)
            WarnPlayer(shakeSeconds: totalSeconds - remainingSeconds);
    }

    /// <summary>Colours the edges of the screen, shakes the bar with the remaining time, and makes the auctioneer look thoughtful.</summary>
    void WarnPlayer(float shakeSeconds)
    {
        HasWarned = true;
        vignette.SetIntensity(timerVignetteIntensity);
        bidOrPassTimer.ShakeBar(shakeSeconds);
        auctioneerFigure.FillCharacter(CharacterType.JARROD, ExpressionType.THOUGHTFUL).Forget();
    }

    /// <summary>Puts the auctioneer upright again for the next storage unit.</summary>
    public void ResetAuctioneer()
    {
        World.Tweens.Kill(auctioneerFigure.Object);
        auctioneerFigure.Object.LocalEulerAngles = Vector3.Zero;
        auctioneerFigure.Object.LocalScale = Vector3.One;
        auctioneerFigure.FillCharacter(CharacterType.JARROD, ExpressionType.NEUTRAL).Forget();
    }

    protected override void OnStep()
    {
        base.OnStep();

        // the auctioneer breathes once in 3 seconds
        var breathAngle = (float)(World.Time.ScaledSeconds * 2.1 % MathF.Tau);
        auctioneer.LocalScale = new(1, 1 + BreathDepth * MathF.Sin(breathAngle), 1);
    }

    /// <summary>Lets the auctioneer lean forward and name the price, and shows the price on the button.</summary>
    protected override void UpdateAuctioneerBidValue(int value)
    {
        auctioneerFigure.Object.TweenRotation(Maths.AnglesToRotation(new(0, 0, LeanAngle)), LeanSeconds, Ease.BackOut);
        auctioneerFigure.Object.TweenScale(new(LeanScale), LeanSeconds, Ease.BackOut);

        var announcement = GetLocalizedStringWithValue("auctioneer_bid_or_pass", value);
        UpdateAuctioneerText(announcement, ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        CallLater(BalloonSeconds, HideAnnouncement);
        ShowPriceOnButton(value);

        void HideAnnouncement()
        {
            // after the offer, the balloon may already show other words
            if (!isOfferOver)
                HideAuctioneerTexts();
        }
    }

    void ShowPriceOnButton(int price)
    {
        var cost = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };
        priceButton.FillCheckCostButton(() => SetBidOrPass(bid: true), StringTables.Get(TextTables.Auction, PRICE_KEY), cost);
    }

    /// <summary>Sends the player's answer to the offer. Does nothing if the offer was already answered.</summary>
    public void SetBidOrPass(bool bid)
    {
        if (isOfferOver)
            return;

        Send(new OnAuctionBidOrPass(bid ? BidOrPassEndType.PLAYER_BID : BidOrPassEndType.PASS));
    }

    void OnAuctionBidOrPass(OnAuctionBidOrPass e)
    {
        isOfferOver = true;
        HideAuctioneerTexts();

        // stands upright again, so that the raised arms don't cover the items
        auctioneerFigure.Object.TweenRotation(Quaternion.Identity, LeanSeconds);
        auctioneerFigure.Object.TweenScale(Vector3.One, LeanSeconds);

        // if the player has accepted, the auctioneer stays for the sale
        if (e.endType != BidOrPassEndType.PLAYER_BID)
            HideAuctioneer(delaySeconds: 0);
    }

    public GroupTransition? GetBidOrPassTransition(BidOrPassEndType endType) => endType switch
    {
        BidOrPassEndType.TIMES_UP => timesUpTransition,
        BidOrPassEndType.PASS => passTransition,
        _ => null,
    };

    /// <summary>Shows a sign for a moment, which says that the player has passed or that the time is up. Does nothing if the player has accepted.</summary>
    public IEnumerator EndBidOrPassAnimation(BidOrPassEndType endType)
    {
        const float secondsBeforeSign = 0.2f, secondsAfterSign = 0.3f;

        var sign = GetBidOrPassTransition(endType);
        if (sign is null)
            yield break;

        // the offer disappears first
        yield return new WaitSeconds(secondsBeforeSign);
        sign.Show();
        yield return new WaitSeconds(transitionDuration);
        sign.Hide();
        yield return new WaitSeconds(secondsAfterSign);
    }
}
