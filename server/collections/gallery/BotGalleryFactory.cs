namespace Vantor.Server;

/// <summary>Creates the galleries of made-up players. They are the same at each visit, and players of higher levels show rarer items.</summary>
public sealed class BotGalleryFactory(Settings settings)
{
    const int LevelOfRare = 8, LevelOfEpic = 16, LevelOfLegendary = 24;

    /// <summary>A position for an item in a room, and the largest item size that looks good there.</summary>
    public sealed class ItemPosition
    {
        public float x, y, z, turn;
        public int size;
    }

    readonly CityVisitFactory neighbours = new(settings);

    /// <summary>The positions in each room.</summary>
    readonly ItemPosition[][] arrangements = settings.ReadServerData<ItemPosition[][]>("galleries");

    public static ItemPosition[] ReadPositions(Settings settings, int roomNumber) =>
        settings.ReadServerData<ItemPosition[][]>("galleries") is var all ? all[(roomNumber - 1) % all.Length] : [];

    public GalleryData Create(BotPlayer bot, DateTime now)
    {
        var city = neighbours.Create(bot, now).playerCity;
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
        var kinds = Choose(bot.GetLevel(now), bot.GetRandom("gallery"));
        foreach (var room in rules.rooms.Take(Math.Max(1, (int)(level?.GetBenefitValue(building!.minorLevel, BenefitType.SLOTS) ?? 1))))
            gallery.rooms.Add(new()
            {
                roomNumber = room.roomNumber,
                bought = true,
                itemsData = Fill(arrangements[(room.roomNumber - 1) % arrangements.Length], kinds, bot.Id, room.roomNumber),
            });
        gallery.Link(rules, settings.Get<DatabaseItemsScriptable>());
        // scales the values, so that they add up to the gallery's net worth in the owner's profile
        gallery.visitedGalleryNetworth = bot.GetProfile(now).networth.galleryNetWorth;
        gallery.nwBenefit *= gallery.visitedGalleryNetworth / MathF.Max(1, gallery.CalculateTotalNetworth());
        gallery.rooms.ForEach(static room => room.roomNetworth = room.CalculateNetworth());
        return gallery;
    }

    /// <summary>Returns all item types that a player of this level may own, in random order but roughly sorted by rarity.</summary>
    List<ItemData> Choose(int level, Random random)
    {
        var finest = level switch
        {
            >= LevelOfLegendary => Rarity.LEGENDARY,
            >= LevelOfEpic => Rarity.EPIC,
            >= LevelOfRare => Rarity.RARE,
            _ => Rarity.UNCOMMON,
        };
        var kinds = settings.Get<DatabaseItemsScriptable>().items.Select(static item => item.Data)
            .Where(static kind => !kind.IsFrame() && !kind.IsFramePart() && !kind.excludeFromCatalog).ToArray();
        random.Shuffle(kinds);
        kinds = Array.FindAll(kinds, kind => kind.rarity <= finest);
        // moves rare items towards the front, without sorting them completely
        return [.. kinds.Index().OrderByDescending(one => (int)one.Item.rarity * kinds.Length / 6 - one.Index).Select(static one => one.Item)];
    }

    List<GalleryItemData> Fill(ItemPosition[] places, List<ItemData> kinds, string owner, int room)
    {
        var shown = new List<GalleryItemData>();
        foreach (var place in places)
        {
            // a large position prefers a large item
            var at = place.size > 6 ? kinds.FindIndex(kind => kind.size > 6 && kind.size <= place.size) : -1;
            if (at < 0)
                at = kinds.FindIndex(kind => kind.size <= place.size);
            if (at < 0)
                continue;
            var item = new RuntimeItemData { itemConfigId = kinds[at].id };
            ItemFactory.Initialize(item, settings, default);
            item.playerItemId = $"{owner}_{room}_{shown.Count + 1}";
            shown.Add(new() { itemData = item, itemPosition = new(place.x, place.y, place.z), itemRotation = place.turn });
            kinds.RemoveAt(at);
        }
        return shown;
    }
}
