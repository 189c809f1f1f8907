namespace Vantor.RuntimeData;

/// <summary>
/// Extension members for the data of the player's cars. They use the server's time, send requests or load models, which only the client can do.
/// </summary>
public static class HaulShopExtensions
{
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    /// <summary>The slots that the car dealer in the player's own city adds to every car.</summary>
    public static int ExtraSlotsFromCarDealerBuilding => OwnCity.GetExtraCarSlotCount();

    static PlayerCityData OwnCity => GameData.Player.playerCity;

    extension(PlayerHaulShopData shop)
    {
        /// <summary>The slots that the player's trailer (the "bucket") adds to the car; 0 if the player has none.</summary>
        public int TrailerItemSlotCount => shop.GetExtraSlots(Now);

        public int CarAndTrailerItemSlotCount => shop.GetCarSelectedTotalSlots(Now, OwnCity);

        public bool HasRentedTrailer => shop.IsRentedCarBucket(Now);

        public bool HasBoughtOrRentedTrailer => shop.GetBoughtCarBucket(ignoreRent: false, Now);

        /// <summary>True if the player can buy or rent a trailer (a "bucket").</summary>
        public bool HasTrailerOffer
        {
            get
            {
                if (!shop.CheckShowOfferCarBucket(Now))
                    return false;

                var settings = GameData.Get<SettingsHaulScriptable>().Data;
                if (settings.showCarBucketOffer || settings.showTimeBasedCarBucketOffer)
                    return true;

                // otherwise, the player can only rent a trailer by watching an ad. This is offered if the car has too few slots for the won items.
                var needsMoreSlots = GameData.Haul.allItems.Count > shop.CarAndTrailerItemSlotCount;
                return needsMoreSlots && GameData.AdsState.CanWatchAd(settings.rentBucketAdLocation);
            }
        }

        /// <summary>True if the player can get a larger car or a trailer.</summary>
        public bool HasCarOffer => shop.CheckShowOfferMonsterTruck() || shop.HasTrailerOffer;

        public Task<WebResult<PlayerHaulShopResponse>> PurchaseHaulCar(CarData car) => HaulShopRequests.PostPurchaseHaulCar(car.haulShopCarConfigId);

        /// <summary>Buys the next upgrade of a car, which adds slots. The car must have an upgrade left.</summary>
        public Task<WebResult<PlayerHaulShopResponse>> PurchaseHaulCarSlot(CarData car) =>
            HaulShopRequests.PostPurchaseHaulCarSlot(car.haulShopCarConfigId, car.GetNextUpgrade()!.slot);

        public Task<WebResult<PlayerHaulShopResponse>> SetDefaultHaulCar(CarData car) => HaulShopRequests.PostSetDefaultHaulCar(car.haulShopCarConfigId);

        public Task<WebResult<PlayerHaulShopResponse>> RentCarBucket() => HaulShopRequests.PostRentCarBucket();

        /// <summary>Requests the state of the player's cars from the server. Returns null if the request fails.</summary>
        public async Task<PlayerHaulShopData?> Load()
        {
            var result = await HaulShopRequests.GetHaulShop();
            return result.Result?.playerHaulShop;
        }
    }

    extension(CarData car)
    {
        public AddressableInstanceAsset AddressableCarCity => new(car.GetAddressCarCity());

        public AddressableInstanceAsset AddressableCarHaul => new(car.GetAddressCarHaul());
    }

    extension(SettingsCarData car)
    {
        public string CarName => StringTables.Get(TextTables.HaulShop, car.id);
    }
}
