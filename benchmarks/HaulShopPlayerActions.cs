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

        // a car's upgrades are additional slots
        var nextSlot = selectedCar is { HasUpgrade: true } ? selectedCar.GetNextUpgrade() : null;
        if (nextSlot?.cost is { } price && simulation.CanAfford([price]))
        {
            var request = new UpgradeHaulCarRequest { haulShopCarConfigId = selectedCar!.GetId(), slot = nextSlot.slot };
            return simulation.TryRequest(EndpointType.PostPurchaseHaulCarSlot, request, PurchaseMinutes);
        }

        var newCar = shop.ownedHaulCars.Find(car => !car.hasPurchased && CanBuy(simulation, car.settingsCarData));
        return newCar is not null && BuyAndSelect(simulation, newCar.GetId());
    }

    static bool CanBuy(SimulatedPlayer simulation, SettingsCarData? car)
    {
        if (car?.unlockCost is not { } cost || cost.currencyType == EnumType.REAL_MONEY)
            return false;

        return car.CheckRequeriments(simulation.Player.Status) && simulation.CanAfford([new CostData(cost)]);
    }

    static bool BuyAndSelect(SimulatedPlayer simulation, string carId)
    {
        var request = new RequestWithHaulCarId { haulShopCarConfigId = carId };
        return simulation.TryRequest(EndpointType.PostPurchaseHaulCar, request, PurchaseMinutes, $"buys the {carId}")
            && simulation.TryRequest(EndpointType.PostSetDefaultHaulCar, request, minutes: 0);
    }
}
