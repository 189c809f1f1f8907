namespace Vantor.UI;

/// <summary>A progress bar with round marks. Each mark changes its look when the bar reaches it.</summary>
public class TrailController : Component
{
    /// <summary>Tolerances for rounding errors, in sections: when the progress is rounded down, and when it is compared with a mark.</summary>
    const float RoundingTolerance = 1e-3f, MarkTolerance = 1e-4f;

    public FillBar fillBar = null!;
    public SceneObject content = null!;
    public PooledTemplate<TrailCheckItem> trailCheckItemPrefab = null!;

    /// <summary>True if the next mark on the progress bar is highlighted, instead of the last mark that the bar has reached.</summary>
    public bool highlightsNextMark;

    readonly ObjectPool<TrailCheckItem> trailCheckItemsPool = new();

    /// <summary>The progress that the bar moves to, as a number of sections. -1 if none has been set.</summary>
    float currentProgress = -1;

    /// <summary>The progress that the marks show now, as a number of sections. -1 if they show none.</summary>
    float lastProgress = -1;

    /// <summary>The width of the bar when the marks were last placed.</summary>
    float barWidth;

    /// <summary>True if the first mark is at the start of the bar, where the progress is 0. If false, it is one section after it.</summary>
    bool startAtTheTip;

    /// <summary>The number of equal sections into which the marks divide the progress bar.</summary>
    int SectionCount => Math.Max(1, startAtTheTip ? trailCheckItemsPool.Count - 1 : trailCheckItemsPool.Count);

    /// <summary>Returns the progress at which the bar reaches a mark, as a number of sections.</summary>
    int GetProgressAtMark(int index) => startAtTheTip ? index : index + 1;

    protected override void OnStarted() => fillBar.OnUpdateFillBar.Add(value => UpdateTrailItems(value * SectionCount));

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

    /// <summary>Places the marks at equal distances along the bar. Called again when the bar's width has changed.</summary>
    void PlaceItems()
    {
        var bar = fillBar.GetFill();
        barWidth = bar.Width;
        for (var index = 0; index < trailCheckItemsPool.Count; index++)
        {
            var mark = trailCheckItemsPool[index];
            var fractionOfBar = (float)GetProgressAtMark(index) / SectionCount;
            EdgeBar.SetLimitPosition(bar, mark.Rect, fractionOfBar);
        }
    }

    protected override void OnStep()
    {
        var hasWidthChanged = barWidth != fillBar.GetFill().Width;
        if (hasWidthChanged)
            PlaceItems();
    }

    /// <summary>Moves the bar to a new progress.</summary>
    /// <param name="currentProgress">The progress as a number of sections between the marks.</param>
    /// <param name="force">True if the bar jumps to the new progress instead of moving to it.</param>
    public void SetTrailProgress(float currentProgress, bool force = false)
    {
        this.currentProgress = currentProgress;
        UpdateTrailBar(force);

        // while the bar moves, each mark changes when the bar reaches it
        var isAlreadyThere = force || currentProgress == 0;
        if (isAlreadyThere)
            UpdateTrailItems(currentProgress);
    }

    protected virtual void UpdateTrailBar(bool force) => fillBar.SetTargetFillValue(currentProgress / SectionCount, force);

    /// <summary>Updates the look of all marks. The mark that is exactly at the progress is highlighted.</summary>
    /// <param name="progress">The progress as a number of sections between the marks.</param>
    public virtual void UpdateTrailItems(float progress)
    {
        var newProgress = highlightsNextMark ? GetProgressAtNextMark(progress) : progress;
        if (newProgress == lastProgress)
            return;

        lastProgress = newProgress;
        for (var index = 0; index < trailCheckItemsPool.Count; index++)
        {
            var distanceFromMark = newProgress - GetProgressAtMark(index);
            trailCheckItemsPool[index].SetState(GetMarkState(distanceFromMark));
        }
    }

    /// <summary>Returns the progress at which the bar will reach the next mark. The marks are at whole numbers.</summary>
    static float GetProgressAtNextMark(float progress) => MathF.Floor(progress + RoundingTolerance) + 1;

    /// <summary>Returns the state of a mark that the bar has passed by the given distance, which is negative if the bar hasn't reached it.</summary>
    static TrailCheckItem.TrailCheckState GetMarkState(float distance)
    {
        var hasJustReachedMark = MathF.Abs(distance) < MarkTolerance;
        if (hasJustReachedMark)
            return TrailCheckItem.TrailCheckState.IN_PROGRESS;

        return distance > 0 ? TrailCheckItem.TrailCheckState.COMPLETED : TrailCheckItem.TrailCheckState.LOCKED;
    }

    /// <summary>Empties the bar and removes all marks.</summary>
    public void ResetTraill()
    {
        currentProgress = -1;
        lastProgress = -1;
        fillBar.ResetBar();
        trailCheckItemsPool.DespawnAll();
    }

    public IEnumerable<TrailCheckItem> GetTrailItems() => trailCheckItemsPool.poolList;
}
