namespace Vantor;

/// <summary>Provides the models of haul cars, which drive through the city and bring home the items that the player has won.</summary>
public static class HaulCarModels
{
    const string FirstCarId = "pickup";

    /// <summary>The asset address of the haul car that the player has selected.</summary>
    public static string SelectedCarAssetAddress
    {
        get
        {
            var selectedCarId = GameData.Get<RuntimePlayerHaulShopScriptable>().Data.defaultHaulCar;
            return GetAssetAddress(string.IsNullOrEmpty(selectedCarId) ? FirstCarId : selectedCarId);
        }
    }

    /// <summary>Returns the name of the car's model in the city, which is also its asset address.</summary>
    static string GetAssetAddress(string carId) => $"{carId}_city";

    public static void RegisterModels(Assets assets)
    {
        foreach (var car in GameData.Get<SettingsHaulShopCarScriptable>().Data.cars)
        {
            var model = GetAssetAddress(car.id);
            if (!assets.Exists(model))
                assets.RegisterTemplate(model, parent => BuildCar(parent, model));
        }
    }

    static SceneObject BuildCar(SceneObject? parent, string model)
    {
        var car = new SceneObject(model, parent);
        car.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.MovesConstantly = true;
        });
        return car;
    }
}
