namespace Vantor;

/// <summary>The power-up with which the player kicks a rival out of the bidding for the current storage unit.</summary>
public partial class KickPowerUp : RepeatedlyOfferedPowerUp
{
    const string BounceBootRoutine = "Threaten";
    const float BootRunUpSeconds = 0.24f, BootFlightSeconds = 0.2f, HitPauseSeconds = 0.12f, RivalFlightSeconds = 0.75f, FinalPauseSeconds = 0.4f;

    /// <summary>How high a kicked rival flies above the direct way off the screen, in layout units.</summary>
    const float RivalFlightHeight = 210;

    /// <summary>The portraits from which the player chooses a rival to kick out of the bidding, by the index of the rival.</summary>
    public UIBidderThumb[] bidderThumbs = [];
    public UIPage selectionPage = null!;

    /// <summary>The portraits of the rivals on the bidding page. They also show what the player has found out about the rivals.</summary>
    UIBidderThumb[] portraitsOnBiddingPage = [];

    public SceneObject kickPivot = null!;

    /// <summary>The picture of a boot, which kicks the chosen rival out of the bidding.</summary>
    SceneObject Boot { get => kickPivot; set => kickPivot = value; }

    /// <summary>The position of the kicking boot while the player chooses which rival to kick out.</summary>
    public SceneObject bootStartPosition = null!;

    /// <summary>The position outside the screen to which the portrait of a rival flies who is kicked out of the bidding.</summary>
    public SceneObject outScreenPosition = null!;

    /// <summary>Completed when a rival was kicked out, or when no rival is left. Null while the player isn't choosing a rival.</summary>
    TaskCompletionSource? selectionTcs;

    /// <summary>True while the boot kicks the chosen rival.</summary>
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

    /// <summary>Hides the portrait of a rival who has left the bidding. If no rival is left, also hides the power-up and closes the selection.</summary>
    void RemoveRival(int bidderIndex)
    {
        var thumb = bidderThumbs.ElementAtOrDefault(bidderIndex);
        if (thumb is null)
            return;

        GetPortraitFrame(thumb).SetActive(false);
        var isPageOpen = selectionPage.isPageEnabled;
        if (!HasRivalsToKick)
        {
            Hide();
            if (isPageOpen)
                FinishSelection();
        }
        else if (isPageOpen && !isKicking)
            CloseGapBetweenPortraits();
    }

    void CloseGapBetweenPortraits()
    {
        // blocks taps for a moment, because a tap could hit the wrong rival while the portraits move
        TapShield.CoverArea(selectionPage.Rect.WorldBounds, UiInput.DoubleTapSeconds);
        CentrePortraits();
    }

    /// <summary>Lets the player choose a rival, and waits until the boot has kicked this rival out.</summary>
    protected override async Task ApplyPowerUp()
    {
        selectionTcs = new();
        CentrePortraits();
        selectionPage.DoPageOpen();
        StartRoutine(BounceBootRoutine, BounceBoot());
        await ShowRivalsToChoose();

        // the last rivals may have left the bidding after the player started to use the power-up
        if (HasRivalsToKick)
            await selectionTcs.Task;
        else
            FinishSelection();
    }

    /// <summary>Shows the rivals' faces with a red border, and what the player already knows about the rivals.</summary>
    async Task ShowRivalsToChoose()
    {
        foreach (var (index, thumb) in bidderThumbs.Index())
        {
            ShowRedBorder(thumb, isShown: true);
            var character = Gameplay.characterData.ElementAtOrDefault(index);
            if (character is not null)
                await thumb.LoadBidderIcon(character);
            thumb.CopyKnownFacts(portraitsOnBiddingPage[index]);
        }
    }

    static void ShowRedBorder(UIBidderThumb thumb, bool isShown) => thumb.SetKickSelectGroup(isShown);

    /// <summary>Makes the kicking boot jump up and down while the player chooses which rival to kick out.</summary>
    IEnumerator BounceBoot()
    {
        const float jumpHeight = 14, maxTurnDegrees = 9, speed = 6;

        Boot.SetActive(true);
        for (var time = 0f; ; time += World.Time.DeltaSeconds)
        {
            var swing = MathF.Sin(time * speed);
            Boot.LocalPosition = bootStartPosition.LocalPosition + new Vector3(0, jumpHeight * MathF.Abs(swing), 0);
            Boot.LocalEulerAngles = new(0, 0, maxTurnDegrees * swing);
            yield return null;
        }
    }

    public void OnBotClicked(int bidderIndex)
    {
        var isChoosing = selectionTcs is not null && !isKicking;
        if (isChoosing)
            StartRoutine(KickRival(bidderIndex));
    }

    /// <summary>Kicks the chosen rival out of the bidding: the boot hits the rival's portrait, which flies off the screen.</summary>
    IEnumerator KickRival(int bidderIndex)
    {
        isKicking = true;
        Gameplay.bidderBots[bidderIndex].totalKicksReceived++;

        var chosen = bidderThumbs[bidderIndex];
        PointOutChosenRival(chosen);
        var frame = GetPortraitFrame(chosen);
        var originalPosition = frame.LocalPosition;
        var originalScale = frame.LocalScale;
        yield return SwingBootAt(originalPosition);
        ShowHit(chosen);

        // the boot squeezes the portrait
        frame.LocalScale = new(originalScale.X * 0.82f, originalScale.Y * 1.12f, 1);
        yield return new WaitSeconds(HitPauseSeconds);

        Send(new TriggerAuctionKickBidder(bidderIndex));
        HelperCore.TriggerAudio(AudioList.CHARACTER_SWIPE_VAR2);
        ShowJoyOfOtherRivals(chosen);
        MoveBootAway();
        yield return FlyOffScreen(frame, originalPosition, originalScale);

        // hides the portrait, and puts it back in its place for the next storage unit
        frame.SetActive(false);
        frame.LocalPosition = originalPosition;
        frame.LocalEulerAngles = default;
        frame.LocalScale = originalScale;
        yield return new WaitSeconds(FinalPauseSeconds);

        FinishSelection();
        if (!HasRivalsToKick)
            Hide();
    }

    /// <summary>Lets the chosen rival look surprised. Only this rival keeps the red border.</summary>
    void PointOutChosenRival(UIBidderThumb chosen)
    {
        foreach (var thumb in bidderThumbs)
            ShowRedBorder(thumb, isShown: thumb == chosen);
        chosen.SetExpression(ExpressionType.SURPRISED, autoHide: false);
    }

    /// <summary>Moves the boot to the lower left of the portrait for a run-up, and then against the portrait.</summary>
    IEnumerator SwingBootAt(Vector3 portraitPosition)
    {
        StopRoutine(BounceBootRoutine);

        // the run-up: the boot turns back
        var runUpPosition = portraitPosition + new Vector3(-190, -170, 0);
        Boot.TweenRotation(Maths.AnglesToRotation(new(0, 0, -62)), BootRunUpSeconds);
        yield return Boot.TweenLocalPosition(runUpPosition, BootRunUpSeconds);

        // the kick: the boot turns forwards and hits the portrait
        var hitPosition = portraitPosition + new Vector3(-64, -46, 0);
        Boot.TweenRotation(Maths.AnglesToRotation(new(0, 0, 34)), BootFlightSeconds, Ease.QuadIn);
        yield return Boot.TweenLocalPosition(hitPosition, BootFlightSeconds, Ease.QuadIn);
    }

    /// <summary>Shows that the boot hits the chosen rival: the rival looks angry, and the page shakes.</summary>
    void ShowHit(UIBidderThumb chosen)
    {
        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        chosen.SetExpression(ExpressionType.ANGRY, autoHide: false);
        ShowRedBorder(chosen, isShown: false);

        selectionPage.Object.PlayRingEffect(GetPortraitFrame(chosen).Position, Theme.Orange, diameter: 420);
        selectionPage.Object.TweenPositionShake(seconds: 0.35f, maxOffset: new(16, 12, 0), joltsPerSecond: 18);
    }

    void ShowJoyOfOtherRivals(UIBidderThumb kicked)
    {
        foreach (var thumb in bidderThumbs)
            if (thumb != kicked)
            {
                thumb.reactionView.DisableReactions();
                thumb.SetExpression(ExpressionType.HAPPY, autoHide: false);
            }
    }

    void MoveBootAway()
    {
        var positionBelowStart = bootStartPosition.LocalPosition - new Vector3(0, 2 * BootSize, 0);
        Boot.TweenRotation(Quaternion.Identity, RivalFlightSeconds);
        Boot.TweenLocalPosition(positionBelowStart, RivalFlightSeconds, Ease.QuadIn);
    }

    /// <summary>Lets the portrait of the kicked rival fly off the screen in a high arc. It spins and grows on its way.</summary>
    Tween FlyOffScreen(SceneObject frame, Vector3 startPosition, Vector3 startScale) =>
        frame.TweenValue(static () => 0, 1, progress =>
        {
            var directPosition = Vector3.Lerp(startPosition, outScreenPosition.LocalPosition, progress);
            var arcHeight = RivalFlightHeight * MathF.Sin(progress * MathF.PI);
            frame.LocalPosition = directPosition + new Vector3(0, arcHeight, 0);
            frame.LocalEulerAngles = new(0, 0, -700 * progress);
            frame.LocalScale = startScale * (1 + 0.5f * progress);
        }, RivalFlightSeconds, Ease.Linear);

    /// <summary>Closes the page on which the player chooses a rival. The auction then goes on.</summary>
    void FinishSelection()
    {
        StopRoutine(BounceBootRoutine);
        Boot.SetActive(false);
        selectionPage.DoPageClose();
        isKicking = false;

        // ApplyPowerUp waits for this
        selectionTcs?.TrySetResult();
        selectionTcs = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();

        // ends the use of the power-up, which would otherwise wait for ever
        selectionTcs?.TrySetResult();
    }
}
