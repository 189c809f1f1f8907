namespace Vantor;

/// <summary>Shows the model of one haul car on a turntable, and the decorative objects around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>The models that this cell shows or still loads.</summary>
    readonly List<AddressableInstanceAsset> disposablesList = [];

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>An object that turns continuously, and the car's model with it. The decorative objects have another parent and don't turn.</summary>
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
        decoration.LocalScale = element.localScale;
    }

    /// <summary>Loads a model and adds it to the parent object. The result is null if that fails, or if <see cref="Release"/> was called meanwhile.</summary>
    Task<SceneObject?> LoadModel(string address, SceneObject parent)
    {
        var asset = new AddressableInstanceAsset(address, parent);
        disposablesList.Add(asset);
        return asset.Load();
    }
}
