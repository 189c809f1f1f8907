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
            if (slot.negotiationSaveData is { itemData: { } item } deal)
                if (!deal.IsActive(now))
                    ended.Add(item);
                else
                    badge.buildingLoadAgain?.SetReloadEndpointDate(deal.endDateTime);
        return Show(ended);
    }
}
