namespace Vantor.RuntimeData;

/// <summary>What the client does with the record of the haul cars: it asks by the server's clock, buys and selects, and shows the cars.</summary>
public static class HaulShopExtensions
{
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    /// <summary>What the player's own dealer adds to every car.</summary>
    public static int DealerPlaces => OwnCity.GetPlacesOnCars();

    static PlayerCityData OwnCity => Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity;

    extension(PlayerHaulShopData shop)
    {
        /// <summary>What an active bucket adds.</summary>
        public int ExtraSlots => shop.GetExtraSlots(Now);

        public int CarSelectedTotalSlots => shop.GetCarSelectedTotalSlots(Now, OwnCity);

        public bool HasRentedBucket => shop.IsRentedCarBucket(Now);

        public bool HasBucket => shop.GetBoughtCarBucket(ignoreRent: false, Now);

        /// <summary>Whether a bucket can be had; one that is rented for a play, only while there is one to watch.</summary>
        public bool HasBucketOffer => shop.CheckShowOfferCarBucket(Now) && Containers.Get<SettingsHaulScriptable>().Data is var haul
            && (haul.showCarBucketOffer || haul.showTimeBasedCarBucketOffer || Containers.Get<RuntimeAdsStateScriptable>().Data.IsRewardedAdAvailable(haul.rentBucketAdLocation).isAvailable);

        /// <summary>Whether a larger car or a bucket is for sale.</summary>
        public bool HasCarOffer => shop.CheckShowOfferMonsterTruck() || shop.HasBucketOffer;

        public Task<WebResult<PlayerHaulShopResponse>> PurchaseHaulCar(CarData car) => HaulShopRequests.PostPurchaseHaulCar(car.haulShopCarConfigId);

        /// <summary>Buys the next slots of a car that has any for sale.</summary>
        public Task<WebResult<PlayerHaulShopResponse>> PurchaseHaulCarSlot(CarData car) => HaulShopRequests.PostPurchaseHaulCarSlot(car.haulShopCarConfigId, car.GetNextUpgrade()!.slot);

        public Task<WebResult<PlayerHaulShopResponse>> SetDefaultHaulCar(CarData car) => HaulShopRequests.PostSetDefaultHaulCar(car.haulShopCarConfigId);

        public Task<WebResult<PlayerHaulShopResponse>> RentCarBucket() => HaulShopRequests.PostRentCarBucket();

        /// <summary>The record as the answer brought it.</summary>
        public async Task<PlayerHaulShopData?> Load() => (await HaulShopRequests.GetHaulShop()).Result?.playerHaulShop;
    }

    extension(CarData car)
    {
        public AddressableInstanceAsset AddressableCarCity => new(car.GetAddressCarCity());

        public AddressableInstanceAsset AddressableCarHaul => new(car.GetAddressCarHaul());
    }

    extension(SettingsCarData car)
    {
        public string CarName => StringTables.Get(Texts.HaulShop, car.id);
    }
}
