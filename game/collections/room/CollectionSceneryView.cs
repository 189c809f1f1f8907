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

    public void SetLightsOff()
    {
        if (collectionsSpots is not null)
            FadeToLighting(
                collectionsSpots with { SunStrength = collectionsSpots.SunStrength * DarkFactor, SkyStrength = collectionsSpots.SkyStrength * DarkFactor });
    }

    public void SetCollectionSpots() => FadeToLighting(collectionsSpots);

    public void SetItemSpot() => FadeToLighting(itemSpot);

    void FadeToLighting(Lighting? light)
    {
        if (light is null)
            return;

        var previous = World.RenderScene.Lighting;
        World.Tweens.Kill(this);
        World.RenderScene.Lighting = light with { SunStrength = previous.SunStrength, SkyStrength = previous.SkyStrength };
        this.TweenValue(static () => World.Current.RenderScene.Lighting.SunStrength, light.SunStrength,
            static strength => World.Current.RenderScene.Lighting = World.Current.RenderScene.Lighting with { SunStrength = strength }, FadeSeconds);
        this.TweenValue(static () => World.Current.RenderScene.Lighting.SkyStrength, light.SkyStrength,
            static strength => World.Current.RenderScene.Lighting = World.Current.RenderScene.Lighting with { SkyStrength = strength }, FadeSeconds);
    }
}
