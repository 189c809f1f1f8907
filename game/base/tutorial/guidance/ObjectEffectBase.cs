namespace Vantor.Effects;

/// <summary>Base class for effects that point the player at an object, such as a hand, an arrow or a spotlight.</summary>
public abstract class ObjectEffectBase : Component
{
    /// <summary>Called when the effect begins to point at an object.</summary>
    public abstract void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings);

    /// <summary>Called when the effect ends. It then returns to a pool, and can be used again for another object.</summary>
    public abstract void RemoveEffect();

    /// <summary>Adds the screen areas that this effect covers, so that other effects avoid them.</summary>
    public virtual void AddCoveredAreas(OverlapCostCalculator overlapCosts) { }
}
