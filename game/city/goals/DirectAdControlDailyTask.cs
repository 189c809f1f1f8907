namespace Vantor.DailyTasks;

/// <summary>Daily task to watch ads at one place of the game. The place is named in the form "Feature~Benefit".</summary>
[GoalType(DailyTaskType.DIRECT_AD_CONTROL)]
public sealed class DirectAdControlDailyTask : DailyTaskBase
{
    static readonly AdControlStrategy[] strategies =
        [new CityBuildingAdControlStrategy(), new BuildingAdControlStrategy(), new NotImplementedAdControlStrategy()];

    string AdControlId => dailyTaskSaveData.@params[0];

    AdControlStrategy Current => Array.Find(strategies, strategy => strategy.IsApplicableToThisAdControl(AdControlId))!;

    protected override string TextKey => $"{base.TextKey}_{AdControlId.ToLowerInvariant().Replace('~', '_')}";

    public override bool HasGoTo() => Current.HasGoTo(AdControlId);

    public override void GoTo() => Current.GoTo(AdControlId);
}

/// <summary>Base of the classes that lead the player to places where ads are offered. Each class handles one kind of place.</summary>
public abstract class AdControlStrategy
{
    public abstract bool IsApplicableToThisAdControl(string adControlId);

    public abstract bool HasGoTo(string adControlId);

    public abstract void GoTo(string adControlId);
}

/// <summary>Leads the player to a gift in the city that is opened by watching an ad. Works only while the gift can be opened.</summary>
public sealed class CityBuildingAdControlStrategy : AdControlStrategy
{
    static RewardedVideoCityObjView? FindGift(string adControlId) =>
        World.Current.Scenes.FindAll<RewardedVideoCityObjView>().FirstOrDefault(gift => gift.CanWatch() && gift.rewardedVideoAdLocation == adControlId);

    public override bool IsApplicableToThisAdControl(string adControlId) => adControlId.Contains("CityBuilding", StringComparison.Ordinal);

    public override bool HasGoTo(string adControlId)
    {
        if (FindGift(adControlId) is not { } gift)
            return false;

        var camera = World.Current.Scenes.Find<CityCameraController>(withInactive: true);
        return camera?.CanBecomeVisibleToCamera(gift.Object.Position) == true;
    }

    public override void GoTo(string adControlId) => HelperCity.RunWithCityVisible(() => FindGift(adControlId)?.TriggerCameraFocus());
}

/// <summary>Leads the player to a building in which an ad is offered. The ad's id starts with the type of the building.</summary>
public sealed class BuildingAdControlStrategy : AdControlStrategy
{
    static BuildingType? FindBuildingType(string adControlId) =>
        Enum.TryParse<BuildingType>(adControlId.Split('~')[0].ToUpperInvariant(), out var building) ? building : null;

    public override bool IsApplicableToThisAdControl(string adControlId) => FindBuildingType(adControlId) is not null;

    public override bool HasGoTo(string adControlId) => !HelperCity.IsPlayerInside(FindBuildingType(adControlId)!.Value);

    public override void GoTo(string adControlId) => HelperCity.GoToBuilding(FindBuildingType(adControlId)!.Value, enterBuildingDirectly: true);
}

/// <summary>Used for ads to which the game can't lead the player. The daily task for such an ad has no button that leads there.</summary>
public sealed class NotImplementedAdControlStrategy : AdControlStrategy
{
    public override bool IsApplicableToThisAdControl(string adControlId) => true;

    public override bool HasGoTo(string adControlId) => false;

    public override void GoTo(string adControlId) { }
}
