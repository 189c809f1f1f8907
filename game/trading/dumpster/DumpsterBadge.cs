namespace Vantor;

public sealed class DumpsterBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "dumpster";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetPlayerDumpster;

    /// <summary>Adds the reasons for a badge. The badge shows the first one that applies.</summary>
    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        // the player can open a bin for free
        badgePanel.Add<DumpsterIsAvailableNotification>(static badge =>
        {
            badge.notificationIndicatorType = NotificationIndicatorType.DUMPSTER_FREE;
            badge.smallBadgeIcon = "trash_white";
        });

        // the player must wait for the next free bin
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
    /// <summary>Returns whether the next bin is free. Also lets the dumpster load again when the next day begins.</summary>
    public override bool CheckActiveNotification()
    {
        largeBadgePicture = "dumpster";
        badge.ReplaceScheduledReload(Dumpster.nextDailyReset);
        return IsNextBinFree;
    }
}

/// <summary>Badge with the hours until the player can open a bin without paying.</summary>
public class DumpsterCooldownNotification : DumpsterBadgeCheck
{
    /// <summary>Returns whether the player must wait for the next day to open a bin for free. The badge then shows how many hours are left.</summary>
    public override bool CheckActiveNotification()
    {
        var nextDay = Dumpster.nextDailyReset;
        var mustWait = !IsNextBinFree && nextDay > Now;
        if (mustWait)
            ShowHoursLeft(nextDay!.Value);
        return mustWait;
    }
}
