namespace Vantor.Server;

/// <summary>Counts watched ads for daily tasks.</summary>
public sealed class AdGoalTracker : GoalTracker
{
    public AdGoalTracker() => CountEvents<AdWatchedEvent>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.Accepts(ad.Location) ? 1 : 0, IsOffered);

    /// <summary>Returns whether the goal's ad location is active, and whether the player has the building or feature that the first part of its name
    /// tells.</summary>
    static bool IsOffered(Goal goal) => goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.Target) is { active: true }
        && goal.Target.Split('~')[0] switch
        {
            "Assembly" => HasBuilding(BuildingType.ASSEMBLE)(goal),
            "Mission" => goal.Player.GetReadOnly<PlayerMissionData>().HasMission(),
            var name => !Enum.TryParse<BuildingType>(name, ignoreCase: true, out var building) || HasBuilding(building)(goal),
        };
}
