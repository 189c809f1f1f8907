namespace Vantor.Effects;

public enum HandEffectType
{
    CLICK = 0,
    DRAG = 1,
}

/// <summary>A white glove that taps on the target, or drags it to another.</summary>
public class HandEffectSettings : EffectSettings<HandEffectSettings>
{
    public HandEffectType handEffectType;

    /// <summary>To which target of the request it drags.</summary>
    public int indexTargetObject;

    /// <summary>In hundreds of units a second.</summary>
    public float speed = 10;

    /// <summary>Where on the destination the way ends.</summary>
    public TransformEffect transformEffectDragItem = new() { pivot = HandObjectEffect.Fingertip };
    public Vector2 sizeDelta = new(120);
    public TransformEffect transformEffect = new() { pivot = HandObjectEffect.Fingertip };

    /// <summary>The target pulses at each tap.</summary>
    public bool setScaleAnimation;
    public Vector3 endScale = new(1.08f);
    public Vector3 offsetScaleAnimation;
    public float durationScaleAnimation = 0.25f;

    public HandEffectSettings() => effectPrefab = HandObjectEffect.Template;

    public override string GetDefaultAssetName() => "HandEffect";
}
