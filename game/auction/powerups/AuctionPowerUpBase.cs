namespace Vantor;

/// <summary>A power-up for the bidding. It disappears after a while, and comes back only after a cooldown.</summary>
public abstract class AuctionPowerUpBase : PowerUpBase
{
    protected const string HideRoutine = "DelayedHide";

    const float MinCooldown = 0.5f, LastSeconds = 3;

    public AddressableScriptableReference<RuntimePlayerLocalGameplayScriptable> runtimePlayerLocalGameplay = new();

    /// <summary>The ring that shows how long the power-up stays.</summary>
    public Image timerFillImage = null!;

    /// <summary>True if the power-up disappears after a while and has a cooldown. Otherwise it stays until it is used or the unit is sold.</summary>
    public bool useTimer = true;

    /// <summary>True if the player has left the bidding, so that the power-up is of no use.</summary>
    bool hasPassed;

    TimedPowerUpConfig Timed => (TimedPowerUpConfig)GetConfig();

    /// <summary>
    /// The tutorial that introduces this power-up. Before it, the power-up doesn't appear; during it, the power-up is free. None if there is no such tutorial.
    /// </summary>
    protected virtual TutorialStageType IntroductionTutorial => TutorialStageType.None;

    bool IsInTutorial => IntroductionTutorial != TutorialStageType.None && HelperCore.CheckTutorial(IntroductionTutorial);

    public override bool IsEnabled() => IntroductionTutorial == TutorialStageType.None ? base.IsEnabled() : GetConfig().enabled && IsEnabledBasedTutorial();

    /// <summary>Checks whether the tutorials allow this power-up. Tutorials about other things leave it out, except for the one about collections.</summary>
    bool IsEnabledBasedTutorial() => HelperCore.GetCurrentTutorial() is TutorialStageType.None or TutorialStageType.Collections
        ? HelperCore.CheckTutorialHasCompleted(IntroductionTutorial)
            || !DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(IntroductionTutorial)
        : IsInTutorial;

    public override bool IsNew() => IsInTutorial && timesUsed == 0;

    public override bool IsFree() => IsInTutorial;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        enabledListeners
            .Add<OnAuctionClosed>(_ => OnUnitClosed())
            .Add<OnAuctionPlayerPassed>(e =>
            {
                hasPassed = e.passed && !e.autoBidding;
                if (hasPassed)
                    Hide();
            })
            .Add<OnAuctionBid>(_ =>
            {
                // the first bid decides a Dutch auction, so no power-up may appear in its last second
                if (Gameplay.selectedAuction.gameplayType == GameplayType.DUTCH)
                    OnUnitClosed();
            })
            .Add<OnWalletUpdated>(_ =>
            {
                // restarts the time after a purchase in the store, so that the power-up is still there
                if (showingThisPowerUp && IsPaused && !Gameplay.isUsingPowerUp)
                    StartRoutine(HideRoutine, DelayedHide());
            });
    }

    protected virtual void OnUnitClosed()
    {
        hasPassed = false;
        StopRoutine(HideRoutine);
        StopRoutine(ShowRoutine);
        Hide();
    }

    /// <summary>True while the cooldown of this power-up lasts.</summary>
    protected bool IsOnCooldown => useTimer && runtimePlayerLocalGameplay.Value.Data.GetPowerUpCoodown(PowerUpType) > GameTimeController.GetServerCurrentTime();

    public override bool ShouldShow() => base.ShouldShow() && !hasPassed && !IsOnCooldown;

    protected override IEnumerator ShowCoroutine()
    {
        yield return base.ShowCoroutine();
        if (!showingThisPowerUp)
            yield break;
        runtimePlayerLocalGameplay.Value.Data.SetPowerUpCoodown(PowerUpType,
            MathF.Max(Timed.secondsBetweenUsages, MinCooldown), GameTimeController.GetServerCurrentTime());
        StartRoutine(HideRoutine, DelayedHide());
    }

    protected virtual IEnumerator DelayedHide()
    {
        if (!useTimer)
            yield break;
        timerFillImage.Fill = 1;
        yield return WaitForSecondsWithPause(Timed.secondsToDisappear, left =>
        {
            timerFillImage.Fill = left / Timed.secondsToDisappear;
            timerFillImage.Tint = left > LastSeconds ? Theme.Orange : Theme.Red;
        });
        timerFillImage.Fill = 0;
        Hide();
    }

    /// <summary>Stops the power-up's time once it is paid for. If the purchase is refused, the time runs on.</summary>
    protected override Task OnPowerUpAcceptedPostActions()
    {
        StopRoutine(HideRoutine);
        return Task.CompletedTask;
    }
}
