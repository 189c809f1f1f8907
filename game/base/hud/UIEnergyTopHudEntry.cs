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

    protected override void DoInitialization()
    {
        base.DoInitialization();
        UpdateCountdown();
    }

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);

        // Wallet.energyTimerActive alone doesn't say whether this countdown runs, because all energy displays set it
        var isCountdownCorrect = !IsFull && Wallet.energyTimerActive && energyTimer.GetEndDateTime() == Wallet.nextWinEnergy;
        if (isCountdownCorrect)
            return;

        Wallet.energyTimerActive = !IsFull;
        UpdateCountdown();
    }

    /// <summary>Starts the countdown to the next energy point, or stops it if the player isn't waiting for one.</summary>
    void UpdateCountdown()
    {
        var isWaitingForEnergy = Wallet.energyTimerActive && !IsFull;
        energyTimerContent.SetActive(isWaitingForEnergy && Wallet.nextWinEnergy is not null);

        if (isWaitingForEnergy)
            energyTimer.SetTimer(Wallet.nextWinEnergy, OnCountdownEnded);
        else
        {
            Wallet.SetEnergyTimerInactive();
            energyTimer.StopTimer(StringTables.Get(TextTables.Common, "max"));
        }
    }

    void OnCountdownEnded()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var previousEnergy = Wallet.energy;
        AddDueEnergy(now);
        if (Wallet.energy > previousEnergy && energyGainSound is not null)
            Send(new TriggerAudio(energyGainSound));

        // an energy point stays due if the energy is full or never refills; a new countdown to this point would end at once
        if (Wallet.nextWinEnergy <= now)
            Wallet.SetEnergyTimerInactive();

        updatableValue.SetValue(Wallet.energy, GetMaxAmountTypeReward(), doFeedback: true);
        UpdateCountdown();
        UpdateOtherEnergyDisplays();
    }

    /// <summary>Adds the energy that is due. This can be several points at once after the computer was asleep.</summary>
    void AddDueEnergy(DateTime now)
    {
        var canRefill = Economy.secondsToWinEnergy > 0;
        while (canRefill && !IsFull && Wallet.nextWinEnergy <= now)
        {
            Wallet.AddEnergy(EnergyPerCountdown, doFeedbackReward: false);
            Wallet.ResetNextWinEnergyDate(Economy.secondsToWinEnergy, now);
        }
    }

    /// <summary>Updates the other displays of the energy too, because some have no countdown of their own, such as the one in the store.</summary>
    void UpdateOtherEnergyDisplays()
    {
        foreach (var display in World.Scenes.FindAll<UIBaseTopHudEntry>())
            if (display != this && display.thisType == thisType)
                display.CheckUpdateUpdatable(doFeedback: true);
    }
}
