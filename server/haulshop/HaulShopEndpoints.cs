namespace Vantor.Server;

/// <summary>Handles requests under "haulshop/": buying, upgrading and choosing the cars that carry won items home. A repeated purchase costs nothing.</summary>
public sealed class HaulShopEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public HaulShopEndpoints(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetPlayerHaulShop, Answer);
        Post<HaulCarRequest>(EndpointType.PostPurchaseHaulCar, Buy);
        Post<HaulCarSlotRequest>(EndpointType.PostPurchaseHaulCarSlot, Enlarge);
        Post<HaulCarRequest>(EndpointType.PostSetDefaultHaulCar, Select);
        Post(EndpointType.PostRentCarBucket, RentTrailer);
    }

    PlayerHaulShopResponse Answer(Player player, DateTime now) => new() { playerHaulShop = player.GetHaulShop(settings, now) };

    /// <summary>Rents a trailer for a watched ad. Does nothing if the player already has one.</summary>
    PlayerHaulShopResponse RentTrailer(Player player, DateTime now)
    {
        var shop = player.GetHaulShop(settings, now);
        if (!shop.GetBoughtCarBucket(ignoreRent: false, now))
        {
            player.PayWithAd(AdLocations.CarBucket, settings, now);
            shop.rentalCarBucketUses = settings.Get<SettingsHaulScriptable>().Data.rentBucketUses;
        }
        return Answer(player, now);
    }

    PlayerHaulShopResponse Buy(Player player, HaulCarRequest request, DateTime now)
    {
        var car = Find(player, request, now);
        if (!car.hasPurchased)
        {
            var carSettings = car.settingsCarData!;
            ApiException.ThrowUnless(carSettings.CheckRequeriments(player.Status), "The car isn't for sale yet");
            ApiException.ThrowUnless(carSettings.unlockCost is not { currencyType: EnumType.REAL_MONEY }, "This car is sold in the store");
            if (carSettings.unlockCost is { } price)
                player.Pay([Currencies.CreateCost(SubTypeParser.GetCurrencyTypeFromString(price.currencyType, price.currencySubType), price.price)]);
            car.slots = carSettings.initialSlots;
            car.aquisitionDate = now;
        }
        return Answer(player, now);
    }

    PlayerHaulShopResponse Enlarge(Player player, HaulCarSlotRequest request, DateTime now)
    {
        var car = FindOwned(player, request, now);
        if (car.slots < request.slot)
        {
            var nextUpgrade = car.GetNextUpgrade();
            ApiException.ThrowUnless(car.HasUpgrade && nextUpgrade?.slot == request.slot, "The car has no such upgrade");
            player.Pay([nextUpgrade!.cost!]);
            car.slots = nextUpgrade.slot;
        }
        return Answer(player, now);
    }

    PlayerHaulShopResponse Select(Player player, HaulCarRequest request, DateTime now)
    {
        player.Get<PlayerHaulShopData>().defaultHaulCar = FindOwned(player, request, now).haulShopCarConfigId;
        return Answer(player, now);
    }

    CarData Find(Player player, HaulCarRequest request, DateTime now) =>
        player.GetHaulShop(settings, now).GetCar(request.haulShopCarConfigId) ?? throw ApiException.NotFound("There is no such car");

    CarData FindOwned(Player player, HaulCarRequest request, DateTime now)
    {
        var car = Find(player, request, now);
        ApiException.ThrowUnless(car.hasPurchased, "The player doesn't own this car");
        return car;
    }
}
