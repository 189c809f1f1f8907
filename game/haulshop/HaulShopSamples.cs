namespace Vantor;

/// <summary>The haul shop without a server, with each of its cars in view: <c>./play --page haul_shop_van</c>.</summary>
static class HaulShopSamples
{
    const int Level = 12;

    public static void Register(World world)
    {
        foreach (var car in Containers.Get<SettingsHaulShopCarScriptable>().Data.cars)
            world.Scenes.Register($"haul_shop_{car.id}", _ => Build(car.id));
    }

    static void Build(string carId)
    {
        SampleCity.UseWithoutPlayer();
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerWallet.sc = 9000;
        player.playerStatus.level = Level;
        player.playerHaulShop.defaultHaulCar = "pickup";
        player.playerHaulShop.SetSettings(Containers.Get<SettingsHaulShopCarScriptable>().Data, Containers.Get<SettingsHaulScriptable>().Data);
        var room = new SceneObject("room");
        room.Add<Air>(static air => air.Lighting = HaulShopFeature.Morning);
        var menu = HaulShopBuildingMenu.Build(Canvas.Create("page").Object, HaulShopController.Build(room));
        Show(menu, carId).Forget();
    }

    static async Task Show(HaulShopBuildingMenu menu, string carId)
    {
        await Wait.NextFrame();
        await menu.haulShopController.FillCars();
        menu.FillMenu();
        await menu.haulShopController.scrollCars.JumpTo(menu.carSaveList.FindIndex(car => car.haulShopCarConfigId == carId));
        menu.Object.Get<BaseTransition>()!.SetState(true);
    }
}
