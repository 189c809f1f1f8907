namespace Vantor.Server;

public static class PlayerHaulShopExtensions
{
    extension(Player player)
    {
        /// <summary>Returns the player's cars, linked to their settings. Gives the player the free car if it is missing.</summary>
        public PlayerHaulShopData GetHaulShop(Settings settings, DateTime now)
        {
            var shop = player.Get<PlayerHaulShopData>()
                .LinkToSettings(settings.Get<SettingsHaulShopCarScriptable>().Data, settings.Get<SettingsHaulScriptable>().Data);
            foreach (var car in shop.ownedHaulCars)
                if (car.hasPurchased)
                    // adds slots to a car that was bought in an older game version, in which it had fewer
                    car.slots = Math.Max(car.slots, car.settingsCarData!.initialSlots);
                else if (car.settingsCarData is { unlockCost.currencySubType: nameof(CurrencyType.FREE) } kind)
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
