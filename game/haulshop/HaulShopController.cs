namespace Vantor;

/// <summary>The garage, with the cars on its turntable.</summary>
public partial class HaulShopController : Component
{
    const float LampTime = 0.5f, FlashTime = 0.7f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimePlayerHaulShopScriptableReference = new();
    public CarScrollObjects scrollCars = null!;

    /// <summary>Over the turntable. They are off while a car stands there that can't be bought yet.</summary>
    public Lamp[] lamps = [];

    float brightness = 1, brightnessSpeed;

    public PlayerHaulShopData haulShopData => runtimePlayerHaulShopScriptableReference.Value.Data;

    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public bool IsLit { get; set; } = true;

    public async Task LoadHaul()
    {
        var preload = Containers.Get<RuntimePreloadScriptable>().Data;
        preload.LoadBuildingDependencies(BuildingType.HAULSHOP);
        await haulShopData.Load();
        haulShopData.SetSettings(Containers.Get<SettingsHaulShopCarScriptable>().Data, Containers.Get<SettingsHaulScriptable>().Data);
        preload.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }

    /// <summary>The first car in view is the one that the player drives.</summary>
    public async Task FillCars()
    {
        await scrollCars.UpdateItems(carSaveList);
        await scrollCars.JumpTo(Math.Max(0, carSaveList.FindIndex(haulShopData.IsSelectedCar)));
    }

    /// <summary>The car answers its new owner with its lights.</summary>
    public void Greet()
    {
        foreach (var model in scrollCars.GetSelectedCell().carParent.GetAllInBranch<ModelView>())
            model.TweenValue(static () => 0f, 1, share => model.Highlight = MathF.Abs(MathF.Sin(share * MathF.PI * 2)) * 0.5f, FlashTime, Ease.Linear).OnEnd = () => model.Highlight = 0;
    }

    protected override void OnStep()
    {
        var wanted = IsLit ? 1 : 0.12f;
        if (brightness == wanted)
            return;
        brightness = MathF.Abs(brightness - wanted) < 0.005f ? wanted : Maths.SmoothDamp(brightness, wanted, ref brightnessSpeed, LampTime / 3, World.Time.Delta);
        foreach (var lamp in lamps)
            lamp.Strength = LampStrength * brightness;
    }
}
