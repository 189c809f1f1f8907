namespace Vantor;

/// <summary>
/// The light inside a storage unit. While the door opens, only outlines are visible. Then the bulb is switched on, and dust floats in its light.
/// </summary>
public sealed class StorageUnitLight : Component
{
    const float DimFactor = 0.22f;

    /// <summary>How long the light of the place takes to change to that of the storage unit, while the camera moves inside. In seconds.</summary>
    const float BlendSeconds = 0.9f;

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

    /// <summary>The lighting that is shown while the light of the place gradually changes to that of this storage unit. Null at all other times.</summary>
    Lighting? blendedLighting;

    public AuctionPlace Place { get; set; } = AuctionPlaces.Storage;

    /// <summary>The cameras inside the storage unit. Only these cameras show the lighting of the unit. All others show the lighting of the place.</summary>
    public IReadOnlyList<VirtualCamera> CamerasShowingUnitLighting { get; set; } = [];

    protected override void OnCreated()
    {
        CreateLightings();
        bulb = Object.Add<ModelView>(static view =>
        {
            view.ModelName = "unit_bulb";
            view.CastsShadow = false;
        });
        lamp = AddLamp();
        dustParticles = AddDust();
        unitCover = AddCover();
        World.Cameras.ActiveCameraChanged += UpdateLighting;
    }

    /// <summary>Adds the cover that keeps the daylight out of the storage unit until the bulb is on.</summary>
    ModelView AddCover()
    {
        // a cover without a model is invisible
        var modelName = Place.HasDarkStorageUnits ? AuctionPlaces.DaylightBlockerModelName : "";
        var coverObject = new SceneObject("lid", Object.Parent) { LocalScale = new(Place.UnitScale) };
        return coverObject.Add<ModelView>(view => view.ModelName = modelName);
    }

    /// <summary>Creates the lighting of this storage unit for the time while the bulb is on, and for the time while it is off.</summary>
    void CreateLightings()
    {
        // without a lighting of its own, the storage unit is lit like the place, but a little brighter
        if (Place.StorageUnitLighting is null)
            litLighting = Place.Lighting with { SkyStrength = Place.Lighting.SkyStrength * 1.12f, Gloom = 0 };
        else
            litLighting = Place.StorageUnitLighting with { }; // a copy, so that each unit can recognise its own lighting

        dimLighting = litLighting with
        {
            SunStrength = litLighting.SunStrength * DimFactor,
            SkyStrength = litLighting.SkyStrength * DimFactor,
        };
    }

    /// <summary>Adds the lamp that shines from the bulb. It is off at first.</summary>
    Lamp AddLamp()
    {
        var lampObject = new SceneObject("shine", Object) { LocalPosition = new(0, -0.1f, 0.5f) };
        var addedLamp = lampObject.Add<Lamp>(lamp =>
        {
            lamp.Intensity = Place.BulbBrightness;
            lamp.LightRadius = 1.5f * Place.ItemAreaSize.Y;
        });
        addedLamp.Enabled = false;
        return addedLamp;
    }

    ParticleEffect AddDust()
    {
        var dustObject = new SceneObject("dust", Object) { LocalPosition = new(0, -0.9f, 0.3f) };
        return dustObject.Add<ParticleEffect>(particles =>
        {
            particles.Style = dust with { StartArea = Place.ItemAreaSize * new Vector3(0.8f, 0.7f, 0.7f) };
            particles.PlaysOnEnable = false;
        });
    }

    protected override void OnDestroyed() => World.Cameras.ActiveCameraChanged -= UpdateLighting;

    public void DarkenUnitWhileDoorOpens()
    {
        dustParticles.Stop();
        SetBulb(isOn: false);

        // the cover keeps the daylight out
        unitCover.IsVisible = true;
        UpdateLighting();
    }

    /// <summary>Switches the bulb off. The items stay visible in a dim light.</summary>
    public void SwitchBulbOff() => SetBulb(isOn: false);

    /// <summary>Switches the bulb on. It doesn't flicker, because the whole screen would become bright and dark with it.</summary>
    public void SwitchBulbOn()
    {
        HelperCore.TriggerAudio(AudioList.AUCTION_BULB);
        SetBulb(isOn: true);
        dustParticles.Play();
    }

    /// <summary>Switches the bulb on or off. The storage unit no longer needs its cover once the bulb has been on.</summary>
    void SetBulb(bool isOn)
    {
        bulb.ModelStateName = isOn ? "lit" : "";
        lamp.Enabled = isOn;
        if (isOn)
            unitCover.IsVisible = false;
        UpdateLighting();
    }

    /// <summary>Uses the lighting of this storage unit while one of its cameras shows it. Otherwise restores the lighting of the place.</summary>
    void UpdateLighting()
    {
        if (IsInsideVisible())
            ShowUnitLighting(lamp.Enabled ? litLighting : dimLighting);
        else if (IsUnitLightingShown())
            World.RenderScene.Lighting = Place.Lighting;
    }

    /// <summary>True while the light of the place gradually changes to that of this storage unit. Ends early if something else changes the lighting.</summary>
    bool IsLightingChanging => blendedLighting is not null && ReferenceEquals(World.RenderScene.Lighting, blendedLighting);

    /// <summary>Shows a lighting of this storage unit: gradually if the place was visible before, otherwise at once.</summary>
    void ShowUnitLighting(Lighting unitLighting)
    {
        // the change goes on to its end
        if (IsLightingChanging)
            return;

        var isPlaceLightingShown = ReferenceEquals(World.RenderScene.Lighting, Place.Lighting);
        if (isPlaceLightingShown)
            ChangeLightingGradually(unitLighting);
        else
            World.RenderScene.Lighting = unitLighting;
    }

    void ChangeLightingGradually(Lighting unitLighting)
    {
        // begins with a copy, because IsLightingChanging compares references
        ShowBlendedLighting(Place.Lighting with { });
        World.Tweens.Kill(this);
        this.TweenValue(static () => 0f, 1, ShowChange, BlendSeconds, Ease.SineInOut).OnEnd = EndChange;

        void ShowChange(float progress)
        {
            if (IsLightingChanging)
                ShowBlendedLighting(Lighting.Blend(Place.Lighting, unitLighting, progress));
        }

        void EndChange()
        {
            if (IsLightingChanging)
                World.RenderScene.Lighting = unitLighting;
            blendedLighting = null;
        }
    }

    void ShowBlendedLighting(Lighting lighting)
    {
        blendedLighting = lighting;
        World.RenderScene.Lighting = lighting;
    }

    bool IsInsideVisible()
    {
        var activeCamera = World.Cameras.ActiveCamera;
        var isCameraInside = activeCamera is not null && CamerasShowingUnitLighting.Contains(activeCamera);
        return isCameraInside && !unitCover.IsVisible;
    }

    bool IsUnitLightingShown()
    {
        var shownLighting = World.RenderScene.Lighting;
        return IsLightingChanging || ReferenceEquals(shownLighting, litLighting) || ReferenceEquals(shownLighting, dimLighting);
    }
}
