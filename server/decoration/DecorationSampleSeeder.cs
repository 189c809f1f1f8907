namespace Vantor.Server;

/// <summary>Gives sample players the monuments of their completed collections.
/// Players near the end of the game also get statue squares, skins and an unfinished monument.</summary>
// CollectionSampleSeeder runs first, because it decides which collections are completed
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class DecorationSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        foreach (var statue in player.City.statuesData)
            if (player.Get<CollectionsRecord>().GetTimesCompleted(statue.statueConfigId) > 0)
                statue.cityBuildingStatus = BuildingStatus.NORMAL;
        if (progress != SamplePlayerProgress.Full)
            return;

        var monument = SetTimesCompleted(player, "lost_temple", 0, now);
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(monument.collectionId)!.slotsData;
        monument.placedItemsSlot = [.. slots.SkipLast(1).Select(static slot => slot.slotNumber)];
        player.Inventory.itemsData.Add(ItemFactory.InitializeNewItem(new() { itemConfigId = slots[^1].itemConfigId }, settings, now));

        var squares = player.City.buildingsData.FindAll(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        Place(squares[0], "nursery_heroes", completions: 3, level: 1, now.AddHours(2));
        Place(squares[1], "analog_age", completions: 3, level: 3, now.AddMinutes(-1));
        Place(squares[2], "sunday_breakfast", completions: 2, level: 2, now.AddHours(3));
        squares[2].cityBuildingStatus = BuildingStatus.MAINTENANCE;
        player.Get<PlayerCityMaintenanceData>().statueSquare = new()
        {
            nextOccurrence = now.AddDays(2),
            activeMaintenance = [new()
            {
                id = squares[2].playerBuildingId,
                costReward = settings.Get<SettingsCityMaintenanceScriptable>().Data.statueSquare.costReward[0],
            }],
        };

        var skins = player.Get<PlayerSkinsData>();
        skins.unlocked = [.. new[] { "skin_harbour_house", "skin_rose_garden", "skin_tile_garage",
            "skin_glass_gallery", "skin_gallery-lower_background-chequered" }
            .Select(id => new SkinData { skinConfigId = id, acquisitionDate = now })];
        var house = player.City.GetBuildingSaveData(BuildingType.PLAYER_HOUSE)!.playerBuildingId;
        skins.ReplaceSkin(SkinType.PLAYER_HOUSE,
            SkinPlacementData.CreatePlacementId(SkinType.PLAYER_HOUSE, SkinSubType.MAIN_BUILDING, house), "skin_harbour_house");
        skins.ReplaceSkin(SkinType.PLAYER_HOUSE, SkinPlacementData.CreatePlacementId(SkinType.PLAYER_HOUSE, SkinSubType.GARDEN, house), "skin_rose_garden");

        void Place(BuildingSaveData square, string statue, int completions, int level, DateTime end)
        {
            SetTimesCompleted(player, statue, completions, now);
            player.City.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statue, level = level });
            square.endDateTime = end;
        }
    }

    static CollectionSaveData SetTimesCompleted(Player player, string collectionId, int completions, DateTime now)
    {
        var record = player.Get<CollectionsRecord>();
        if (record.FindCollection(collectionId) is not { } save)
            record.collections.Add(save = new() { collectionId = collectionId, startedDate = now });
        save.timesCompleted = completions;
        return save;
    }
}
