namespace Vantor;

/// <summary>The power-up with which the player kicks a rival out of the bidding for the current storage unit.</summary>
public partial class KickPowerUp : RepeatedlyOfferedPowerUp
{
    const string BounceBootRoutine = "Threaten";
    const float RunUpSeconds = 0.24f, FlySeconds = 0.2f, HitPauseSeconds = 0.12f, AwaySeconds = 0.75f, SettleSeconds = 0.4f, ArcHeight = 210;

    /// <summary>The portraits from which the player chooses a rival to kick out of the bidding, by the index of the rival.</summary>
    public UIBidderThumb[] bidderThumbs = [];
    public UIPage selectionPage = null!;

    /// <summary>The portraits of the rivals on the bidding page. They also show what the player has found out about the rivals.</summary>
    UIBidderThumb[] auctionThumbs = [];

    /// <summary>The picture of a boot, which kicks the chosen rival out of the bidding.</summary>
    public SceneObject kickPivot = null!;

    /// <summary>The position of the kicking boot while the player chooses which rival to kick out.</summary>
    public SceneObject bootStartPosition = null!;

    /// <summary>The position outside the screen to which the portrait of a rival flies who is kicked out of the bidding.</summary>
    public SceneObject outScreenPosition = null!;

    TaskCompletionSource? selectionTcs;
    bool isKicking;

    public override string PowerUpType => "kick";

    public override PowerUpKick GetConfig() => Configs.kick;

    protected override TutorialStageType IntroductionTutorial => TutorialStageType.PowerUpKick;

    protected override (float Min, float Max) AppearanceDelaySeconds => (GetConfig().minSecondsToAppear, GetConfig().maxSecondsToAppear);

    /// <summary>Returns the index of the storage unit for which the power-up is used.</summary>
    public override string GetExtraId() => Gameplay.currentUnitIndex.ToString(CultureInfo.InvariantCulture);

    static SceneObject GetPortraitFrame(UIBidderThumb thumb) => thumb.Object.Parent!;

    bool HasRivalsToKick => Array.Exists(bidderThumbs, static thumb => GetPortraitFrame(thumb).IsActiveSelf);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled.Add<OnAuctionBidderLeft>(e => RemoveRival(e.bidderIndex));
    }

    protected override void OnUnitOpened()
    {
        foreach (var thumb in bidderThumbs)
            GetPortraitFrame(thumb).SetActive(true);
        base.OnUnitOpened();
    }

    public override bool ShouldShow() => base.ShouldShow() && HasRivalsToKick;

    void RemoveRival(int bidderIndex)
    {
        if (bidderThumbs.ElementAtOrDefault(bidderIndex) is not { } thumb)
            return;

        GetPortraitFrame(thumb).SetActive(false);
        if (!HasRivalsToKick)
        {
            Hide();
            if (selectionPage.isPageEnabled)
                FinishSelection();
        }
        else if (selectionPage.isPageEnabled && !isKicking)
        {
            // blocks taps for a moment, because the portraits move and a tap could hit the wrong rival
            TapShield.CoverArea(selectionPage.Rect.WorldBounds, UiInput.DoubleTapSeconds);
            CentrePortraits();
        }
    }

    protected override async Task ApplyPowerUp()
    {
        selectionTcs = new();
        CentrePortraits();
        selectionPage.DoPageOpen();
        StartRoutine(BounceBootRoutine, BounceBoot());
        foreach (var (index, thumb) in bidderThumbs.Index())
        {
            thumb.SetKickSelectGroup(true);
            if (Gameplay.characterData.ElementAtOrDefault(index) is { } character)
                await thumb.LoadBidderIcon(character);
            thumb.CopyKnownFacts(auctionThumbs[index]);
        }
        if (HasRivalsToKick)
            await selectionTcs.Task;
        else
            FinishSelection();
    }

    /// <summary>Makes the kicking boot jump up and down while the player chooses which rival to kick out.</summary>
    IEnumerator BounceBoot()
    {
        kickPivot.SetActive(true);
        for (var time = 0f; ; time += World.Time.DeltaSeconds)
        {
            kickPivot.LocalPosition = bootStartPosition.LocalPosition + new Vector3(0, 14 * MathF.Abs(MathF.Sin(time * 6)), 0);
            kickPivot.LocalEulerAngles = new(0, 0, 9 * MathF.Sin(time * 6));
            yield return null;
        }
    }

    public void OnBotClicked(int bidderIndex)
    {
        if (!isKicking && selectionTcs is not null)
            StartRoutine(KickRival(bidderIndex));
    }

    IEnumerator KickRival(int bidderIndex)
    {
        isKicking = true;
        Gameplay.bidderBots[bidderIndex].totalKicksReceived++;
        var chosen = bidderThumbs[bidderIndex];
        foreach (var thumb in bidderThumbs)
            thumb.SetKickSelectGroup(thumb == chosen);
        chosen.SetExpression(ExpressionType.SURPRISED, autoHide: false);
        var frame = GetPortraitFrame(chosen);
        var originalPosition = frame.LocalPosition;
        var originalScale = frame.LocalScale;

        StopRoutine(BounceBootRoutine);
        kickPivot.TweenRotation(Maths.AnglesToRotation(new(0, 0, -62)), RunUpSeconds);
        yield return kickPivot.TweenLocalPosition(originalPosition + new Vector3(-190, -170, 0), RunUpSeconds);
        kickPivot.TweenRotation(Maths.AnglesToRotation(new(0, 0, 34)), FlySeconds, Ease.QuadIn);
        yield return kickPivot.TweenLocalPosition(originalPosition + new Vector3(-64, -46, 0), FlySeconds, Ease.QuadIn);

        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        chosen.SetExpression(ExpressionType.ANGRY, autoHide: false);
        chosen.SetKickSelectGroup(false);
        selectionPage.Object.PlayRingEffect(frame.Position, Theme.Orange, 420);
        selectionPage.Object.TweenPositionShake(0.35f, new(16, 12, 0), 18);
        frame.LocalScale = new(originalScale.X * 0.82f, originalScale.Y * 1.12f, 1);
        yield return new WaitSeconds(HitPauseSeconds);
        Send(new TriggerAuctionKickBidder(bidderIndex));
        HelperCore.TriggerAudio(AudioList.CHARACTER_SWIPE_VAR2);
        foreach (var thumb in bidderThumbs)
            if (thumb != chosen)
            {
                thumb.reactionView.DisableReactions();
                thumb.SetExpression(ExpressionType.HAPPY, autoHide: false);
            }

        // the rival flies off the screen in a high arc, and the boot moves back
        kickPivot.TweenRotation(Quaternion.Identity, AwaySeconds);
        kickPivot.TweenLocalPosition(bootStartPosition.LocalPosition - new Vector3(0, 2 * BootSize, 0), AwaySeconds, Ease.QuadIn);
        yield return frame.TweenValue(static () => 0, 1, progress =>
        {
            frame.LocalPosition = Vector3.Lerp(originalPosition, outScreenPosition.LocalPosition, progress)
                + new Vector3(0, ArcHeight * MathF.Sin(progress * MathF.PI), 0);
            frame.LocalEulerAngles = new(0, 0, -700 * progress);
            frame.LocalScale = originalScale * (1 + 0.5f * progress);
        }, AwaySeconds, Ease.Linear);
        frame.SetActive(false);
        frame.LocalPosition = originalPosition;
        frame.LocalEulerAngles = default;
        frame.LocalScale = originalScale;
        yield return new WaitSeconds(SettleSeconds);
        FinishSelection();
        if (!HasRivalsToKick)
            Hide();
    }

    void FinishSelection()
    {
        StopRoutine(BounceBootRoutine);
        kickPivot.SetActive(false);
        selectionPage.DoPageClose();
        isKicking = false;
        selectionTcs?.TrySetResult();
        selectionTcs = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        selectionTcs?.TrySetResult();
    }
}
