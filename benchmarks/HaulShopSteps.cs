namespace Bench;

/// <summary>How a simulated player buys cars, and slots for the selected one.</summary>
static class HaulShopSteps
{
    const double Purchase = 0.3;

    public static IEnumerable<LifeStep> Steps => [new(45, Buy)];

    static bool Buy(Life life)
    {
        if (life.FindWorking(BuildingType.HAULSHOP) is null)
            return false;
        var shop = life.Player.OwnHaulShop(life.Settings, life.Now);
        if (shop.GetCarSelected() is { HasUpgrade: true } car && car.GetNextUpgrade() is { cost: { } price, slot: var slot } && life.CanSpare([price]))
            return life.Try(EndpointType.PostPurchaseHaulCarSlot, new HaulCarSlotRequest { haulShopCarConfigId = car.GetId(), slot = slot }, Purchase);
        return shop.ownedHaulCars.Find(other => !other.hasPurchased && other.settingsCarData is { unlockCost: { currencyType: not EnumType.REAL_MONEY } cost } kind
            && kind.CheckRequeriments(life.Player.Status) && life.CanSpare([new CostData(cost)])) is { } next
            && life.Try(EndpointType.PostPurchaseHaulCar, new HaulCarRequest { haulShopCarConfigId = next.GetId() }, Purchase, $"buys the {next.GetId()}")
            && life.Try(EndpointType.PostSetDefaultHaulCar, new HaulCarRequest { haulShopCarConfigId = next.GetId() }, 0);
    }
}
