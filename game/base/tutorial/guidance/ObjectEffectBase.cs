namespace Vantor.Effects;

/// <summary>Something that points the player at a target: a hand, an arrow, a light.</summary>
public abstract class ObjectEffectBase : Component
{
    public abstract void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings);

    public abstract void RemoveEffect();

    /// <summary>Notes what of the screen it takes, for others that look for a free place.</summary>
    public virtual void AddTo(Surroundings seen) { }
}
