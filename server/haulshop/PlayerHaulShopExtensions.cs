namespace Vantor.Server;

public static class PlayerHaulShopExtensions
{
    extension(Player player)
    {
        /// <summary>Returns the player's cars, linked to their settings. Gives the player the free car if it is missing.</summary>
        public PlayerHaulShopData GetHaulShop(Settings settings, DateTime now)
        {
            var carSettings = settings.Get<SettingsHaulShopCarScriptable>().Data;
            var shop = player.Get<PlayerHaulShopData>().LinkToSettings(carSettings, settings.Get<SettingsHaulScriptable>().Data);
            foreach (var car in shop.ownedHaulCars)
                GiveMissingSlots(car, now);

            var isSelectedCarOwned = shop.GetCarSelected()?.hasPurchased == true;
            if (!isSelectedCarOwned)
                shop.defaultHaulCar = shop.ownedHaulCars.Find(static car => car.hasPurchased)?.haulShopCarConfigId ?? "";
            return shop;
        }
    }

    /// <summary>Gives the player the car if it is free. Adds slots to a car that was bought in an older game version, in which it had fewer.</summary>
    static void GiveMissingSlots(CarData car, DateTime now)
    {
        if (car.hasPurchased)
        {
            car.slots = Math.Max(car.slots, car.settingsCarData!.initialSlots);
            return;
        }

        var isFree = car.settingsCarData?.unlockCost?.currencySubType == nameof(CurrencyType.FREE);
        if (isFree)
        {
            car.slots = car.settingsCarData!.initialSlots;
            car.aquisitionDate = now;
        }
    }
}
