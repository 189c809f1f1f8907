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
    public float transitionDuration = 1.1f;
    public float timerVignetteIntensity = 0.8f;

    UICharacter auctioneerFigure = null!;
    bool setVignetteIntensity;
    float nextHeartbeat;

    protected override void OnCreated()
    {
        base.OnCreated();
        offerListeners.Add<OnAuctionBidOrPass>(OnAuctionBidOrPass).Add<OnWalletUpdated>(_ =>
        {
            // gives the player the full time again after a payment in the store, during which the timer was paused
            if (!bidOrPassUIPage.isPageEnabled || !bidOrPassTimer.IsPaused)
                return;
            StopTimer();
            StartTimer();
        });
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
        setVignetteIntensity = isOfferOver = false;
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
        if (remainingSeconds <= nextHeartbeat)
        {
            HelperCore.TriggerAudio(AudioList.AUCTION_HEARTBEAT);
            nextHeartbeat = remainingSeconds - Maths.Lerp(FastHeartbeatSeconds, SlowHeartbeatSeconds, remainingSeconds / totalSeconds);
        }

        if (setVignetteIntensity || remainingSeconds / totalSeconds > WarningFraction)
            return;

        setVignetteIntensity = true;
        vignette.SetIntensity(timerVignetteIntensity);
        bidOrPassTimer.ShakeBar(totalSeconds - remainingSeconds);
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
        auctioneer.LocalScale = new(1, 1 + BreathDepth * MathF.Sin((float)(World.Time.ScaledSeconds * 2.1 % MathF.Tau)), 1);
    }

    protected override void UpdateAuctioneerBidValue(int value)
    {
        auctioneerFigure.Object.TweenRotation(Maths.AnglesToRotation(new(0, 0, LeanAngle)), LeanSeconds, Ease.BackOut);
        auctioneerFigure.Object.TweenScale(new(LeanScale), LeanSeconds, Ease.BackOut);
        UpdateAuctioneerText(GetLocalizedStringWithValue("auctioneer_bid_or_pass", value), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        CallLater(BalloonSeconds, () =>
        {
            if (!isOfferOver)
                HideAuctioneerTexts();
        });
        priceButton.FillCheckCostButton(() => SetBidOrPass(true), StringTables.Get(TextTables.Auction, PRICE_KEY),
            new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = value });
    }

    /// <summary>Sends the player's answer to the offer. Does nothing if the offer was already answered.</summary>
    public void SetBidOrPass(bool bid)
    {
        if (isOfferOver)
            return;
        Send(new OnAuctionBidOrPass(bid ? BidOrPassEndType.PLAYER_BID : BidOrPassEndType.PASS));
        auctioneer.SetActive(false);
    }

    void OnAuctionBidOrPass(OnAuctionBidOrPass e)
    {
        isOfferOver = true;
        HideAuctioneerTexts();
        if (e.endType == BidOrPassEndType.TIMES_UP)
            auctioneer.SetActive(false);
    }

    public GroupTransition? GetBidOrPassTransition(BidOrPassEndType endType) => endType switch
    {
        BidOrPassEndType.TIMES_UP => timesUpTransition,
        BidOrPassEndType.PASS => passTransition,
        _ => null,
    };

    public IEnumerator EndBidOrPassAnimation(BidOrPassEndType endType)
    {
        if (GetBidOrPassTransition(endType) is not { } sign)
            yield break;
        sign.DoTween(true);
        yield return new WaitSeconds(transitionDuration);
        sign.DoTween(false);
        yield return new WaitSeconds(0.3f);
    }
}
