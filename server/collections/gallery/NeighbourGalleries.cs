namespace Vantor.Server;

/// <summary>What neighbours show in their galleries: the same at each visit, and the finer the further they have come.</summary>
public sealed class NeighbourGalleries(Settings settings, Neighbours neighbours)
{
    const int LevelOfRare = 8, LevelOfEpic = 16, LevelOfLegendary = 24;

    /// <summary>A place in a room, and the largest find that looks good there.</summary>
    public sealed class Place
    {
        public float x, y, z, turn;
        public int size;
    }

    /// <summary>One arrangement for each room.</summary>
    readonly Place[][] arrangements = settings.ReadOwn<Place[][]>("galleries");

    public static Place[] ReadPlaces(Settings settings, int roomNumber) => settings.ReadOwn<Place[][]>("galleries") is var all ? all[(roomNumber - 1) % all.Length] : [];

    /// <summary>Some neighbours, for a player who doesn't say whom he means.</summary>
    public IEnumerable<GalleryData> Pick(int count, Random chance)
    {
        var ids = neighbours.Ids.ToArray();
        chance.Shuffle(ids);
        return ids.Take(count).Select(Find).OfType<GalleryData>();
    }

    /// <summary>None for an id that no neighbour has.</summary>
    public GalleryData? Find(string playerId)
    {
        if (neighbours.Find(playerId) is not { } neighbour)
            return null;
        var city = neighbours.Visit(playerId).playerCity;
        var building = city.GetBuildingSaveData(BuildingType.GALLERY);
        var level = building?.GetBuildingData();
        var rules = settings.Get<SettingsGalleryScriptable>().Data;
        var gallery = new GalleryData { userId = neighbour.id, userName = neighbour.username, playerBuildingId = building?.playerBuildingId ?? "", galleryType = GalleryType.Visit };
        gallery.SetBenefits(level?.GetBenefitValue(building!.minorLevel, BenefitType.NW) ?? 100);
        var chance = Neighbours.ChanceOf(playerId);
        var kinds = Choose(neighbour.level, chance);
        foreach (var room in rules.rooms.Take(Math.Max(1, (int)(level?.GetBenefitValue(building!.minorLevel, BenefitType.SLOTS) ?? 1))))
            gallery.rooms.Add(new() { roomNumber = room.roomNumber, bought = true, itemsData = Fill(arrangements[(room.roomNumber - 1) % arrangements.Length], kinds, neighbour.id, room.roomNumber) });
        gallery.Link(rules, settings.Get<DatabaseItemsScriptable>());
        gallery.visitedGalleryNetworth = gallery.CalculateTotalNetworth();
        gallery.rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
        return gallery;
    }

    /// <summary>All kinds that a player of this level may own, in an order of his own.</summary>
    List<ItemData> Choose(int level, Random chance)
    {
        var finest = level switch
        {
            >= LevelOfLegendary => Rarity.LEGENDARY,
            >= LevelOfEpic => Rarity.EPIC,
            >= LevelOfRare => Rarity.RARE,
            _ => Rarity.UNCOMMON,
        };
        var kinds = settings.Get<DatabaseItemsScriptable>().items.Select(static item => item.Data)
            .Where(kind => kind.rarity <= finest && !kind.IsFrame() && !kind.IsFramePart() && !kind.excludeFromCatalog).ToArray();
        chance.Shuffle(kinds);
        // the finest first, and still mixed
        return [.. kinds.Index().OrderByDescending(one => (int)one.Item.rarity * kinds.Length / 6 - one.Index).Select(static one => one.Item)];
    }

    List<GalleryItemData> Fill(Place[] places, List<ItemData> kinds, string owner, int room)
    {
        var shown = new List<GalleryItemData>();
        foreach (var place in places)
        {
            // a large place wants something large
            var at = place.size > 6 ? kinds.FindIndex(kind => kind.size > 6 && kind.size <= place.size) : -1;
            if (at < 0)
                at = kinds.FindIndex(kind => kind.size <= place.size);
            if (at < 0)
                continue;
            var item = new RuntimeItemData { itemConfigId = kinds[at].id };
            Items.Complete(item, settings, default);
            item.playerItemId = $"{owner}_{room}_{shown.Count + 1}";
            shown.Add(new() { itemData = item, itemPosition = new(place.x, place.y, place.z), itemRotation = place.turn });
            kinds.RemoveAt(at);
        }
        return shown;
    }
}
