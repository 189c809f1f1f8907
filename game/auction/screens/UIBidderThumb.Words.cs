namespace Vantor.UI;

/// <summary>Shows the bidder's comments. A bidder says nothing while another bidder is speaking.</summary>
partial class UIBidderThumb
{
    const string EndDialogWithDelay = "EndDialogWithDelay";

    /// <summary>True from the moment when a comment is chosen until it has disappeared. The bidder makes no other comment during this time.</summary>
    bool preparingDialog;

    BidderSpeechState SpeechState => World.GetSingleton<BidderSpeechState>();

    /// <summary>Checks whether the bidder can make a comment now. After the player has passed, the bids are too fast for comments, so only the winner speaks.
    /// </summary>
    bool CanComment(CharacterInteractionType interaction)
    {
        var hasTime = IsPlayerBidding || interaction == CharacterInteractionType.BID_WIN_AUCTION_UNIT;
        return hasTime && CanChangePersonalityDialog(interaction);
    }

    /// <summary>Checks whether the bidder can make a comment now. A rival that prepares to kick out the player only comments on that.</summary>
    bool CanChangePersonalityDialog(CharacterInteractionType interaction)
    {
        var isRival = bidderIndex >= 0 && !IsPlayer;
        if (!isRival || IsOnlyPicture || HasGivenUp || preparingDialog)
            return false;

        return !preparingKick || interaction == CharacterInteractionType.BID_WILL_USE_BOOT;
    }

    void SayComment(CharacterInteractionType interaction, float secondsDelay = 0, float secondsDelayVariation = 0) =>
        TriggerPersonalityAndDialog(interaction, secondsDelay, secondsDelayVariation, autoHide: true).Forget();

    /// <summary>Changes the bidder's expression, shows a comment after a delay, and waits until it has disappeared.</summary>
    /// <param name="secondsDelayVariation">The delay is longer or shorter by a random time up to this one.</param>
    public async Task TriggerPersonalityAndDialog(CharacterInteractionType interaction, float secondsDelay, float secondsDelayVariation, bool autoHide)
    {
        if (!CanComment(interaction))
            return;

        // the bidder begins no other comment until this one has disappeared
        preparingDialog = true;
        ChangeFaceForComment(interaction, autoHide);

        // a random number from -1 to 1
        var randomFactor = World.Random.NextSingle() * 2 - 1;
        var seconds = secondsDelay + secondsDelayVariation * randomFactor;
        if (seconds > 0)
            await Wait.Seconds(seconds);
        if (!IsDestroyed)
            await SetDialogText(interaction, autoHide);
    }

    /// <summary>Changes the bidder's expression at once, or a moment later if all rivals react to the same thing.</summary>
    void ChangeFaceForComment(CharacterInteractionType interaction, bool autoHide)
    {
        StopRoutine(ChangeFace);
        var expression = GetExpression(interaction);
        var concernsAllRivals = interaction is CharacterInteractionType.BID_FIRST_VALUE or CharacterInteractionType.BID_THINK_ABOUT_QUIT
            or CharacterInteractionType.BID_PLAYER_NOT_BID or CharacterInteractionType.BID_PLAYER_LOT_BID;
        if (concernsAllRivals)
            StartRoutine(ChangeFace, ChangeFaceInTurn(expression, autoHide));
        else
            SetExpression(expression, autoHide);
    }

    IEnumerator ChangeFaceInTurn(ExpressionType expression, bool autoHide)
    {
        yield return new WaitSeconds(ReactionDelaySeconds);
        if (!HasGivenUp)
            SetExpression(expression, autoHide);
    }

    /// <summary>Changes the bidder's expression without a comment.</summary>
    public void TriggerPersonalityOnly(CharacterInteractionType interaction, bool autoHide)
    {
        if (CanComment(interaction))
            SetExpression(GetExpression(interaction), autoHide);
    }

    /// <summary>Lets the bidder make a comment, unless another bidder is speaking. Afterwards the bidder can make other comments again.</summary>
    public async Task SetDialogText(CharacterInteractionType interaction, bool autoHide)
    {
        var comment = GetPersonalityDialog(interaction);
        if (comment is not null && !SpeechState.IsBidderSpeaking)
        {
            SetAudio(interaction);
            await SendAndWait(new(bidderIndex, doShow: true, comment, GetExpression(interaction)), autoHide);
        }

        preparingDialog = false;
    }

    /// <summary>Returns the facial expression that suits a comment.</summary>
    ExpressionType GetExpression(CharacterInteractionType interaction) =>
        HelperCharacter.GetExpressionTypeByInteractionType(interaction, gameplayType);

    /// <summary>Returns a comment that suits the character's mood, or null if the bidder is the player.</summary>
    public string? GetPersonalityDialog(CharacterInteractionType interaction)
    {
        if (IsPlayer || Character is not { } character)
            return null;

        return HelperCharacter.GetLocalizedCharacterMoodInteraction(CharacterInteractionSource.AUCTION,
            character.characterMood, interaction, settingsCharacters.Value);
    }

    /// <summary>Shows or hides a comment of any bidder, unless another bidder is speaking.</summary>
    public Task SetDialogText(int index, bool doShow, bool autoHide, string text, ExpressionType expression) =>
        SendAndWait(new(index, doShow, text, expression), autoHide);

    /// <summary>
    /// Lets the auction's screen show or hide a speech balloon, and waits until other bidders can speak. Does nothing while another bidder is speaking.
    /// </summary>
    async Task SendAndWait(TriggerBidderDialogue balloonEvent, bool autoHide)
    {
        var speechState = SpeechState;
        if (speechState.IsBidderSpeaking)
            return;

        speechState.IsBidderSpeaking = true;
        StopRoutine(EndDialogWithDelay);
        Send(balloonEvent);
        if (autoHide)
            StartRoutine(EndDialogWithDelay, RunAfterDelay(HideDialog));

        // this is how long a comment stays visible
        await Wait.Seconds(SECONDS_TO_HIDE_PERSONALITY);
        speechState.IsBidderSpeaking = false;
    }

    void HideDialog() => Send(new TriggerBidderDialogue(bidderIndex, doShow: false));

    public void SetAudio(CharacterInteractionType interaction)
    {
        if (Character?.GetAudio(interaction)?.audioAsset.GetResult() is { } voice)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = voice }));
    }

    /// <summary>Lets this bidder look thoughtful. One of the bidders also says a thought.</summary>
    /// <param name="index">The index of the bidder who speaks.</param>
    public void SetBidderAuctionThoughtText(int index)
    {
        StartRoutine(ChangeFace, ChangeFaceInTurn(ExpressionType.THOUGHTFUL, autoHide: false));
        var isSpeaker = index == bidderIndex;
        if (isSpeaker)
            SayThought();
    }

    void SayThought()
    {
        var thought = HelperCharacter.GetBidderAuctionThoughtText(settingsCharacters.Value);
        SendAndWait(new(bidderIndex, doShow: true, thought, ExpressionType.THOUGHTFUL), autoHide: true).Forget();
    }

    void StopSpeaking() => StopEndWithDelayAndHideDialog();

    /// <summary>Hides the bidder's comment now. The routines that would hide the comment and the expression later are no longer needed.</summary>
    void StopEndWithDelayAndHideDialog()
    {
        StopRoutine(EndDialogWithDelay);
        StopRoutine(EndExpressionWithDelay);
        HideDialog();
    }

    /// <summary>Says whether a bidder is speaking at the moment. All other bidders then only change their faces.</summary>
    sealed class BidderSpeechState
    {
        public bool IsBidderSpeaking;
    }
}
