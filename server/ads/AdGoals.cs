namespace Vantor.Server;

/// <summary>Counts watched ads for daily tasks.</summary>
public sealed class AdGoals : GoalCounts
{
    public AdGoals() => Deed<AdWatched>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.Takes(ad.Location) ? 1 : 0, IsOffered);

    /// <summary>Returns whether the goal's ad location is active, and whether the player has the building or feature that the first part of its name
    /// tells.</summary>
    static bool IsOffered(Goal goal) => goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.About) is { active: true }
        && goal.About.Split('~')[0] switch
        {
            "Assembly" => In(BuildingType.ASSEMBLE)(goal),
            "Mission" => goal.Player.Look<PlayerMissionData>().HasMission(),
            var name => !Enum.TryParse<BuildingType>(name, ignoreCase: true, out var building) || In(building)(goal),
        };
}
