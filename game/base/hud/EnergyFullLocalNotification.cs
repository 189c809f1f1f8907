using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification that the player's energy is full.</summary>
public sealed class EnergyFullLocalNotification : LocalNotificationTriggerComponent
{
    public EnergyFullLocalNotification() => checkOnLoadedEndpoints = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners
            .Add<TriggerGameUpdateUpdatableValueEvent>(_ => CheckActiveNotification())
            .Add<TriggerUpdateAllUpdatableValueEvent>(_ => CheckActiveNotification());
    }

    /// <summary>Schedules the notification for the time at which the energy will be full. Cancels it if the energy is full already.</summary>
    protected override void CheckActiveNotification()
    {
        var wallet = GameData.Wallet;
        var economy = GameData.EconomySettings;
        var energyLimit = economy.GetEnergyLimits(GameData.PlayerStatus.level);
        var isAlreadyFull = wallet.energy >= energyLimit;
        if (isAlreadyFull)
        {
            CancelNotification(ENERGY_FULL, id: "");
            return;
        }

        var serverTimeWhenFull = wallet.GetDateEnergyFull(energyLimit, economy.secondsToWinEnergy, ServerNow);
        var timeWhenFull = LocalNotificationFactory.ToLocalTime(serverTimeWhenFull);
        var scheduledTime = notificationData.GetLocalNotification(ENERGY_FULL, id: "")?.localNotificationSettings.fireTime;
        var isAlreadyScheduled = scheduledTime == timeWhenFull;
        if (!isAlreadyScheduled)
            SendNotification(LocalNotificationFactory.EnergyFullLocalNotification(timeWhenFull));
    }
}
