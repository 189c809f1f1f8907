namespace Vantor.Server;

/// <summary>Handles requests under "gallery/". A gallery has rooms in which a player shows items to other players.</summary>
public sealed class GalleryEndpoints : FeatureEndpoints
{
    const int RandomGalleryCount = 3;

    readonly Settings settings;
    readonly BotGalleryFactory botGalleryFactory;

    public GalleryEndpoints(Settings settings)
    {
        this.settings = settings;
        botGalleryFactory = new(settings);
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetGallery, GetOwnGallery);
        MapPut<UpdateGalleryRoomRequest>(EndpointType.PutGallery, UpdateRoom);
        MapPost<RequestWithGalleryRoom>(EndpointType.PostGalleryBuyRoom, BuyRoom);
        MapGet<VisitGalleryRequest>(EndpointType.GetOthersGallery, GetOtherGalleries);
        MapPost<UpdateGalleryRoomRequest>(EndpointType.PostCloneGallery, static (_, _, _) => throw ApiException.Conflict("Galleries can't be copied"));
    }

    GalleryResponse GetOwnGallery(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var building = player.GetCityWithSettings(settings).GetBuildingSaveData(request.playerBuildingId);
        if (building is null || building.buildingType != BuildingType.GALLERY)
            throw ApiException.NotFound("The player has no such gallery");
        return CreateResponse(player, building);
    }

    GalleryResponse CreateResponse(Player player, BuildingSaveData building) =>
        new() { playerGallery = player.Get<GalleryRecord>().GetGalleryWithNetworth(player, building, settings) };

    GalleryRoomData GetRoom(Player player, BuildingSaveData building, int roomNumber)
    {
        var gallery = player.Get<GalleryRecord>().GetGalleryWithNetworth(player, building, settings);
        return gallery.GetRoom(roomNumber) ?? throw ApiException.NotFound("There is no such room");
    }

    /// <summary>Replaces the items in a room. Of each requested item, only the id, the position and the rotation are used.</summary>
    GalleryResponse UpdateRoom(Player player, UpdateGalleryRoomRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = GetRoom(player, building, request.roomNumber);

        ApiException.ThrowUnless(room.bought, "The player doesn't own this room");
        ApiException.ThrowUnless(request.itemsData.Count <= room.SlotSize, "The room doesn't hold so many items");
        var differentItemCount = request.itemsData.DistinctBy(static item => item.itemId).Count();
        ApiException.ThrowUnless(differentItemCount == request.itemsData.Count, "An item can't stand in two places");

        // items that stay in the room are removed from this list one after another
        var remainingOldItems = room.itemsData.ToDictionary(static item => item.itemData.playerItemId);
        List<GalleryItemData> newItems = [];
        foreach (var requestedItem in request.itemsData)
        {
            var item = TakeItemFromRoomOrStorage(player, remainingOldItems, requestedItem.itemId);
            newItems.Add(CreateGalleryItem(item, requestedItem));
        }

        // the others return to the storage
        foreach (var removedItem in remainingOldItems.Values)
            player.ReturnItemToStorage(removedItem.itemData, ignoresStorageLimit: true);
        room.itemsData = newItems;

        player.UpdateNetworth(settings);
        player.ReportEvent(new GalleryRoomChangedEvent(room.roomNumber, newItems.Count));
        return CreateResponse(player, building);
    }

    /// <summary>Removes an item from the items of the room, or from the storage if it isn't in the room, and returns it.</summary>
    static RuntimeItemData TakeItemFromRoomOrStorage(Player player, Dictionary<string, GalleryItemData> itemsInRoom, string itemId) =>
        itemsInRoom.Remove(itemId, out var itemInRoom) ? itemInRoom.itemData : player.RemoveItem(itemId);

    /// <summary>Places an item as requested. Refuses the request if the gallery can't show this item, or if the position is impossible.</summary>
    GalleryItemData CreateGalleryItem(RuntimeItemData item, GalleryItemRequest request)
    {
        item.itemConfig ??= settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
        ApiException.ThrowUnless(GalleryData.IsItemAllowed(item), "A frame is no exhibit");
        ApiException.ThrowUnless(IsValidPosition(request), "There is no such place");
        return new() { itemData = item, itemPosition = request.itemPosition, itemRotation = request.itemRotation };
    }

    /// <summary>Returns whether the item's coordinates and its rotation are finite numbers.</summary>
    static bool IsValidPosition(GalleryItemRequest item)
    {
        var position = item.itemPosition;
        return float.IsFinite(position.X) && float.IsFinite(position.Y) && float.IsFinite(position.Z) && float.IsFinite(item.itemRotation);
    }

    /// <summary>Buys a room. Costs nothing if the player already owns it.</summary>
    GalleryResponse BuyRoom(Player player, RequestWithGalleryRoom request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = GetRoom(player, building, request.roomNumber);
        if (!room.bought)
        {
            var roomLimit = building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.SLOTS);
            ApiException.ThrowUnless(room.roomNumber <= roomLimit, "The gallery isn't large enough yet");

            var price = room.roomConfig?.price ?? throw ApiException.NotFound("The room isn't for sale");
            player.PayCosts([price]);
            room.bought = true;
            player.UpdateNetworth(settings);
            player.ReportEvent(new GalleryRoomBoughtEvent(room.roomNumber));
        }

        return CreateResponse(player, building);
    }

    /// <summary>Returns the gallery of the requested player, or some random galleries if the request names no player.</summary>
    OthersGalleryInfoResponse GetOtherGalleries(Player player, VisitGalleryRequest request, DateTime now)
    {
        if (request.playerId.Length == 0)
            return new() { galleryList = PickRandomGalleries(player, now) };

        var gallery = FindGallery(player, request.playerId, now);
        if (gallery is null)
            return new();

        if (!request.isUncounted)
            player.ReportEvent(new GalleryVisitedEvent(request.playerId));
        return new() { galleryList = [gallery] };
    }

    List<GalleryData> PickRandomGalleries(Player player, DateTime now)
    {
        var playerIds = player.FindVisitablePlayerIds(settings, now).ToArray();
        player.Random.Shuffle(playerIds);

        // skips players without a gallery
        var galleries = playerIds.Select(id => FindGallery(player, id, now)).OfType<GalleryData>();
        return [.. galleries.Take(RandomGalleryCount)];
    }

    /// <summary>Returns the gallery of a real or made-up player; null if no player has this id, or if the gallery isn't repaired yet.</summary>
    GalleryData? FindGallery(Player player, string galleryOwnerId, DateTime now)
    {
        var bot = settings.Bots.FindBot(galleryOwnerId);
        return bot is null ? FindHumanPlayerGallery(player, galleryOwnerId) : botGalleryFactory.CreateGallery(bot, now);
    }

    /// <summary>Returns a real player's gallery; null if no player has this id, or if the gallery isn't repaired yet.</summary>
    GalleryData? FindHumanPlayerGallery(Player visitor, string galleryOwnerId)
    {
        var galleryOwner = visitor.ReadOtherPlayer(galleryOwnerId);
        if (galleryOwner is null)
            return null;

        var repairedBuilding = galleryOwner.GetCityWithSettings(settings).GetBuildingSaveData(BuildingType.GALLERY, BuildingStatus.NORMAL);
        if (repairedBuilding is null)
            return null;

        var gallery = galleryOwner.Get<GalleryRecord>().GetGalleryWithNetworth(galleryOwner, repairedBuilding, settings);
        gallery.galleryType = GalleryType.Visit;
        gallery.visitedGalleryNetworth = gallery.lastCalculatedTotalNetworth;
        return gallery;
    }
}
