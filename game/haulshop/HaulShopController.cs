namespace Vantor;

/// <summary>The haul shop's room: a garage with the cars on a turntable.</summary>
public partial class HaulShopController : Component
{
    const float LampTime = 0.5f, FlashTime = 0.9f, DarkBrightness = 0.12f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimePlayerHaulShopScriptableReference = new();
    public CarScrollObjects scrollCars = null!;

    /// <summary>The lamps above the turntable. They are dark while it shows a car that can't be bought yet.</summary>
    public Lamp[] lamps = [];

    /// <summary>A light in front of the turntable, for a car that flashes its headlights.</summary>
    public Lamp headlights = null!;

    float brightness = 1, brightnessSpeed;

    public PlayerHaulShopData haulShopData => runtimePlayerHaulShopScriptableReference.Value.Data;

    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public bool IsLit { get; set; } = true;

    SceneLighting? air => Object.Get<SceneLighting>();

    public async Task LoadHaul()
    {
        var preload = DataContainers.Get<RuntimePreloadScriptable>().Data;
        preload.LoadBuildingDependencies(BuildingType.HAULSHOP);
        await haulShopData.Load();
        haulShopData.SetSettings(DataContainers.Get<SettingsHaulShopCarScriptable>().Data, DataContainers.Get<SettingsHaulScriptable>().Data);
        preload.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }

    /// <summary>Creates the cars, and shows the one that is selected for hauls first.</summary>
    public async Task FillCars()
    {
        await scrollCars.UpdateItems(carSaveList);
        await scrollCars.JumpTo(Math.Max(0, carSaveList.FindIndex(haulShopData.IsSelectedCar)));
    }

    /// <summary>Lets a car that the player has just bought flash its headlights.</summary>
    public void FlashHeadlights()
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
        var wanted = IsLit ? 1 : DarkBrightness;
        if (brightness == wanted)
            return;
        brightness = MathF.Abs(brightness - wanted) < 0.005f ? wanted
            : Maths.SmoothDamp(brightness, wanted, ref brightnessSpeed, LampTime / 3, World.Time.Delta);
        foreach (var lamp in lamps)
            lamp.Strength = LampStrength * brightness;
        air?.Lighting = HaulShopFeature.GetLight(brightness);
    }
}
