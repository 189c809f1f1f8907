namespace Vantor.Server;

/// <summary>Handles requests under "haulshop/": buying, upgrading and choosing the cars that carry won items home. A request that is sent
/// twice is paid only once.</summary>
public sealed class HaulShopEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public HaulShopEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetPlayerHaulShop, CreateResponse);
        MapPost<RequestWithHaulCarId>(EndpointType.PostPurchaseHaulCar, BuyCar);
        MapPost<UpgradeHaulCarRequest>(EndpointType.PostPurchaseHaulCarSlot, UpgradeCar);
        MapPost<RequestWithHaulCarId>(EndpointType.PostSetDefaultHaulCar, SelectCar);
        MapPost(EndpointType.PostRentCarBucket, RentTrailer);
    }

    PlayerHaulShopResponse CreateResponse(Player player, DateTime now) => new() { playerHaulShop = player.GetHaulShop(settings, now) };

    /// <summary>Rents a trailer for a watched ad. Does nothing if the player already has one.</summary>
    PlayerHaulShopResponse RentTrailer(Player player, DateTime now)
    {
        var shop = player.GetHaulShop(settings, now);
        var hasTrailer = shop.GetBoughtCarBucket(ignoreRent: false, now);
        if (!hasTrailer)
        {
            player.PayWithAd(AdLocationIds.TrailerRental, settings, now);
            shop.rentalCarBucketUses = settings.Get<SettingsHaulScriptable>().Data.rentBucketUses;
        }

        return CreateResponse(player, now);
    }

    PlayerHaulShopResponse BuyCar(Player player, RequestWithHaulCarId request, DateTime now)
    {
        var car = GetCar(player, request, now);
        if (!car.hasPurchased)
        {
            var carSettings = car.settingsCarData!;
            var price = carSettings.unlockCost;
            ApiException.ThrowUnless(carSettings.CheckRequeriments(player.Status), "The car isn't for sale yet");
            ApiException.ThrowUnless(price?.currencyType != EnumType.REAL_MONEY, "This car is sold in the store");
            if (price is not null)
            {
                var currency = SubTypeParser.GetCurrencyTypeFromString(price.currencyType, price.currencySubType);
                player.PayCosts([Currencies.CreateCost(currency, price.price)]);
            }

            car.slots = carSettings.initialSlots;
            car.aquisitionDate = now;
        }

        return CreateResponse(player, now);
    }

    /// <summary>Sells the next upgrade of a car, which gives it more slots. Does nothing if the car already has the requested slot.</summary>
    PlayerHaulShopResponse UpgradeCar(Player player, UpgradeHaulCarRequest request, DateTime now)
    {
        var car = GetOwnedCar(player, request, now);
        if (car.slots < request.slot)
        {
            var nextUpgrade = car.GetNextUpgrade();
            ApiException.ThrowUnless(car.HasUpgrade && nextUpgrade?.slot == request.slot, "The car has no such upgrade");
            player.PayCosts([nextUpgrade.cost!]);
            car.slots = nextUpgrade.slot;
        }

        return CreateResponse(player, now);
    }

    PlayerHaulShopResponse SelectCar(Player player, RequestWithHaulCarId request, DateTime now)
    {
        player.Get<PlayerHaulShopData>().defaultHaulCar = GetOwnedCar(player, request, now).haulShopCarConfigId;
        return CreateResponse(player, now);
    }

    CarData GetCar(Player player, RequestWithHaulCarId request, DateTime now) =>
        player.GetHaulShop(settings, now).GetCar(request.haulShopCarConfigId) ?? throw ApiException.NotFound("There is no such car");

    CarData GetOwnedCar(Player player, RequestWithHaulCarId request, DateTime now)
    {
        var car = GetCar(player, request, now);
        ApiException.ThrowUnless(car.hasPurchased, "The player doesn't own this car");
        return car;
    }
}
