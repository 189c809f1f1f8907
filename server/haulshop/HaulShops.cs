namespace Vantor.Server;

public static class HaulShops
{
    extension(Player player)
    {
        /// <summary>The player's cars, linked to their settings. Everybody owns the one that costs nothing.</summary>
        public PlayerHaulShopData OwnHaulShop(Settings settings, DateTime now)
        {
            var shop = player.Get<PlayerHaulShopData>().SetSettings(settings.Get<SettingsHaulShopCarScriptable>().Data, settings.Get<SettingsHaulScriptable>().Data);
            foreach (var car in shop.ownedHaulCars)
                if (car is { hasPurchased: false, settingsCarData: { unlockCost.currencySubType: nameof(CurrencyType.FREE) } kind })
                {
                    car.slots = kind.initialSlots;
                    car.aquisitionDate = now;
                }
            if (shop.GetCarSelected() is not { hasPurchased: true })
                shop.defaultHaulCar = shop.ownedHaulCars.Find(static car => car.hasPurchased)?.haulShopCarConfigId ?? "";
            return shop;
        }
    }
}
