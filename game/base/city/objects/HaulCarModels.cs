namespace Vantor;

/// <summary>Provides the models of haul cars, which drive through the city and bring home the items that the player has won.</summary>
public static class HaulCarModels
{
    const string FirstCarId = "pickup";

    /// <summary>The asset address of the haul car that the player has selected.</summary>
    public static string SelectedCarAssetAddress =>
        GetAssetAddress(GameData.Get<RuntimePlayerHaulShopScriptable>().Data.defaultHaulCar is { Length: > 0 } selected ? selected : FirstCarId);

    static string GetAssetAddress(string carId) => $"{carId}_city";

    public static void RegisterModels(Assets assets)
    {
        foreach (var car in GameData.Get<SettingsHaulShopCarScriptable>().Data.cars)
        {
            var model = GetAssetAddress(car.id);
            if (!assets.Exists(model))
                assets.RegisterTemplate(model, parent => new SceneObject(model, parent).Add<ModelView>(view =>
                {
                    view.ModelName = model;
                    view.MovesConstantly = true;
                }).Object);
        }
    }
}
