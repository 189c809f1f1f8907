namespace Vantor;

/// <summary>Lets something beckon again and again while it is switched on.</summary>
public class UnlockedPinSequence : Component
{
    const float PunchTime = 1;
    const int Vibrations = 6;

    public SceneObject? tweener;
    public Vector3 targetScale = new(2.5f);

    /// <summary>Seconds of growing and of shrinking, and of the pause before.</summary>
    public float duration = 1.5f, intervalDelay = 4;
    public Ease easeEnter = Ease.BackOut, easeExit = Ease.BackIn;

    /// <summary>Degrees to which it swings.</summary>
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
