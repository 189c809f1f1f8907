namespace Vantor.Server;

/// <summary>Creates the galleries of made-up players. A gallery changes only with its owner's progress. Players of higher levels show rarer items.</summary>
public sealed class BotGalleryFactory(Settings settings)
{
    const int MinLevelForRare = 8, MinLevelForEpic = 16, MinLevelForLegendary = 24;

    readonly CityVisitFactory cityVisitFactory = new(settings);

    /// <summary>The item positions in each room.</summary>
    readonly GalleryItemPlacement[][] positionsByRoom = settings.ReadServerData<GalleryItemPlacement[][]>("galleries");

    public static GalleryItemPlacement[] ReadItemPlacements(Settings settings, int roomNumber) =>
        settings.ReadServerData<GalleryItemPlacement[][]>("galleries") is var all ? all[(roomNumber - 1) % all.Length] : [];

    public GalleryData CreateGallery(BotPlayer bot, DateTime now)
    {
        var city = cityVisitFactory.CreateVisit(bot, now).playerCity;
        var building = city.GetBuildingSaveData(BuildingType.GALLERY);
        var level = building?.GetBuildingData();
        var rules = settings.Get<SettingsGalleryScriptable>().Data;
        var gallery = new GalleryData
        {
            userId = bot.Id,
            userName = bot.Username,
            playerBuildingId = building?.playerBuildingId ?? "",
            galleryType = GalleryType.Visit,
        };
        gallery.SetBenefits(level?.GetBenefitValue(building!.minorLevel, BenefitType.NW) ?? 100);
        var kinds = GetPossibleItems(bot.GetLevel(now), bot.GetRandom("gallery"));
        foreach (var room in rules.rooms.Take(Math.Max(1, (int)(level?.GetBenefitValue(building!.minorLevel, BenefitType.SLOTS) ?? 1))))
            gallery.rooms.Add(new()
            {
                roomNumber = room.roomNumber,
                bought = true,
                itemsData = FillRoom(positionsByRoom[(room.roomNumber - 1) % positionsByRoom.Length], kinds, bot.Id, room.roomNumber),
            });
        gallery.LinkToSettings(rules, settings.Get<DatabaseItemsScriptable>());

        // scales the values of the items, so that they add up to the gallery's net worth in the owner's profile
        gallery.visitedGalleryNetworth = bot.GetProfile(now).networth.galleryNetWorth;
        gallery.nwBenefit *= gallery.visitedGalleryNetworth / MathF.Max(1, gallery.CalculateTotalNetworth());
        gallery.rooms.ForEach(static room => room.roomNetworth = room.CalculateNetworth());
        return gallery;
    }

    /// <summary>Returns all item types that a player of this level may own. Their order is random, but rare items tend to come first.</summary>
    List<ItemData> GetPossibleItems(int level, Random random)
    {
        var highestRarity = level switch
        {
            >= MinLevelForLegendary => Rarity.LEGENDARY,
            >= MinLevelForEpic => Rarity.EPIC,
            >= MinLevelForRare => Rarity.RARE,
            _ => Rarity.UNCOMMON,
        };
        var itemTypes = settings.Get<DatabaseItemsScriptable>().items.Select(static item => item.Data)
            .Where(static itemType => !itemType.IsFrame() && !itemType.IsFramePart() && !itemType.excludeFromCatalog).ToArray();
        random.Shuffle(itemTypes);
        itemTypes = Array.FindAll(itemTypes, itemType => itemType.rarity <= highestRarity);

        // moves rare items towards the front, but keeps some of the random order
        return [.. itemTypes.Index().OrderByDescending(one => (int)one.Item.rarity * itemTypes.Length / 6 - one.Index).Select(static one => one.Item)];
    }

    List<GalleryItemData> FillRoom(GalleryItemPlacement[] positions, List<ItemData> itemTypes, string ownerId, int roomNumber)
    {
        var items = new List<GalleryItemData>();
        foreach (var position in positions)
        {
            // chooses a large item for a large position, if there is one
            var index = position.size > 6 ? itemTypes.FindIndex(itemType => itemType.size > 6 && itemType.size <= position.size) : -1;
            if (index < 0)
                index = itemTypes.FindIndex(itemType => itemType.size <= position.size);
            if (index < 0)
                continue;
            var item = new RuntimeItemData { itemConfigId = itemTypes[index].id };
            ItemFactory.InitializeNewItem(item, settings, default);
            item.playerItemId = $"{ownerId}_{roomNumber}_{items.Count + 1}";
            items.Add(new() { itemData = item, itemPosition = new(position.x, position.y, position.z), itemRotation = position.turn });
            itemTypes.RemoveAt(index);
        }

        return items;
    }

    /// <summary>A position for an item in a gallery room, and the largest item size that looks good there.</summary>
    public sealed class GalleryItemPlacement
    {
        public float x, y, z, turn;
        public int size;
    }
}
