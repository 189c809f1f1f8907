namespace Vantor.Utils;

/// <summary>Has a layout made anew from time to time.</summary>
public class AutoRefreshLayoutElement : Component
{
    /// <summary>Seconds.</summary>
    public float refreshTime = 60;

    public Rect targetNode = null!;
    public float currentTimer = 60;

    protected override void OnStarted() => currentTimer = refreshTime;

    protected override void OnStep()
    {
        currentTimer -= World.Time.Delta;
        if (currentTimer > 0)
            return;
        currentTimer = refreshTime;
        Layouts.Rebuild(targetNode.Object);
    }
}
