namespace Vantor;

public sealed class MarketBadge : BuildingBadge
{
    public override string Building => "globalmarket";

    public override EndpointType Reload => EndpointType.GetMarketNegotiations;

    public override void AddTests(SceneObject panel) => panel.Add<GlobalMarketNecessaryInteractionNotificationComponent>(static test => (test.notificationIndicatorType, test.icon) = (NotificationIndicatorType.COMPLETE, "check"));
}

/// <summary>A deal has ended, one way or another.</summary>
public class GlobalMarketNecessaryInteractionNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var (now, ended) = (Now, new List<RuntimeItemData>());
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        foreach (var slot in Containers.Get<RuntimeGlobalMarketScriptable>().Data.globalMarketSlots ?? [])
            // what the player was still composing when he left has no end
            if (slot.negotiationSaveData is { itemData: { } item, endDateTime: { } end } deal)
                if (!deal.IsActive(now))
                    ended.Add(item);
                else
                    badge.buildingLoadAgain?.SetReloadEndpointDate(FindNextHour(deal.startDateTime ?? end, end, now));
        return Show(ended);
    }

    /// <summary>In each of a deal's hours somebody may agree.</summary>
    static DateTime FindNextHour(DateTime start, DateTime end, DateTime now) => start.AddHours(Math.Floor((now - start).TotalHours) + 1) is var next && next < end ? next : end;
}
