namespace Vantor.UI;

/// <summary>Shows the player's energy, and the time until the next energy point.</summary>
public class UIEnergyTopHudEntry : UIBaseTopHudEntry
{
    const int EnergyPerCountdown = 1;

    public TimerUI energyTimer = null!;

    /// <summary>The object that contains the countdown. It is hidden while the player isn't waiting for energy.</summary>
    public SceneObject energyTimerContent = null!;
    public PlayAudioData? energyGainSound;

    bool IsFull => Wallet.energy >= GetMaxAmountTypeReward();

    /// <summary>Whether this display counts down to the next energy point. Another display may have started the countdown in the wallet.</summary>
    bool IsCountingDown => Wallet.energyTimerActive && energyTimer.GetEndDateTime() == Wallet.nextWinEnergy;

    protected override void DoInitialization()
    {
        base.DoInitialization();
        StartOrStopCountdown();
    }

    /// <summary>Shows the player's energy, and starts or stops the countdown if necessary.</summary>
    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);

        var mustCountDown = !IsFull;
        if (mustCountDown && IsCountingDown)
            return;

        Wallet.energyTimerActive = mustCountDown;
        StartOrStopCountdown();
    }

    /// <summary>Starts the countdown to the next energy point, or stops it if the player isn't waiting for one.</summary>
    void StartOrStopCountdown()
    {
        var isWaitingForEnergy = Wallet.energyTimerActive && !IsFull;
        var isNextDateKnown = Wallet.nextWinEnergy is not null;
        energyTimerContent.SetActive(isWaitingForEnergy && isNextDateKnown);

        if (isWaitingForEnergy)
        {
            energyTimer.SetTimer(Wallet.nextWinEnergy, OnCountdownEnded);
            return;
        }

        Wallet.SetEnergyTimerInactive();
        var textInsteadOfTime = StringTables.Get(TextTables.Common, "max");
        energyTimer.StopTimer(textInsteadOfTime);
    }

    /// <summary>Adds the energy for which the player has waited, and starts the next countdown if the energy isn't full.</summary>
    void OnCountdownEnded()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var previousEnergy = Wallet.energy;
        AddDueEnergy(now);
        if (Wallet.energy > previousEnergy && energyGainSound is not null)
            Send(new TriggerAudio(energyGainSound));

        // the date is only in the past if no more energy can be added. A countdown to this date would end at once
        var isNextDateInPast = Wallet.nextWinEnergy <= now;
        if (isNextDateInPast)
            Wallet.SetEnergyTimerInactive();

        updatableValue.SetValue(Wallet.energy, GetMaxAmountTypeReward(), doFeedback: true);
        StartOrStopCountdown();
        UpdateOtherEnergyDisplays();
    }

    /// <summary>Adds the energy that is due. This can be several points at once after the computer was asleep.</summary>
    void AddDueEnergy(DateTime now)
    {
        var canRefill = Economy.secondsToWinEnergy > 0;
        while (canRefill && !IsFull && Wallet.nextWinEnergy <= now)
        {
            Wallet.AddEnergy(EnergyPerCountdown, doFeedbackReward: false);

            // the next date is counted from the previous one, so it can also be in the past
            Wallet.ResetNextWinEnergyDate(Economy.secondsToWinEnergy, now);
        }
    }

    /// <summary>Updates the other displays of the energy too, because some have no countdown of their own, such as the one in the store.</summary>
    void UpdateOtherEnergyDisplays()
    {
        foreach (var display in World.Scenes.FindAll<UIBaseTopHudEntry>())
            if (display != this && display.thisType == thisType)
                display.ShowCurrentAmount(doFeedback: true);
    }
}
