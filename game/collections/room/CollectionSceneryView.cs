namespace Vantor;

/// <summary>The backdrop and the light for the rooms of all collections of one rarity.</summary>
public class CollectionSceneryView : Component
{
    const float FadeSeconds = 0.5f, DarkFactor = 0.35f;

    public Rarity rarityScenery = Rarity.NONE;

    /// <summary>The light while the whole room is shown.</summary>
    public Lighting? collectionsSpots;

    /// <summary>The light while a single item is selected.</summary>
    public Lighting? itemSpot;

    public Rarity GetRarity() => rarityScenery;

    public void ShowScenery(Rarity rarity) => Object.SetActive(rarity == rarityScenery);

    /// <summary>Shows the backdrop if it is for this rarity. Hides it otherwise.</summary>
    public void ShowOnlyForRarity(Rarity rarity) => ShowScenery(rarity);

    /// <summary>Dims the light of the room.</summary>
    public void SetLightsOff()
    {
        if (collectionsSpots is not { } light)
            return;

        FadeToLighting(light with { SunStrength = light.SunStrength * DarkFactor, SkyStrength = light.SkyStrength * DarkFactor });
    }

    public void SetCollectionSpots() => FadeToLighting(collectionsSpots);

    public void SetItemSpot() => FadeToLighting(itemSpot);

    /// <summary>Changes the colours of the light at once, and its strength gradually.</summary>
    void FadeToLighting(Lighting? light)
    {
        if (light is null)
            return;

        World.Tweens.Kill(this);

        // both strengths still have their previous values. The tweens change them
        CurrentLighting = light with { SunStrength = CurrentLighting.SunStrength, SkyStrength = CurrentLighting.SkyStrength };
        this.TweenValue(read: static () => CurrentLighting.SunStrength, to: light.SunStrength, write: SetSunStrength, FadeSeconds);
        this.TweenValue(read: static () => CurrentLighting.SkyStrength, to: light.SkyStrength, write: SetSkyStrength, FadeSeconds);

        static void SetSunStrength(float strength) => CurrentLighting = CurrentLighting with { SunStrength = strength };

        static void SetSkyStrength(float strength) => CurrentLighting = CurrentLighting with { SkyStrength = strength };
    }

    /// <summary>The light of the 3D world.</summary>
    static Lighting CurrentLighting
    {
        get => World.Current.RenderScene.Lighting;
        set => World.Current.RenderScene.Lighting = value;
    }
}
