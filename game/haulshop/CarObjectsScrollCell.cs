namespace Vantor;

/// <summary>Shows the model of one haul car on a turntable, and the decorative objects around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>The models that this cell shows or still loads.</summary>
    readonly List<AddressableInstanceAsset> disposablesList = [];

    /// <summary>The decorative objects around the car, with their scales.</summary>
    readonly List<(SceneObject Object, Vector3 Scale)> decorations = [];

    /// <summary>How much of their size the decorative objects have now, from 0 to 1.</summary>
    float decorationSize = 1;

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>An object that turns slowly to and fro, and the car's model with it. The decorative objects have another parent and don't turn.</summary>
    public SceneObject carParent = null!;

    SettingsHaulShopExtraCarsElementsData settingsHaulShopExtraData => settingsHaulShopExtraScriptableReference.Value.Data;

    /// <summary>Releases the models of the previous car and starts to load the models of the new one. Doesn't wait until they are loaded.</summary>
    public override Task FillCell(CarData item)
    {
        Release();
        InstantiateCar(item).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Removes all models from this cell. Models that are still being loaded won't appear.</summary>
    public void Release()
    {
        disposablesList.ForEach(static asset => asset.Release());
        disposablesList.Clear();
        decorations.Clear();
    }

    /// <summary>Lets the decorative objects grow when the car arrives on the turntable, and shrink when it leaves. They would otherwise slide over the floor
    /// together with the car.</summary>
    protected override void OnStep()
    {
        // the turntable is at the origin
        const float metresWithFullSize = 0.5f, metresUntilHidden = 4;
        var distance = MathF.Abs(Object.Position.X);
        var newSize = Math.Clamp((metresUntilHidden - distance) / (metresUntilHidden - metresWithFullSize), 0.001f, 1);
        if (newSize == decorationSize)
            return;

        decorationSize = newSize;
        foreach (var (decoration, scale) in decorations)
            decoration.LocalScale = scale * newSize;
    }

    protected override void OnDestroyed() => Release();

    /// <summary>Loads the models of a car and of the decorative objects around it, all at the same time.</summary>
    public Task InstantiateCar(CarData car)
    {
        var decorations = settingsHaulShopExtraData.GetCar(car.haulShopCarConfigId)?.extraElermentsList ?? [];
        var loadCar = LoadModel(car.haulShopCarConfigId, carParent);
        return Task.WhenAll([loadCar, .. decorations.Select(InstantiateExtraElement)]);
    }

    /// <summary>Loads a decorative object and puts it in its place beside the car.</summary>
    public async Task InstantiateExtraElement(ExtraElement element)
    {
        var decoration = await LoadModel(element.addressableId, Object);
        if (decoration is null)
            return;

        decoration.LocalPosition = element.localPosition;
        decoration.LocalEulerAngles = element.eulerAngles;
        decoration.LocalScale = element.localScale * decorationSize;
        decorations.Add((decoration, element.localScale));
    }

    /// <summary>Loads a model and adds it to the parent object. The result is null if that fails, or if <see cref="Release"/> was called meanwhile.</summary>
    Task<SceneObject?> LoadModel(string address, SceneObject parent)
    {
        var asset = new AddressableInstanceAsset(address, parent);
        disposablesList.Add(asset);
        return asset.Load();
    }
}
