namespace Vantor.RuntimeData;

/// <summary>A player's haul cars, and the bucket that gives the selected one more room.</summary>
[PlayerRecord("PlayerHaulShopData")]
public class PlayerHaulShopData : BaseData
{
    public const string HAUL_SCENE_NAME = "HaulShop_Building_Scene";

    /// <summary>The car that is selected.</summary>
    public string defaultHaulCar = "";
    public bool boughtCarBucket;

    /// <summary>Uses left of a bucket rented by an ad.</summary>
    public int rentalCarBucketUses;

    /// <summary>The end of a bucket rented for a time.</summary>
    public DateTime? timedCarBucketEndTime;
    public List<CarData> ownedHaulCars = [];

    /// <summary>When the auction was created whose haul is being shown.</summary>
    [JsonIgnore] public DateTime? currentAuctionCreatedAt;

    [JsonIgnore] public SettingsHaulShopCarData? settingsHaulShopCar;
    [JsonIgnore] public SettingsHaulData? settingsHaul;

    public void SetCurrentAuctionCreatedAt(DateTime auctionCreatedAt) => currentAuctionCreatedAt = auctionCreatedAt;

    /// <summary>Links the cars to their settings, and adds those that the player hasn't got yet.</summary>
    public PlayerHaulShopData SetSettings(SettingsHaulShopCarData? cars, SettingsHaulData? haul)
    {
        settingsHaulShopCar = cars ?? settingsHaulShopCar;
        settingsHaul = haul ?? settingsHaul;
        AddUnsavedCarsFromSettings();
        return this;
    }

    /// <summary>Takes the server's record over.</summary>
    public void UpdateValues(PlayerHaulShopData newHaulShopData)
    {
        id = newHaulShopData.id;
        defaultHaulCar = newHaulShopData.defaultHaulCar;
        ownedHaulCars = newHaulShopData.ownedHaulCars;
        boughtCarBucket = newHaulShopData.boughtCarBucket;
        rentalCarBucketUses = newHaulShopData.rentalCarBucketUses;
        timedCarBucketEndTime = newHaulShopData.timedCarBucketEndTime;
        SetSettings(newHaulShopData.settingsHaulShopCar, newHaulShopData.settingsHaul);
    }

    /// <summary>One entry for each car of the settings, in their order; the selected one can't be missing.</summary>
    public void AddUnsavedCarsFromSettings()
    {
        if (settingsHaulShopCar is not { } settings)
            return;
        var cars = settings.cars.ConvertAll(car => GetCar(car.id) ?? new CarData(car, car.id == defaultHaulCar ? car.initialSlots : 0));
        cars.ForEach(settings.FillSettingsCarReference);
        ownedHaulCars = cars;
    }

    public CarData? GetCar(string carConfigId) => ownedHaulCars.Find(car => car.haulShopCarConfigId == carConfigId);

    public CarData? GetCarSelected() => GetCar(defaultHaulCar);

    public bool IsSelectedCar(CarData car) => car.haulShopCarConfigId == defaultHaulCar;

    /// <summary>The store's offers ask several times a second.</summary>
    public bool HasCar(string carConfigId)
    {
        foreach (var car in ownedHaulCars)
            if (car.haulShopCarConfigId == carConfigId)
                return car.hasPurchased;
        return false;
    }

    public List<CarData> GetCarSaveList() => ownedHaulCars;

    /// <summary>Whether a car or a slot can be bought that the player hasn't been told about.</summary>
    public bool HasAnythingToBuy(PlayerWalletData wallet, PlayerStatusData status, IReadOnlyCollection<string> checkedCars) =>
        ownedHaulCars.Exists(car => !checkedCars.Contains(car.haulShopCarConfigId) && CanBuyFor(car, wallet, status));

    /// <summary>Whether the player can buy this car or, when it is his, its next places.</summary>
    public bool CanBuyFor(CarData car, PlayerWalletData wallet, PlayerStatusData status) => car.hasPurchased
        ? CheckHasUpgrade(car, wallet)
        : car.settingsCarData is { } settings && settings.CheckRequeriments(status) && settings.CheckUnlockCostData(wallet);

    /// <summary>The next car for coins that takes more than the selected one.</summary>
    public SettingsCarData? FindLargerCar(PlayerStatusData status) => ownedHaulCars
        .Find(car => !car.hasPurchased && car.settingsCarData is { unlockCost.currencySubType: nameof(CurrencyType.SC) } settings
            && settings.initialSlots > (GetCarSelected()?.slots ?? 0) && settings.CheckRequeriments(status))?.settingsCarData;

    public bool CheckHasUpgrade(CarData car, PlayerWalletData wallet) => car.HasUpgrade && car.GetNextUpgrade()!.cost is { } cost && wallet.CheckCost(cost);

    // --- the bucket

    public bool IsRentedCarBucketForUses() => rentalCarBucketUses > 0;

    /// <summary>A bucket that was rented for some hauls has made one of them.</summary>
    public void CountHaul()
    {
        if (!boughtCarBucket && IsRentedCarBucketForUses())
            rentalCarBucketUses--;
    }

    /// <summary>During a haul, a bucket counts whose time was still running when the auction began.</summary>
    public bool IsRentedCarBucketForTime(DateTime now) => timedCarBucketEndTime > (currentAuctionCreatedAt ?? now);

    public bool IsRentedCarBucket(DateTime now) => IsRentedCarBucketForUses() || IsRentedCarBucketForTime(now);

    public bool GetBoughtCarBucket(bool ignoreRent, DateTime now) => boughtCarBucket || !ignoreRent && IsRentedCarBucket(now);

    public bool GetBoughtPertinentCarBucket() => boughtCarBucket;

    public int GetRentedCarBucketUses() => rentalCarBucketUses;

    public DateTime? GetRentCarBucketTime() => timedCarBucketEndTime;

    public int GetExtraSlots(DateTime now) => settingsHaul switch
    {
        null => 0,
        _ when boughtCarBucket => settingsHaul.carBucketSlots,
        _ when IsRentedCarBucketForUses() => settingsHaul.rentBucketSlots,
        _ when IsRentedCarBucketForTime(now) => settingsHaul.timedCarBucketSlots,
        _ => 0,
    };

    /// <summary>How many items the selected car takes, with its bucket and with what the dealer of the player's city adds.</summary>
    public int GetCarSelectedTotalSlots(DateTime now, PlayerCityData city) => (GetCarSelected()?.slots ?? 0) + GetExtraSlots(now) + city.GetPlacesOnCars();

    public bool CheckShowOfferCarBucket(DateTime now) => !GetBoughtCarBucket(false, now)
        && settingsHaul is { } haul && (haul.showCarBucketOffer || haul.showCarBucketRentAdsOffer || haul.showTimeBasedCarBucketOffer);

    public bool CheckShowOfferMonsterTruck() => settingsHaul is { showMonsterTruckOffer: true } haul && GetCar(haul.monsterTruckOfferCarId) is { hasPurchased: false };
}
