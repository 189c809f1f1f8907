namespace Tests.Server;

/// <summary>Tests that players can complete every mission at the level at which its chapter begins.</summary>
public sealed class MissionChapterTests : OperationsTest
{
    static readonly DatabaseBuildingsScriptable buildingPaths = settings.Get<DatabaseBuildingsScriptable>();
    static readonly SettingsMapGameplayPinsScriptable mapSettings = settings.Get<SettingsMapGameplayPinsScriptable>();

    [Fact]
    public void Every_mission_can_be_done_at_the_level_of_its_chapter()
    {
        List<string> closed = [];
        foreach (var chapter in settings.Get<SettingsMissionsScriptable>().Data.chapters)
        {
            GiveAllowedProgress(chapter.minimumLevel);
            closed.AddRange(chapter.missions.Where(mission => !IsMissionPossible(mission)).Select(mission => $"level {chapter.minimumLevel}: {mission.id}"));
        }
        Assert.Empty(closed);
    }

    /// <summary>Gives the player everything that this level allows: buildings, their upgrades and stops on the map.</summary>
    void GiveAllowedProgress(int level)
    {
        Player.Status.level = level;
        var city = Player.AssignSettingsToCity(settings);
        for (var hasRisen = true; hasRisen;)
        {
            hasRisen = false;
            foreach (var building in city.buildingsData)
                if (building.cityBuildingStatus == BuildingStatus.BROKEN && MeetsRequirements(building.GetBuildingData()!))
                    (building.cityBuildingStatus, hasRisen) = (BuildingStatus.NORMAL, true);
                else if (building.cityBuildingStatus == BuildingStatus.NORMAL
                    && building.GetBuildingData()!.GetNextLevelBuilding()?.Data is { } next && MeetsRequirements(next))
                {
                    (building.level, hasRisen) = (next.level, true);
                    Player.AssignSettingsToCity(settings);
                }
        }
        foreach (var pin in mapSettings.Data.gameplayPinsData)
            Player.GetOrAddPinState(pin.id).isBought = Player.GetOrAddPinState(pin.id).hasCompletedGoals =
                settings.FindDefaultAuction(pin)?.GetLevel() <= level;
    }

    bool MeetsRequirements(BuildingData building) => Player.Status.CheckRequirements(building.requirementsData, Player.City);

    bool IsMissionPossible(MissionData mission)
    {
        // leaves out two types, because an earlier mission makes sure that there is a house or a vehicle to count
        if (mission.type is not (MissionType.COMPLETE_ASSEMBLE or MissionType.EARN_X_SC_RENTHOUSE)
            && !GoalTracker.CanProgress(new(mission.type, mission.@params, Player, settings, Now)))
            return false;
        var about = mission.@params.FirstOrDefault() ?? "";
        return mission.type switch
        {
            MissionType.OWN_DECORATION_X_AMOUNT_Y => DecorationMissionParser.FindRequiredBuildingId(about) is not { } id
                || buildingPaths.GetBuildingPathById(id)!.Data is var path && MeetsRequirements(path.buildingsData[0])
                    && path.GetLimitsBuildingData(Player.Status, Player.City)?.amount >= mission.goal,
            MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y =>
                MeetsRequirements(buildingPaths.GetBuildingPathById(about)!.Data.GetSettingsBuildingByLevel(mission.goal)!.Data),
            MissionType.REFORM_BUIDING_X => Player.City.buildingsData.Exists(building => building.buildingConfigId == about
                && building.cityBuildingStatus == BuildingStatus.NORMAL),
            MissionType.OWN_LOT_AMOUNT_X =>
                settings.Get<DatabaseLotsScriptable>().RecordContainers
                    .Count(lot => Player.Status.CheckRequirements(lot.Data.requirementsData)) >= mission.goal,
            MissionType.PLAY_AUCTION_ID_X => Player.CanEnterDefaultAuction(mapSettings.Data.GetGameplayPinDataById(about)!, settings, Now),
            MissionType.PLAY_AUCTION_TYPE_X or MissionType.EARN_X_SC_AUCTION_TYPE_Y => mapSettings.Data.gameplayPinsData.Exists(pin =>
                $"{pin.mapPinType}" == about && (mission.@params.Length < 2 || pin.trackingId == mission.@params[1])
                && Player.CanEnterDefaultAuction(pin, settings, Now)),
            MissionType.HAVE_X_ITEMS_COLLECTION_Y or MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES =>
                settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(about) is { } collection
                && collection.IsEnable() && collection.slotsData.Length >= mission.goal,
            MissionType.OWN_X_ROOMS_GALLERY => Player.City.GetBuildingSaveData(BuildingType.GALLERY, BuildingStatus.NORMAL)!.GetBuildingData()!
                .GetBenefitValue(0, BenefitType.SLOTS) >= mission.goal,
            MissionType.OWN_X_CATALOG_ITEMS =>
                settings.Get<DatabaseItemsScriptable>().items.Count(static kind => !kind.Data.excludeFromCatalog) >= mission.goal,
            _ => true,
        };
    }
}
