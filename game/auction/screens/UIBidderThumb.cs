namespace Vantor.UI;

/// <summary>The portrait of a bidder in an auction. It shows the bidder's facial expressions and comments.</summary>
public partial class UIBidderThumb : Component
{
    const string LEAVE_KEY_FORMAT = "bot_leave_{0}", Leave = "Leave", Reaction = "Reaction", ChangeFace = "ChangeFace", ShowSign = "ShowSign";
    const int BIDS_OVER_WALLET_TO_LEAVE = 2, BIDS_WITHOUT_PLAYER_TO_COMMENT = 5, BIDS_BY_PLAYER_TO_COMMENT = 5, LeaveLines = 3;
    const float SECONDS_TO_HIDE_PERSONALITY = 1.5f, ClosingTime = 1;

    /// <summary>The seconds between the same reaction of two neighbouring bidders, so that they don't all react at once.</summary>
    const float SecondsBetweenBidders = 0.16f;

    /// <summary>The seconds between two bidders who give up because of the price. All four have given up before the sale.</summary>
    const float SecondsBetweenLeavers = 0.45f;

    /// <summary>When the first rival looks thoughtful after the player's bid, and how much later each of the others does so.</summary>
    const float FirstThoughtSeconds = 0.3f, SecondsBetweenThoughts = 0.35f;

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

    /// <summary>The expressions of the signs that can appear beside the portrait after each trigger.</summary>
    public Dictionary<BidderReactionTrigger, List<ExpressionType>> bidderReactions = usualReactions;
    public int minBidsToReact = 3;
    public float reactionDurationInSeconds = 1.3f, shakeDurationInSeconds = 0.4f, shakeIntensity = 8;
    public List<UpdatableValue> walletUpdatableValues = [];

    /// <summary>The transitions that move the bidder off the screen and back. If moveTransition is null, the bidder always stays visible.</summary>
    public BaseTransition? moveTransition, moveTransition2;
    public PlayAudioData leavingSound = new() { audioClip = AudioList.CHARACTER_SWIPE_VAR3 };

    public bool isKickPage;

    /// <summary>
    /// True if the portrait only shows the bidder, for example on the page where the player chooses a rival to kick out. It then neither reacts nor speaks.
    /// </summary>
    public bool IsOnlyPicture { get => isKickPage; set => isKickPage = value; }

    /// <summary>The object that stays in its place on the page while the portrait moves.</summary>
    public SceneObject Frame => Object.Parent!;

    /// <summary>The mark that is shown while this bidder has the highest bid.</summary>
    public SceneObject? highestBidMark;

    readonly Listeners listeners = new();
    GameplayType gameplayType;
    bool isKicked, isHavingBidReaction, isLeaving, playerPassed, autoBidding, triggeredFirstValueDialog, hadGoingOnce, preparingKick;
    int bidsOverWallet, otherBotsThatLeft;

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    BidderBot? bidderBot => bidderIndex < 0 ? null : Gameplay.bidderBots.ElementAtOrDefault(bidderIndex);

    CharacterData? Character => bidderIndex < 0 ? null : Gameplay.characterData.ElementAtOrDefault(bidderIndex);

    bool IsPlayer => bidderIndex == Gameplay.GetPlayerIndex() && Gameplay.bidderPlayer is not null;

    /// <summary>True while the player takes part in the bidding. During automatic bidding, the game makes the player's bids.</summary>
    bool IsPlayerBidding => !playerPassed || autoBidding;

    /// <summary>How much later than the first bidder this one reacts to something that all bidders notice. Never negative, also if there is no bidder yet.</summary>
    float ReactionDelaySeconds => Math.Max(0, bidderIndex) * SecondsBetweenBidders;

    /// <summary>True while the portrait shows the sign "Out", because the bidder has given up or was kicked out.</summary>
    bool HasGivenUp { get => isKicked; set => isKicked = value; }

    protected override void OnCreated() => gameplayType = Gameplay.selectedAuction.gameplayType;

    protected override void OnEnabled()
    {
        reactionView.DisableReactions();

        // all bidders react to these events
        listeners
            .Add<OnAuctionClosed>(e => OnAuctionClosed(e).Forget())
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionPlayerPassed>(OnPlayerPassed)
            .Add<OnAuctionNextBidAnnounced>(_ => OnNextBidAnnounced())
            .Add<OnAuctionBidderLeft>(OnAuctionBidderLeft)
            .Add<OnBidOrPassAuctionOpened>(e => SetBidderAuctionThoughtText(e.bidderIndex));

        // each of these events concerns only one bidder
        listeners
            .Add<OnAuctionGoingOnce>(e => RunIfThisBidder(e.lastBidder, () => hadGoingOnce = true))
            .Add<OnAuctionGoingOnce>(e => GiveUpIfTooExpensive(e.lastBidder))
            .Add<OnAuctionGoingTwice>(e => RunIfThisBidder(e.lastBidder, LookForwardToWinning))
            .Add<OnAuctionGoingTwice>(e => HesitateOrGiveUp(e.lastBidder))
            .Add<TriggerSetBidderReaction>(e => RunIfThisBidder(e.bidderIndex, () => StartRoutine(ShowSign, SetBidderReactionInTurn(e))))
            .Add<OnPowerUpWalletUsed>(e => RunIfThisBidder(e.bidderIndex, () => ShowWallet(e.minValue, e.maxValue)))
            .Add<OnBotWillUseKick>(e => RunIfThisBidder(e.bidderIndex, OnWillUseKick))
            .Add<OnBotUsedKick>(e => RunIfThisBidder(e.bidderIndex, StopKickThinking))
            .Add<TriggerAuctionKickBidder>(e => RunIfThisBidder(e.bidderIndex, OnKicked));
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

    /// <summary>Looks thoughtful while another bidder is about to win. A rival for whom the price is too high gives up instead.</summary>
    void HesitateOrGiveUp(int lastBidder)
    {
        GiveUpIfTooExpensive(lastBidder);
        if (!isLeaving && ReactsToCallFor(lastBidder))
            StartRoutine(ChangeFace, ChangeFaceAfterMoment(ExpressionType.THOUGHTFUL));
    }

    /// <summary>Lets a rival for whom the price is too high give up. If several do so, they follow one another.</summary>
    void GiveUpIfTooExpensive(int lastBidder)
    {
        var givesUp = ReactsToCallFor(lastBidder) && !IsOnlyPicture && bidderBot is { } bot && CanLeaveBecauseOfPrice(bot);
        if (!givesUp)
            return;

        // from now on, the rival makes no comment that would soon be cut off
        isLeaving = true;
        StartRoutine(Leave, GiveUpInTurn());
    }

    IEnumerator GiveUpInTurn()
    {
        yield return new WaitSeconds(bidderIndex * SecondsBetweenLeavers);
        GiveUp();
    }

    /// <summary>Checks whether this bidder reacts when the auctioneer is about to sell to somebody. After the player has passed, nobody does.</summary>
    bool ReactsToCallFor(int lastBidder) => lastBidder != bidderIndex && IsPlayerBidding;

    /// <summary>
    /// Shows a facial expression after a moment that is different for each bidder, so that their faces don't all change at once. Does nothing if the bidder has
    /// left or begun a comment by then.
    /// </summary>
    IEnumerator ChangeFaceAfterMoment(ExpressionType expression)
    {
        yield return new WaitSeconds(ReactionDelaySeconds);
        if (!HasGivenUp && !preparingDialog)
            SetExpression(expression, autoHide: true);
    }

    /// <summary>Shows how much money the rival has: a range, or a single number if both values are the same.</summary>
    void ShowWallet(int minValue, int maxValue)
    {
        const int noMaximum = 0;
        var isRange = minValue != maxValue;
        walletGroup.SetActive(true);
        foreach (var value in walletUpdatableValues)
            value.SetValue(minValue, isRange ? maxValue : noMaximum, doFeedback: true);
    }

    void OnPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;

        // a rival doesn't kick out a player who no longer bids
        if (!IsPlayerBidding)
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

        // after the player has passed, the bids are too fast, so the screen of the bidding chooses those that are shown
        if (IsPlayerBidding)
            highestBidMark?.SetActive(isOwnBid);

        var bot = bidderBot;
        if (IsOnlyPicture || IsPlayer || bot?.auctionUnitModel is not { } unit)
            return;

        if (isOwnBid)
        {
            if (IsPlayerBidding)
                ShowOwnBid();
            CommentOnBid(e.bidder, unit);
        }
        else
            ReactToBidOfOther(e.bidder, bot, unit);
    }

    /// <summary>Raises the hands and lets the portrait swell.</summary>
    void ShowOwnBid()
    {
        StopRoutine(EndDialogWithDelay);
        StopRoutine(ChangeFace);
        SetExpression(ExpressionType.HAPPY, autoHide: true);
        TriggerAnimation("bid");
    }

    /// <summary>Shows one of the fast bids after the player has passed: marks this bidder as the highest one, or removes the mark.</summary>
    public void ShowFastBid(bool isOwnBid)
    {
        highestBidMark?.SetActive(isOwnBid);
        if (isOwnBid)
            ShowOwnBid();
        else if (!HasGivenUp)
            SetNeutralExpression();
    }

    /// <summary>Lets the rival comment on another bidder's bid, or leave if the price is too high.</summary>
    void ReactToBidOfOther(Bidder otherBidder, BidderBot bot, ClassicAuctionUnitModel unit)
    {
        if (gameplayType == GameplayType.DUTCH)
        {
            // the first bid has won the storage unit, so there is no time for a comment
            TriggerPersonalityOnly(CharacterInteractionType.BID_THINK_ABOUT_QUIT, autoHide: true);
            return;
        }

        if (CanLeaveBecauseOfPrice(bot))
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

        CommentOnBid(otherBidder, unit);
    }

    /// <summary>Checks whether the price is too high for the rival. A rival who is going to kick out the player stays in spite of the price.</summary>
    bool CanLeaveBecauseOfPrice(BidderBot bot)
    {
        var canLeave = moveTransition is not null && !isLeaving && !HasGivenUp;
        var isGoingToKick = preparingKick || bot.WillUseKickOnThisUnit;
        return canLeave && !isGoingToKick && !bot.HasMoneyToBid;
    }

    /// <summary>Lets the rival react to being outbid, or say something about how often the player bids.</summary>
    void CommentOnBid(Bidder lastBidder, ClassicAuctionUnitModel unit)
    {
        var wasOutbid = unit.secondToLastBidder == bidderIndex && unit.lastBidder != bidderIndex;
        if (wasOutbid)
            ReactToBeingOutbid(unit);
        else if (lastBidder is BidderBot && unit is { bidsByPlayer: 0, bidsWithoutPlayer: BIDS_WITHOUT_PLAYER_TO_COMMENT })
            SayComment(CharacterInteractionType.BID_PLAYER_NOT_BID);
        else if (lastBidder is BidderPlayer && unit.bidsByPlayer == BIDS_BY_PLAYER_TO_COMMENT)
            SayComment(CharacterInteractionType.BID_PLAYER_LOT_BID);
        else if (lastBidder is BidderPlayer)
            StartRoutine(ThinkAboutPlayersBid(unit));
    }

    /// <summary>Looks thoughtful for a moment. The rivals do so one after another, unless one of them has already outbid the player.</summary>
    IEnumerator ThinkAboutPlayersBid(ClassicAuctionUnitModel unit)
    {
        // another one begins after each bid
        var turn = (bidderIndex + unit.totalBids) % Gameplay.bidderBots.Length;
        yield return new WaitSeconds(FirstThoughtSeconds + turn * SecondsBetweenThoughts);
        if (unit.lastBidderIsPlayer && !HasGivenUp && !preparingDialog)
            SetExpression(ExpressionType.THOUGHTFUL, autoHide: true);
    }

    void ReactToBeingOutbid(ClassicAuctionUnitModel unit)
    {
        if (!isHavingBidReaction && unit.totalBids >= minBidsToReact)
            TriggerReaction(BidderReactionTrigger.BID_OVER_BID);

        // the rival speaks if the own bid had almost won. Otherwise only the face changes for a moment
        var hadAlmostWon = hadGoingOnce;
        if (hadAlmostWon)
            SayComment(CharacterInteractionType.BID_OTHER_BID_TOP_MY);
        else
            TriggerPersonalityOnly(CharacterInteractionType.BID_OTHER_BID_TOP_MY, autoHide: true);
        hadGoingOnce = false;
    }

    /// <summary>Lets this rival say something if all other rivals have left the bidding.</summary>
    void OnAuctionBidderLeft(OnAuctionBidderLeft e)
    {
        if (e.bidderIndex == bidderIndex)
            return;

        otherBotsThatLeft++;
        var otherRivalCount = Gameplay.bidderBots.Length - 1;
        var haveAllOthersLeft = otherBotsThatLeft == otherRivalCount;
        if (haveAllOthersLeft && !isLeaving)
            SayComment(CharacterInteractionType.BID_OTHERS_BOT_QUIT);
    }

    /// <summary>Lets the rival say goodbye, then darkens the portrait. If the player no longer bids, the rival says nothing.</summary>
    IEnumerator LeaveAuction()
    {
        if (IsPlayerBidding)
        {
            yield return new WaitSeconds(World.Random.NextSingle());
            SayGoodbye();
            yield return RunAfterDelay(HideDialog);
            Send(new TriggerAudio(leavingSound));
        }

        GiveUp();
    }

    void GiveUp()
    {
        isLeaving = true;
        DarkenFace();
        Send(new OnAuctionBidderLeft(bidderIndex));
    }

    void SayGoodbye()
    {
        // shows a thoughtful face instead of that of an earlier reaction
        SetExpression(ExpressionType.THOUGHTFUL, autoHide: true);
        var goodbyeKey = string.Format(CultureInfo.InvariantCulture, LEAVE_KEY_FORMAT, World.Random.Next(1, LeaveLines + 1));
        Send(new TriggerBidderDialogue(bidderIndex, doShow: true, StringTables.GetNextWording(TextTables.Auction, goodbyeKey)));
    }

    /// <summary>Lets the winner speak, then prepares the portrait for the next storage unit.</summary>
    async Task OnAuctionClosed(OnAuctionClosed e)
    {
        var hasWon = e.winner == bidderIndex;
        if (hasWon)
        {
            // the winner can speak at once, even if this bidder or another one is still making a comment
            preparingDialog = false;
            SpeechState.IsBidderSpeaking = false;
            highestBidMark?.SetActive(true);
            SayComment(CharacterInteractionType.BID_WIN_AUCTION_UNIT);
            await Wait.Seconds(ClosingTime);
        }

        if (IsDestroyed)
            return;

        PrepareForNextUnit();
        var hasLost = !hasWon && e.winner >= 0;
        if (hasLost)
            LookDisappointed();
    }

    /// <summary>Looks surprised or angry for a moment. Neighbours do it differently.</summary>
    void LookDisappointed() =>
        StartRoutine(ChangeFace, ChangeFaceAfterMoment(bidderIndex % 2 == 0 ? ExpressionType.SURPRISED : ExpressionType.ANGRY));

    /// <summary>Ends all reactions and comments, lets a bidder who has left return, and forgets what has happened during the bidding.</summary>
    void PrepareForNextUnit()
    {
        StopReactionsAndComments();
        ReturnToSeat();
        highestBidMark?.SetActive(false);
        walletGroup.SetActive(false);
        walletUpdatableValues.ForEach(static value => value.SetValue(0));
        ForgetBidding();
    }

    void StopReactionsAndComments()
    {
        StopRoutine(Reaction);
        StopRoutine(EndDialogWithDelay);
        StopKickThinking();
        reactionView.DisableReactions();
        HideDialog();
    }

    /// <summary>Shows a bidder who has left again. Also cancels the routine in which a bidder is just leaving.</summary>
    void ReturnToSeat()
    {
        StopRoutine(Leave);
        ShowFace(isShown: true);
        if (HasGivenUp)
            RemoveOutSign();
        moveTransition?.Show();
    }

    void ForgetBidding()
    {
        bidsOverWallet = 0;
        otherBotsThatLeft = 0;
        playerPassed = false;
        autoBidding = false;
        hadGoingOnce = false;
        triggeredFirstValueDialog = false;
        isHavingBidReaction = false;
        isLeaving = false;
        preparingDialog = false;
        SpeechState.IsBidderSpeaking = false;
    }

    // --- reactions

    public void TriggerAnimation(string triggerName) => bidderAnimations.SetTrigger(triggerName);

    public void Shake() =>
        Object.TweenPositionShake(shakeDurationInSeconds, maxOffset: new(shakeIntensity, shakeIntensity, 0), joltsPerSecond: 25, fades: false);

    void TriggerReaction(BidderReactionTrigger trigger) => StartRoutine(Reaction, PlayReaction(trigger));

    /// <summary>Shakes the portrait, and shows a sign beside it for a moment.</summary>
    IEnumerator PlayReaction(BidderReactionTrigger trigger)
    {
        if (HasGivenUp || !IsPlayerBidding)
            yield break;

        // a rival who is outbid again during this reaction doesn't begin another one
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

    /// <summary>Shows one of the signs for a reaction, chosen at random.</summary>
    void SetReaction(BidderReactionTrigger trigger) => reactionView.SetReaction(RandomUtils.GetRandomFromList(bidderReactions[trigger]));

    /// <summary>Removes the sign beside the portrait at once, or shows another one. In a Dutch auction, several rivals get a new sign at the same price, so they
    /// change one after another.</summary>
    IEnumerator SetBidderReactionInTurn(TriggerSetBidderReaction e)
    {
        var isRemoved = e.trigger == BidderReactionTrigger.NONE;
        if (!isRemoved)
            yield return new WaitSeconds(ReactionDelaySeconds);
        if (!HasGivenUp)
            SetBidderReaction(e);
    }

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

        // in a Dutch auction, the sign shows how eager the rival is to bid. The face then gets the same expression as the sign
        var showsEagerness = e.trigger is >= BidderReactionTrigger.DUTCH_0 and <= BidderReactionTrigger.DUTCH_4;
        if (showsEagerness)
        {
            var expressionOfSign = bidderReactions[e.trigger].Single();
            SetExpression(expressionOfSign, autoHide: false);
        }
    }
}
