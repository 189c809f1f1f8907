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

    protected override void CheckActiveNotification()
    {
        var wallet = GameData.Wallet;
        var economy = GameData.EconomySettings;
        var energyLimit = economy.GetEnergyLimits(GameData.PlayerStatus.level);
        if (wallet.energy >= energyLimit)
        {
            CancelNotification(ENERGY_FULL, "");
            return;
        }

        var fullTime = LocalNotificationFactory.ToLocalTime(wallet.GetDateEnergyFull(energyLimit, economy.secondsToWinEnergy, ServerNow));
        var scheduledTime = notificationData.GetLocalNotification(ENERGY_FULL, "")?.localNotificationSettings.fireTime;
        if (scheduledTime != fullTime)
            SendNotification(LocalNotificationFactory.EnergyFullLocalNotification(fullTime));
    }
}
