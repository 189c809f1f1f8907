namespace Vantor;

/// <summary>A power-up for the bidding. It disappears after a while, and comes back only after a cooldown.</summary>
public abstract class AuctionPowerUpBase : PowerUpBase
{
    protected const string HideRoutineName = "DelayedHide";

    const float MinCooldownSeconds = 0.5f;

    /// <summary>The ring turns red when this time is left.</summary>
    const float WarningSeconds = 3;

    public AddressableScriptableReference<RuntimePlayerLocalGameplayScriptable> runtimePlayerLocalGameplay = new();

    /// <summary>The ring that shows how long the power-up stays.</summary>
    public Image timerFillImage = null!;

    /// <summary>
    /// True if the power-up disappears after a while and has a cooldown. Otherwise it stays until it is used or the current storage unit is sold.
    /// </summary>
    public bool useTimer = true;

    /// <summary>True if the player has declined to bid for the current storage unit. The power-up is then of no use.</summary>
    bool hasPlayerPassed;

    TimedPowerUpConfig TimedConfig => (TimedPowerUpConfig)GetConfig();

    /// <summary>The tutorial that introduces this power-up, or None. The power-up doesn't appear before its tutorial, and is free during it.</summary>
    protected virtual TutorialStageType IntroductionTutorial => TutorialStageType.None;

    bool IsInOwnTutorial => IntroductionTutorial != TutorialStageType.None && HelperCore.CheckTutorial(IntroductionTutorial);

    public override bool IsEnabled()
    {
        var hasIntroduction = IntroductionTutorial != TutorialStageType.None;
        return hasIntroduction ? GetConfig().enabled && IsEnabledBasedTutorial() : base.IsEnabled();
    }

    /// <summary>
    /// Checks whether the tutorials allow this power-up. While a tutorial is running, only the power-up that it explains is allowed. Without a tutorial, and
    /// during the one about collections, a power-up is allowed if its own tutorial is completed or disabled.
    /// </summary>
    bool IsEnabledBasedTutorial()
    {
        var isRestrictedByTutorial = HelperCore.GetCurrentTutorial() is not (TutorialStageType.None or TutorialStageType.Collections);
        if (isRestrictedByTutorial)
            return IsInOwnTutorial;

        return HelperCore.CheckTutorialHasCompleted(IntroductionTutorial) || !GameData.TutorialSettings.IsTutorialEnabled(IntroductionTutorial);
    }

    public override bool IsNew() => IsInOwnTutorial && timesUsed == 0;

    public override bool IsFree() => IsInOwnTutorial;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LimitCooldown();
        listenersWhileEnabled
            .Add<OnAuctionClosed>(_ => OnUnitClosed())
            .Add<OnAuctionPlayerPassed>(OnPlayerPassed)
            .Add<OnAuctionBid>(_ => OnBid())
            .Add<OnWalletUpdated>(_ => RestartHideTimerIfPlayerIsInStore());
    }

    void OnPlayerPassed(OnAuctionPlayerPassed e)
    {
        // automatic bidding sends this event as well, but then the player goes on bidding
        hasPlayerPassed = e.passed && !e.autoBidding;
        if (hasPlayerPassed)
            Hide();
    }

    /// <summary>Hides the power-up after the first bid of a Dutch auction, because this bid ends the bidding.</summary>
    void OnBid()
    {
        if (Gameplay.selectedAuction.gameplayType == GameplayType.DUTCH)
            OnUnitClosed();
    }

    /// <summary>Restarts the time after which the power-up disappears, because the player needed time for a purchase in the store.</summary>
    void RestartHideTimerIfPlayerIsInStore()
    {
        // the auction is also paused while a power-up is used, but then the wallet changes because of its price
        var isInStore = IsPaused && !Gameplay.isUsingPowerUp;
        if (showingThisPowerUp && isInStore)
            StartRoutine(HideRoutineName, DelayedHide());
    }

    /// <summary>Hides the power-up when the current storage unit is sold.</summary>
    protected virtual void OnUnitClosed()
    {
        hasPlayerPassed = false;
        StopRoutine(HideRoutineName);
        StopRoutine(ShowRoutineName);
        Hide();
    }

    /// <summary>True while the cooldown of this power-up lasts.</summary>
    protected bool IsOnCooldown => useTimer && runtimePlayerLocalGameplay.Value.Data.GetPowerUpCoodown(PowerUpType) > GameTimeController.GetServerCurrentTime();

    float CooldownSeconds => MathF.Max(TimedConfig.secondsBetweenUsages, MinCooldownSeconds);

    void MarkPowerUpCooldown() =>
        runtimePlayerLocalGameplay.Value.Data.SetPowerUpCoodown(PowerUpType, CooldownSeconds, GameTimeController.GetServerCurrentTime());

    /// <summary>Limits the rest of the cooldown to its usual duration. A longer one was stored while the computer's clock was ahead, and could last for
    /// weeks.</summary>
    void LimitCooldown()
    {
        var latestEnd = GameTimeController.GetServerCurrentTime().AddSeconds(CooldownSeconds);
        var isTooLong = runtimePlayerLocalGameplay.Value.Data.GetPowerUpCoodown(PowerUpType) > latestEnd;
        if (isTooLong)
            MarkPowerUpCooldown();
    }

    public override bool ShouldShow() => base.ShouldShow() && !hasPlayerPassed && !IsOnCooldown;

    protected override IEnumerator ShowCoroutine()
    {
        yield return base.ShowCoroutine();

        // the base class doesn't show the power-up if the player can't use it now
        if (!showingThisPowerUp)
            yield break;

        // the cooldown begins now, and not when the power-up is used
        MarkPowerUpCooldown();
        StartRoutine(HideRoutineName, DelayedHide());
    }

    /// <summary>Hides the power-up when its time is over. Until then, the ring shows the remaining time.</summary>
    protected virtual IEnumerator DelayedHide()
    {
        if (!useTimer)
            yield break;

        timerFillImage.FillFraction = 1;
        yield return WaitForSecondsWithPause(TimedConfig.secondsToDisappear, secondsLeft =>
        {
            timerFillImage.FillFraction = secondsLeft / TimedConfig.secondsToDisappear;
            timerFillImage.Tint = secondsLeft > WarningSeconds ? Theme.Orange : Theme.Red;
        });

        timerFillImage.FillFraction = 0;
        Hide();
    }

    /// <summary>Called once the power-up is paid for. Stops the timer that would hide the power-up.</summary>
    protected override Task OnPowerUpAcceptedPostActions()
    {
        StopRoutine(HideRoutineName);
        return Task.CompletedTask;
    }
}
