namespace Vantor.RuntimeData;

/// <summary>
/// A player's cars and trailer. The trailer is an attachment that gives the selected car space for more items; the stored data calls it "car bucket".
/// </summary>
[PlayerRecord("PlayerHaulShopData")]
public class PlayerHaulShopData : BaseData
{
    public const string HAUL_SCENE_NAME = "HaulShop_Building_Scene";

    /// <summary>The id of the selected car.</summary>
    public string defaultHaulCar = "";
    public bool boughtCarBucket;

    /// <summary>How many more times the player can use a trailer that was rented by watching an ad.
    /// A trailer is an attachment with space for more items.</summary>
    public int rentalCarBucketUses;

    /// <summary>When the player must return a trailer that was rented for a limited time. A trailer is an attachment with space for more items.</summary>
    public DateTime? timedCarBucketEndTime;
    public List<CarData> ownedHaulCars = [];

    /// <summary>The start time of the last auction from which the player has loaded items on the car. It is null before the first one.</summary>
    [JsonIgnore]
    public DateTime? currentAuctionCreatedAt;

    [JsonIgnore] public SettingsHaulShopCarData? settingsHaulShopCar;
    [JsonIgnore] public SettingsHaulData? settingsHaul;

    public void SetCurrentAuctionCreatedAt(DateTime auctionCreatedAt) => currentAuctionCreatedAt = auctionCreatedAt;

    /// <summary>Links the player's cars to their settings, and adds an entry for each car that the player can still buy.</summary>
    public PlayerHaulShopData LinkToSettings(SettingsHaulShopCarData? cars, SettingsHaulData? haul)
    {
        settingsHaulShopCar = cars ?? settingsHaulShopCar;
        settingsHaul = haul ?? settingsHaul;
        AddUnsavedCarsFromSettings();
        return this;
    }

    /// <summary>Copies the values from newer data of the server.</summary>
    public void UpdateValues(PlayerHaulShopData newHaulShopData)
    {
        id = newHaulShopData.id;
        defaultHaulCar = newHaulShopData.defaultHaulCar;
        ownedHaulCars = newHaulShopData.ownedHaulCars;
        boughtCarBucket = newHaulShopData.boughtCarBucket;
        rentalCarBucketUses = newHaulShopData.rentalCarBucketUses;
        timedCarBucketEndTime = newHaulShopData.timedCarBucketEndTime;
        LinkToSettings(newHaulShopData.settingsHaulShopCar, newHaulShopData.settingsHaul);
    }

    /// <summary>Adds all cars that are missing in the player's list, and sorts the list like the settings.</summary>
    public void AddUnsavedCarsFromSettings()
    {
        if (settingsHaulShopCar is null)
            return;

        List<CarData> cars = [];
        foreach (var carSettings in settingsHaulShopCar.cars)
        {
            var car = GetCar(carSettings.id) ?? CreateMissingCar(carSettings);
            settingsHaulShopCar.FillSettingsCarReference(car);
            cars.Add(car);
        }

        ownedHaulCars = cars;
    }

    CarData CreateMissingCar(SettingsCarData carSettings)
    {
        // the selected car always counts as bought; a car without slots doesn't
        var isSelected = carSettings.id == defaultHaulCar;
        return new(carSettings, slots: isSelected ? carSettings.initialSlots : 0);
    }

    public CarData? GetCar(string carConfigId) => ownedHaulCars.Find(car => car.haulShopCarConfigId == carConfigId);

    public CarData? GetCarSelected() => GetCar(defaultHaulCar);

    public bool IsSelectedCar(CarData car) => car.haulShopCarConfigId == defaultHaulCar;

    /// <summary>Checks whether the player owns this car. Store offers call this several times a second, so it doesn't allocate memory.</summary>
    public bool HasCar(string carConfigId)
    {
        foreach (var car in ownedHaulCars)
            if (car.haulShopCarConfigId == carConfigId)
                return car.hasPurchased;
        return false;
    }

    public List<CarData> GetCarSaveList() => ownedHaulCars;

    /// <summary>Checks whether the player can buy any car or upgrade now. The cars in <paramref name="checkedCars" /> are left out.</summary>
    public bool HasAnythingToBuy(PlayerWalletData wallet, PlayerStatusData status, IReadOnlyCollection<string> checkedCars) =>
        ownedHaulCars.Exists(car => !checkedCars.Contains(car.haulShopCarConfigId) && CanBuyCarOrUpgrade(car, wallet, status));

    /// <summary>Checks whether the player can buy this car or, for a car that the player owns, its next upgrade.</summary>
    public bool CanBuyCarOrUpgrade(CarData car, PlayerWalletData wallet, PlayerStatusData status)
    {
        if (car.hasPurchased)
            return CheckHasUpgrade(car, wallet);

        var settings = car.settingsCarData;
        return settings is not null && settings.CheckRequeriments(status) && settings.CheckUnlockCostData(wallet);
    }

    /// <summary>Returns the first car for soft currency (coins) that has more slots than the selected one, or null. The player must meet the car's
    /// requirements, but may have too little money for it.</summary>
    public SettingsCarData? FindLargerCar(PlayerStatusData status)
    {
        var selectedCarSlots = GetCarSelected()?.slots ?? 0;

        // despite its name, this list also contains the cars that the player can still buy
        foreach (var car in ownedHaulCars)
        {
            var settings = car.settingsCarData;
            if (car.hasPurchased || settings is null || settings.initialSlots <= selectedCarSlots)
                continue;

            var costsCoins = settings.unlockCost?.currencySubType == nameof(CurrencyType.SC);
            if (costsCoins && settings.CheckRequeriments(status))
                return settings;
        }

        return null;
    }

    /// <summary>Checks whether the car has a next upgrade, and the player can pay for it.</summary>
    public bool CheckHasUpgrade(CarData car, PlayerWalletData wallet)
    {
        if (!car.HasUpgrade)
            return false;

        var cost = car.GetNextUpgrade()!.cost;
        return cost is not null && wallet.CheckCost(cost);
    }

    // Car bucket

    public bool IsRentedCarBucketForUses() => rentalCarBucketUses > 0;

    /// <summary>Counts one use of the rented trailer, after the player has brought items home with it.</summary>
    public void CountRentedCarBucketUse()
    {
        if (!boughtCarBucket && IsRentedCarBucketForUses())
            rentalCarBucketUses--;
    }

    /// <summary>Checks whether the player has rented the trailer for a limited time that isn't over.
    /// The time is compared with the start of the auction from which the player last loaded items, so that a rent that ends during the auction still counts.
    /// Without such an auction, it is compared with now.</summary>
    public bool IsRentedCarBucketForTime(DateTime now) => timedCarBucketEndTime > (currentAuctionCreatedAt ?? now);

    public bool IsRentedCarBucket(DateTime now) => IsRentedCarBucketForUses() || IsRentedCarBucketForTime(now);

    public bool GetBoughtCarBucket(bool ignoreRent, DateTime now) => boughtCarBucket || !ignoreRent && IsRentedCarBucket(now);

    public bool GetBoughtPertinentCarBucket() => boughtCarBucket;

    public int GetRentedCarBucketUses() => rentalCarBucketUses;

    public DateTime? GetRentCarBucketTime() => timedCarBucketEndTime;

    /// <summary>Returns how many more items the player's cars can carry because of the trailer.</summary>
    public int GetExtraSlots(DateTime now)
    {
        if (settingsHaul is null)
            return 0;

        if (boughtCarBucket)
            return settingsHaul.carBucketSlots;
        if (IsRentedCarBucketForUses())
            return settingsHaul.rentBucketSlots;
        return IsRentedCarBucketForTime(now) ? settingsHaul.timedCarBucketSlots : 0;
    }

    /// <summary>Returns how many items the selected car can carry. Its attachment (the trailer) and the city's car dealer can add space.</summary>
    public int GetCarSelectedTotalSlots(DateTime now, PlayerCityData city)
    {
        var ownSlots = GetCarSelected()?.slots ?? 0;
        return ownSlots + GetExtraSlots(now) + city.GetExtraCarSlotCount();
    }

    /// <summary>Checks whether a trailer is offered. This is the case if the player has none, and the settings allow at least one kind of offer.</summary>
    public bool CheckShowOfferCarBucket(DateTime now)
    {
        if (settingsHaul is null || GetBoughtCarBucket(ignoreRent: false, now))
            return false;

        return settingsHaul.showCarBucketOffer || settingsHaul.showCarBucketRentAdsOffer || settingsHaul.showTimeBasedCarBucketOffer;
    }

    /// <summary>Checks whether the monster truck is offered. This is the case if the settings allow it, and the player hasn't bought the truck yet.</summary>
    public bool CheckShowOfferMonsterTruck()
    {
        if (settingsHaul is null || !settingsHaul.showMonsterTruckOffer)
            return false;

        var monsterTruck = GetCar(settingsHaul.monsterTruckOfferCarId);
        return monsterTruck is not null && !monsterTruck.hasPurchased;
    }
}
