namespace Vantor.Server;

/// <summary>Updates daily tasks about watched ads.</summary>
public sealed class AdGoalTracker : GoalTracker
{
    public AdGoalTracker() =>
        CountEvents<AdWatchedEvent>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.AcceptsValue(ad.AdLocationId) ? 1 : 0, IsAdOffered);

    /// <summary>Returns whether the player can watch the ads that the goal asks for. They must be active, and the player must have the building or feature that
    /// offers them. If they speed up the assembly of a vehicle, an assembly must be in progress, because the player would otherwise have to collect all parts
    /// first. The goal's target name begins with the name of the building or feature.</summary>
    static bool IsAdOffered(Goal goal) => goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.TargetName) is { active: true }
        && !HasWatchedAdToday(goal)
        && goal.TargetName.Split('~')[0] switch
        {
            "Assembly" => goal.Player.GetReadOnly<AssemblyHallsRecord>().places.Exists(hall => hall.slots.Exists(slot => slot.assembleEndTime > goal.Now)),
            "Mission" => goal.Player.GetReadOnly<PlayerMissionData>().HasMission(),
            var name => !Enum.TryParse<BuildingType>(name, ignoreCase: true, out var building) || HasBuilding(building)(goal),
        };

    /// <summary>Returns whether the player has already watched one of the goal's ads today. Too few may then be left, if the goal begins during the
    /// day.</summary>
    static bool HasWatchedAdToday(Goal goal) => goal.Player.GetReadOnly<WatchedAdsRecord>().places.Find(place => place.adControlId == goal.TargetName)
        ?.CountWatchedToday(goal.Now + UsableBuildingExtensions.ClientClockTolerance) > 0;
}
