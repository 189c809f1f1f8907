namespace Vantor.Effects;

/// <summary>An arrow that nods towards the target, and may come and go.</summary>
public class ArrowEffectSettings : EffectSettings<ArrowEffectSettings>
{
    public class DirectionAnimationSettings
    {
        public Ease ease = Ease.SineInOut;
        public float duration = 0.5f;
        public Vector3 direction = Vector3.UnitX;
        public float distance = 30;

        /// <summary>It points where it nods.</summary>
        public bool alignByDirection = true;
    }

    public class AlphaAnimationSettings
    {
        public Ease ease = Ease.Linear;

        /// <summary>Seconds for which it is seen, and not.</summary>
        public float delayOut = 4, delayIn = 4;
        public float alphaTransitionDuration = 0.5f;
    }

    public Vector2 sizeDelta = new(100);
    public TransformEffect transformEffect = new();
    public bool directionAnimationActive;
    public DirectionAnimationSettings directionAnimationSettings = new();
    public bool alphaAnimationActive;
    public AlphaAnimationSettings alphaAnimationSettings = new();

    public ArrowEffectSettings() => effectPrefab = ArrowObjectEffect.Template;

    public override string GetDefaultAssetName() => "ArrowEffect";
}
