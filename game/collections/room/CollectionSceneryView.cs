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

        var previous = World.RenderScene.Lighting;
        World.Tweens.Kill(this);
        World.RenderScene.Lighting = light with { SunStrength = previous.SunStrength, SkyStrength = previous.SkyStrength };

        this.TweenValue(static () => CurrentLighting.SunStrength, light.SunStrength,
            static strength => CurrentLighting = CurrentLighting with { SunStrength = strength }, FadeSeconds);
        this.TweenValue(static () => CurrentLighting.SkyStrength, light.SkyStrength,
            static strength => CurrentLighting = CurrentLighting with { SkyStrength = strength }, FadeSeconds);
    }

    static Lighting CurrentLighting
    {
        get => World.Current.RenderScene.Lighting;
        set => World.Current.RenderScene.Lighting = value;
    }
}
