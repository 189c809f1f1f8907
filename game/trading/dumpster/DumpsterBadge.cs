namespace Vantor;

public sealed class DumpsterBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "dumpster";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetPlayerDumpster;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<DumpsterIsAvailableNotification>(static badge =>
        {
            badge.notificationIndicatorType = NotificationIndicatorType.DUMPSTER_FREE;
            badge.smallBadgeIcon = "trash_white";
        });
        badgePanel.Add<DumpsterCooldownNotification>(static badge => badge.smallBadgeIcon = "time_white");
    }
}

/// <summary>Base class of the dumpster's badges.</summary>
public abstract class DumpsterBadgeCheck : BuildingBaseNotificationComponent
{
    protected static PlayerDumpster Dumpster => GameData.Get<RuntimeDumpsterScriptable>().Data;

    /// <summary>True if the player can open another bin today without paying. False until the dumpster has been loaded.</summary>
    protected static bool IsNextBinFree
    {
        get
        {
            if (Dumpster.rewards is null)
                return false;

            var costs = GameData.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(Dumpster.GetCurrentAttempts());
            return costs is not null && costs.prices.Any(static price => price.currencySubType == CurrencyType.FREE);
        }
    }
}

/// <summary>Badge that is shown while the player can open the dumpster's next bin without paying.</summary>
public class DumpsterIsAvailableNotification : DumpsterBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        largeBadgePicture = "dumpster";

        // removes the old date first, because SetReloadEndpointDate keeps the earlier one of two dates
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
        if (IsNextBinFree)
            return false;
        if (Dumpster.nextDailyReset is not { } nextDay)
            return false;
        if (nextDay <= Now)
            return false;

        ShowHoursLeft(nextDay);
        return true;
    }
}
