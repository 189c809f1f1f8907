namespace Vantor;

/// <summary>A help during the bidding: its ring runs out, and then it rests for a while.</summary>
public abstract class AuctionPowerUpBase : PowerUpBase
{
    protected const string Hiding = "DelayedHide";

    const float LeastRest = 0.5f, LastSeconds = 3;

    public AddressableScriptableReference<RuntimePlayerLocalGameplayScriptable> runtimePlayerLocalGameplay = new();

    /// <summary>The ring around it.</summary>
    public Image timerFillImage = null!;

    /// <summary>It goes by itself, and rests; else it stays until it is used or the unit is sold.</summary>
    public bool useTimer = true;

    /// <summary>Whoever has left the bidding needs no help any more.</summary>
    bool hasPassed;

    TimedPowerUpConfig Timed => (TimedPowerUpConfig)GetConfig();

    /// <summary>Introduces the help: before, it comes in this lesson alone, where it costs nothing. None needs none.</summary>
    protected virtual TutorialStageType Lesson => TutorialStageType.None;

    bool IsTaught => Lesson != TutorialStageType.None && HelperCore.CheckTutorial(Lesson);

    public override bool IsEnabled() => Lesson == TutorialStageType.None ? base.IsEnabled() : GetConfig().enabled && IsEnabledBasedTutorial();

    /// <summary>Other lessons leave it out, but for the one about sets.</summary>
    bool IsEnabledBasedTutorial() => HelperCore.GetCurrentTutorial() is TutorialStageType.None or TutorialStageType.Collections
        ? HelperCore.CheckTutorialHasCompleted(Lesson) || !Containers.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(Lesson)
        : IsTaught;

    public override bool IsNew() => IsTaught && timesUsed == 0;

    public override bool IsFree() => IsTaught;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        whileEnabled
            .Add<OnAuctionClosed>(_ => OnUnitClosed())
            .Add<OnAuctionPlayerPassed>(e =>
            {
                hasPassed = e.passed && !e.autoBidding;
                if (hasPassed)
                    Hide();
            })
            .Add<OnAuctionBid>(_ =>
            {
                // the first bid ends a falling price: nothing opens in the second that is left
                if (Gameplay.selectedAuction.gameplayType == GameplayType.DUTCH)
                    OnUnitClosed();
            })
            .Add<OnWalletUpdated>(_ =>
            {
                // whoever has gone to the store for its price finds it still there
                if (showingThisPowerUp && IsPaused && !Gameplay.isUsingPowerUp)
                    StartRoutine(Hiding, DelayedHide());
            });
    }

    protected virtual void OnUnitClosed()
    {
        hasPassed = false;
        StopRoutine(Hiding);
        StopRoutine(Appearing);
        Hide();
    }

    /// <summary>It was there a moment ago.</summary>
    protected bool IsResting => useTimer && runtimePlayerLocalGameplay.Value.Data.GetPowerUpCoodown(PowerUpType) > GameTimeController.GetServerCurrentTime();

    public override bool ShouldShow() => base.ShouldShow() && !hasPassed && !IsResting;

    protected override IEnumerator ShowCoroutine()
    {
        yield return base.ShowCoroutine();
        if (!showingThisPowerUp)
            yield break;
        runtimePlayerLocalGameplay.Value.Data.SetPowerUpCoodown(PowerUpType, MathF.Max(Timed.secondsBetweenUsages, LeastRest), GameTimeController.GetServerCurrentTime());
        StartRoutine(Hiding, DelayedHide());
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

    /// <summary>Until it is paid its ring only rests; a refused one runs on.</summary>
    protected override Task OnPowerUpAcceptedPostActions()
    {
        StopRoutine(Hiding);
        return Task.CompletedTask;
    }
}
