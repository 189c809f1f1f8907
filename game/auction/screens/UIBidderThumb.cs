namespace Vantor.UI;

/// <summary>One bidder's portrait: his face and colours of the moment, what he says, and how he leaves when it gets too dear for him.</summary>
public partial class UIBidderThumb : Component
{
    const string CHARACTER_ICON_FORMAT = "{0}_char_icon", LEAVE_KEY_FORMAT = "bot_leave_{0}", EndExpressionWithDelay = "EndExpressionWithDelay",
        EndDialogWithDelay = "EndDialogWithDelay", Leave = "Leave", Reaction = "Reaction", KickThinking = "KickThinking";

    const int BIDS_OVER_WALLET_TO_THINK = 1, BIDS_OVER_WALLET_TO_LEAVE = 2, BIDS_WITHOUT_PLAYER_TO_COMMENT = 5, BIDS_BY_PLAYER_TO_COMMENT = 5, LeaveLines = 3;
    const float SECONDS_TO_HIDE_PERSONALITY = 1.5f, ClosingTime = 1, LeavingTime = 0.3f;

    /// <summary>Who has the floor in this world: while one speaks, the others only make faces.</summary>
    sealed class Floor
    {
        public bool IsTaken;
    }

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> settingsBidderBot = new();
    public AddressableScriptableReference<SettingsCharactersScriptable> settingsCharacters = new();

    public Image bidderIcon = null!, bidderShadowIcon = null!, bidderOutlineIcon = null!;
    public int bidderIndex = -1;
    public SceneObject kickedGroup = null!, kickSelectGroup = null!, walletGroup = null!, kickThinking = null!;

    /// <summary>Empties while he prepares to throw somebody out.</summary>
    public Rect kickThinkingBar = null!;
    public ReactionsView reactionView = null!;
    public Animator bidderAnimations = null!;
    public Graphic bidderBgGlow = null!;
    public Shape backgroundGradient = null!;
    public Dictionary<BidderReactionTrigger, List<ExpressionType>> bidderReactions = [];
    public int minBidsToReact = 3;
    public float reactionDurationInSeconds = 1.3f, shakeDurationInSeconds = 0.4f, shakeIntensity = 8;
    public List<UpdatableValue> walletUpdatableValues = [];

    /// <summary>Takes him off the screen and back; without it he never leaves.</summary>
    public BaseTransition? moveTransition, moveTransition2;
    public PlayAudioData leavingSound = new() { audioClip = AudioList.CHARACTER_SWIPE_VAR1 };

    /// <summary>Stands on a page that only asks whom to throw out: it neither reacts nor speaks.</summary>
    public bool isKickPage;

    /// <summary>Shown while his bid is the highest.</summary>
    public SceneObject? leaderMark;

    readonly Listeners listeners = new();
    AddressableAsset<Picture>? loadedIcon;
    GameplayType gameplayType;
    Tween? kickThinkingTween;
    Vector3? restingPlace;
    bool isKicked, isHavingBidReaction, isLeaving, playerPassed, autoBidding, triggeredFirstValueDialog, hadGoingOnce, preparingKick, preparingDialog;
    int bidsOverWallet, otherBotsThatLeft;

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    Floor TheFloor => World.Slot<Floor>();

    BidderBot? bidderBot => bidderIndex < 0 ? null : Gameplay.bidderBots.ElementAtOrDefault(bidderIndex);

    CharacterData? Character => bidderIndex < 0 ? null : Gameplay.characterData.ElementAtOrDefault(bidderIndex);

    bool IsPlayer => bidderIndex == Gameplay.GetPlayerIndex() && Gameplay.bidderPlayer is not null;

    protected override void OnCreated() => gameplayType = Gameplay.selectedAuction.gameplayType;

    protected override void OnEnabled()
    {
        reactionView.DisableReactions();
        listeners
            .Add<TriggerAuctionKickBidder>(e => IfMine(e.bidderIndex, OnKicked))
            .Add<OnAuctionClosed>(e => OnAuctionClosed(e).Forget())
            .Add<OnAuctionGoingOnce>(e => IfMine(e.lastBidder, () => hadGoingOnce = true))
            .Add<OnAuctionGoingTwice>(e => IfMine(e.lastBidder, () =>
            {
                TriggerReaction(BidderReactionTrigger.GOING_TWICE);
                Comment(CharacterInteractionType.BID_GOING_TWICE_MY);
            }))
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<TriggerSetBidderReaction>(e => IfMine(e.bidderIndex, () => SetBidderReaction(e)))
            .Add<OnPowerUpWalletUsed>(e => IfMine(e.bidderIndex, () =>
            {
                walletGroup.SetActive(true);
                walletUpdatableValues.ForEach(value => value.SetValue(e.minValue, e.minValue == e.maxValue ? 0 : e.maxValue, doFeedback: true));
            }))
            .Add<OnAuctionPlayerPassed>(e =>
            {
                playerPassed = e.passed;
                autoBidding = e.autoBidding;
            })
            .Add<OnAuctionNextBidAnnounced>(_ => OnNextBidAnnounced())
            .Add<OnAuctionBidderLeft>(OnAuctionBidderLeft)
            .Add<OnBotWillUseKick>(e => IfMine(e.bidderIndex, OnWillUseKick))
            .Add<OnBotUsedKick>(e => IfMine(e.bidderIndex, StopKickThinking))
            .Add<TriggerAuctionPause>(e =>
            {
                if (kickThinkingTween is { } drain)
                    drain.IsPaused = e.pauseSettings.pauseBidBot || e.pauseSettings.pauseEverything;
            })
            .Add<OnBidOrPassAuctionOpened>(e => SetBidderAuctionThoughtText(e.bidderIndex));
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        kickedGroup.SetActive(false);
    }

    protected override void OnDestroyed() => loadedIcon?.Dispose();

    void IfMine(int index, Action act)
    {
        if (bidderIndex >= 0 && index == bidderIndex)
            act();
    }

    // --- faces and colours

    /// <summary>His everyday face.</summary>
    public Task LoadBidderIcon(CharacterData character)
    {
        if (character.GetExpression(ExpressionType.NEUTRAL)?.expressionAsset.GetResult() is { } face)
            SetBidderSprite(face);
        SetExpressionBgColor(ExpressionType.NEUTRAL);
        return Task.CompletedTask;
    }

    /// <summary>While a price falls, whoever asks whom to throw out sees again how warm each one was, and how far he may go.</summary>
    public void ShowWhatIsKnown(UIBidderThumb seat)
    {
        if (gameplayType != GameplayType.DUTCH)
            return;
        SetBidderSprite(seat.bidderIcon.Picture);
        backgroundGradient.Style = seat.backgroundGradient.Style;
        bidderBgGlow.Tint = seat.bidderBgGlow.Tint;
        foreach (var (expression, sign) in reactionView.reactionsDictionary)
            sign.SetActive(seat.reactionView.reactionsDictionary[expression].ActiveSelf);
        walletGroup.SetActive(seat.walletGroup.ActiveSelf);
        foreach (var (index, value) in walletUpdatableValues.Index())
            value.valueText.Content = seat.walletUpdatableValues[index].valueText.Content;
    }

    public async Task LoadBidderIcon(string bidderName)
    {
        loadedIcon?.Dispose();
        var icon = loadedIcon = new(string.Format(CultureInfo.InvariantCulture, CHARACTER_ICON_FORMAT, bidderName.ToLowerInvariant()));
        if (await icon.Load() is { } face && loadedIcon == icon)
            SetBidderSprite(face);
    }

    public void SetBidderSprite(Picture? face)
    {
        foreach (var image in (ReadOnlySpan<Image>)[bidderIcon, bidderShadowIcon, bidderOutlineIcon])
            image.Picture = face;
        ShowFace(true);
    }

    void ShowFace(bool isShown) => bidderIcon.Enabled = bidderShadowIcon.Enabled = isShown;

    public void ShowOutline(bool show) => bidderOutlineIcon.Enabled = show;

    public void SetExpressionBgColor(ExpressionType expression)
    {
        var colours = settingsCharacters.Value.Data.GetExpressionColor(expression);
        backgroundGradient.Style = backgroundGradient.Style with { Fill = colours.firstColor, FillBelow = colours.secondColor };
        bidderBgGlow.Tint = colours.shineColor;
    }

    public void SetExpression(ExpressionType expression, bool autoHide)
    {
        StopRoutine(EndExpressionWithDelay);
        if ((Character?.GetExpression(expression) ?? Character?.GetExpression(ExpressionType.NEUTRAL))?.expressionAsset.GetResult() is { } face)
            SetBidderSprite(face);
        SetExpressionBgColor(expression);
        if (autoHide)
            StartRoutine(EndExpressionWithDelay, Later(SetNeutralExpression));
    }

    void SetNeutralExpression()
    {
        if (Character?.GetExpression(ExpressionType.NEUTRAL)?.expressionAsset.GetResult() is { } face && !isKicked)
            SetBidderSprite(face);
        SetExpressionBgColor(ExpressionType.NEUTRAL);
    }

    static IEnumerator Later(Action act)
    {
        yield return new WaitSeconds(SECONDS_TO_HIDE_PERSONALITY);
        act();
    }

    public void SetBidderIndex(int index) => bidderIndex = index;

    public void ResetBidderIndex() => bidderIndex = -1;

    /// <summary>Shows who bought the present unit.</summary>
    public Task FillBotCollect()
    {
        bidderIndex = Math.Max(0, Gameplay.GetCurrentUnit().GetBuyer());
        return Character is { } character ? LoadBidderIcon(character) : Task.CompletedTask;
    }

    // --- words

    bool CanChangePersonalityDialog(CharacterInteractionType interaction) =>
        bidderIndex >= 0 && !IsPlayer && !isKickPage && !isKicked && !preparingDialog && (!preparingKick || interaction == CharacterInteractionType.BID_WILL_USE_BOOT);

    void Comment(CharacterInteractionType interaction, float secondsDelay = 0, float secondsDelayVariation = 0) =>
        TriggerPersonalityAndDialog(interaction, secondsDelay, secondsDelayVariation, autoHide: true).Forget();

    public async Task TriggerPersonalityAndDialog(CharacterInteractionType interaction, float secondsDelay, float secondsDelayVariation, bool autoHide)
    {
        if (!CanChangePersonalityDialog(interaction))
            return;
        preparingDialog = true;
        SetExpression(HelperCharacter.GetExpressionTypeByInteractionType(interaction, gameplayType), autoHide);
        var seconds = secondsDelay + secondsDelayVariation * (World.Random.NextSingle() * 2 - 1);
        if (seconds > 0)
            await Wait.Seconds(seconds);
        if (!IsDestroyed)
            await SetDialogText(interaction, autoHide);
    }

    public void TriggerPersonalityOnly(CharacterInteractionType interaction, bool autoHide)
    {
        if (CanChangePersonalityDialog(interaction))
            SetExpression(HelperCharacter.GetExpressionTypeByInteractionType(interaction, gameplayType), autoHide);
    }

    public async Task SetDialogText(CharacterInteractionType interaction, bool autoHide)
    {
        if (GetPersonalityDialog(interaction) is { } text && !TheFloor.IsTaken)
        {
            SetAudio(interaction);
            await SetDialogText(bidderIndex, true, autoHide, text, HelperCharacter.GetExpressionTypeByInteractionType(interaction, gameplayType));
        }
        preparingDialog = false;
    }

    public string? GetPersonalityDialog(CharacterInteractionType interaction) => IsPlayer || Character is not { } character
        ? null
        : HelperCharacter.GetLocalizedCharacterMoodInteraction(CharacterInteractionSource.AUCTION, character.characterMood, interaction, settingsCharacters.Value);

    public async Task SetDialogText(int index, bool doShow, bool autoHide, string text, ExpressionType expression)
    {
        var floor = TheFloor;
        if (floor.IsTaken)
            return;
        floor.IsTaken = true;
        StopRoutine(EndDialogWithDelay);
        Send(new TriggerBidderDialogue(index, doShow, text, expression));
        if (autoHide)
            StartRoutine(EndDialogWithDelay, Later(HideDialog));
        await Wait.Seconds(SECONDS_TO_HIDE_PERSONALITY);
        floor.IsTaken = false;
    }

    void HideDialog() => Send(new TriggerBidderDialogue(bidderIndex, false));

    public void SetAudio(CharacterInteractionType interaction)
    {
        if (Character?.GetAudio(interaction)?.audioAsset.GetResult() is { } voice)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = voice }));
    }

    public void SetBidderAuctionThoughtText(int index)
    {
        SetExpression(ExpressionType.THOUGHTFUL, autoHide: false);
        if (index == bidderIndex)
            SetDialogText(index, true, true, HelperCharacter.GetBidderAuctionThoughtText(settingsCharacters.Value), ExpressionType.THOUGHTFUL).Forget();
    }

    void StopEndWithDelayAndHideDialog()
    {
        StopRoutine(EndDialogWithDelay);
        StopRoutine(EndExpressionWithDelay);
        HideDialog();
    }

    // --- the bidding

    void OnNextBidAnnounced()
    {
        if (triggeredFirstValueDialog || gameplayType is GameplayType.BID_OR_PASS or GameplayType.DUTCH)
            return;
        triggeredFirstValueDialog = true;
        Comment(CharacterInteractionType.BID_FIRST_VALUE, 1, 0.5f);
    }

    void OnAuctionBid(OnAuctionBid e)
    {
        var isMine = e.bidder.bidderIndex == bidderIndex;
        leaderMark?.SetActive(isMine);
        if (isKickPage || IsPlayer || bidderBot is not { auctionUnitModel: { } unit } bot)
            return;
        if (isMine)
        {
            StopRoutine(EndDialogWithDelay);
            StopRoutine(EndExpressionWithDelay);
            SetNeutralExpression();
            TriggerAnimation("bid");
        }
        else if (gameplayType == GameplayType.DUTCH)
        {
            Comment(CharacterInteractionType.BID_THINK_ABOUT_QUIT);
            return;
        }
        else if (!isLeaving && moveTransition is not null && !isKicked && !preparingKick && !bot.HasMoneyToBid && !bot.WillUseKickOnThisUnit)
        {
            bidsOverWallet++;
            if (bidsOverWallet >= BIDS_OVER_WALLET_TO_LEAVE)
            {
                isLeaving = true;
                StartRoutine(Leave, LeaveAuction());
            }
            else if (bidsOverWallet == BIDS_OVER_WALLET_TO_THINK)
            {
                Comment(CharacterInteractionType.BID_THINK_ABOUT_QUIT);
                return;
            }
        }
        if (unit.secondToLastBidder == bidderIndex && unit.lastBidder != bidderIndex)
            OnOutbid(unit);
        else if (unit.bidsByPlayer == 0 && unit.bidsWithoutPlayer == BIDS_WITHOUT_PLAYER_TO_COMMENT && e.bidder is BidderBot)
            Comment(CharacterInteractionType.BID_PLAYER_NOT_BID);
        else if (unit.bidsByPlayer == BIDS_BY_PLAYER_TO_COMMENT && e.bidder is BidderPlayer)
            Comment(CharacterInteractionType.BID_PLAYER_LOT_BID);
    }

    void OnOutbid(ClassicAuctionUnitModel unit)
    {
        if (!isHavingBidReaction && unit.totalBids >= minBidsToReact)
            TriggerReaction(BidderReactionTrigger.BID_OVER_BID);
        if (hadGoingOnce)
            Comment(CharacterInteractionType.BID_OTHER_BID_TOP_MY);
        else
            TriggerPersonalityOnly(CharacterInteractionType.BID_OTHER_BID_TOP_MY, autoHide: true);
        hadGoingOnce = false;
    }

    void OnAuctionBidderLeft(OnAuctionBidderLeft e)
    {
        if (e.bidderIndex != bidderIndex && ++otherBotsThatLeft == Gameplay.bidderBots.Length - 1 && !isLeaving)
            Comment(CharacterInteractionType.BID_OTHERS_BOT_QUIT);
    }

    IEnumerator LeaveAuction()
    {
        var isSeen = !playerPassed || autoBidding;
        if (isSeen)
        {
            yield return new WaitSeconds(World.Random.NextSingle());
            // whatever he has just laughed about
            SetExpression(ExpressionType.THOUGHTFUL, autoHide: true);
            var line = string.Format(CultureInfo.InvariantCulture, LEAVE_KEY_FORMAT, World.Random.Next(1, LeaveLines + 1));
            Send(new TriggerBidderDialogue(bidderIndex, true, StringTables.GetNextWording(Texts.Auction, line)));
            yield return Later(HideDialog);
            moveTransition!.DoTween(false);
            Send(new TriggerAudio(leavingSound));
            yield return new WaitSeconds(LeavingTime);
        }
        SetKickedVisual(stopLeave: false);
        if (isSeen)
            moveTransition!.DoTween(true);
        Send(new OnAuctionBidderLeft(bidderIndex));
    }

    async Task OnAuctionClosed(OnAuctionClosed e)
    {
        if (e.winner == bidderIndex)
        {
            // whatever is being said: this is his moment
            preparingDialog = TheFloor.IsTaken = false;
            Comment(CharacterInteractionType.BID_WIN_AUCTION_UNIT);
            await Wait.Seconds(ClosingTime);
        }
        if (IsDestroyed)
            return;
        StopRoutine(Reaction);
        StopRoutine(EndDialogWithDelay);
        StopKickThinking();
        isHavingBidReaction = false;
        reactionView.DisableReactions();
        ShowFace(true);
        if (isKicked)
        {
            isKicked = false;
            if (Character is { } character)
                LoadBidderIcon(character).Forget();
            kickedGroup.SetActive(false);
        }
        walletGroup.SetActive(false);
        walletUpdatableValues.ForEach(static value => value.SetValue(0));
        StopRoutine(Leave);
        moveTransition?.DoTween(true);
        leaderMark?.SetActive(false);
        HideDialog();
        bidsOverWallet = otherBotsThatLeft = 0;
        isLeaving = preparingKick = playerPassed = autoBidding = triggeredFirstValueDialog = hadGoingOnce = preparingDialog = false;
        TheFloor.IsTaken = false;
    }

    // --- reactions

    public void TriggerAnimation(string triggerName) => bidderAnimations.SetTrigger(triggerName);

    public void Shake() => StartRoutine(nameof(Shake), ShakeForAWhile());

    IEnumerator ShakeForAWhile()
    {
        var place = restingPlace ??= Object.LocalPosition;
        Object.TweenShake(shakeDurationInSeconds, new(shakeIntensity, shakeIntensity, 0), 25, fades: false);
        yield return new WaitSeconds(shakeDurationInSeconds);
        Object.LocalPosition = place;
        restingPlace = null;
    }

    void TriggerReaction(BidderReactionTrigger trigger) => StartRoutine(Reaction, React(trigger));

    IEnumerator React(BidderReactionTrigger trigger)
    {
        if (isKicked)
            yield break;
        isHavingBidReaction |= trigger == BidderReactionTrigger.BID_OVER_BID;
        Shake();
        SetReaction(trigger);
        yield return new WaitSeconds(reactionDurationInSeconds);
        reactionView.DisableReactions();
        isHavingBidReaction &= trigger != BidderReactionTrigger.BID_OVER_BID;
    }

    void SetReaction(BidderReactionTrigger trigger) => reactionView.SetReaction(RandomUtils.GetRandomFromList(bidderReactions[trigger]));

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
        // while a price falls, the whole face tells how warm he gets
        if (e.trigger >= BidderReactionTrigger.DUTCH_0)
            SetExpression(bidderReactions[e.trigger][0], autoHide: false);
    }

    // --- throwing out, and being thrown out

    void OnWillUseKick()
    {
        preparingKick = true;
        Comment(CharacterInteractionType.BID_WILL_USE_BOOT);
        StartRoutine(KickThinking, ThinkAboutKick());
    }

    IEnumerator ThinkAboutKick()
    {
        yield return new WaitSeconds(SECONDS_TO_HIDE_PERSONALITY);
        kickThinking.SetActive(true);
        kickThinkingBar.AnchorMax = Vector2.One;
        kickThinkingTween = kickThinkingBar.TweenValue(() => kickThinkingBar.AnchorMax.X, 0, share => kickThinkingBar.AnchorMax = new(share, 1),
            settingsBidderBot.Value.Data.powerUps.kick.secondsToUse - SECONDS_TO_HIDE_PERSONALITY, Ease.Linear);
    }

    void StopKickThinking()
    {
        kickThinkingTween = null;
        kickThinking.SetActive(false);
        StopRoutine(KickThinking);
        preparingKick = false;
    }

    void OnKicked()
    {
        // there the boot itself takes him away
        if (isKickPage)
            return;
        SetKickedVisual(stopLeave: true);
        reactionView.DisableReactions();
        StopKickThinking();
    }

    void SetKickedVisual(bool stopLeave)
    {
        StopEndWithDelayAndHideDialog();
        isKicked = true;
        kickedGroup.SetActive(true);
        walletGroup.SetActive(false);
        ShowFace(false);
        SetExpressionBgColor(ExpressionType.ANGRY);
        if (!stopLeave)
            return;
        isLeaving = false;
        StopRoutine(Leave);
    }

    public void SetWalletGroup(bool isShown) => walletGroup.SetActive(isShown);

    public void SetKickSelectGroup(bool isShown) => kickSelectGroup.SetActive(isShown);

    public void DoMoveTransition(bool isEntered) => moveTransition?.DoTween(isEntered);

    public void DoSecondaryMoveTransition(bool isEntered) => moveTransition2?.DoTween(isEntered);
}
