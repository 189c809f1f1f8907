namespace Vantor.Server;

/// <summary>Gives sample players the monuments of their completed collections.
/// Players near the end of the game also get statue squares, skins and an unfinished monument.</summary>
// CollectionSampleSeeder runs first, because it decides which collections are completed
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class DecorationSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        foreach (var monument in player.City.statuesData)
            if (player.Get<CollectionsRecord>().GetTimesCompleted(monument.statueConfigId) > 0)
                monument.cityBuildingStatus = BuildingStatus.NORMAL;

        if (progress == SamplePlayerProgress.Full)
        {
            AddUnfinishedMonument(player, settings, now);
            AddStatues(player, settings, now);
            AddSkins(player, now);
        }
    }

    /// <summary>Fills all slots of a Big 5 collection except the last one. The missing item is in the player's storage.</summary>
    static void AddUnfinishedMonument(Player player, Settings settings, DateTime now)
    {
        var collection = SetTimesCompleted(player, "lost_temple", completions: 0, now);
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collection.collectionId)!.slotsData;
        collection.placedItemsSlot = [.. slots.SkipLast(1).Select(static slot => slot.slotNumber)];

        var missingItem = new RuntimeItemData { itemConfigId = slots[^1].itemConfigId };
        player.Inventory.itemsData.Add(ItemFactory.InitializeNewItem(missingItem, settings, now));
    }

    /// <summary>Adds three statues: one that can be upgraded, one whose income can be collected, and one on a damaged square.</summary>
    static void AddStatues(Player player, Settings settings, DateTime now)
    {
        var squares = player.City.buildingsData.FindAll(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        PlaceStatue(squares[0], "nursery_heroes", completions: 3, level: 1, incomeTime: now.AddHours(2));
        PlaceStatue(squares[1], "analog_age", completions: 3, level: 3, incomeTime: now.AddMinutes(-1));
        PlaceStatue(squares[2], "sunday_breakfast", completions: 2, level: 2, incomeTime: now.AddHours(3));
        DamageStatueSquare(player, squares[2], settings, now);

        void PlaceStatue(BuildingSaveData square, string statueId, int completions, int level, DateTime incomeTime)
        {
            SetTimesCompleted(player, collectionId: statueId, completions, now);
            player.City.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statueId, level = level });
            square.endDateTime = incomeTime;
        }
    }

    static void DamageStatueSquare(Player player, BuildingSaveData square, Settings settings, DateTime now)
    {
        square.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        var repairPriceId = settings.Get<SettingsCityMaintenanceScriptable>().Data.statueSquare.costReward[0];
        player.Get<PlayerCityMaintenanceData>().statueSquare = new()
        {
            nextOccurrence = now.AddDays(2),
            activeMaintenance = [new() { id = square.playerBuildingId, costReward = repairPriceId }],
        };
    }

    /// <summary>Gives the player several skins, and applies two of them to the player's house.</summary>
    static void AddSkins(Player player, DateTime now)
    {
        string[] skinIds =
            ["skin_harbour_house", "skin_rose_garden", "skin_tile_garage", "skin_glass_gallery", "skin_gallery-lower_background-chequered"];
        var skins = player.Get<PlayerSkinsData>();
        skins.unlocked = [.. skinIds.Select(id => new SkinData { skinConfigId = id, acquisitionDate = now })];

        ApplyToHouse(SkinSubType.MAIN_BUILDING, "skin_harbour_house");
        ApplyToHouse(SkinSubType.GARDEN, "skin_rose_garden");

        void ApplyToHouse(SkinSubType part, string skinId)
        {
            var houseId = player.City.GetBuildingSaveData(BuildingType.PLAYER_HOUSE)!.playerBuildingId;
            skins.ReplaceSkin(SkinType.PLAYER_HOUSE, SkinPlacementData.CreatePlacementId(SkinType.PLAYER_HOUSE, part, houseId), skinId);
        }
    }

    /// <summary>Sets how often the player has completed a collection, and returns the player's progress with it.</summary>
    static CollectionSaveData SetTimesCompleted(Player player, string collectionId, int completions, DateTime now)
    {
        var record = player.Get<CollectionsRecord>();
        var collection = record.FindCollection(collectionId);
        if (collection is null)
        {
            collection = new() { collectionId = collectionId, startedDate = now };
            record.collections.Add(collection);
        }

        collection.timesCompleted = completions;
        return collection;
    }
}
