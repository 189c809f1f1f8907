namespace Vantor;

public sealed class SquareStatueBadge : BuildingBadge
{
    public override string BuildingName => "statue_square";

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<SquareStatueHasUpgradeComponent>(static check => check.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION);
        panel.Add<SquareStatueHasCollectComponent>(static check => check.smallBadgeIcon = "");
        panel.Add<SquareStatueHasStatueComponent>(static check => check.smallBadgeIcon = "star_white");
    }
}

public abstract class SquareStatueBadgeCheck : BuildingBaseNotificationComponent
{
    protected SquareStatueBuildingView? StatueSquareView => badge.uiBuildingView?.buildingView as SquareStatueBuildingView;

    protected static RuntimeCollectionScriptableData Collections => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;
}

/// <summary>Shows a badge while the statue can be upgraded. This is possible after its collection was completed again.</summary>
public class SquareStatueHasUpgradeComponent : SquareStatueBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        if (StatueSquareView?.squareStatueSaveData is not { } statue)
            return false;
        largeBadgePicture = "sculptor";
        return statue.level < Math.Min((int)StatuesLevel.LENGTH, Collections.GetCollectionTimesCompleted(statue.statueConfigId));
    }
}

/// <summary>Shows a badge while the statue's net worth can be collected.</summary>
public class SquareStatueHasCollectComponent : SquareStatueBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        if (StatueSquareView is not { squareStatueSaveData: not null } square)
            return false;
        badge.ScheduleCheck(square.GetEndDateTime());
        return square.CheckEndDateTime();
    }
}

/// <summary>Shows a badge while the statue square is empty and the player has a statue to place.</summary>
public class SquareStatueHasStatueComponent : SquareStatueBadgeCheck
{
    public override bool CheckActiveNotification() =>
        StatueSquareView is { squareStatueSaveData: null } && Player.currentCity.HasStatueToPlaceInTheCity(Collections.collectionsSaveData);
}
