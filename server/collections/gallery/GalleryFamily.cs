namespace Vantor.Server;

/// <summary>Handles requests under "gallery/": rooms in which players show items to each other.</summary>
public sealed class GalleryFamily : Family
{
    const int GalleriesForEverybody = 3;

    readonly Settings settings;
    readonly NeighbourGalleries neighbours;

    public GalleryFamily(Settings settings)
    {
        this.settings = settings;
        neighbours = new(settings);
        Get<BuildingInsideRequest>(EndpointType.GetGallery, GetInfo);
        Put<UpdateGalleryRequest>(EndpointType.PutGallery, Update);
        Post<GalleryRoomRequest>(EndpointType.PostGalleryBuyRoom, BuyRoom);
        Get<OthersGalleryRequest>(EndpointType.GetOthersGallery, GetOthers);
        Post<UpdateGalleryRequest>(EndpointType.PostCloneGallery, static (_, _, _) => throw Refusal.Forbidden("Galleries can't be copied"));
    }

    GalleryResponse GetInfo(Player player, BuildingInsideRequest request, DateTime now) =>
        Answer(player, player.LinkCity(settings).GetBuildingSaveData(request.playerBuildingId) is { buildingType: BuildingType.GALLERY } building ? building : throw Refusal.NotFound("The player has no such gallery"));

    GalleryResponse Answer(Player player, BuildingSaveData building) => new() { playerGallery = player.Get<PlayerGallery>().Open(player, building, settings) };

    /// <summary>Replaces the items in a room. Uses only the item ids, positions and rotations from the request.</summary>
    GalleryResponse Update(Player player, UpdateGalleryRequest request, DateTime now)
    {
        var building = player.FindWorking(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = player.Get<PlayerGallery>().Open(player, building, settings).GetRoom(request.roomNumber) ?? throw Refusal.NotFound("There is no such room");
        Refusal.Unless(room.bought, "The player doesn't own this room");
        Refusal.Unless(request.itemsData.Count <= room.SlotSize, "The room doesn't hold so many items");
        Refusal.Unless(request.itemsData.DistinctBy(static item => item.itemId).Count() == request.itemsData.Count, "An item can't stand in two places");

        var before = room.itemsData.ToDictionary(static item => item.itemData.playerItemId);
        List<GalleryItemData> shown = [];
        foreach (var wanted in request.itemsData)
        {
            var item = before.Remove(wanted.itemId, out var known) ? known.itemData : player.HandOver(wanted.itemId);
            item.itemConfig ??= settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
            Refusal.Unless(GalleryData.IsItemAllowed(item), "A frame is no exhibit");
            Refusal.Unless(IsPlace(wanted), "There is no such place");
            shown.Add(new() { itemData = item, itemPosition = wanted.itemPosition, itemRotation = wanted.itemRotation });
        }
        foreach (var left in before.Values)
            player.TakeBack(left.itemData, evenIfFull: true);
        room.itemsData = shown;
        player.CountNetWorth(settings);
        player.Report(new GalleryPublished(room.roomNumber, shown.Count));
        return Answer(player, building);
    }

    static bool IsPlace(GalleryItemRequest item) =>
        float.IsFinite(item.itemPosition.X) && float.IsFinite(item.itemPosition.Y) && float.IsFinite(item.itemPosition.Z) && float.IsFinite(item.itemRotation);

    /// <summary>Buys a room. Costs nothing if the player already owns it.</summary>
    GalleryResponse BuyRoom(Player player, GalleryRoomRequest request, DateTime now)
    {
        var building = player.FindWorking(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = player.Get<PlayerGallery>().Open(player, building, settings).GetRoom(request.roomNumber) ?? throw Refusal.NotFound("There is no such room");
        if (!room.bought)
        {
            Refusal.Unless(building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.SLOTS) >= room.roomNumber, "The gallery isn't large enough yet");
            player.Pay([room.roomConfig?.price ?? throw Refusal.NotFound("The room isn't for sale")]);
            room.bought = true;
            player.CountNetWorth(settings);
            player.Report(new GalleryRoomBought(room.roomNumber));
        }
        return Answer(player, building);
    }

    OthersGalleryInfoResponse GetOthers(Player player, OthersGalleryRequest request, DateTime now)
    {
        if (request.playerId.Length == 0)
            return new() { galleryList = PickSome(player, now) };
        if (Find(player, request.playerId, now) is not { } gallery)
            return new();
        if (!request.isArrival)
            player.Report(new GalleryVisited(request.playerId));
        return new() { galleryList = [gallery] };
    }

    /// <summary>Returns the galleries of some random neighbours, for requests that name no player.</summary>
    List<GalleryData> PickSome(Player player, DateTime now)
    {
        var ids = player.FindNeighbours(settings, now).ToArray();
        player.Chance.Shuffle(ids);
        return [.. ids.Select(id => Find(player, id, now)).OfType<GalleryData>().Take(GalleriesForEverybody)];
    }

    /// <summary>Returns the gallery of a real or made-up player; null if no player has this id.</summary>
    GalleryData? Find(Player player, string id, DateTime now) => settings.People.Find(id) is { } person ? neighbours.Furnish(person, now) : FindPlayers(player, id);

    /// <summary>Returns a real player's gallery; null if its building isn't repaired yet.</summary>
    GalleryData? FindPlayers(Player player, string playerId)
    {
        if (player.LookAt(playerId) is not { } other || other.LinkCity(settings).GetBuildingSaveData(BuildingType.GALLERY, BuildingStatus.NORMAL) is not { } building)
            return null;
        var gallery = other.Get<PlayerGallery>().Open(other, building, settings);
        gallery.galleryType = GalleryType.Visit;
        gallery.visitedGalleryNetworth = gallery.lastCalculatedTotalNetworth;
        return gallery;
    }
}
