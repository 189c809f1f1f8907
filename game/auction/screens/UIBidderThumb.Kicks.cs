namespace Vantor.UI;

/// <summary>Shows on the bidder's portrait that the bidder is about to kick the player out, or has been kicked out.</summary>
partial class UIBidderThumb
{
    const string KickThinking = "KickThinking";

    /// <summary>How long the sign "Out" takes to appear on a portrait and to disappear, in seconds.</summary>
    const float OutSignFadeSeconds = 0.3f;

    public SceneObject kickedGroup = null!, kickSelectGroup = null!, kickThinking = null!;

    /// <summary>The sign "Out" on the portrait of a bidder who was kicked out or has given up.</summary>
    SceneObject OutSign => kickedGroup;

    /// <summary>The picture of a chair on the sign "Out". It is only visible if the bidder was kicked out.</summary>
    SceneObject emptyChair = null!;

    /// <summary>True if the rival has left the bidding or was kicked out, until the next storage unit.</summary>
    public bool HasLeft => OutSign.IsActiveSelf;

    /// <summary>The bar that empties while the rival prepares to kick the player out of the bidding.</summary>
    public AnchoredRect kickThinkingBar = null!;

    void OnWillUseKick()
    {
        preparingKick = true;
        SayComment(CharacterInteractionType.BID_WILL_USE_BOOT);
        StartRoutine(KickThinking, ThinkAboutKick());
    }

    /// <summary>Announces the kick with a comment, then with a bar that empties until the kick.</summary>
    IEnumerator ThinkAboutKick()
    {
        yield return WaitWithPauses(SECONDS_TO_HIDE_PERSONALITY);

        kickThinking.SetActive(true);
        var barSeconds = settingsBidderBot.Value.Data.powerUps.kick.secondsToUse - SECONDS_TO_HIDE_PERSONALITY;
        yield return WaitWithPauses(barSeconds, secondsLeft => kickThinkingBar.AnchorMax = new(secondsLeft / barSeconds, 1));
    }

    /// <summary>Waits for some seconds. No time passes while the rival is paused.</summary>
    WaitForSecondsWithPause WaitWithPauses(float seconds, Action<float>? onFrame = null) => new(() => bidderBot is { IsPaused: false }, seconds, onFrame);

    void StopKickThinking()
    {
        kickThinking.SetActive(false);
        StopRoutine(KickThinking);
        preparingKick = false;
    }

    void OnKicked()
    {
        // the page where the player chooses whom to kick out has an animation of its own
        if (IsOnlyPicture)
            return;

        // the bidder may just be leaving because of the price
        SetKickedVisual(stopLeave: true);
        StopKickThinking();
    }

    /// <summary>Shows an empty chair instead of the bidder.</summary>
    void ShowEmptyChair()
    {
        ShowOutSign(emptyChairStyle, hasChair: true);
        OutSign.Get<CanvasGroup>()!.Alpha = 1;
        ShowFace(isShown: false);
        SetExpressionBgColor(ExpressionType.ANGRY);
    }

    /// <summary>Darkens the portrait of a bidder who has given up, but stays to watch.</summary>
    void DarkenFace()
    {
        ShowOutSign(darkenedFaceStyle, hasChair: false);
        var group = OutSign.Get<CanvasGroup>()!;
        group.Alpha = 0;
        group.TweenAlpha(1, OutSignFadeSeconds);
        SetExpression(ExpressionType.NEUTRAL, autoHide: false);
    }

    /// <summary>Marks the bidder as out of the bidding: ends the bidder's words and reactions, and shows the sign "Out" on the portrait.</summary>
    void ShowOutSign(BoxStyle style, bool hasChair)
    {
        StopSpeaking();
        StopRoutine(Reaction);
        reactionView.DisableReactions();
        isHavingBidReaction = false;
        HasGivenUp = true;
        walletGroup.SetActive(false);

        // the sign may still be fading out
        World.Tweens.Kill(OutSign.Get<CanvasGroup>()!);
        OutSign.Get<BoxGraphic>()!.Style = style;
        emptyChair.SetActive(hasChair);
        OutSign.SetActive(true);
    }

    /// <summary>Shows the bidder's face again, and lets the sign "Out" fade away from it.</summary>
    void RemoveOutSign()
    {
        HasGivenUp = false;
        if (Character is { } character)
            LoadBidderIcon(character).Forget();
        OutSign.Get<CanvasGroup>()!.TweenAlpha(0, OutSignFadeSeconds).OnEnd = () => OutSign.SetActive(false);
    }

    /// <summary>Shows an empty chair instead of a bidder who was kicked out.</summary>
    /// <param name="stopLeave">True to cancel the animation in which a bidder leaves because of the price.</param>
    void SetKickedVisual(bool stopLeave)
    {
        ShowEmptyChair();
        if (stopLeave)
        {
            isLeaving = false;
            StopRoutine(Leave);

            // the portrait may already have moved off the screen
            moveTransition?.Show();
        }
    }

    public void SetWalletGroup(bool isShown) => walletGroup.SetActive(isShown);

    public void SetKickSelectGroup(bool isShown) => kickSelectGroup.SetActive(isShown);

    public void DoMoveTransition(bool isEntered) => moveTransition?.DoTween(isEntered);

    public void DoSecondaryMoveTransition(bool isEntered) => moveTransition2?.DoTween(isEntered);
}
