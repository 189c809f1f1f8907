namespace Vantor.Server;

/// <summary>Handles requests for parking spots ("city-building/…-parking"), where players show their vehicles. A parked vehicle is no longer in the
/// storage.</summary>
public sealed class VehicleParkingEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public VehicleParkingEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<RequestWithParkingSpotId>(EndpointType.PostParkingSpotBuy, BuySpot);
        MapPost<ParkVehicleRequest>(EndpointType.PostParkingSpotAddItem, ParkVehicle);
        MapPost<RequestWithParkingSpotId>(EndpointType.PostParkingSpotRemoveItem, RemoveVehicle);
    }

    ResponsePostParkingSpotBuy BuySpot(Player player, RequestWithParkingSpotId request, DateTime now)
    {
        var spots = player.City.parkingSpotsSaveData;
        if (!spots.Exists(spot => spot.id == request.parkingSpotId))
        {
            var spot = GetSpotSettings(request);
            var unlockLevel = settings.Get<SettingsCityParkingSpotsScriptable>().Data.unlockLevel;
            var isForSale = player.Status.level >= unlockLevel && player.Status.CheckRequirements(spot.requirements);
            ApiException.ThrowUnless(isForSale, "The spot isn't for sale yet");

            player.PayCosts(spot.costs);
            spots.Add(new() { id = spot.id, purchasedDate = now });
        }

        return new() { parkingSpotsSaveData = spots };
    }

    /// <summary>Moves a vehicle from the storage to a parking spot. A vehicle that was parked there before returns to the storage.</summary>
    ResponsePostParkingSpotAddItem ParkVehicle(Player player, ParkVehicleRequest request, DateTime now)
    {
        var spot = GetSpot(player, request);
        var isAlreadyParked = spot.vehicle?.playerItemId == request.playerItemId;
        if (!isAlreadyParked)
        {
            var vehicle = player.Inventory.itemsData.Find(item => item.playerItemId == request.playerItemId)
                ?? throw ApiException.NotFound("The player has no such vehicle");
            ApiException.ThrowUnless(FitsSpot(vehicle, request), "This doesn't park here");

            player.RemoveItem(vehicle.playerItemId);
            if (spot.HasItem())
                player.ReturnItemToStorage(spot.vehicle!, ignoresStorageLimit: true);
            spot.vehicle = vehicle;

            player.UpdateNetworth(settings);
            player.ReportEvent(new VehicleParkedEvent(vehicle.itemConfigId));
        }

        return new() { parkingSpotsSaveData = player.City.parkingSpotsSaveData };
    }

    /// <summary>Returns whether an item is a vehicle of the type for which the requested spot is made.</summary>
    bool FitsSpot(RuntimeItemData item, RequestWithParkingSpotId request)
    {
        var itemType = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;
        return itemType?.itemType == ItemType.ASSEMBLED_ITEM && itemType.GetFrameType() == GetSpotSettings(request).type;
    }

    ResponsePostParkingSpotRemoveItem RemoveVehicle(Player player, RequestWithParkingSpotId request, DateTime now)
    {
        var spot = GetSpot(player, request);
        if (spot.HasItem())
        {
            player.ReturnItemToStorage(spot.vehicle!, ignoresStorageLimit: true);
            spot.vehicle = null;
            player.UpdateNetworth(settings);
        }

        return new() { parkingSpotsSaveData = player.City.parkingSpotsSaveData };
    }

    ParkingSpotData GetSpotSettings(RequestWithParkingSpotId request) =>
        settings.Get<SettingsCityParkingSpotsScriptable>().Data.GetParkingSpotsData(request.parkingSpotId)
        ?? throw ApiException.NotFound("There is no such spot");

    static ParkingSpotSaveData GetSpot(Player player, RequestWithParkingSpotId request) =>
        player.City.parkingSpotsSaveData.Find(spot => spot.id == request.parkingSpotId) ?? throw ApiException.NotFound("The player doesn't own this spot");
}
