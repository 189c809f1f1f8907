namespace Vantor.Effects;

/// <summary>Base class for effects that point the player at an object, such as a hand, an arrow or a spotlight.</summary>
public abstract class ObjectEffectBase : Component
{
    public abstract void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings);

    public abstract void RemoveEffect();

    /// <summary>Adds the screen areas that this effect covers, so that other effects avoid them.</summary>
    public virtual void AddCoveredAreas(OverlapCostCalculator coverCosts) { }
}
