namespace Vantor.Server;

public static class PlayerHaulShopExtensions
{
    extension(Player player)
    {
        /// <summary>Returns the player's cars, linked to their settings. Every player owns the free one.</summary>
        public PlayerHaulShopData GetHaulShop(Settings settings, DateTime now)
        {
            var shop = player.Get<PlayerHaulShopData>()
                .SetSettings(settings.Get<SettingsHaulShopCarScriptable>().Data, settings.Get<SettingsHaulScriptable>().Data);
            foreach (var car in shop.ownedHaulCars)
                if (car.hasPurchased)
                    // a car that was bought in an earlier version may have had fewer slots
                    car.slots = Math.Max(car.slots, car.settingsCarData!.initialSlots);
                else if (car.settingsCarData is { unlockCost.currencySubType: nameof(CurrencyType.FREE) } kind)
                    (car.slots, car.aquisitionDate) = (kind.initialSlots, now);
            if (shop.GetCarSelected() is not { hasPurchased: true })
                shop.defaultHaulCar = shop.ownedHaulCars.Find(static car => car.hasPurchased)?.haulShopCarConfigId ?? "";
            return shop;
        }
    }
}
