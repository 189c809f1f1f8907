namespace Vantor;

/// <summary>The items of one unit. They are created over several frames, so the list may not be ready yet.</summary>
public class AsyncItemViewList(Task<List<ItemView>> itemViewsTask)
{
    readonly Task<List<ItemView>> itemViewsTask = itemViewsTask;

    public bool IsReady => itemViewsTask.IsCompleted;

    public Task<List<ItemView>> GetSpawnedItemViewsAsync() => itemViewsTask;

    /// <summary>Returns the items, or an empty list if creating them has failed. They must be ready.</summary>
    public List<ItemView> GetSpawnedItemViews() => !IsReady ? throw new InvalidOperationException("Trying to access ItemViews before they are ready.")
        : itemViewsTask.IsCompletedSuccessfully ? itemViewsTask.Result : [];

    public IEnumerator WaitItemViewsCoroutine()
    {
        while (!IsReady)
            yield return null;
    }

    public IEnumerator WaitItemsPositioned()
    {
        yield return WaitItemViewsCoroutine();
        while (GetSpawnedItemViews().Exists(static view => !view.IsDestroyed && !view.positioned))
            yield return null;
    }

    public void Initialize(PooledTemplate<HighlightFXParticle> highlight,
        PooledTemplate<ScanFXAnimator> inspect, PooledTemplate<HighlightFXParticle> unknown) =>
        ForEach(view => view.Initialize(highlight, inspect, unknown)).Forget();

    public void SetActive(bool active) => ForEach(view => view.Object.SetActive(active)).Forget();

    async Task ForEach(Action<ItemView> act)
    {
        foreach (var view in await itemViewsTask)
            if (!view.IsDestroyed)
                act(view);
    }
}
