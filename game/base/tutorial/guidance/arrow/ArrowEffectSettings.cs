namespace Vantor.Effects;

/// <summary>Settings of an arrow that points the player at an object. It can move back and forth, and fade in and out.</summary>
public class ArrowEffectSettings : EffectSettings<ArrowEffectSettings>
{
    public Vector2 sizeDelta = new(100);
    public TransformEffect transformEffect = new();
    public bool directionAnimationActive;
    public DirectionAnimationSettings directionAnimationSettings = new();
    public bool alphaAnimationActive;
    public AlphaAnimationSettings alphaAnimationSettings = new();

    public ArrowEffectSettings() => effectPrefab = ArrowObjectEffect.Template;

    public override string GetDefaultAssetName() => "ArrowEffect";

    public class DirectionAnimationSettings
    {
        public Ease ease = Ease.SineInOut;
        public float duration = 0.5f;
        public Vector3 direction = Vector3.UnitX;
        public float distance = 30;

        /// <summary>True to rotate the arrow into the direction of its movement.</summary>
        public bool alignByDirection = true;
    }

    public class AlphaAnimationSettings
    {
        public Ease ease = Ease.Linear;

        /// <summary>The seconds for which the arrow stays visible before it fades out.</summary>
        public float delayOut = 4;

        /// <summary>The seconds for which the arrow stays hidden before it fades in.</summary>
        public float delayIn = 4;
        public float alphaTransitionDuration = 0.5f;
    }
}
