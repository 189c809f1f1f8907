namespace Vantor.Effects;

/// <summary>An effect that follows its target on the screen for as long as it is bound to it.</summary>
public abstract class ObjectEffect<T> : ObjectEffectBase where T : EffectSettingsBase
{
    protected Rect rectTransform = null!;

    public ObjectEffectsController controller { get; private set; } = null!;
    public EffectReferences effectReferences { get; private set; } = null!;
    public T effectSettings { get; private set; } = null!;
    public bool isListeningEvents { get; private set; }

    /// <summary>Binds the effect and puts it in its place at once.</summary>
    public sealed override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings)
    {
        Initialize(controller, effectReferences, (T)effectSettings);
        OnTargetValueChange(effectReferences.targetValues);
    }

    public virtual void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, T effectSettings)
    {
        StopListening();
        this.controller = controller;
        this.effectReferences = effectReferences;
        this.effectSettings = effectSettings;
        rectTransform = Rect;
        isListeningEvents = true;
        effectReferences.targetValues.OnValueChange += OnTargetValueChange;
        effectSettings.OnInitializeEffect();
    }

    public override void RemoveEffect() => StopListening();

    /// <summary>A spot on the target, as a place of the effects' canvas.</summary>
    protected Vector3 GetPosition(TargetValues values, TransformEffect place) =>
        new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, ObjectEffectHelper.CalculatePosition(values.rect, place.offset, place.anchor)), 0);

    /// <summary>The target has moved or changed its size.</summary>
    protected abstract void OnTargetValueChange(TargetValues targetValues);

    void StopListening()
    {
        if (isListeningEvents)
            effectReferences.targetValues.OnValueChange -= OnTargetValueChange;
        isListeningEvents = false;
    }

    protected override void OnDestroyed()
    {
        StopListening();
        controller?.DetachEffectFromPool(this);
    }
}
