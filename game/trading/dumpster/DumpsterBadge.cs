namespace Vantor;

public sealed class DumpsterBadge : BuildingBadge
{
    public override string Building => "dumpster";

    public override void AddTests(SceneObject panel) => panel.Add<DumpsterIsAvailableNotification>(static test => test.notificationIndicatorType = NotificationIndicatorType.DUMPSTER_FREE);
}

/// <summary>A dig is free.</summary>
public class DumpsterIsAvailableNotification : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var dumpster = Containers.Get<RuntimeDumpsterScriptable>().Data;
        badge.LookAgainAt(dumpster.nextDailyReset);
        thing = "dumpster";
        return dumpster.rewards is not null
            && Containers.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(dumpster.GetCurrentAttempts())?.prices.Any(static price => price.currencySubType == CurrencyType.FREE) == true;
    }
}
