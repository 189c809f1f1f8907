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
            {
                var isFree = car.settingsCarData?.unlockCost?.currencySubType == nameof(CurrencyType.FREE);
                if (car.hasPurchased)
                    AddMissingSlots(car);
                else if (isFree)
                    GiveCar(car, now);
            }

            var isSelectedCarOwned = shop.GetCarSelected()?.hasPurchased == true;
            if (!isSelectedCarOwned)
                shop.defaultHaulCar = shop.ownedHaulCars.Find(static car => car.hasPurchased)?.haulShopCarConfigId ?? "";
            return shop;
        }
    }

    /// <summary>Adds slots to a car that was bought in an older game version, in which it had fewer.</summary>
    static void AddMissingSlots(CarData car) => car.slots = Math.Max(car.slots, car.settingsCarData!.initialSlots);

    static void GiveCar(CarData car, DateTime now)
    {
        car.slots = car.settingsCarData!.initialSlots;
        car.aquisitionDate = now;
    }
}
