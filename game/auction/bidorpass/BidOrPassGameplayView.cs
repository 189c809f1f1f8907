namespace Vantor.UI;

/// <summary>Shows a bid-or-pass auction: one price, a bar for the time that is left, and two buttons.</summary>
public partial class BidOrPassGameplayView : ClassicAuctionGameplayView
{
    const string PRICE_KEY = "bid_or_pass_bid";
    const float WarnsFrom = 0.3f, SlowBeat = 1.1f, FastBeat = 0.36f;

    /// <summary>
    /// The auctioneer's rotation in degrees and his scale while he names the price, the seconds until he reaches them, and the depth of his breathing.
    /// </summary>
    const float LeanAngle = -7, LeanScale = 1.16f, LeanSeconds = 0.5f, BreathDepth = 0.008f;

    /// <summary>Seconds until the auctioneer's balloon disappears, because it covers the items.</summary>
    const float SpeakingSeconds = 2;

    readonly Listeners answers = new();

    /// <summary>True once the player has answered or the time has run out.</summary>
    public bool isDecided { get; private set; }

    public UIPage bidOrPassUIPage = null!;
    public CostButtonUI priceButton = null!;
    public BidOrPassTimer bidOrPassTimer = null!;

    /// <summary>The signs that are shown after a pass and when the time has run out.</summary>
    public GroupTransition passTransition = null!, timesUpTransition = null!;
    public float transitionDuration = 1.1f;
    public float timerVignetteIntensity = 0.8f;

    UICharacter auctioneerFigure = null!;
    bool setVignetteIntensity;
    float nextHeartbeat;

    protected override void OnCreated()
    {
        base.OnCreated();
        answers.Add<OnAuctionBidOrPass>(OnAuctionBidOrPass).Add<OnWalletUpdated>(_ =>
        {
            // restarts the time after a payment in the store, which had paused it
            if (!bidOrPassUIPage.isPageEnabled || !bidOrPassTimer.IsPaused)
                return;
            StopTimer();
            StartTimer();
        });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        answers.RemoveAll();
    }

    public void ShowBidOrPassPage() => bidOrPassUIPage.DoPageOpen();

    public void HideBidOrPassPage() => bidOrPassUIPage.DoPageClose();

    public void StartTimer()
    {
        setVignetteIntensity = isDecided = false;
        nextHeartbeat = float.MaxValue;
        bidOrPassTimer.StartTimer(settingsClassicScriptable.Value.Data.bidOrPassTime, OnUpdateTimer);
    }

    public void StopTimer()
    {
        bidOrPassTimer.StopTimer();
        vignette.SetIntensity(0);
        bidOrPassTimer.DisableShakeBar();
    }

    /// <summary>Plays heartbeats that get faster, and shows a warning when little time is left.</summary>
    void OnUpdateTimer(float remaining, float total)
    {
        if (remaining <= nextHeartbeat)
        {
            HelperCore.TriggerAudio(AudioList.AUCTION_HEARTBEAT);
            nextHeartbeat = remaining - Maths.Lerp(FastBeat, SlowBeat, remaining / total);
        }
        if (setVignetteIntensity || remaining / total > WarnsFrom)
            return;
        setVignetteIntensity = true;
        vignette.SetIntensity(timerVignetteIntensity);
        bidOrPassTimer.ShakeBar(total - remaining);
        auctioneerFigure.FillCharacter(CharacterType.JARROD, ExpressionType.THOUGHTFUL).Forget();
    }

    /// <summary>Puts the auctioneer upright again for the next unit.</summary>
    public void ResetAuctioneer()
    {
        World.Tweens.Kill(auctioneerFigure.Object);
        auctioneerFigure.Object.LocalAngles = Vector3.Zero;
        auctioneerFigure.Object.LocalScale = Vector3.One;
        auctioneerFigure.FillCharacter(CharacterType.JARROD, ExpressionType.NEUTRAL).Forget();
    }

    protected override void OnStep()
    {
        base.OnStep();
        auctioneer.LocalScale = new(1, 1 + BreathDepth * MathF.Sin((float)(World.Time.Now * 2.1 % MathF.Tau)), 1);
    }

    protected override void UpdateAuctioneerBidValue(int value)
    {
        auctioneerFigure.Object.TweenRotation(Maths.FromAngles(new(0, 0, LeanAngle)), LeanSeconds, Ease.BackOut);
        auctioneerFigure.Object.TweenScale(new(LeanScale), LeanSeconds, Ease.BackOut);
        UpdateAuctioneerText(GetLocalizedStringWithValue("auctioneer_bid_or_pass", value), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        CallLater(SpeakingSeconds, () =>
        {
            if (!isDecided)
                HideAuctioneerTexts();
        });
        priceButton.FillCheckCostButton(() => SetBidOrPass(true), StringTables.Get(Texts.Auction, PRICE_KEY),
            new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = value });
    }

    /// <summary>Sends the player's answer. Only the first one counts.</summary>
    public void SetBidOrPass(bool bid)
    {
        if (isDecided)
            return;
        Send(new OnAuctionBidOrPass(bid ? BidOrPassEndType.PLAYER_BID : BidOrPassEndType.PASS));
        auctioneer.SetActive(false);
    }

    void OnAuctionBidOrPass(OnAuctionBidOrPass e)
    {
        isDecided = true;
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
