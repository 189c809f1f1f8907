namespace Vantor;

public sealed class HaulShopBadge : BuildingBadge
{
    public override string BuildingName => "haulshop";

    public override void AddChecks(SceneObject panel) => panel.Add<HaulshopHasAnythingToBuyNotificationComponent>(static test => test.icon = "truck");
}

/// <summary>Badge that is shown if the player can pay for a haul car, or for more slots on one.</summary>
public class HaulshopHasAnythingToBuyNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data
        .HasAnythingToBuy(Player.playerWallet, Player.playerStatus, DataContainers.Get<RuntimeOneTimeNotificationsScriptable>().Data.haulCars);
}
