namespace Vantor;

/// <summary>The finds of one unit, which may still be on their way.</summary>
public class AsyncItemViewList(Task<List<ItemView>> itemViewsTask)
{
    readonly Task<List<ItemView>> itemViewsTask = itemViewsTask;

    public bool IsReady => itemViewsTask.IsCompletedSuccessfully;

    public Task<List<ItemView>> GetSpawnedItemViewsAsync() => itemViewsTask;

    public List<ItemView> GetSpawnedItemViews() => IsReady ? itemViewsTask.Result : throw new InvalidOperationException("Trying to access ItemViews before they are ready.");

    /// <summary>A unit that can't be filled holds up nobody: it has no finds.</summary>
    public IEnumerator WaitItemViewsCoroutine()
    {
        while (!itemViewsTask.IsCompleted)
            yield return null;
    }

    public IEnumerator WaitItemsPositioned()
    {
        yield return WaitItemViewsCoroutine();
        while (IsReady && itemViewsTask.Result.Exists(static view => !view.IsDestroyed && !view.positioned))
            yield return null;
    }

    public void Initialize(Template<HighlightFXParticle> highlight, Template<ScanFXAnimator> inspect, Template<HighlightFXParticle> unknown) =>
        ForEach(view => view.Initialize(highlight, inspect, unknown)).Forget();

    public void SetActive(bool active) => ForEach(view => view.Object.SetActive(active)).Forget();

    async Task ForEach(Action<ItemView> act)
    {
        foreach (var view in await itemViewsTask)
            if (!view.IsDestroyed)
                act(view);
    }
}
