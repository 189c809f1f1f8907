namespace Vantor.UI;

/// <summary>A progress bar with round marks, called stops. Each stop changes its look when the bar reaches it.</summary>
public class TrailController : Component
{
    public FillBar fillBar = null!;
    public SceneObject content = null!;
    public PooledTemplate<TrailCheckItem> trailCheckItemPrefab = null!;

    /// <summary>True if the next mark on the progress bar is highlighted, instead of the last mark that the bar has reached.</summary>
    public bool highlightsNextStop;

    readonly ObjectPool<TrailCheckItem> trailCheckItemsPool = new();
    float currentProgress = -1, lastProgress = -1, barWidth;
    bool startAtTheTip;

    /// <summary>The number of equal sections into which the marks divide the progress bar.</summary>
    int StopDistances => Math.Max(1, trailCheckItemsPool.Count - (startAtTheTip ? 1 : 0));

    protected override void OnStarted() => fillBar.OnUpdateFillBar.Add(value => UpdateTrailItems(value * StopDistances));

    /// <summary>Creates marks at equal distances along the progress bar.
    /// If startAtTheTip is true, the first mark is where the progress is 0, otherwise one section after it.</summary>
    public virtual void CreateTrailItems(int amountTrailItems, bool startAtTheTip)
    {
        ResetTraill();
        this.startAtTheTip = startAtTheTip;
        for (var index = 0; index < amountTrailItems; index++)
            trailCheckItemsPool.Spawn(trailCheckItemPrefab, content).SetIndex(index);
        PlaceItems();
    }

    void PlaceItems()
    {
        var bar = fillBar.GetFill();
        barWidth = bar.Width;
        for (var index = 0; index < trailCheckItemsPool.Count; index++)
            EdgeBar.SetLimitPosition(bar, trailCheckItemsPool[index].Rect, (startAtTheTip ? index : index + 1f) / StopDistances);
    }

    protected override void OnStep()
    {
        if (barWidth != fillBar.GetFill().Width)
            PlaceItems();
    }

    public void SetTrailProgress(float currentProgress, bool force = false)
    {
        this.currentProgress = currentProgress;
        UpdateTrailBar(force);
        if (currentProgress == 0)
            UpdateTrailItems(0);
    }

    protected virtual void UpdateTrailBar(bool force) => fillBar.SetTargetFillValue(currentProgress / StopDistances, force);

    public virtual void UpdateTrailItems(float progress)
    {
        if (highlightsNextStop)
            progress = MathF.Floor(progress + 1e-3f) + 1;
        if (progress == lastProgress)
            return;

        lastProgress = progress;
        for (var index = 0; index < trailCheckItemsPool.Count; index++)
        {
            var distance = progress - (startAtTheTip ? index : index + 1);
            trailCheckItemsPool[index].SetState(MathF.Abs(distance) < 1e-4f ? TrailCheckItem.TrailCheckState.IN_PROGRESS
                : distance > 0 ? TrailCheckItem.TrailCheckState.COMPLETED : TrailCheckItem.TrailCheckState.LOCKED);
        }
    }

    public void ResetTraill()
    {
        currentProgress = -1;
        lastProgress = -1;
        fillBar.ResetBar();
        trailCheckItemsPool.DespawnAll();
    }

    public IEnumerable<TrailCheckItem> GetTrailItems() => trailCheckItemsPool.poolList;
}
