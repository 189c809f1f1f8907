namespace Tests.Server;

/// <summary>Tests that players can complete every mission at the level at which its chapter begins.</summary>
public sealed class MissionChapterTests : OperationsTest
{
    static readonly DatabaseBuildingsScriptable buildingPaths = settings.Get<DatabaseBuildingsScriptable>();
    static readonly SettingsMapGameplayPinsScriptable mapSettings = settings.Get<SettingsMapGameplayPinsScriptable>();

    [Fact]
    public void Every_mission_can_be_done_at_the_level_of_its_chapter()
    {
        List<string> impossibleMissions = [];
        foreach (var chapter in settings.Get<SettingsMissionsScriptable>().Data.chapters)
        {
            GiveAllowedProgress(chapter.minimumLevel);
            foreach (var mission in chapter.missions)
                if (!IsMissionPossible(mission))
                    impossibleMissions.Add($"level {chapter.minimumLevel}: {mission.id}");
        }

        Assert.Empty(impossibleMissions);
    }

    /// <summary>Gives the player everything that this level allows: buildings, their upgrades and map pins.</summary>
    void GiveAllowedProgress(int level)
    {
        Player.Status.level = level;
        LinkCityToSettings();

        // a building or an upgrade can be the requirement for another one, so this repeats until nothing changes any more
        while (RepairOrUpgradeBuildings())
            LinkCityToSettings(); // each level of a building has its own settings

        foreach (var pin in mapSettings.Data.gameplayPinsData)
        {
            var unlockLevel = settings.FindDefaultAuction(pin)?.GetLevel();
            var isUnlocked = unlockLevel <= level;
            var pinState = Player.GetOrAddPinState(pin.id);
            pinState.isBought = isUnlocked;
            pinState.hasCompletedGoals = isUnlocked;
        }
    }

    /// <summary>Repairs each ruin, and upgrades each other building by one level, if the player meets the requirements. Returns whether any building has
    /// changed.</summary>
    bool RepairOrUpgradeBuildings()
    {
        var hasChanged = false;
        foreach (var building in Player.City.buildingsData)
        {
            var currentLevel = building.GetBuildingData()!;
            var nextLevel = currentLevel.GetNextLevelBuilding()?.Data;
            if (building.cityBuildingStatus == BuildingStatus.BROKEN && MeetsRequirements(currentLevel))
            {
                building.cityBuildingStatus = BuildingStatus.NORMAL;
                hasChanged = true;
            }
            else if (building.cityBuildingStatus == BuildingStatus.NORMAL && nextLevel is not null && MeetsRequirements(nextLevel))
            {
                building.level = nextLevel.level;
                hasChanged = true;
            }
        }

        return hasChanged;
    }

    bool MeetsRequirements(BuildingData building) => Player.Status.CheckRequirements(building.requirementsData, Player.City);

    bool CanMakeProgress(MissionData mission) => GoalTracker.CanProgress(new(mission.type, mission.@params, Player, settings, Now));

    /// <summary>Returns whether the player can complete a mission with everything that the current level allows.</summary>
    bool IsMissionPossible(MissionData mission)
    {
        // these missions need a vehicle or a rent house, which the player gets in an earlier mission, but not in this test
        var needsEarlierMission = mission.type is MissionType.COMPLETE_ASSEMBLE or MissionType.EARN_X_SC_RENTHOUSE;
        if (!needsEarlierMission && !CanMakeProgress(mission))
            return false;

        // the mission is about the building, collection or map pin with this id, or about all map pins of this type
        var subject = mission.@params.FirstOrDefault() ?? "";
        return mission.type switch
        {
            MissionType.OWN_DECORATION_X_AMOUNT_Y => CanOwnDecorations(subject, mission.goal),
            MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y => CanUpgradeBuilding(subject, level: mission.goal),
            MissionType.REFORM_BUIDING_X => IsBuildingRepaired(subject),
            MissionType.OWN_LOT_AMOUNT_X => CountPurchasableLots() >= mission.goal,
            MissionType.PLAY_AUCTION_ID_X => Player.CanEnterDefaultAuction(mapSettings.Data.GetGameplayPinDataById(subject)!, settings, Now),
            MissionType.PLAY_AUCTION_TYPE_X or MissionType.EARN_X_SC_AUCTION_TYPE_Y => CanEnterAuctionOfType(subject, mission),
            MissionType.HAVE_X_ITEMS_COLLECTION_Y or MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES => HasCollectionWithSlots(subject, mission.goal),
            MissionType.OWN_X_ROOMS_GALLERY => CountGalleryRooms() >= mission.goal,
            MissionType.OWN_X_CATALOG_ITEMS => CountCatalogItems() >= mission.goal,
            _ => true,
        };
    }

    /// <summary>Returns whether the player's level allows this many decorations of the kind that a mission requires.</summary>
    bool CanOwnDecorations(string missionParameter, int requiredAmount)
    {
        var requiredBuildingId = DecorationMissionParser.FindRequiredBuildingId(missionParameter);
        if (requiredBuildingId is null)
            return true; // any rent house counts

        var decoration = buildingPaths.GetBuildingPathById(requiredBuildingId)!.Data;
        var canBuyDecoration = MeetsRequirements(decoration.buildingsData[0]);
        var allowedAmount = decoration.GetLimitsBuildingData(Player.Status, Player.City)?.amount;
        return canBuyDecoration && allowedAmount >= requiredAmount;
    }

    bool CanUpgradeBuilding(string buildingConfigId, int level) =>
        MeetsRequirements(buildingPaths.GetBuildingPathById(buildingConfigId)!.Data.GetSettingsBuildingByLevel(level)!.Data);

    bool IsBuildingRepaired(string buildingConfigId) =>
        Player.City.buildingsData.Exists(building => building.buildingConfigId == buildingConfigId && building.cityBuildingStatus == BuildingStatus.NORMAL);

    int CountPurchasableLots() =>
        settings.Get<DatabaseLotsScriptable>().RecordContainers.Count(lot => Player.Status.CheckRequirements(lot.Data.requirementsData));

    static int CountCatalogItems() => settings.Get<DatabaseItemsScriptable>().items.Count(static item => !item.Data.excludeFromCatalog);

    /// <summary>Returns whether the player can enter the auction of any map pin that counts for the mission.</summary>
    bool CanEnterAuctionOfType(string pinType, MissionData mission)
    {
        // the investment range, item category or collection of the map pins that count; null if all pins of the type count
        var trackingId = mission.@params.ElementAtOrDefault(1);
        return mapSettings.Data.gameplayPinsData.Exists(pin =>
            $"{pin.mapPinType}" == pinType && (trackingId is null || pin.trackingId == trackingId) && Player.CanEnterDefaultAuction(pin, settings, Now));
    }

    static bool HasCollectionWithSlots(string collectionId, int slotCount)
    {
        var collection = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId);
        return collection is not null && collection.IsEnable() && collection.slotsData.Length >= slotCount;
    }

    float CountGalleryRooms()
    {
        var gallery = Player.City.GetBuildingSaveData(BuildingType.GALLERY, BuildingStatus.NORMAL)!;
        return gallery.GetBuildingData()!.GetBenefitValue(0, BenefitType.SLOTS);
    }
}
