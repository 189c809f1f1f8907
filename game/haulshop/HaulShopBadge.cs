namespace Vantor;

/// <summary>Adds the badge above the haul shop in the city.</summary>
public sealed class HaulShopBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "haulshop";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) =>
        badgePanel.Add<HaulshopHasAnythingToBuyNotificationComponent>(static badge => badge.smallBadgeIcon = "truck");
}

/// <summary>Badge that is shown while the player can buy a haul car, or more space on one, and hasn't seen this offer yet.</summary>
public class HaulshopHasAnythingToBuyNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var haulShop = GameData.Get<RuntimePlayerHaulShopScriptable>().Data;
        var seenCarIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.haulCars;
        return haulShop.HasAnythingToBuy(GameData.Wallet, GameData.PlayerStatus, seenCarIds);
    }
}
