namespace Bench;

/// <summary>The actions by which a simulated player buys cars, and slots for the selected car.</summary>
static class HaulShopPlayerActions
{
    const double PurchaseMinutes = 0.3;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(45, BuyCarOrSlot)];

    static bool BuyCarOrSlot(SimulatedPlayer simulation)
    {
        if (simulation.FindWorkingBuildingId(BuildingType.HAULSHOP) is null)
            return false;

        var shop = simulation.Player.GetHaulShop(simulation.Settings, simulation.Now);
        if (shop.GetCarSelected() is { HasUpgrade: true } car && car.GetNextUpgrade() is { cost: { } price, slot: var slot } && simulation.CanAfford([price]))
            return simulation.TryRequest(
                EndpointType.PostPurchaseHaulCarSlot, new UpgradeHaulCarRequest { haulShopCarConfigId = car.GetId(), slot = slot }, PurchaseMinutes);

        return shop.ownedHaulCars.Find(other => !other.hasPurchased
            && other.settingsCarData is { unlockCost: { currencyType: not EnumType.REAL_MONEY } cost } carSettings
            && carSettings.CheckRequeriments(simulation.Player.Status) && simulation.CanAfford([new CostData(cost)])) is { } newCar
            && simulation.TryRequest(EndpointType.PostPurchaseHaulCar,
                new RequestWithHaulCarId { haulShopCarConfigId = newCar.GetId() }, PurchaseMinutes, $"buys the {newCar.GetId()}")
            && simulation.TryRequest(EndpointType.PostSetDefaultHaulCar, new RequestWithHaulCarId { haulShopCarConfigId = newCar.GetId() }, 0);
    }
}
