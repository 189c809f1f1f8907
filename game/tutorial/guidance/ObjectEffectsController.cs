namespace Vantor.Effects;

/// <summary>Puts effects on targets and takes them away.</summary>
public partial class ObjectEffectsController : Component
{
    readonly ObjectPool<ObjectEffectBase> effects = new();

    /// <summary>Forgets an effect that is no more.</summary>
    public void DetachEffectFromPool(ObjectEffectBase objectEffect) => effects.Detach(objectEffect);
}
