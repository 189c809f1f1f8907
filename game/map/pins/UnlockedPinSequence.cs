namespace Vantor;

/// <summary>Repeats an animation that attracts attention to an object, as long as this component is enabled.</summary>
public class UnlockedPinSequence : Component
{
    const float PunchTime = 1;
    const int Vibrations = 6;

    public SceneObject? tweener;
    public Vector3 targetScale = new(2.5f);

    /// <summary>Seconds that the object takes to grow or to shrink, and seconds between two animations.</summary>
    public float duration = 1.5f, intervalDelay = 4;
    public Ease easeEnter = Ease.BackOut, easeExit = Ease.BackIn;

    /// <summary>Largest angle of the swing, in degrees.</summary>
    public float punchSize = 10;

    Tween? sequence;
    Vector3 restingScale;

    protected override void OnEnabled()
    {
        if (tweener is not { } one)
            return;
        restingScale = one.LocalScale;
        sequence = new Sequence(this) { Loops = -1 }
            .ThenWait(intervalDelay)
            .Then(one.TweenScale(targetScale, duration, easeEnter))
            .Then(one.TweenPunch(new(0, 0, punchSize), PunchTime, Vibrations))
            .Then(one.TweenScale(restingScale, duration, easeExit));
    }

    protected override void OnDisabled()
    {
        sequence?.Kill();
        sequence = null;
        tweener?.LocalScale = restingScale;
    }
}
