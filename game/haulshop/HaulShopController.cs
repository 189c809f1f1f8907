namespace Vantor;

/// <summary>The 3D room of the haul shop: a garage with the haul cars on a turntable.</summary>
public partial class HaulShopController : Component
{
    const float LampFadeSeconds = 0.5f, FlashSeconds = 0.9f;

    /// <summary>The spring that fades the lamps has practically reached its target after three times this duration.</summary>
    const float LampSmoothSeconds = LampFadeSeconds / 3;

    /// <summary>The lamps' brightness while the player can't buy the displayed car yet, as a fraction of their full brightness.</summary>
    const float DimmedBrightness = 0.12f;

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimePlayerHaulShopScriptableReference = new();
    public CarScrollObjects scrollCars = null!;

    /// <summary>The lamps above the turntable. They are dimmed while it shows a car that the player can't buy yet.</summary>
    public Lamp[] turntableLamps = [];

    /// <summary>A lamp in front of the shown car. It is lit only while the car flashes its headlights.</summary>
    public Lamp headlightLamp = null!;

    /// <summary>Flies up behind a new car.</summary>
    public ParticleEffect confetti = null!;

    /// <summary>The current brightness of the turntable's lamps, from 0 to 1.</summary>
    float brightness = 1;

    /// <summary>How fast <see cref="brightness"/> changes at the moment.</summary>
    float brightnessSpeed;

    public PlayerHaulShopData haulShopData => runtimePlayerHaulShopScriptableReference.Value.Data;

    /// <summary>All haul cars, including those that the player hasn't bought yet.</summary>
    public List<CarData> carSaveList => haulShopData.ownedHaulCars;

    /// <summary>True for full brightness of the turntable's lamps, false to dim them. They fade to their new brightness.</summary>
    public bool AreLampsOn { get; set; } = true;

    SceneLighting? roomLighting => Object.Get<SceneLighting>();

    /// <summary>Requests the state of the player's cars from the server, and links the cars to their settings.</summary>
    public async Task LoadHaul()
    {
        // other data that the building needs is loaded at the same time
        var preloadState = GameData.PreloadState;
        preloadState.LoadBuildingDependencies(BuildingType.HAULSHOP);

        await haulShopData.Load();
        haulShopData.LinkToSettings(GameData.Get<SettingsHaulShopCarScriptable>().Data, GameData.Get<SettingsHaulScriptable>().Data);

        // other parts of the game may be waiting for the data of the cars
        preloadState.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }

    /// <summary>Creates the models of the cars and scrolls to the car that is selected for hauls.</summary>
    public async Task FillCars()
    {
        await scrollCars.UpdateItems(carSaveList);

        // -1 if no car is selected; the first one is shown then
        var selectedIndex = carSaveList.FindIndex(haulShopData.IsSelectedCar);
        await scrollCars.JumpTo(Math.Max(0, selectedIndex));
    }

    /// <summary>Celebrates a car that the player has just bought: it hops, flashes its headlights, and confetti flies up behind it.</summary>
    public void CelebrateNewCar()
    {
        FlashHeadlights(hopHeight: 0.45f);
        confetti.Play();
    }

    /// <summary>Lets the car that is shown hop and flash its headlights twice, because the player has just selected it.</summary>
    /// <param name="hopHeight">The height of the first hop, in metres.</param>
    public void FlashHeadlights(float hopHeight = 0.16f)
    {
        var shownCell = scrollCars.GetSelectedCell();
        shownCell.Hop(hopHeight);
        var shownCar = shownCell.carParent;
        headlightLamp.Enabled = true;
        var animation = this.TweenValue(static () => 0f, 1, SetFlashProgress, FlashSeconds, Ease.Linear);
        animation.OnEnd = () =>
        {
            SetFlashProgress(0);
            headlightLamp.Enabled = false;
        };

        // the progress goes from 0 to 1
        void SetFlashProgress(float progress)
        {
            // the strength rises from 0 to 1 and falls back to 0 once for each flash
            const float flashCount = 2, maxLampIntensity = 3;
            var flashStrength = MathF.Abs(MathF.Sin(progress * MathF.PI * flashCount));
            headlightLamp.Intensity = maxLampIntensity * flashStrength;

            // the lamp stays in front of the car, which turns slowly
            headlightLamp.Object.Position = shownCar.Position + Vector3.Transform(headlightPosition, shownCar.Rotation);
        }
    }

    /// <summary>Fades the lamps and the light of the whole room until they have reached the brightness that <see cref="AreLampsOn"/> demands.</summary>
    protected override void OnStep()
    {
        var targetBrightness = AreLampsOn ? 1 : DimmedBrightness;
        if (brightness == targetBrightness)
            return;

        // the spring gets slower and slower near its target, so the last invisible difference is skipped
        const float invisibleDifference = 0.005f;
        if (MathF.Abs(brightness - targetBrightness) < invisibleDifference)
            brightness = targetBrightness;
        else
            brightness = Maths.SpringTowards(brightness, targetBrightness, ref brightnessSpeed, LampSmoothSeconds, World.Time.DeltaSeconds);

        foreach (var lamp in turntableLamps)
            lamp.Intensity = LampStrength * brightness;
        roomLighting?.LightingWhileEnabled = HaulShopFeature.GetShopLighting(brightness);
    }
}
