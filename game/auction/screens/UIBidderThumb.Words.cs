namespace Vantor.UI;

/// <summary>Shows the bidder's comments. A bidder says nothing while another bidder is speaking.</summary>
partial class UIBidderThumb
{
    const string EndDialogWithDelay = "EndDialogWithDelay";

    bool preparingDialog;

    BidderSpeechState CurrentTurn => World.GetSingleton<BidderSpeechState>();

    bool CanChangePersonalityDialog(CharacterInteractionType interaction) =>
        bidderIndex >= 0 && !IsPlayer && !isKickPage && !isKicked && !preparingDialog
        && (!preparingKick || interaction == CharacterInteractionType.BID_WILL_USE_BOOT);

    void SayComment(CharacterInteractionType interaction, float secondsDelay = 0, float secondsDelayVariation = 0) =>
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
        if (GetPersonalityDialog(interaction) is { } text && !CurrentTurn.IsBidderSpeaking)
        {
            SetAudio(interaction);
            await SetDialogText(bidderIndex, true, autoHide, text, HelperCharacter.GetExpressionTypeByInteractionType(interaction, gameplayType));
        }

        preparingDialog = false;
    }

    public string? GetPersonalityDialog(CharacterInteractionType interaction) => IsPlayer || Character is not { } character
        ? null
        : HelperCharacter.GetLocalizedCharacterMoodInteraction(CharacterInteractionSource.AUCTION,
            character.characterMood, interaction, settingsCharacters.Value);

    public async Task SetDialogText(int index, bool doShow, bool autoHide, string text, ExpressionType expression)
    {
        var turn = CurrentTurn;
        if (turn.IsBidderSpeaking)
            return;

        turn.IsBidderSpeaking = true;
        StopRoutine(EndDialogWithDelay);
        Send(new TriggerBidderDialogue(index, doShow, text, expression));
        if (autoHide)
            StartRoutine(EndDialogWithDelay, RunAfterDelay(HideDialog));
        await Wait.Seconds(SECONDS_TO_HIDE_PERSONALITY);
        turn.IsBidderSpeaking = false;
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

    /// <summary>Says whether a bidder is speaking at the moment. All other bidders then only change their faces.</summary>
    sealed class BidderSpeechState
    {
        public bool IsBidderSpeaking;
    }
}
