namespace Vantor;

/// <summary>Shows the model of a car, and the objects that stand around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    readonly List<AddressableInstanceAsset> disposablesList = [];

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>Parent of the car, which turns. The objects around it don't.</summary>
    public SceneObject carParent = null!;

    SettingsHaulShopExtraCarsElementsData settingsHaulShopExtraData => settingsHaulShopExtraScriptableReference.Value.Data;

    /// <summary>Releases the models of the previous car and starts loading the new ones, without waiting for them.</summary>
    public override Task FillCell(CarData item)
    {
        Release();
        InstantiateCar(item).Forget();
        return Task.CompletedTask;
    }

    public void Release()
    {
        disposablesList.ForEach(static one => one.Release());
        disposablesList.Clear();
    }

    protected override void OnDestroyed() => Release();

    public Task InstantiateCar(CarData car)
    {
        var around = settingsHaulShopExtraData.GetCar(car.haulShopCarConfigId)?.extraElermentsList ?? [];
        return Task.WhenAll([Load(car.haulShopCarConfigId, carParent), .. around.Select(InstantiateExtraElement)]);
    }

    public async Task InstantiateExtraElement(ExtraElement element)
    {
        if (await Load(element.addressableId, Object) is not { } thing)
            return;
        thing.LocalPosition = element.localPosition;
        thing.LocalAngles = element.eulerAngles;
        thing.LocalScale = element.localScale;
    }

    Task<SceneObject?> Load(string address, SceneObject parent)
    {
        var asset = new AddressableInstanceAsset(address, parent);
        disposablesList.Add(asset);
        return asset.Load();
    }
}
