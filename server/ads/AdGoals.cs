namespace Vantor.Server;

/// <summary>Plays that were watched for something.</summary>
public sealed class AdGoals : GoalCounts
{
    public AdGoals() => Deed<AdWatched>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.Takes(ad.Location) ? 1 : 0, IsOffered);

    /// <summary>A place bears the name of its building, or of what else the player has to have.</summary>
    static bool IsOffered(Goal goal) => goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.About) is { active: true }
        && goal.About.Split('~')[0] switch
        {
            "Assembly" => In(BuildingType.ASSEMBLE)(goal),
            "Mission" => goal.Player.Look<PlayerMissionData>().HasMission(),
            var name => !Enum.TryParse<BuildingType>(name, ignoreCase: true, out var building) || In(building)(goal),
        };
}
