namespace Vantor;

public sealed class StatueSquareBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "statue_square";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<SquareStatueHasUpgradeComponent>(static check => check.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION);
        badgePanel.Add<SquareStatueHasCollectComponent>(static check => check.smallBadgeIcon = "");
        badgePanel.Add<SquareStatueHasStatueComponent>(static check => check.smallBadgeIcon = "star_white");
    }
}

public abstract class StatueSquareBadgeCheck : BuildingBaseNotificationComponent
{
    protected SquareStatueBuildingView? SquareStatueView => badge.uiBuildingView?.buildingView as SquareStatueBuildingView;
}

/// <summary>Shows a badge while the statue can be upgraded. This is possible after its collection was completed again.</summary>
public class SquareStatueHasUpgradeComponent : StatueSquareBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        largeBadgePicture = "sculptor";
        return SquareStatueView?.CanUpgradeStatue == true;
    }
}

/// <summary>Shows a badge while the statue's net worth can be collected.</summary>
public class SquareStatueHasCollectComponent : StatueSquareBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        var square = SquareStatueView;
        if (square?.squareStatueSaveData is null)
            return false;

        // checks again when the statue has earned its net worth, so that the badge appears at once
        var timeWhenEarned = square.GetEndDateTime();
        badge.ScheduleCheck(timeWhenEarned);

        var isNetworthEarned = square.CheckEndDateTime();
        return isNetworthEarned;
    }
}

/// <summary>Shows a badge while the statue square is empty and the player has a statue to place.</summary>
public class SquareStatueHasStatueComponent : StatueSquareBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        var isSquareEmpty = SquareStatueView is { squareStatueSaveData: null };
        return isSquareEmpty && GameData.PlayerCity.HasStatueToPlaceInTheCity(GameData.Collections.collectionsSaveData);
    }
}
