namespace Vantor.Effects;

public enum HandEffectType
{
    CLICK = 0,
    DRAG = 1,
}

/// <summary>Settings of a white glove that shows the player what to do: it taps on an object, or drags it to another one.</summary>
public class HandEffectSettings : EffectSettings<HandEffectSettings>
{
    public HandEffectType handEffectType;

    /// <summary>The index in <see cref="TargetObjectsSettings.targetSettingsData"/> of the place to which the glove drags an object.</summary>
    public int indexTargetObject;

    /// <summary>The speed of dragging, in hundreds of canvas units per second.</summary>
    public float speed = 10;

    /// <summary>The position, relative to the destination, to which the pointing hand's fingertip drags the object.</summary>
    public TransformEffect transformEffectDragItem = new() { pivot = HandObjectEffect.Fingertip };
    public Vector2 sizeDelta = new(120);
    public TransformEffect transformEffect = new() { pivot = HandObjectEffect.Fingertip };

    /// <summary>True to enlarge the object briefly at each tap of the glove.</summary>
    public bool setScaleAnimation;
    public Vector3 endScale = new(1.08f);
    public Vector3 offsetScaleAnimation;
    public float durationScaleAnimation = 0.25f;

    public HandEffectSettings() => effectPrefab = HandObjectEffect.Template;

    public override string GetDefaultAssetName() => "HandEffect";
}
