namespace Vantor;

/// <summary>
/// The light inside a storage unit. While the door opens, only outlines are visible. Then the bulb flickers on, and dust floats in its light.
/// </summary>
public sealed class StorageUnitLight : Component
{
    const float DimFactor = 0.22f;

    /// <summary>Seconds until the bulb flashes, until it goes off again, and until it stays on. It flashes only once: the whole screen becomes bright and dark
    /// with it, and several flashes in a second can cause a seizure in photosensitive players.</summary>
    const float SecondsUntilFlash = 0.95f, FlashSeconds = 0.06f, SecondsUntilLight = 0.37f;

    static readonly ParticleStyle dust = new()
    {
        ModelName = "mote",
        ParticlesPerSecond = 5,
        MaxParticleCount = 34,
        LifetimeSeconds = 7,
        Speed = new(0.02f, -0.03f, 0.01f),
        SpeedSpread = new(0.05f, 0.04f, 0.05f),
        SizeOverTime = new(0, 0.42f, 0),
        MaxTumbleDegreesPerSecond = 40,
    };

    ModelView bulb = null!, unitCover = null!;
    Lamp lamp = null!;
    ParticleEffect dustParticles = null!;
    Lighting litLighting = null!, dimLighting = null!;

    public AuctionPlace Place { get; set; } = AuctionPlaces.Storage;

    /// <summary>The cameras inside the storage unit. Only these cameras show the lighting of the unit. All others show the lighting of the place.</summary>
    public IReadOnlyList<VirtualCamera> CamerasShowingUnitLighting { get; set; } = [];

    protected override void OnCreated()
    {
        // each unit has a copy of the lighting, so that it can recognise whether its own lighting is active
        litLighting = Place.StorageUnitLighting is { } indoors ? indoors with { }
            : Place.Lighting with { SkyStrength = Place.Lighting.SkyStrength * 1.12f, Gloom = 0 };
        dimLighting = litLighting with { SunStrength = litLighting.SunStrength * DimFactor, SkyStrength = litLighting.SkyStrength * DimFactor };
        bulb = Object.Add<ModelView>(static view =>
        {
            view.ModelName = "unit_bulb";
            view.CastsShadow = false;
        });
        lamp = new SceneObject("shine", Object) { LocalPosition = new(0, -0.1f, 0.5f) }.Add<Lamp>(lamp =>
        {
            lamp.Intensity = Place.BulbBrightness;
            lamp.LightRadius = 1.5f * Place.ItemAreaSize.Y;
        });
        lamp.Enabled = false;
        dustParticles = new SceneObject("dust", Object) { LocalPosition = new(0, -0.9f, 0.3f) }.Add<ParticleEffect>(particles =>
        {
            particles.Style = dust with { StartArea = Place.ItemAreaSize * new Vector3(0.8f, 0.7f, 0.7f) };
            particles.PlaysOnEnable = false;
        });

        // covers the storage unit until the bulb is on, to keep the daylight out
        unitCover = new SceneObject("lid", Object.Parent) { LocalScale = new(Place.UnitScale) }
            .Add<ModelView>(view => view.ModelName = Place.StorageUnitLighting is null ? "" : AuctionPlaces.DaylightBlockerModelName);
        World.Cameras.ActiveCameraChanged += UpdateLighting;
    }

    protected override void OnDestroyed() => World.Cameras.ActiveCameraChanged -= UpdateLighting;

    public void DarkenUnitWhileDoorOpens()
    {
        StopAllRoutines();
        dustParticles.Stop();
        SetBulb(isOn: false);
        unitCover.IsVisible = true;
        UpdateLighting();
    }

    /// <summary>Switches the bulb off. The items stay visible in a dim light.</summary>
    public void SwitchBulbOff()
    {
        StopAllRoutines();
        SetBulb(isOn: false);
    }

    public void FlickerBulbOn() => StartRoutine(nameof(FlickerBulbOn), RunFlicker());

    IEnumerator RunFlicker()
    {
        yield return new WaitSeconds(SecondsUntilFlash);
        HelperCore.TriggerAudio(AudioList.AUCTION_BULB);
        SetBulb(isOn: true);
        yield return new WaitSeconds(FlashSeconds);
        SetBulb(isOn: false);
        yield return new WaitSeconds(SecondsUntilLight);
        SetBulb(isOn: true);
        dustParticles.Play();
    }

    void SetBulb(bool isOn)
    {
        bulb.ModelStateName = isOn ? "lit" : "";
        lamp.Enabled = isOn;
        unitCover.IsVisible &= !isOn;
        UpdateLighting();
    }

    void UpdateLighting()
    {
        var stage = World.RenderScene;
        if (!unitCover.IsVisible && World.Cameras.ActiveCamera is { } camera && CamerasShowingUnitLighting.Contains(camera))
            stage.Lighting = lamp.Enabled ? litLighting : dimLighting;
        else if (ReferenceEquals(stage.Lighting, litLighting) || ReferenceEquals(stage.Lighting, dimLighting))
            stage.Lighting = Place.Lighting;
    }
}
