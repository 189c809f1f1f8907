namespace Vantor.Effects;

/// <summary>Something that points the player at a target: a hand, an arrow, a light.</summary>
public abstract class ObjectEffectBase : Component
{
    public abstract void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings);

    public abstract void RemoveEffect();
}
