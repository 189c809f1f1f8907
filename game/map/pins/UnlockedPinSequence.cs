namespace Vantor;

/// <summary>Repeats an animation that attracts attention to an object while this component is enabled.</summary>
public class UnlockedPinSequence : Component
{
    const float SwingSeconds = 1;
    const int SwingsPerSecond = 6;

    /// <summary>The animated object.</summary>
    public SceneObject? tweener;
    public Vector3 targetScale = new(2.5f);

    /// <summary>Time in which the object grows or shrinks, in seconds.</summary>
    public float duration = 1.5f;

    /// <summary>Time between two animations, in seconds.</summary>
    public float intervalDelay = 4;
    public Ease easeEnter = Ease.BackOut, easeExit = Ease.BackIn;

    /// <summary>Maximum angle by which the object swings, in degrees.</summary>
    public float punchSize = 10;

    Tween? sequence;
    Vector3 originalScale;
    Quaternion originalRotation;

    protected override void OnEnabled()
    {
        if (tweener is null)
            return;

        const int Endless = -1;
        var animatedObject = tweener;
        originalScale = animatedObject.LocalScale;
        originalRotation = animatedObject.LocalRotation;

        // waits, grows, swings and shrinks again
        sequence = new TweenSequence(this) { LoopCount = Endless }
            .ThenWait(intervalDelay)
            .Then(animatedObject.TweenScale(targetScale, duration, easeEnter))
            .Then(animatedObject.TweenRotationSwing(firstSwingDegrees: new(0, 0, punchSize), SwingSeconds, SwingsPerSecond))
            .Then(animatedObject.TweenScale(originalScale, duration, easeExit));
    }

    protected override void OnDisabled()
    {
        sequence?.Kill();
        sequence = null;
        tweener?.LocalScale = originalScale;
        tweener?.LocalRotation = originalRotation;
    }
}
