namespace Vantor;

/// <summary>A rival controlled by the game, with a character, a mood and a hidden price limit.</summary>
public class BidderBot : Bidder
{
    public const string BID_VARIABLE_AUDIO_FEEDBACK_NAME = "VariableAudioFeedback";

    const string BidRoutine = "DelayedMakeBid", KickRoutine = "DelayedUseKick";
    const float SecondsToBidAfterPass = 0.1f, SecondsToBidDuringAutoBid = 0.5f;

    /// <summary>How much longer a rival waits before the first bid, so that the player can take the opening price. The bid button is disabled at first.</summary>
    const float FirstBidDelaySeconds = 1.5f;

    /// <summary>How often a rival checks whether the rival who was chosen to bid first has done so, in seconds.</summary>
    const float PRIORITY_WAIT_TIME = 0.2f;

    const int NoUnit = -1;

    public AddressableScriptableReference<SettingsBidderBotScriptable> settingsScriptable = new();

    /// <summary>The index of the storage unit during which this rival kicks the player out of the bidding, or <see cref="NoUnit"/>.</summary>
    int useKickDuringUnit = NoUnit;
    int maxBid;

    /// <summary>True while this rival may exceed its price limit, to outbid the player once.</summary>
    bool ignoreMoneyToBid;

    /// <summary>True if the player has bought something in the store while this rival was waiting to bid.</summary>
    bool hasPlayerShopped;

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
            .Add<OnAuctionClosed>(_ => InterruptDelayedActions())
            .Add<OnAuctionPlayerPassed>(OnAuctionPlayerPassed)
            .Add<TriggerAuctionKickBidder>(OnTriggerAuctionKickBidder)
            .Add<OnLastChanceToBid>(_ => PreventSaleBeforeKick())
            // while the auction is paused, only a purchase in the store changes the wallet
            .Add<OnWalletUpdated>(_ => hasPlayerShopped |= IsPaused);
    }

    /// <summary>Makes a bid if the storage unit would otherwise be sold before this rival has kicked the player out.</summary>
    void PreventSaleBeforeKick()
    {
        if (preparingKick)
            OutbidPlayer();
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

    protected virtual void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e) => StartRoutine(BidRoutine, BidAfterDelay());

    protected virtual void OnAuctionBid(OnAuctionBid e)
    {
        InterruptDelayedBid();
        TryToStartKick();
    }

    void InterruptDelayedActions()
    {
        InterruptDelayedBid();
        InterruptDelayedKick();
    }

    public void InterruptDelayedBid() => StopRoutine(BidRoutine);

    public void InterruptDelayedKick()
    {
        StopRoutine(KickRoutine);
        preparingKick = false;
    }

    /// <summary>Called when the player passes, or switches automatic bidding on or off.</summary>
    void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;

        // a player who bids automatically has passed, too
        var pressesBidButton = !e.passed;
        var takesPart = pressesBidButton || e.autoBidding;
        if (!takesPart)
            InterruptDelayedKick();

        // if the player doesn't press the button, this rival bids faster, and without its voice
        if (!pressesBidButton)
            StartRoutine(BidRoutine, BidAfterDelay());
        SetActiveBidAudio(pressesBidButton);
    }

    /// <summary>Ends this rival's bidding for the storage unit if the player has kicked it out.</summary>
    void OnTriggerAuctionKickBidder(TriggerAuctionKickBidder e)
    {
        var isThisRival = e.bidderIndex == bidderIndex;
        if (!isThisRival)
            return;

        InterruptDelayedActions();
        SetKicked(true);
    }

    /// <summary>Bids for the current storage unit, unless another bid or the sale interrupts the delay.</summary>
    IEnumerator BidAfterDelay()
    {
        if (!CanBid)
            yield break;

        // an auction with a falling price waits for this event
        Send(new OnBidderWantsToBid(this));
        do
        {
            // after a purchase, waits again, so that the player has time to use the new coins
            hasPlayerShopped = false;
            yield return WaitForSecondsWithPause(GetSecondsToBid());
        }
        while (hasPlayerShopped);
        while (MustWaitForOtherRival)
            yield return WaitForSecondsWithPause(PRIORITY_WAIT_TIME);
        MakeBid(isPlayer: false);
    }

    /// <summary>True while another rival was chosen to bid first and can still do so.</summary>
    bool MustWaitForOtherRival
    {
        get
        {
            var priority = gameplayScriptable.Value.Data.nextBidderSystem;
            return priority is not null && !priority.IsNextBidder(this) && priority.CanNextBidderBid;
        }
    }

    protected virtual float GetSecondsToBid()
    {
        if (playerPassed)
            return autoBidding ? SecondsToBidDuringAutoBid : SecondsToBidAfterPass;

        var range = DrawBidTimeRange();
        var seconds = float.Lerp(range.min, range.max, World.Random.NextSingle());
        var isFirstBid = auctionUnitModel is { totalBids: 0 };
        return isFirstBid ? seconds + FirstBidDelaySeconds : seconds;
    }

    /// <summary>Draws one of the delays that fit this rival's mood. Each has its own probability.</summary>
    BidTimeRange DrawBidTimeRange()
    {
        var drawnValue = World.Random.NextSingle();
        var probabilitySum = 0f;
        foreach (var range in moodData.bidTimeRanges)
        {
            probabilitySum += range.probability;
            if (probabilitySum >= drawnValue)
                return range;
        }

        // only reached if the probabilities add up to less than 1
        return moodData.bidTimeRanges.FirstOrDefault() ?? new();
    }

    // --- kicking the player out

    /// <summary>Begins to kick the player out if this rival is the one who does so, and the player has made enough bids for the storage unit.</summary>
    void TryToStartKick()
    {
        if (!WillUseKickOnThisUnit || kicked)
            return;

        // this is checked after each bid, so the number can't be skipped
        var hasPlayerBidEnough = auctionUnitModel!.bidsByPlayer == GetMinBidsToKick();
        if (!hasPlayerBidEnough)
            return;

        // this rival kicks the player out only once in an auction
        useKickDuringUnit = NoUnit;
        StartRoutine(KickRoutine, WarnAndKickPlayer());
    }

    /// <summary>Warns the player, and kicks the player out a few seconds later.</summary>
    IEnumerator WarnAndKickPlayer()
    {
        preparingKick = true;
        Send(new OnBotWillUseKick(bidderIndex));
        yield return WaitForSecondsWithPause(KickSettings.secondsToUse);

        var gameplay = gameplayScriptable.Value.Data;
        gameplay.botUsedKick = true;
        if (gameplay.bidderPlayer is { } player)
            player.totalKicksReceived++;

        // the page on which the player can pay to return opens when it gets this event
        Send(new OnBotUsedKick(bidderIndex));

        // takes the highest bid from the player before the auction is paused
        OutbidPlayer();
        new AuctionPauseSettings { pauseEverything = true }.Trigger();
        preparingKick = false;
    }

    /// <summary>Bids more than the player, even if the price is above this rival's limit. Does nothing if the player's bid isn't the highest.</summary>
    void OutbidPlayer()
    {
        ignoreMoneyToBid = true;
        if (auctionUnitModel is { lastBidderIsPlayer: true })
            MakeBid(isPlayer: false);
        ignoreMoneyToBid = false;
    }

    // --- voice

    /// <summary>Adds the voice of this rival's character to the sounds that play with each bid.</summary>
    void SetBidAudio()
    {
        if (auctionBidFeedback is null)
            return;

        var hasVoice = auctionBidFeedback.Contains(BID_VARIABLE_AUDIO_FEEDBACK_NAME);
        if (hasVoice)
            return;

        var voice = characterData?.GetAudio(CharacterInteractionType.BID_MAKE_BID)?.audioAsset.GetResult();
        if (voice is null)
            return;

        auctionBidFeedback.Add(new VariableAudioFeedback
        {
            feedbackName = BID_VARIABLE_AUDIO_FEEDBACK_NAME,
            data = [new NpcAudioData { npcAudioClip = voice }],
        });
    }

    void SetActiveBidAudio(bool enable)
    {
        if (auctionBidFeedback?.GetFeedback(BID_VARIABLE_AUDIO_FEEDBACK_NAME) is { } voice)
            voice.isActive = enable;
    }
}
