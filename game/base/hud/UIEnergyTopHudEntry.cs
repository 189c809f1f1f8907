namespace Vantor.UI;

/// <summary>Shows the player's energy, and the time until the next energy point.</summary>
public class UIEnergyTopHudEntry : UIBaseTopHudEntry
{
    /// <summary>How much energy the player gets at the end of each countdown.</summary>
    const int ENERGY_GAIN_PER_TIME = 1;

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
        SetTimerEnergy();
    }

    /// <summary>Shows the player's energy. Counts down to the next energy point unless the energy is full.</summary>
    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        if (IsFull)
            StopCountdown();
        else if (!IsCountingDown)
            StartCountdown();
    }

    /// <summary>Shows the countdown that is stored in the wallet, if there is one and the energy isn't full.</summary>
    void SetTimerEnergy()
    {
        if (Wallet.energyTimerActive && !IsFull)
            StartCountdown();
        else
            StopCountdown();
    }

    void StartCountdown()
    {
        Wallet.energyTimerActive = true;

        // without a date, the timer stands still and is hidden
        var hasDate = Wallet.nextWinEnergy is not null;
        energyTimerContent.SetActive(hasDate);
        energyTimer.SetTimer(Wallet.nextWinEnergy, EndTimerEnergy);
    }

    void StopCountdown()
    {
        energyTimerContent.SetActive(false);
        Wallet.SetEnergyTimerInactive();
        var textInsteadOfTime = StringTables.Get(TextTables.Common, "max");
        energyTimer.StopTimer(textInsteadOfTime);
    }

    /// <summary>Adds the energy for which the player has waited, and starts the next countdown if the energy isn't full.</summary>
    void EndTimerEnergy()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var previousEnergy = Wallet.energy;
        AddDueEnergy(now);
        if (Wallet.energy > previousEnergy && energyGainSound is not null)
            Send(new TriggerAudio(energyGainSound));

        updatableValue.SetValue(Wallet.energy, GetMaxAmountTypeReward(), doFeedback: true);

        // the date of the next energy point stays in the past if the energy is full or never refills
        var isNextDateInPast = Wallet.nextWinEnergy <= now;
        if (isNextDateInPast)
            StopCountdown();
        else
            SetTimerEnergy();

        UpdateOtherEnergyDisplays();
    }

    /// <summary>Adds the energy that is due. This can be several points at once after the computer was asleep.</summary>
    void AddDueEnergy(DateTime now)
    {
        var canRefill = Economy.secondsToWinEnergy > 0;
        while (canRefill && !IsFull && Wallet.nextWinEnergy <= now)
        {
            Wallet.AddEnergy(ENERGY_GAIN_PER_TIME, doFeedbackReward: false);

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
