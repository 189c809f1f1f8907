namespace Vantor;

/// <summary>Shows a car, and around it what belongs to its trade.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    readonly List<AddressableInstanceAsset> disposablesList = [];

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>Turns with the car; what stands around it doesn't.</summary>
    public SceneObject carParent = null!;

    SettingsHaulShopExtraCarsElementsData settingsHaulShopExtraData => settingsHaulShopExtraScriptableReference.Value.Data;

    /// <summary>The models come when they are ready; a cell that gets another car meanwhile drops them.</summary>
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
