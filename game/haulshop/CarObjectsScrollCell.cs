namespace Vantor;

/// <summary>Shows the model of one haul car on a turntable, and the decorative objects around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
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

    public void Release()
    {
        disposablesList.ForEach(static asset => asset.Release());
        disposablesList.Clear();
    }

    protected override void OnDestroyed() => Release();

    public Task InstantiateCar(CarData car)
    {
        var decorations = settingsHaulShopExtraData.GetCar(car.haulShopCarConfigId)?.extraElermentsList ?? [];
        return Task.WhenAll([LoadModel(car.haulShopCarConfigId, carParent), .. decorations.Select(InstantiateExtraElement)]);
    }

    public async Task InstantiateExtraElement(ExtraElement element)
    {
        if (await LoadModel(element.addressableId, Object) is not { } decoration)
            return;

        decoration.LocalPosition = element.localPosition;
        decoration.LocalEulerAngles = element.eulerAngles;
        decoration.LocalScale = element.localScale;
    }

    Task<SceneObject?> LoadModel(string address, SceneObject parent)
    {
        var asset = new AddressableInstanceAsset(address, parent);
        disposablesList.Add(asset);
        return asset.Load();
    }
}
