namespace Vantor;

public sealed class DumpsterBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "dumpster";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetPlayerDumpster;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<DumpsterIsAvailableNotification>(static badge =>
            (badge.notificationIndicatorType, badge.smallBadgeIcon) = (NotificationIndicatorType.DUMPSTER_FREE, "trash_white"));
        badgePanel.Add<DumpsterCooldownNotification>(static badge => badge.smallBadgeIcon = "time_white");
    }
}

public abstract class DumpsterBadgeCheck : BuildingBaseNotificationComponent
{
    protected static PlayerDumpster Dumpster => GameData.Get<RuntimeDumpsterScriptable>().Data;

    protected static bool IsNextBinFree => Dumpster.rewards is not null
        && GameData.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(Dumpster.GetCurrentAttempts())?.prices.Any(
            static price => price.currencySubType == CurrencyType.FREE) == true;
}

/// <summary>Badge that is shown while the player can open the dumpster's next bin without paying.</summary>
public class DumpsterIsAvailableNotification : DumpsterBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        largeBadgePicture = "dumpster";
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        badge.buildingLoadAgain?.SetReloadEndpointDate(Dumpster.nextDailyReset);
        return IsNextBinFree;
    }
}

/// <summary>Badge with the hours until the player can open a bin without paying.</summary>
public class DumpsterCooldownNotification : DumpsterBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        if (IsNextBinFree || Dumpster.nextDailyReset is not { } reset || reset <= Now)
            return false;
        ShowHoursLeft(reset);
        return true;
    }
}
