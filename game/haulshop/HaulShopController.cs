namespace Vantor;

/// <summary>The garage, with the cars on its turntable.</summary>
public partial class HaulShopController : Component
{
    const float LampTime = 0.5f, FlashTime = 0.9f, Shade = 0.12f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimePlayerHaulShopScriptableReference = new();
    public CarScrollObjects scrollCars = null!;

    /// <summary>Over the turntable. They are off while a car stands there that can't be bought yet.</summary>
    public Lamp[] lamps = [];

    /// <summary>Before the turntable, where the lights of a car shine that has found its owner.</summary>
    public Lamp headlights = null!;

    float brightness = 1, brightnessSpeed;

    public PlayerHaulShopData haulShopData => runtimePlayerHaulShopScriptableReference.Value.Data;

    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public bool IsLit { get; set; } = true;

    Air? air => Object.Get<Air>();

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
        var models = scrollCars.GetSelectedCell().carParent.GetAllInBranch<ModelView>();
        headlights.Enabled = true;
        this.TweenValue(static () => 0f, 1, Flash, FlashTime, Ease.Linear).OnEnd = () =>
        {
            Flash(0);
            headlights.Enabled = false;
        };

        void Flash(float share)
        {
            var light = MathF.Abs(MathF.Sin(share * MathF.PI * 2));
            headlights.Strength = 4 * light;
            foreach (var model in models)
                if (!model.IsDestroyed)
                    model.Highlight = 0.4f * light;
        }
    }

    protected override void OnStep()
    {
        var wanted = IsLit ? 1 : Shade;
        if (brightness == wanted)
            return;
        brightness = MathF.Abs(brightness - wanted) < 0.005f ? wanted : Maths.SmoothDamp(brightness, wanted, ref brightnessSpeed, LampTime / 3, World.Time.Delta);
        foreach (var lamp in lamps)
            lamp.Strength = LampStrength * brightness;
        air?.Lighting = HaulShopFeature.GetLight(brightness);
    }
}
