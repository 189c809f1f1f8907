namespace Vantor;

/// <summary>Registers the models of the player's cars under the addresses by which the city and the auctions load them.</summary>
static class HaulCarAssets
{
    public static void RegisterCarModels(Assets assets)
    {
        foreach (var model in ModelLibrary.Shared.ModelNames)
            if (model.EndsWith("_haul", StringComparison.Ordinal))
                assets.RegisterTemplate(model, parent =>
                {
                    var car = Build(parent, model);
                    HaulCarModel.AddCarAnimations(car);
                    return car;
                });
            else if (model.EndsWith("_city", StringComparison.Ordinal))
                assets.RegisterTemplate(model, parent => Build(parent, model));
    }

    static SceneObject Build(SceneObject? parent, string model)
    {
        var car = new SceneObject(model, parent);
        car.Add<ModelView>(view => view.ModelName = model);
        return car;
    }
}
