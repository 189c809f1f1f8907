namespace Bench;

/// <summary>The actions by which a simulated player buys cars, and slots for the selected car.</summary>
static class HaulShopPlayerActions
{
    const double PurchaseMinutes = 0.3;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(45, BuyCarOrSlot)];

    /// <summary>Buys a slot for the selected car. If this isn't possible, buys another car.</summary>
    static bool BuyCarOrSlot(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.HAULSHOP) is null)
            return false;

        var shop = simulation.Player.GetHaulShop(simulation.Settings, simulation.Now);
        var selectedCar = shop.GetCarSelected();
        if (selectedCar is not null && CanBuySlot(simulation, selectedCar))
            return BuySlot(simulation, selectedCar);

        var newCar = shop.ownedHaulCars.Find(car => !car.hasPurchased && CanBuyCar(simulation, car.settingsCarData));
        return newCar is not null && BuyAndSelectCar(simulation, newCar.GetId());
    }

    static bool CanBuySlot(SimulatedPlayer simulation, CarData car)
    {
        // a car's upgrades are additional slots
        var slotPrice = car.HasUpgrade ? car.GetNextUpgrade()!.cost : null;
        return slotPrice is not null && simulation.CanAfford([slotPrice]);
    }

    static bool BuySlot(SimulatedPlayer simulation, CarData car)
    {
        var request = new UpgradeHaulCarRequest { haulShopCarConfigId = car.GetId(), slot = car.GetNextUpgrade()!.slot };
        return simulation.TryRequest(EndpointType.PostPurchaseHaulCarSlot, request, PurchaseMinutes);
    }

    static bool CanBuyCar(SimulatedPlayer simulation, SettingsCarData? car)
    {
        if (car?.unlockCost is not { } cost || cost.currencyType == EnumType.REAL_MONEY)
            return false;

        return car.CheckRequeriments(simulation.Player.Status) && simulation.CanAfford([new CostData(cost)]);
    }

    static bool BuyAndSelectCar(SimulatedPlayer simulation, string carId)
    {
        var request = new RequestWithHaulCarId { haulShopCarConfigId = carId };
        return simulation.TryRequest(EndpointType.PostPurchaseHaulCar, request, PurchaseMinutes, $"buys the {carId}")
            && simulation.TryRequest(EndpointType.PostSetDefaultHaulCar, request, minutes: 0);
    }
}
