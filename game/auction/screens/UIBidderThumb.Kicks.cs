namespace Vantor.UI;

/// <summary>How he throws somebody out, and is thrown out.</summary>
partial class UIBidderThumb
{
    const string KickThinking = "KickThinking";

    public SceneObject kickedGroup = null!, kickSelectGroup = null!, kickThinking = null!;

    /// <summary>Empties while he prepares to throw somebody out.</summary>
    public Rect kickThinkingBar = null!;

    Tween? kickThinkingTween;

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
