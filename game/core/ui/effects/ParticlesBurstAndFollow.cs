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

    /// <summary>How much larger than usual the icons are when they burst outwards. They shrink to their usual size on the way to the target.</summary>
    public float burstScale = 1;

    Action? onTargetPositionParticleCallback;
    bool completed;

    /// <summary>Larger icons burst for longer, so that the player sees what they are.</summary>
    float BurstSeconds => burstTime * burstScale;

    public int GetMaxIcons() => icons.Length;

    /// <summary>Starts a new burst. A burst that is still running ends.</summary>
    /// <param name="sprite">The picture of all icons.</param>
    /// <param name="target">World position to which the icons fly.</param>
    /// <param name="amount">Number of icons, at most <see cref="GetMaxIcons"/>.</param>
    /// <param name="callback">Called once, when the first icon arrives or the burst is stopped.</param>
    /// <param name="doDespawn">True if the object returns to its pool after the burst. Otherwise it is only deactivated.</param>
    public void Initialize(Picture? sprite, Vector3 target, float initialDelay, int amount, Action? callback, bool doDespawn = false)
    {
        // the callback of an earlier burst may still be missing
        InvokeCallbackOnce();

        onTargetPositionParticleCallback = callback;
        completed = false;
        foreach (var icon in icons)
        {
            icon.Picture = sprite;
            icon.Object.SetActive(false);
        }

        Object.SetActive(true);
        var burst = StartRoutine("burst", PlayBurst(target, initialDelay, amount, doDespawn));

        // the routine ends at once if a parent is inactive
        if (burst.IsDone)
            InvokeCallbackOnce();
    }

    /// <summary>Shows the burst, invokes the callback when the first icon arrives, and removes the object after the last one.</summary>
    IEnumerator PlayBurst(Vector3 target, float initialDelay, int amount, bool doDespawn)
    {
        yield return new WaitSeconds(initialDelay);
        var (shortestFlight, longestFlight) = StartIcons(target, amount);

        yield return new WaitSeconds(BurstSeconds + shortestFlight);
        InvokeCallbackOnce();

        var secondsUntilLastIcon = longestFlight - shortestFlight;
        yield return new WaitSeconds(secondsUntilLastIcon + 2 * maxRandomVariance);
        if (doDespawn)
            Object.ReturnToPool();
        else
            Object.SetActive(false);
    }

    /// <summary>Starts the movements of all icons. Returns how many seconds the fastest and the slowest icon fly to the target.</summary>
    (float Shortest, float Longest) StartIcons(Vector3 target, int amount)
    {
        // a burst without icons takes as long as a usual one
        if (amount <= 0 || icons.Length == 0)
            return (Shortest: 0.75f, Longest: 1);

        var shortest = float.MaxValue;
        var longest = 0f;
        foreach (var icon in icons.Take(amount))
        {
            var flightSeconds = StartIcon(icon.Object, target);
            shortest = MathF.Min(shortest, flightSeconds);
            longest = MathF.Max(longest, flightSeconds);
        }

        return (shortest, longest);
    }

    /// <summary>Lets an icon burst outwards and then fly to the target. Returns the seconds of the flight alone.</summary>
    float StartIcon(SceneObject icon, Vector3 target)
    {
        World.Tweens.Kill(icon);
        icon.LocalPosition = Vector3.Zero;
        icon.SetActive(true);

        var burstPosition = GetRandomPointInCircle() * MyRandom.Range(minSpreadRadius, maxSpreadRadius) * burstScale;
        icon.TweenLocalPosition(burstPosition, BurstSeconds + GetRandomVariance(), burstEase);

        // all icons set off for the target at the same time
        var flightSeconds = flyTime + GetRandomVariance();
        icon.TweenPosition(target, flightSeconds, flyEase, delay: BurstSeconds).OnEnd = () => icon.SetActive(false);
        icon.LocalScale = new(burstScale);
        icon.TweenScale(Vector3.One, flightSeconds, flyEase, delay: BurstSeconds);
        return flightSeconds;
    }

    float GetRandomVariance() => MyRandom.Range(-maxRandomVariance, maxRandomVariance);

    /// <summary>Returns a random point whose distance from the origin is at most 1.</summary>
    static Vector3 GetRandomPointInCircle()
    {
        var (sin, cos) = MathF.SinCos(MyRandom.Range(0, MathF.Tau));
        // without the root, more points would lie near the centre than near the edge
        return new Vector3(cos, sin, 0) * MathF.Sqrt(MyRandom.Range(0f, 1));
    }

    /// <summary>Calls the callback and remembers this, so that the callback isn't called a second time.</summary>
    public void DoFoldoutCallback(Action? callback)
    {
        completed = true;
        callback?.Invoke();
    }

    /// <summary>Calls the callback of the current burst, unless this has already happened.</summary>
    void InvokeCallbackOnce()
    {
        if (!completed && onTargetPositionParticleCallback is { } callback)
            DoFoldoutCallback(callback);
    }

    protected override void OnDisabled() => InvokeCallbackOnce();
}
