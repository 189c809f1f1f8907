namespace Vantor.UI;

/// <summary>Shows the player's energy, and the time until the next energy point.</summary>
public class UIEnergyTopHudEntry : UIBaseTopHudEntry
{
    const int ENERGY_GAIN_PER_TIME = 1;
    const string MAX_LOCALIZATION_KEY = "max";

    public TimerUI energyTimer = null!;
    public SceneObject energyTimerContent = null!;
    public PlayAudioData? energyGainSound;

    bool IsFull => Wallet.energy >= GetMaxAmountTypeReward();

    protected override void DoInitialization()
    {
        CheckUpdateUpdatable(false);
        if (IsFull)
            Wallet.SetEnergyTimerInactive();
        SetTimerEnergy();
    }

    void SetTimerEnergy()
    {
        var isWaiting = Wallet.energyTimerActive && !IsFull;
        energyTimerContent.SetActive(isWaiting && Wallet.nextWinEnergy is not null);
        if (isWaiting)
        {
            energyTimer.SetTimer(Wallet.nextWinEnergy, EndTimerEnergy);
            return;
        }

        Wallet.SetEnergyTimerInactive();
        energyTimer.StopTimer(StringTables.Get(TextTables.Common, MAX_LOCALIZATION_KEY));
    }

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        CheckEnergyTimer();
    }

    /// <summary>Updates the timer after the wallet has changed.</summary>
    void CheckEnergyTimer()
    {
        // if the energy is full, always stops this countdown, because another display may already have reset energyTimerActive
        if (!IsFull && Wallet.energyTimerActive && Wallet.nextWinEnergy == energyTimer.GetEndDateTime())
            return;
        Wallet.energyTimerActive = !IsFull;
        SetTimerEnergy();
    }

    void EndTimerEnergy()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var previousEnergy = Wallet.energy;

        // a loop, because several energy points can be due at once after the computer was asleep
        while (Wallet.nextWinEnergy <= now && Economy.secondsToWinEnergy > 0 && !IsFull)
        {
            Wallet.AddEnergy(ENERGY_GAIN_PER_TIME, doFeedbackReward: false);
            Wallet.ResetNextWinEnergyDate(Economy.secondsToWinEnergy, now);
        }

        if (Wallet.energy > previousEnergy && energyGainSound is not null)
            Send(new TriggerAudio(energyGainSound));
        if (Wallet.nextWinEnergy <= now)
            Wallet.SetEnergyTimerInactive();
        updatableValue.SetValue(Wallet.energy, GetMaxAmountTypeReward(), doFeedback: true);
        SetTimerEnergy();

        // also updates the displays without a timer, such as the one in the store
        foreach (var display in World.Scenes.FindAll<UIBaseTopHudEntry>())
            if (display != this && display.thisType == thisType)
                display.CheckUpdateUpdatable(true);
    }
}
