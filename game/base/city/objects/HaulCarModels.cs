namespace Vantor;

/// <summary>Provides the models of haul cars, which drive through the city and bring home the items that the player has won.</summary>
public static class HaulCarModels
{
    const string FirstCarId = "pickup";

    /// <summary>Seconds in which the side wall of a closed car rolls up or down.</summary>
    public const float SideWallSeconds = 0.4f;

    /// <summary>The scale of a side wall that is rolled up under the roof.</summary>
    public static readonly Vector3 RolledUpScale = new(1, 0.02f, 1);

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

    /// <summary>Returns the side wall of a closed car. Returns null if the car has an open loading area.</summary>
    public static SceneObject? FindSideWall(ModelView car) => car.FindPart("cover");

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
