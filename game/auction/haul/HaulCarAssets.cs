namespace Vantor;

/// <summary>Registers the models of the player's cars under the addresses by which the city and the auctions load them.</summary>
static class HaulCarAssets
{
    public static void RegisterCarModels(Assets assets)
    {
        foreach (var modelName in ModelLibrary.Shared.ModelNames)
            if (modelName.EndsWith("_haul", StringComparison.Ordinal))
                assets.RegisterTemplate(modelName, parent => BuildAnimatedCar(parent, modelName));
            else if (modelName.EndsWith("_city", StringComparison.Ordinal))
                assets.RegisterTemplate(modelName, parent => Build(parent, modelName));
    }

    static SceneObject BuildAnimatedCar(SceneObject? parent, string modelName)
    {
        var car = Build(parent, modelName);
        HaulCarModel.AddCarAnimations(car);
        return car;
    }

    static SceneObject Build(SceneObject? parent, string modelName)
    {
        var car = new SceneObject(modelName, parent);
        car.Add<ModelView>(view => view.ModelName = modelName);
        return car;
    }
}
