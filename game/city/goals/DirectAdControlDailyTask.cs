namespace Vantor.DailyTasks;

/// <summary>Asks for ads at one place of the game, which is named "Feature~Benefit".</summary>
[Presents(DailyTaskType.DIRECT_AD_CONTROL)]
public sealed class DirectAdControlDailyTask : DailyTaskBase
{
    static readonly AdControlStrategy[] strategies = [new CityBuildingAdControlStrategy(), new BuildingAdControlStrategy(), new NotImplementedAdControlStrategy()];

    string AdControlId => dailyTaskSaveData.@params[0];

    AdControlStrategy Current => Array.Find(strategies, one => one.IsApplicableToThisAdControl(AdControlId))!;

    protected override string Key => $"{base.Key}_{AdControlId.ToLowerInvariant().Replace('~', '_')}";

    public override bool HasGoTo() => Current.HasGoTo(AdControlId);

    public override void GoTo() => Current.GoTo(AdControlId);
}

/// <summary>The way to one kind of places that offer ads.</summary>
public abstract class AdControlStrategy
{
    public abstract bool IsApplicableToThisAdControl(string adControlId);

    public abstract bool HasGoTo(string adControlId);

    public abstract void GoTo(string adControlId);
}

/// <summary>A gift that lies in the city, as long as it can be opened.</summary>
public sealed class CityBuildingAdControlStrategy : AdControlStrategy
{
    static RewardedVideoCityObjView? Find(string adControlId) => World.Current.Scenes.FindAll<RewardedVideoCityObjView>().FirstOrDefault(gift => gift.CanWatch() && gift.rewardedVideoAdLocation == adControlId);

    public override bool IsApplicableToThisAdControl(string adControlId) => adControlId.Contains("CityBuilding", StringComparison.Ordinal);

    public override bool HasGoTo(string adControlId) =>
        Find(adControlId) is { } gift && World.Current.Scenes.Find<CityCameraController>(withInactive: true)?.CanBecomeVisibleToCamera(gift.Object.Position) == true;

    public override void GoTo(string adControlId) => HelperCity.InTown(() => Find(adControlId)?.TriggerCameraFocus());
}

/// <summary>The building by which the ad is named.</summary>
public sealed class BuildingAdControlStrategy : AdControlStrategy
{
    static BuildingType? Find(string adControlId) => Enum.TryParse<BuildingType>(adControlId.Split('~')[0].ToUpperInvariant(), out var building) ? building : null;

    public override bool IsApplicableToThisAdControl(string adControlId) => Find(adControlId) is not null;

    public override bool HasGoTo(string adControlId) => !HelperCity.IsInside(Find(adControlId)!.Value);

    public override void GoTo(string adControlId) => HelperCity.GoToBuilding(Find(adControlId)!.Value, enterBuildingDirectly: true);
}

public sealed class NotImplementedAdControlStrategy : AdControlStrategy
{
    public override bool IsApplicableToThisAdControl(string adControlId) => true;

    public override bool HasGoTo(string adControlId) => false;

    public override void GoTo(string adControlId) { }
}
