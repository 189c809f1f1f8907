namespace Vantor.Effects;

/// <summary>Base class for effects that point at an object, such as arrows, and follow this object on the screen.</summary>
public abstract class ObjectEffect<T> : ObjectEffectBase where T : EffectSettingsBase
{
    /// <summary>The effect's own rectangle.</summary>
    protected AnchoredRect rectTransform => Rect;

    public ObjectEffectsController controller { get; private set; } = null!;

    /// <summary>The object at which the effect points, and its position.</summary>
    public EffectReferences effectReferences { get; private set; } = null!;
    public T effectSettings { get; private set; } = null!;
    /// <summary>True while the effect follows its target object.</summary>
    public bool isListeningEvents { get; private set; }

    /// <summary>Connects the effect to the object at which it points, and moves the effect there immediately.</summary>
    public sealed override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, EffectSettingsBase effectSettings)
    {
        Initialize(controller, effectReferences, (T)effectSettings);
        MoveToTarget();
    }

    /// <summary>Moves the effect to the object at which it points, although this object itself may not have moved.</summary>
    protected void MoveToTarget() => OnTargetValueChange(effectReferences.targetValues);

    /// <summary>
    /// Called when the effect begins. Overrides call this method first, and then apply the settings. The effect may have been used before, for another object.
    /// </summary>
    public virtual void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, T effectSettings)
    {
        // the effect may still follow the object at which it pointed before
        StopFollowingTarget();

        this.controller = controller;
        this.effectReferences = effectReferences;
        this.effectSettings = effectSettings;
        StartFollowingTarget();

        // inform callers that wait until the effect begins
        effectSettings.OnInitializeEffect();
    }

    public override void RemoveEffect() => StopFollowingTarget();

    /// <summary>Returns the world position of a point on the rectangle of the object at which the effect points.</summary>
    protected Vector3 GetPosition(TargetValues values, TransformEffect placement)
    {
        var positionOnCanvas = ObjectEffectHelper.CalculatePosition(values.rect, placement.offset, placement.anchor);
        return new(controller.canvas.ConvertToScreen(positionOnCanvas), 0);
    }

    /// <summary>
    /// Called when the effect begins, and each time the object at which it points has moved or changed its size. Overrides move the effect there.
    /// </summary>
    protected abstract void OnTargetValueChange(TargetValues targetValues);

    void StartFollowingTarget()
    {
        isListeningEvents = true;
        effectReferences.targetValues.OnValueChange += OnTargetValueChange;
    }

    void StopFollowingTarget()
    {
        if (isListeningEvents)
            effectReferences.targetValues.OnValueChange -= OnTargetValueChange;
        isListeningEvents = false;
    }

    protected override void OnDestroyed()
    {
        StopFollowingTarget();
        controller?.DetachEffectFromPool(this);
    }
}
