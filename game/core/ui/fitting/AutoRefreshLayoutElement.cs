namespace Vantor.Utils;

/// <summary>Recalculates a layout at regular intervals.</summary>
public class AutoRefreshLayoutElement : Component
{
    /// <summary>The seconds between two recalculations of the layout.</summary>
    public float refreshTime = 60;

    public AnchoredRect targetNode = null!;
    public float currentTimer = 60;

    protected override void OnStarted() => currentTimer = refreshTime;

    protected override void OnStep()
    {
        currentTimer -= World.Time.DeltaSeconds;
        if (currentTimer > 0)
            return;

        currentTimer = refreshTime;
        LayoutUpdater.UpdateLayoutsInBranch(targetNode.Object);
    }
}
