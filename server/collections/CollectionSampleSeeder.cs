namespace Vantor.Server;

/// <summary>Gives sample players collections in every state and a furnished gallery.</summary>
// runs after vehicle parts were added to the storage, because some of them are moved to the gallery
[RunsAfter(typeof(VehicleAssemblySampleSeeder))]
public sealed class CollectionSampleSeeder : ISampleSeeder
{
    /// <summary>A number of filled slots that stands for all slots except one. The player then owns the missing item.</summary>
    const int AllExceptOne = -1;

    /// <summary>The states that the collections get in turn: how often each was completed, and how many slots have been filled since then.</summary>
    static readonly (int Completions, int FilledSlots)[] sampleStates = [(0, AllExceptOne), (0, 2), (1, 3), (3, 0), (0, 5), (2, AllExceptOne), (0, 0)];

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var collections = settings.Get<SettingsCollectionsScriptable>().Data.collections;
        for (var index = 0; index < collections.Length; index++)
            if (IsUnlocked(player, collections[index], settings))
            {
                var (completions, filledSlots) = sampleStates[index % sampleStates.Length];
                AddCollection(player, collections[index], completions, filledSlots, settings, now);
            }

        FurnishGallery(player, progress, settings);
    }

    /// <summary>Returns whether the player can already start a collection. A Big 5 collection requires the level at which its auctions begin.</summary>
    static bool IsUnlocked(Player player, CollectionData collection, Settings settings)
    {
        var big5Pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetBig5PinData(collection.collectionId);
        return big5Pin is null || settings.FindDefaultAuction(big5Pin)?.IsUnlockedByLevel(player.Status) == true;
    }

    /// <summary>Lets the player start a collection, complete it several times, and fill some of its slots again.</summary>
    /// <param name="completions">How often the player has completed the collection. It is limited to the highest possible number.</param>
    /// <param name="filledSlots">How many slots are filled, or <see cref="AllExceptOne"/>.</param>
    static void AddCollection(Player player, CollectionData collection, int completions, int filledSlots, Settings settings, DateTime now)
    {
        if (filledSlots == AllExceptOne)
        {
            filledSlots = collection.slotsData.Length - 1;
            var missingItem = new RuntimeItemData { itemConfigId = collection.slotsData[^1].itemConfigId };
            player.Inventory.itemsData.Add(ItemFactory.InitializeNewItem(missingItem, settings, now));
        }

        var maxCompletions = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collection.collectionId)!.Data.rewardStatue.Length;
        var isCompleteForGood = completions >= maxCompletions;
        if (isCompleteForGood)
            filledSlots = 0;

        player.Get<CollectionsRecord>().collections.Add(new()
        {
            collectionId = collection.collectionId,
            startedDate = now,
            lastUpdated = now,
            timesCompleted = Math.Min(completions, maxCompletions),
            placedItemsSlot = [.. collection.slotsData.Take(filledSlots).Select(static slot => slot.slotNumber)],
        });
    }

    /// <summary>Moves items from the storage to the rooms of the gallery. They stand at the same positions as in the galleries of made-up players.</summary>
    static void FurnishGallery(Player player, SamplePlayerProgress progress, Settings settings)
    {
        const int highestLevel = int.MaxValue;
        var building = player.GetCityWithSettings(settings).GetBuildingSaveData(BuildingType.GALLERY)!;
        RaiseBuildingLevel(building, targetLevel: progress == SamplePlayerProgress.Full ? highestLevel : 2, settings);

        var gallery = player.Get<GalleryRecord>().GetGalleryWithNetworth(player, building, settings);
        var roomCount = (int)building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.SLOTS);
        foreach (var room in gallery.rooms.Take(roomCount))
        {
            room.bought = true;
            foreach (var position in BotGalleryFactory.ReadItemPositions(settings, room.roomNumber))
            {
                var item = FindItemForPosition(player, position, settings);
                if (item is not null)
                    room.itemsData.Add(position.CreateGalleryItem(player.RemoveItem(item.playerItemId)));
            }
        }
    }

    /// <summary>Raises a building step by step to this level, or to its highest one if it has fewer levels.</summary>
    static void RaiseBuildingLevel(BuildingSaveData building, int targetLevel, Settings settings)
    {
        var nextLevel = building.GetBuildingData()!.GetNextLevelBuilding();
        while (nextLevel is not null && building.level < targetLevel)
        {
            building.level = nextLevel.Data.level;
            settings.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(building);
            nextLevel = building.GetBuildingData()!.GetNextLevelBuilding();
        }
    }

    /// <summary>Returns the first item in the storage that fits a position in the gallery; null if there is none. A large position gets only a large
    /// item.</summary>
    static RuntimeItemData? FindItemForPosition(Player player, BotGalleryFactory.GalleryItemPosition position, Settings settings)
    {
        foreach (var item in player.Inventory.itemsData)
        {
            var itemType = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;
            if (itemType is null || itemType.IsFrame() || item.state != ItemState.NORMAL)
                continue;

            var isLargeEnough = !position.IsLarge || BotGalleryFactory.IsLargeItem(itemType);
            if (isLargeEnough && itemType.size <= position.size)
                return item;
        }

        return null;
    }
}
