namespace Vantor.Server;

/// <summary>Updates daily tasks about watched ads.</summary>
public sealed class AdGoalTracker : GoalTracker
{
    public AdGoalTracker() =>
        CountEvents<AdWatchedEvent>([DailyTaskType.DIRECT_AD_CONTROL], static (goal, ad) => goal.AcceptsValue(ad.AdLocationId) ? 1 : 0, IsAdOffered);

    /// <summary>Returns whether the player can watch the ads that the goal asks for. The goal's target name is the id of the ad location.</summary>
    static bool IsAdOffered(Goal goal)
    {
        var isActive = goal.Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(goal.TargetName) is { active: true };
        return isActive && !HasWatchedAdToday(goal) && HasPlaceThatOffersAd(goal);
    }

    /// <summary>Returns whether the player has already watched one of the goal's ads today. Too few may then be left, if the goal begins during the
    /// day.</summary>
    static bool HasWatchedAdToday(Goal goal)
    {
        var adState = goal.Player.GetReadOnly<WatchedAdsRecord>().places.Find(place => place.adControlId == goal.TargetName);
        return adState?.CountWatchedToday(goal.Now + UsableBuildingExtensions.ClientClockTolerance) > 0;
    }

    /// <summary>Returns whether the player can already use the building or feature that offers the ad.</summary>
    static bool HasPlaceThatOffersAd(Goal goal)
    {
        // the id of an ad location begins with the name of a building or feature, as in "Pawnshop~NextOffer"
        var placeName = goal.TargetName.Split('~')[0];
        if (placeName == "Mission")
            return goal.Player.GetReadOnly<PlayerMissionData>().HasMission();
        if (placeName == "Assembly")
            return IsVehicleInAssembly(goal);

        // features without a building are always available
        var isBuilding = Enum.TryParse<BuildingType>(placeName, ignoreCase: true, out var buildingType);
        return !isBuilding || HasUsableBuilding(goal, buildingType);
    }

    static bool HasUsableBuilding(Goal goal, BuildingType buildingType) => HasBuilding(buildingType)(goal);

    /// <summary>Returns whether the assembly of a vehicle is in progress.
    /// If none is, the player would first have to collect all parts of a vehicle before an ad
    /// could speed up the assembly.</summary>
    static bool IsVehicleInAssembly(Goal goal) =>
        goal.Player.GetReadOnly<VehicleHallsRecord>().places.Exists(hall => hall.slots.Exists(slot => slot.assembleEndTime > goal.Now));
}
