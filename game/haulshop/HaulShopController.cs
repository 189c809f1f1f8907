namespace Vantor;

/// <summary>The 3D room of the haul shop: a garage with the haul cars on a turntable.</summary>
public partial class HaulShopController : Component
{
    const float LampFadeSeconds = 0.5f, FlashSeconds = 0.9f, DimmedBrightness = 0.12f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimePlayerHaulShopScriptableReference = new();
    public CarScrollObjects scrollCars = null!;

    /// <summary>The lamps above the turntable. They are dimmed while it shows a car that the player can't buy yet.</summary>
    public Lamp[] turntableLamps = [];

    /// <summary>A lamp in front of the turntable. It is lit only while a car flashes its headlights.</summary>
    public Lamp headlightLamp = null!;

    float brightness = 1, brightnessSpeed;

    public PlayerHaulShopData haulShopData => runtimePlayerHaulShopScriptableReference.Value.Data;

    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    public bool AreLampsOn { get; set; } = true;

    SceneLighting? roomLighting => Object.Get<SceneLighting>();

    public async Task LoadHaul()
    {
        var preload = DataContainers.Get<RuntimePreloadScriptable>().Data;
        preload.LoadBuildingDependencies(BuildingType.HAULSHOP);
        await haulShopData.Load();
        haulShopData.LinkToSettings(DataContainers.Get<SettingsHaulShopCarScriptable>().Data, DataContainers.Get<SettingsHaulScriptable>().Data);
        preload.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }

    /// <summary>Creates the models of the cars and scrolls to the car that is selected for hauls.</summary>
    public async Task FillCars()
    {
        await scrollCars.UpdateItems(carSaveList);
        await scrollCars.JumpTo(Math.Max(0, carSaveList.FindIndex(haulShopData.IsSelectedCar)));
    }

    /// <summary>Flashes the headlights of the car that is shown, because the player has just bought it.</summary>
    public void FlashHeadlights()
    {
        var models = scrollCars.GetSelectedCell().carParent.GetAllInBranch<ModelView>();
        headlightLamp.Enabled = true;
        this.TweenValue(static () => 0f, 1, Flash, FlashSeconds, Ease.Linear).OnEnd = () =>
        {
            Flash(0);
            headlightLamp.Enabled = false;
        };

        void Flash(float progress)
        {
            var flashStrength = MathF.Abs(MathF.Sin(progress * MathF.PI * 2));
            headlightLamp.Intensity = 4 * flashStrength;
            foreach (var model in models)
                if (!model.IsDestroyed)
                    model.HighlightStrength = 0.4f * flashStrength;
        }
    }

    protected override void OnStep()
    {
        var targetBrightness = AreLampsOn ? 1 : DimmedBrightness;
        if (brightness == targetBrightness)
            return;

        brightness = MathF.Abs(brightness - targetBrightness) < 0.005f ? targetBrightness
            : Maths.SpringTowards(brightness, targetBrightness, ref brightnessSpeed, LampFadeSeconds / 3, World.Time.DeltaSeconds);
        foreach (var lamp in turntableLamps)
            lamp.Intensity = LampStrength * brightness;
        roomLighting?.LightingWhileEnabled = HaulShopFeature.GetShopLighting(brightness);
    }
}
