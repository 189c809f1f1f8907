namespace Vantor.UI;

/// <summary>The portrait of a bidder in an auction. It shows the bidder's facial expressions and comments.</summary>
public partial class UIBidderThumb : Component
{
    const string LEAVE_KEY_FORMAT = "bot_leave_{0}", Leave = "Leave", Reaction = "Reaction";
    const int BIDS_OVER_WALLET_TO_LEAVE = 2, BIDS_WITHOUT_PLAYER_TO_COMMENT = 5, BIDS_BY_PLAYER_TO_COMMENT = 5, LeaveLines = 3;
    const float SECONDS_TO_HIDE_PERSONALITY = 1.5f, ClosingTime = 1, LeavingTime = 0.3f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> settingsBidderBot = new();
    public AddressableScriptableReference<SettingsCharactersScriptable> settingsCharacters = new();

    public Image bidderIcon = null!, bidderShadowIcon = null!, bidderOutlineIcon = null!;
    public int bidderIndex = -1;
    public SceneObject walletGroup = null!;
    public ReactionsView reactionView = null!;
    public Animator bidderAnimations = null!;
    public Graphic bidderBgGlow = null!;
    public BoxGraphic backgroundGradient = null!;
    public Dictionary<BidderReactionTrigger, List<ExpressionType>> bidderReactions = [];
    public int minBidsToReact = 3;
    public float reactionDurationInSeconds = 1.3f, shakeDurationInSeconds = 0.4f, shakeIntensity = 8;
    public List<UpdatableValue> walletUpdatableValues = [];

    /// <summary>The transitions that move the bidder off the screen and back. If moveTransition is null, the bidder always stays visible.</summary>
    public BaseTransition? moveTransition, moveTransition2;
    public PlayAudioData leavingSound = new() { audioClip = AudioList.CHARACTER_SWIPE_VAR3 };

    /// <summary>
    /// True if the portrait is on a page that only shows the bidder, such as the one where the player chooses a rival to kick out of the bidding. It then
    /// neither reacts nor speaks.
    /// </summary>
    public bool isKickPage;

    /// <summary>The mark that is shown while this bidder has the highest bid.</summary>
    public SceneObject? highestBidMark;

    readonly Listeners listeners = new();
    GameplayType gameplayType;

    /// <summary>The portrait's position before it began to shake; null while it doesn't shake.</summary>
    Vector3? restingPosition;
    bool isKicked, isHavingBidReaction, isLeaving, playerPassed, autoBidding, triggeredFirstValueDialog, hadGoingOnce, preparingKick;
    int bidsOverWallet, otherBotsThatLeft;

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    BidderBot? bidderBot => bidderIndex < 0 ? null : Gameplay.bidderBots.ElementAtOrDefault(bidderIndex);

    CharacterData? Character => bidderIndex < 0 ? null : Gameplay.characterData.ElementAtOrDefault(bidderIndex);

    bool IsPlayer => bidderIndex == Gameplay.GetPlayerIndex() && Gameplay.bidderPlayer is not null;

    protected override void OnCreated() => gameplayType = Gameplay.selectedAuction.gameplayType;

    protected override void OnEnabled()
    {
        reactionView.DisableReactions();
        listeners
            .Add<TriggerAuctionKickBidder>(e => RunIfThisBidder(e.bidderIndex, OnKicked))
            .Add<OnAuctionClosed>(e => OnAuctionClosed(e).Forget())
            .Add<OnAuctionGoingOnce>(e => RunIfThisBidder(e.lastBidder, () => hadGoingOnce = true))
            .Add<OnAuctionGoingTwice>(e => RunIfThisBidder(e.lastBidder, LookForwardToWinning))
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<TriggerSetBidderReaction>(e => RunIfThisBidder(e.bidderIndex, () => SetBidderReaction(e)))
            .Add<OnPowerUpWalletUsed>(e => RunIfThisBidder(e.bidderIndex, () => ShowWallet(e.minValue, e.maxValue)))
            .Add<OnAuctionPlayerPassed>(OnPlayerPassed)
            .Add<OnAuctionNextBidAnnounced>(_ => OnNextBidAnnounced())
            .Add<OnAuctionBidderLeft>(OnAuctionBidderLeft)
            .Add<OnBotWillUseKick>(e => RunIfThisBidder(e.bidderIndex, OnWillUseKick))
            .Add<OnBotUsedKick>(e => RunIfThisBidder(e.bidderIndex, StopKickThinking))
            .Add<OnBidOrPassAuctionOpened>(e => SetBidderAuctionThoughtText(e.bidderIndex));
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        kickedGroup.SetActive(false);
    }

    protected override void OnDestroyed() => loadedIcon?.Dispose();

    void RunIfThisBidder(int index, Action action)
    {
        if (bidderIndex >= 0 && index == bidderIndex)
            action();
    }

    // --- the bidding

    void LookForwardToWinning()
    {
        TriggerReaction(BidderReactionTrigger.GOING_TWICE);
        SayComment(CharacterInteractionType.BID_GOING_TWICE_MY);
    }

    /// <summary>Shows how much money the rival has: a range, or a single number if both values are the same.</summary>
    void ShowWallet(int minValue, int maxValue)
    {
        walletGroup.SetActive(true);

        // a maximum of 0 isn't shown
        var shownMaximum = minValue == maxValue ? 0 : maxValue;
        foreach (var value in walletUpdatableValues)
            value.SetValue(minValue, shownMaximum, doFeedback: true);
    }

    void OnPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;

        // a rival doesn't kick out a player who no longer bids
        var hasStoppedBidding = e.passed && !e.autoBidding;
        if (hasStoppedBidding)
            StopKickThinking();
    }

    /// <summary>Comments on the first price of a storage unit. In some kinds of auctions, rivals don't do that.</summary>
    void OnNextBidAnnounced()
    {
        if (triggeredFirstValueDialog || gameplayType is GameplayType.BID_OR_PASS or GameplayType.DUTCH)
            return;

        triggeredFirstValueDialog = true;
        SayComment(CharacterInteractionType.BID_FIRST_VALUE, secondsDelay: 1, secondsDelayVariation: 0.5f);
    }

    void OnAuctionBid(OnAuctionBid e)
    {
        var isOwnBid = e.bidder.bidderIndex == bidderIndex;
        highestBidMark?.SetActive(isOwnBid);

        var bot = bidderBot;
        if (isKickPage || IsPlayer || bot?.auctionUnitModel is not { } unit)
            return;

        if (isOwnBid)
            ShowOwnBid();
        else if (gameplayType == GameplayType.DUTCH)
        {
            // the first bid has won the storage unit, so this rival can't bid any more
            SayComment(CharacterInteractionType.BID_THINK_ABOUT_QUIT);
            return;
        }
        else if (CanLeaveBecauseOfPrice(bot))
        {
            bidsOverWallet++;
            var onlyThinksAboutLeaving = bidsOverWallet < BIDS_OVER_WALLET_TO_LEAVE;
            if (onlyThinksAboutLeaving)
            {
                SayComment(CharacterInteractionType.BID_THINK_ABOUT_QUIT);
                return;
            }

            isLeaving = true;
            StartRoutine(Leave, LeaveAuction());
        }

        CommentOnBid(e.bidder, unit);
    }

    void ShowOwnBid()
    {
        StopRoutine(EndDialogWithDelay);
        StopRoutine(EndExpressionWithDelay);
        SetNeutralExpression();
        TriggerAnimation("bid");
    }

    /// <summary>Checks whether the price is too high for the rival. A rival who is going to kick out the player stays in spite of the price.</summary>
    bool CanLeaveBecauseOfPrice(BidderBot bot)
    {
        var canLeave = moveTransition is not null && !isLeaving && !isKicked;
        var isGoingToKick = preparingKick || bot.WillUseKickOnThisUnit;
        return canLeave && !isGoingToKick && !bot.HasMoneyToBid;
    }

    /// <summary>Lets the rival react to being outbid, or say something about how often the player bids.</summary>
    void CommentOnBid(Bidder lastBidder, ClassicAuctionUnitModel unit)
    {
        var wasOutbid = unit.secondToLastBidder == bidderIndex && unit.lastBidder != bidderIndex;
        if (wasOutbid)
            OnOutbid(unit);
        else if (lastBidder is BidderBot && unit is { bidsByPlayer: 0, bidsWithoutPlayer: BIDS_WITHOUT_PLAYER_TO_COMMENT })
            SayComment(CharacterInteractionType.BID_PLAYER_NOT_BID);
        else if (lastBidder is BidderPlayer && unit.bidsByPlayer == BIDS_BY_PLAYER_TO_COMMENT)
            SayComment(CharacterInteractionType.BID_PLAYER_LOT_BID);
    }

    void OnOutbid(ClassicAuctionUnitModel unit)
    {
        if (!isHavingBidReaction && unit.totalBids >= minBidsToReact)
            TriggerReaction(BidderReactionTrigger.BID_OVER_BID);

        // only speaks if the own bid had almost won
        if (hadGoingOnce)
            SayComment(CharacterInteractionType.BID_OTHER_BID_TOP_MY);
        else
            TriggerPersonalityOnly(CharacterInteractionType.BID_OTHER_BID_TOP_MY, autoHide: true);
        hadGoingOnce = false;
    }

    void OnAuctionBidderLeft(OnAuctionBidderLeft e)
    {
        if (e.bidderIndex == bidderIndex)
            return;

        otherBotsThatLeft++;
        var isLastRival = otherBotsThatLeft == Gameplay.bidderBots.Length - 1;
        if (isLastRival && !isLeaving)
            SayComment(CharacterInteractionType.BID_OTHERS_BOT_QUIT);
    }

    /// <summary>Lets the rival say goodbye and leave the screen, then shows an empty chair. If the player no longer bids, the chair appears at once.</summary>
    IEnumerator LeaveAuction()
    {
        var isPlayerBidding = !playerPassed || autoBidding;
        if (isPlayerBidding)
        {
            yield return new WaitSeconds(World.Random.NextSingle());

            // shows a thoughtful face instead of that of an earlier reaction
            SetExpression(ExpressionType.THOUGHTFUL, autoHide: true);
            var goodbyeKey = string.Format(CultureInfo.InvariantCulture, LEAVE_KEY_FORMAT, World.Random.Next(1, LeaveLines + 1));
            Send(new TriggerBidderDialogue(bidderIndex, doShow: true, StringTables.GetNextWording(TextTables.Auction, goodbyeKey)));
            yield return RunAfterDelay(HideDialog);

            moveTransition!.Hide();
            Send(new TriggerAudio(leavingSound));
            yield return new WaitSeconds(LeavingTime);
        }

        // shows the empty chair. With stopLeave, this routine would stop itself
        SetKickedVisual(stopLeave: false);

        // the portrait returns with the empty chair
        if (isPlayerBidding)
            moveTransition!.Show();
        Send(new OnAuctionBidderLeft(bidderIndex));
    }

    /// <summary>Lets the winner speak, then prepares the portrait for the next storage unit.</summary>
    async Task OnAuctionClosed(OnAuctionClosed e)
    {
        if (e.winner == bidderIndex)
        {
            // lets this bidder speak even if another one is speaking, because this bidder has won
            preparingDialog = false;
            SpeechState.IsBidderSpeaking = false;
            SayComment(CharacterInteractionType.BID_WIN_AUCTION_UNIT);
            await Wait.Seconds(ClosingTime);
        }

        if (!IsDestroyed)
            PrepareForNextUnit();
    }

    /// <summary>Ends all reactions and comments, shows the face again, and forgets what has happened during the bidding.</summary>
    void PrepareForNextUnit()
    {
        StopRoutine(Reaction);
        StopRoutine(EndDialogWithDelay);
        StopKickThinking();
        reactionView.DisableReactions();
        ShowFace(true);
        if (isKicked)
            ReturnAfterKick();

        walletGroup.SetActive(false);
        walletUpdatableValues.ForEach(static value => value.SetValue(0));
        StopRoutine(Leave);
        moveTransition?.Show();
        highestBidMark?.SetActive(false);
        HideDialog();

        bidsOverWallet = otherBotsThatLeft = 0;
        isHavingBidReaction = isLeaving = playerPassed = autoBidding = triggeredFirstValueDialog = hadGoingOnce = preparingDialog = false;
        SpeechState.IsBidderSpeaking = false;
    }

    void ReturnAfterKick()
    {
        isKicked = false;
        if (Character is { } character)
            LoadBidderIcon(character).Forget();
        kickedGroup.SetActive(false);
    }

    // --- reactions

    public void TriggerAnimation(string triggerName) => bidderAnimations.SetTrigger(triggerName);

    public void Shake() => StartRoutine(nameof(Shake), RunShake());

    IEnumerator RunShake()
    {
        // if an earlier shake is still running, the portrait must return to where it was before that one
        restingPosition ??= Object.LocalPosition;
        Object.TweenPositionShake(shakeDurationInSeconds, maxOffset: new(shakeIntensity, shakeIntensity, 0), joltsPerSecond: 25, fades: false);
        yield return new WaitSeconds(shakeDurationInSeconds);

        Object.LocalPosition = restingPosition.Value;
        restingPosition = null;
    }

    void TriggerReaction(BidderReactionTrigger trigger) => StartRoutine(Reaction, PlayReaction(trigger));

    /// <summary>Shakes the portrait, and shows a sign beside it for a moment.</summary>
    IEnumerator PlayReaction(BidderReactionTrigger trigger)
    {
        if (isKicked)
            yield break;

        var isReactionToOutbid = trigger == BidderReactionTrigger.BID_OVER_BID;
        if (isReactionToOutbid)
            isHavingBidReaction = true;
        Shake();
        SetReaction(trigger);
        yield return new WaitSeconds(reactionDurationInSeconds);

        reactionView.DisableReactions();
        if (isReactionToOutbid)
            isHavingBidReaction = false;
    }

    void SetReaction(BidderReactionTrigger trigger) => reactionView.SetReaction(RandomUtils.GetRandomFromList(bidderReactions[trigger]));

    /// <summary>Shows a sign beside the portrait until the next reaction, or removes it.</summary>
    void SetBidderReaction(TriggerSetBidderReaction e)
    {
        if (e.trigger == BidderReactionTrigger.NONE)
        {
            reactionView.DisableReactions();
            return;
        }

        SetReaction(e.trigger);
        if (e.doShake)
            Shake();

        // in a Dutch auction, the rival's expression also shows how eager the rival is to bid
        if (e.trigger >= BidderReactionTrigger.DUTCH_0)
            SetExpression(bidderReactions[e.trigger][0], autoHide: false);
    }
}
