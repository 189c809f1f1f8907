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
        var limit = economy.GetEnergyLimits(GameData.PlayerStatus.level);
        if (wallet.energy >= limit)
        {
            CancelNotification(ENERGY_FULL, "");
            return;
        }

        var full = LocalNotificationFactory.ToLocalTime(wallet.GetDateEnergyFull(limit, economy.secondsToWinEnergy, ServerNow));
        if (notificationData.GetLocalNotification(ENERGY_FULL, "")?.localNotificationSettings.fireTime != full)
            SendNotification(LocalNotificationFactory.EnergyFullLocalNotification(full));
    }
}
