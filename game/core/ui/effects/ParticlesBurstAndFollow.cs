namespace Vantor;

/// <summary>Shows icons that burst outwards and then fly to a counter, for example when the player earns coins.</summary>
public class ParticlesBurstAndFollow : Component
{
    public Image[] icons = [];
    public float minSpreadRadius = 1;
    public float maxSpreadRadius = 2;
    public float burstTime = 0.75f;
    public float flyTime = 0.75f;
    public Ease burstEase = Ease.BackOut;
    public Ease flyEase = Ease.BackIn;

    /// <summary>Maximum random change of <see cref="burstTime"/> and <see cref="flyTime"/> for each icon, in seconds.</summary>
    public float maxRandomVariance = 0.1f;

    Action? onTargetPositionParticleCallback;
    bool completed;

    public int GetMaxIcons() => icons.Length;

    /// <param name="target">World position to which the icons fly.</param>
    /// <param name="callback">Called once, when the first icon arrives or the burst is stopped.</param>
    public void Initialize(Picture? sprite, Vector3 target, float initialDelay, int amount, Action? callback, bool doDespawn = false)
    {
        CompleteBurst();
        onTargetPositionParticleCallback = callback;
        completed = false;
        foreach (var icon in icons)
        {
            icon.Picture = sprite;
            icon.Object.SetActive(false);
        }

        Object.SetActive(true);

        // on an inactive object the coroutine ends immediately, so the callback is called here
        if (StartRoutine("burst", PlayBurst(target, initialDelay, amount, doDespawn)).IsDone)
            CompleteBurst();
    }

    IEnumerator PlayBurst(Vector3 target, float initialDelay, int amount, bool doDespawn)
    {
        yield return new WaitSeconds(initialDelay);
        var shortest = float.MaxValue;
        var longest = 0f;
        foreach (var icon in icons.Take(amount))
        {
            var iconObject = icon.Object;
            World.Tweens.Kill(iconObject);
            iconObject.LocalPosition = Vector3.Zero;
            iconObject.SetActive(true);
            iconObject.TweenLocalPosition(GetRandomPointInCircle() * MyRandom.Range(minSpreadRadius, maxSpreadRadius),
                burstTime + GetRandomVariance(), burstEase);
            var flySeconds = flyTime + GetRandomVariance();
            (shortest, longest) = (MathF.Min(shortest, flySeconds), MathF.Max(longest, flySeconds));
            iconObject.TweenPosition(target, flySeconds, flyEase, burstTime).OnEnd = () => iconObject.SetActive(false);
        }

        if (longest == 0)
        {
            shortest = 0.75f;
            longest = 1;
        }

        yield return new WaitSeconds(shortest + burstTime);
        CompleteBurst();
        yield return new WaitSeconds(longest - shortest + 2 * maxRandomVariance);
        if (doDespawn)
            Object.ReturnToPool();
        else
            Object.SetActive(false);
    }

    float GetRandomVariance() => MyRandom.Range(-maxRandomVariance, maxRandomVariance);

    static Vector3 GetRandomPointInCircle()
    {
        var (sin, cos) = MathF.SinCos(MyRandom.Range(0, MathF.Tau));
        return new Vector3(cos, sin, 0) * MathF.Sqrt(MyRandom.Range(0f, 1));
    }

    /// <summary>Calls the callback and remembers this, so that the callback isn't called a second time.</summary>
    public void DoFoldoutCallback(Action? callback)
    {
        completed = true;
        callback?.Invoke();
    }

    void CompleteBurst()
    {
        if (!completed && onTargetPositionParticleCallback is { } callback)
            DoFoldoutCallback(callback);
    }

    protected override void OnDisabled() => CompleteBurst();
}
