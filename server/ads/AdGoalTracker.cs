namespace Vantor.Server;

/// <summary>Updates daily tasks about watched ads.</summary>
public sealed class AdGoalTracker : GoalTracker
{
    public AdGoalTracker() =>
        CountEvents<AdWatchedEvent>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.AcceptsValue(ad.AdLocationId) ? 1 : 0, IsAdOffered);

    /// <summary>Returns whether the goal's ad location is active, and whether the player already has its building or feature. The location's name begins with
    /// the name of that building or feature.</summary>
    static bool IsAdOffered(Goal goal) => goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.TargetName) is { active: true }
        && goal.TargetName.Split('~')[0] switch
        {
            "Assembly" => HasBuilding(BuildingType.ASSEMBLE)(goal),
            "Mission" => goal.Player.GetReadOnly<PlayerMissionData>().HasMission(),
            var name => !Enum.TryParse<BuildingType>(name, ignoreCase: true, out var building) || HasBuilding(building)(goal),
        };
}
