namespace Vantor.Server;

/// <summary>Gives sample players collections in every state and a furnished gallery.</summary>
// runs after vehicle parts were added to the storage, because some of them are moved to the gallery
[RunsAfter(typeof(VehicleAssemblySampleSeeder))]
public sealed class CollectionSampleSeeder : ISampleSeeder
{
    /// <summary>The states that the collections get in turn: how often each was completed, and how many slots have been filled since then. -1 fills all slots
    /// except one.</summary>
    static readonly (int Completions, int Placed)[] states = [(0, -1), (0, 2), (1, 3), (3, 0), (0, 5), (2, -1), (0, 0)];

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var collections = settings.Get<SettingsCollectionsScriptable>().Data.collections;
        var statues = settings.Get<DatabaseStatueBuildingsScriptable>();
        var pins = settings.Get<SettingsMapGameplayPinsScriptable>().Data;
        for (var index = 0; index < collections.Length; index++)
        {
            var (collection, (completions, placed)) = (collections[index], states[index % states.Length]);
            // skips Big 5 collections that the player's level hasn't unlocked yet
            if (pins.GetBig5PinData(collection.collectionId) is { } pin && settings.FindDefaultAuction(pin)?.IsUnlockedByLevel(player.Status) != true)
                continue;
            var most = statues.GetEntryById(collection.collectionId)!.Data.rewardStatue.Length;
            var filled = completions >= most ? 0 : placed < 0 ? collection.slotsData.Length - 1 : placed;
            player.Get<CollectionsRecord>().collections.Add(new()
            {
                collectionId = collection.collectionId,
                startedDate = now,
                lastUpdated = now,
                timesCompleted = Math.Min(completions, most),
                placedItemsSlot = [.. collection.slotsData.Take(filled).Select(static slot => slot.slotNumber)],
            });
            if (placed < 0)
                player.Inventory.itemsData.Add(ItemFactory.InitializeNewItem(new() { itemConfigId = collection.slotsData[^1].itemConfigId }, settings, now));
        }

        FurnishGallery(player, progress, settings);
    }

    /// <summary>Moves items from the storage to the rooms of the gallery. They stand at the same positions as in the galleries of made-up players.</summary>
    static void FurnishGallery(Player player, SamplePlayerProgress progress, Settings settings)
    {
        var building = player.AssignSettingsToCity(settings).GetBuildingSaveData(BuildingType.GALLERY)!;
        // raises the building's level, which limits the number of rooms
        while (building.GetBuildingData()!.GetNextLevelBuilding() is { Data: var nextLevel } && (progress == SamplePlayerProgress.Full || building.level < 2))
        {
            building.level = nextLevel.level;
            settings.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(building);
        }

        var gallery = player.Get<GalleryRecord>().GetGalleryWithNetWorth(player, building, settings);
        foreach (var room in gallery.rooms.Take((int)building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.SLOTS)))
        {
            room.bought = true;
            foreach (var position in BotGalleryFactory.ReadItemPlacements(settings, room.roomNumber))
                if (player.Inventory.itemsData.Find(item => item.state == ItemState.NORMAL
                    && settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId) is { Data: var itemType }
                    && !itemType.IsFrame() && itemType.size <= position.size && (position.size <= 6 || itemType.size > 6)) is { } item)
                    room.itemsData.Add(
                        new()
                        {
                            itemData = player.RemoveItem(item.playerItemId),
                            itemPosition = new(position.x, position.y, position.z),
                            itemRotation = position.turn,
                        });
        }
    }
}
