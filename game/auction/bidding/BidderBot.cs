namespace Vantor;

/// <summary>A rival controlled by the game, with a character, a mood and a hidden price limit.</summary>
public class BidderBot : Bidder
{
    public const string BID_VARIABLE_AUDIO_FEEDBACK_NAME = "VariableAudioFeedback";

    const string DelayedMakeBid = "DelayedMakeBid", DelayedUseKick = "DelayedUseKick";
    const float PRIORITY_WAIT_TIME = 0.2f, SecondsToBidAfterPass = 0.1f, SecondsToBidDuringAutoBid = 0.5f;

    public AddressableScriptableReference<SettingsBidderBotScriptable> settingsScriptable = new();

    /// <summary>The index of the storage unit during which this rival kicks the player out of the bidding; -1 if this rival never does so.</summary>
    int useKickDuringUnit = -1;
    int maxBid;

    /// <summary>True while this rival may exceed its price limit, to outbid the player once.</summary>
    bool ignoreMoneyToBid;

    public BotMoodData moodData { get; private set; } = new();

    public CharacterData? characterData { get; private set; }

    public bool preparingKick { get; private set; }

    public string bidderName => characterData?.characterType.ToString() ?? "";

    public override bool IsPaused => base.IsPaused || pauseSettings.pauseBidBot;

    BotPowerUpData KickSettings => settingsScriptable.Value.Data.powerUps.kick;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners
            .Add<OnAuctionNextBidAnnounced>(OnAuctionNextBidAnnounced)
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionClosed>(_ =>
            {
                InterruptDelayedBid();
                InterruptDelayedKick();
            })
            .Add<OnAuctionPlayerPassed>(OnAuctionPlayerPassed)
            .Add<TriggerAuctionKickBidder>(OnTriggerAuctionKickBidder)
            .Add<OnLastChanceToBid>(_ =>
            {
                if (preparingKick)
                    OutbidPlayer();
            });
    }

    public virtual void Initialize(int bidderIndex, ClassicAuctionUnitModel auctionUnitModel, int maxBid, CharacterData characterData)
    {
        Initialize(bidderIndex, auctionUnitModel);
        this.characterData = characterData;
        this.maxBid = maxBid;
        SetBidAudio();
        SetActiveBidAudio(true);
    }

    public void SetMood(BotMoodData mood) => moodData = mood;

    public int GetMaxBid() => maxBid;

    public void SetUnitToUseKick(int unitIndex) => useKickDuringUnit = unitIndex;

    public int GetMinBidsToKick() => KickSettings.minPlayerBids;

    public bool WillUseKickOnThisUnit => useKickDuringUnit >= 0 && auctionUnitModel?.unitIndex == useKickDuringUnit;

    public bool HasMoneyToBid => auctionUnitModel is { } unit && maxBid >= unit.nextBidValue;

    public override bool CanBid => IsAllowedToBid && (HasMoneyToBid || ignoreMoneyToBid);

    protected virtual void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e) => StartRoutine(DelayedMakeBid, BidAfterDelay());

    protected virtual void OnAuctionBid(OnAuctionBid e)
    {
        InterruptDelayedBid();
        TryToStartKick();
    }

    public void InterruptDelayedBid() => StopRoutine(DelayedMakeBid);

    public void InterruptDelayedKick()
    {
        StopRoutine(DelayedUseKick);
        preparingKick = false;
    }

    void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;

        // this rival no longer needs to kick the player out of the bidding, because the player has stopped bidding
        if (e is { passed: true, autoBidding: false })
            InterruptDelayedKick();
        if (e.passed)
            StartRoutine(DelayedMakeBid, BidAfterDelay());
        SetActiveBidAudio(!e.passed);
    }

    void OnTriggerAuctionKickBidder(TriggerAuctionKickBidder e)
    {
        if (e.bidderIndex != bidderIndex)
            return;

        InterruptDelayedBid();
        InterruptDelayedKick();
        SetKicked(true);
    }

    IEnumerator BidAfterDelay()
    {
        if (!CanBid)
            yield break;
        Send(new OnBidderWantsToBid(this));
        yield return WaitForSecondsWithPause(GetSecondsToBid());

        // waits as long as another rival was chosen to bid first and can still do so
        while (gameplayScriptable.Value.Data.nextBidderSystem is { } next && !next.IsNextBidder(this) && next.CanNextBidderBid)
            yield return WaitForSecondsWithPause(PRIORITY_WAIT_TIME);
        MakeBid(isPlayer: false);
    }

    protected virtual float GetSecondsToBid()
    {
        if (playerPassed)
            return autoBidding ? SecondsToBidDuringAutoBid : SecondsToBidAfterPass;

        var chance = World.Random.NextSingle();
        var sum = 0f;
        var range = moodData.bidTimeRanges.Find(range => (sum += range.probability) >= chance) ?? moodData.bidTimeRanges.FirstOrDefault() ?? new();
        return float.Lerp(range.min, range.max, World.Random.NextSingle());
    }

    // --- kicking the player out

    void TryToStartKick()
    {
        if (!WillUseKickOnThisUnit || auctionUnitModel!.bidsByPlayer != GetMinBidsToKick() || kicked)
            return;
        useKickDuringUnit = -1;
        StartRoutine(DelayedUseKick, UseKickAfterDelay());
    }

    IEnumerator UseKickAfterDelay()
    {
        preparingKick = true;
        Send(new OnBotWillUseKick(bidderIndex));
        yield return WaitForSecondsWithPause(KickSettings.secondsToUse);
        var auction = gameplayScriptable.Value.Data;
        auction.botUsedKick = true;
        if (auction.bidderPlayer is { } player)
            player.totalKicksReceived++;
        Send(new OnBotUsedKick(bidderIndex));
        OutbidPlayer();
        new AuctionPauseSettings { pauseEverything = true }.Trigger();
        preparingKick = false;
    }

    void OutbidPlayer()
    {
        ignoreMoneyToBid = true;
        if (auctionUnitModel is { lastBidderIsPlayer: true })
            MakeBid(isPlayer: false);
        ignoreMoneyToBid = false;
    }

    // --- voice

    void SetBidAudio()
    {
        if (auctionBidFeedback is { } feedbacks && !feedbacks.Contains(BID_VARIABLE_AUDIO_FEEDBACK_NAME)
            && characterData?.GetAudio(CharacterInteractionType.BID_MAKE_BID)?.audioAsset.GetResult() is { } voice)
            feedbacks.Add(new VariableAudioFeedback { feedbackName = BID_VARIABLE_AUDIO_FEEDBACK_NAME, data = [new NpcAudioData { npcAudioClip = voice }] });
    }

    void SetActiveBidAudio(bool enable)
    {
        if (auctionBidFeedback?.GetFeedback(BID_VARIABLE_AUDIO_FEEDBACK_NAME) is { } voice)
            voice.isActive = enable;
    }
}
