namespace Bench;

/// <summary>How a simulated player buys cars, and slots for the selected one.</summary>
static class HaulShopPlayerActions
{
    const double Purchase = 0.3;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(45, Buy)];

    static bool Buy(SimulatedPlayer life)
    {
        if (life.FindWorkingBuildingId(BuildingType.HAULSHOP) is null)
            return false;
        var shop = life.Player.GetHaulShop(life.Settings, life.Now);
        if (shop.GetCarSelected() is { HasUpgrade: true } car && car.GetNextUpgrade() is { cost: { } price, slot: var slot } && life.CanAfford([price]))
            return life.TryRequest(EndpointType.PostPurchaseHaulCarSlot, new HaulCarSlotRequest { haulShopCarConfigId = car.GetId(), slot = slot }, Purchase);
        return shop.ownedHaulCars.Find(other => !other.hasPurchased
            && other.settingsCarData is { unlockCost: { currencyType: not EnumType.REAL_MONEY } cost } kind
            && kind.CheckRequeriments(life.Player.Status) && life.CanAfford([new CostData(cost)])) is { } next
            && life.TryRequest(EndpointType.PostPurchaseHaulCar,
                new HaulCarRequest { haulShopCarConfigId = next.GetId() }, Purchase, $"buys the {next.GetId()}")
            && life.TryRequest(EndpointType.PostSetDefaultHaulCar, new HaulCarRequest { haulShopCarConfigId = next.GetId() }, 0);
    }
}
