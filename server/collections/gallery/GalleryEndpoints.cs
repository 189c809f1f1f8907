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

    GalleryResponse GetOwnGallery(Player player, BuildingInteriorRequestBase request, DateTime now) =>
        CreateResponse(player,
            player.AssignSettingsToCity(settings).GetBuildingSaveData(request.playerBuildingId) is { buildingType: BuildingType.GALLERY } building
                ? building
                : throw ApiException.NotFound("The player has no such gallery"));

    GalleryResponse CreateResponse(Player player, BuildingSaveData building) =>
        new() { playerGallery = player.Get<GalleryRecord>().GetGalleryWithNetWorth(player, building, settings) };

    /// <summary>Replaces the items in a room. Of each requested item, only the id, the position and the rotation are used.</summary>
    GalleryResponse UpdateRoom(Player player, UpdateGalleryRoomRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = player.Get<GalleryRecord>().GetGalleryWithNetWorth(player, building, settings).GetRoom(request.roomNumber)
            ?? throw ApiException.NotFound("There is no such room");
        ApiException.ThrowUnless(room.bought, "The player doesn't own this room");
        ApiException.ThrowUnless(request.itemsData.Count <= room.SlotSize, "The room doesn't hold so many items");
        ApiException.ThrowUnless(request.itemsData.DistinctBy(static item => item.itemId).Count() == request.itemsData.Count,
            "An item can't stand in two places");

        var oldItems = room.itemsData.ToDictionary(static item => item.itemData.playerItemId);
        List<GalleryItemData> newItems = [];
        foreach (var requestedItem in request.itemsData)
        {
            var item = oldItems.Remove(requestedItem.itemId, out var oldItem) ? oldItem.itemData : player.RemoveItem(requestedItem.itemId);
            item.itemConfig ??= settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
            ApiException.ThrowUnless(GalleryData.IsItemAllowed(item), "A frame is no exhibit");
            ApiException.ThrowUnless(IsValidPosition(requestedItem), "There is no such place");
            newItems.Add(new() { itemData = item, itemPosition = requestedItem.itemPosition, itemRotation = requestedItem.itemRotation });
        }

        foreach (var removedItem in oldItems.Values)
            player.ReturnItemToStorage(removedItem.itemData, ignoresStorageLimit: true);
        room.itemsData = newItems;
        player.UpdateNetWorth(settings);
        player.ReportEvent(new GalleryRoomChangedEvent(room.roomNumber, newItems.Count));
        return CreateResponse(player, building);
    }

    static bool IsValidPosition(GalleryItemRequest item) =>
        float.IsFinite(item.itemPosition.X) && float.IsFinite(item.itemPosition.Y) && float.IsFinite(item.itemPosition.Z) && float.IsFinite(item.itemRotation);

    /// <summary>Buys a room. Costs nothing if the player already owns it.</summary>
    GalleryResponse BuyRoom(Player player, RequestWithGalleryRoom request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GALLERY, request.playerBuildingId, settings);
        var room = player.Get<GalleryRecord>().GetGalleryWithNetWorth(player, building, settings).GetRoom(request.roomNumber)
            ?? throw ApiException.NotFound("There is no such room");
        if (!room.bought)
        {
            ApiException.ThrowUnless(building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.SLOTS) >= room.roomNumber,
                "The gallery isn't large enough yet");
            player.PayCosts([room.roomConfig?.price ?? throw ApiException.NotFound("The room isn't for sale")]);
            room.bought = true;
            player.UpdateNetWorth(settings);
            player.ReportEvent(new GalleryRoomBoughtEvent(room.roomNumber));
        }

        return CreateResponse(player, building);
    }

    OthersGalleryInfoResponse GetOtherGalleries(Player player, VisitGalleryRequest request, DateTime now)
    {
        if (request.playerId.Length == 0)
            return new() { galleryList = PickRandomGalleries(player, now) };
        if (FindGallery(player, request.playerId, now) is not { } gallery)
            return new();

        if (!request.isUncounted)
            player.ReportEvent(new GalleryVisitedEvent(request.playerId));
        return new() { galleryList = [gallery] };
    }

    /// <summary>Returns some random galleries, for requests that name no player.</summary>
    List<GalleryData> PickRandomGalleries(Player player, DateTime now)
    {
        var ids = player.FindVisitablePlayerIds(settings, now).ToArray();
        player.Random.Shuffle(ids);
        return [.. ids.Select(id => FindGallery(player, id, now)).OfType<GalleryData>().Take(RandomGalleryCount)];
    }

    /// <summary>Returns the gallery of a real or made-up player; null if no player has this id, or if the gallery isn't repaired yet.</summary>
    GalleryData? FindGallery(Player player, string id, DateTime now) =>
        settings.Bots.FindBot(id) is { } bot ? botGalleryFactory.CreateGallery(bot, now) : FindHumanPlayerGallery(player, id);

    /// <summary>Returns a real player's gallery; null if its building isn't repaired yet.</summary>
    GalleryData? FindHumanPlayerGallery(Player player, string playerId)
    {
        if (player.ReadOtherPlayer(playerId) is not { } other
            || other.AssignSettingsToCity(settings).GetBuildingSaveData(BuildingType.GALLERY, BuildingStatus.NORMAL) is not { } building)
            return null;

        var gallery = other.Get<GalleryRecord>().GetGalleryWithNetWorth(other, building, settings);
        gallery.galleryType = GalleryType.Visit;
        gallery.visitedGalleryNetworth = gallery.lastCalculatedTotalNetworth;
        return gallery;
    }
}
