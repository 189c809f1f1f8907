namespace Vantor.Server;

/// <summary>Creates the galleries of made-up players. A gallery changes only with its owner's progress. Players of higher levels show rarer items.</summary>
public sealed class BotGalleryFactory(Settings settings)
{
    const int MinLevelForRare = 8, MinLevelForEpic = 16, MinLevelForLegendary = 24;

    /// <summary>Positions and items above this size are large.</summary>
    const int MaxSmallSize = 6;

    readonly CityVisitFactory cityVisitFactory = new(settings);

    /// <summary>The item positions in each room.</summary>
    readonly GalleryItemPosition[][] positionsByRoom = settings.ReadServerData<GalleryItemPosition[][]>("galleries");

    public static GalleryItemPosition[] ReadItemPositions(Settings settings, int roomNumber) =>
        GetPositionsInRoom(settings.ReadServerData<GalleryItemPosition[][]>("galleries"), roomNumber);

    /// <summary>Returns the item positions in a room. If there are more rooms than lists of positions, the lists are used again.</summary>
    static GalleryItemPosition[] GetPositionsInRoom(GalleryItemPosition[][] positionsByRoom, int roomNumber) =>
        positionsByRoom[(roomNumber - 1) % positionsByRoom.Length];

    public static bool IsLargeItem(ItemData itemType) => itemType.size > MaxSmallSize;

    public GalleryData CreateGallery(BotPlayer bot, DateTime now)
    {
        var building = cityVisitFactory.CreateVisit(bot, now).playerCity.GetBuildingSaveData(BuildingType.GALLERY);
        var gallery = new GalleryData
        {
            userId = bot.Id,
            userName = bot.Username,
            playerBuildingId = building?.playerBuildingId ?? "",
            galleryType = GalleryType.Visit,
        };

        var netWorthPercentage = GetBuildingBenefit(building, BenefitType.NW) ?? 100;
        gallery.SetBenefits(netWorthPercentage);
        var roomCount = (int)(GetBuildingBenefit(building, BenefitType.SLOTS) ?? 1);
        AddRooms(gallery, Math.Max(1, roomCount), bot, now);
        gallery.LinkToSettings(settings.Get<SettingsGalleryScriptable>().Data, settings.Get<DatabaseItemsScriptable>());

        ScaleNetworth(gallery, netWorthInProfile: bot.GetProfile(now).networth.galleryNetWorth);
        return gallery;
    }

    /// <summary>Returns a benefit of the building's current level; null if the player has no such building.</summary>
    static float? GetBuildingBenefit(BuildingSaveData? building, BenefitType benefit) =>
        building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, benefit);

    /// <summary>Adds rooms with items to a gallery. No item appears twice.</summary>
    void AddRooms(GalleryData gallery, int roomCount, BotPlayer bot, DateTime now)
    {
        var remainingItemTypes = GetPossibleItems(bot.GetLevel(now), bot.GetRandom("gallery"));
        foreach (var room in settings.Get<SettingsGalleryScriptable>().Data.rooms.Take(roomCount))
            gallery.rooms.Add(new()
            {
                roomNumber = room.roomNumber,
                bought = true,
                itemsData = CreateItemsOfRoom(room.roomNumber, remainingItemTypes, bot.Id),
            });
    }

    /// <summary>Scales the values of the gallery's items, so that they add up to the gallery's net worth in the owner's profile.</summary>
    static void ScaleNetworth(GalleryData gallery, long netWorthInProfile)
    {
        gallery.visitedGalleryNetworth = netWorthInProfile;
        gallery.nwBenefit *= netWorthInProfile / MathF.Max(1, gallery.CalculateTotalNetworth());
        foreach (var room in gallery.rooms)
            room.roomNetworth = room.CalculateNetworth();
    }

    /// <summary>Returns all item types that a player of this level may own. Their order is random, but rare items tend to come first.</summary>
    List<ItemData> GetPossibleItems(int level, Random random)
    {
        var itemTypes = settings.Get<DatabaseItemsScriptable>().items.Select(static item => item.Data)
            .Where(static itemType => !itemType.IsFrame() && !itemType.IsFramePart() && !itemType.excludeFromCatalog).ToArray();

        // removes the rarest items after shuffling, so that the others have the same random order for all levels
        random.Shuffle(itemTypes);
        var highestRarity = GetHighestRarity(level);
        return MoveRareItemsForward(Array.FindAll(itemTypes, itemType => itemType.rarity <= highestRarity));
    }

    static Rarity GetHighestRarity(int playerLevel) => playerLevel switch
    {
        >= MinLevelForLegendary => Rarity.LEGENDARY,
        >= MinLevelForEpic => Rarity.EPIC,
        >= MinLevelForRare => Rarity.RARE,
        _ => Rarity.UNCOMMON,
    };

    /// <summary>Moves each item type towards the front, by a sixth of the list for each step of rarity.</summary>
    static List<ItemData> MoveRareItemsForward(ItemData[] itemTypes)
    {
        var sortedItemTypes = itemTypes.Index().OrderBy(entry => entry.Index - (int)entry.Item.rarity * itemTypes.Length / 6);
        return [.. sortedItemTypes.Select(static entry => entry.Item)];
    }

    /// <summary>Creates an item for each position in a room, if there is one that fits.</summary>
    /// <param name="remainingItemTypes">The item types that the gallery doesn't contain yet. Those that are used here are removed.</param>
    List<GalleryItemData> CreateItemsOfRoom(int roomNumber, List<ItemData> remainingItemTypes, string ownerId)
    {
        var items = new List<GalleryItemData>();
        foreach (var position in GetPositionsInRoom(positionsByRoom, roomNumber))
        {
            var itemType = FindItemTypeForPosition(remainingItemTypes, position);
            if (itemType is null)
                continue;

            remainingItemTypes.Remove(itemType);
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemType.id }, settings, now: default);
            item.playerItemId = $"{ownerId}_{roomNumber}_{items.Count + 1}";
            items.Add(position.CreateGalleryItem(item));
        }

        return items;
    }

    /// <summary>Returns the first item type that fits a position; null if there is none. For a large position, prefers large items.</summary>
    static ItemData? FindItemTypeForPosition(List<ItemData> itemTypes, GalleryItemPosition position)
    {
        var largeItemType = position.IsLarge ? itemTypes.Find(itemType => IsLargeItem(itemType) && itemType.size <= position.size) : null;
        return largeItemType ?? itemTypes.Find(itemType => itemType.size <= position.size);
    }

    /// <summary>A position for an item in a gallery room, and the largest item size that looks good there.</summary>
    public sealed class GalleryItemPosition
    {
        public float x, y, z, turn;
        public int size;

        public bool IsLarge => size > MaxSmallSize;

        public GalleryItemData CreateGalleryItem(RuntimeItemData item) => new() { itemData = item, itemPosition = new(x, y, z), itemRotation = turn };
    }
}
