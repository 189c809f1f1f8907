namespace Vantor;

/// <summary>The 3D items of one storage unit. They are created over several frames, so the list may not be ready yet.</summary>
public class AsyncItemViewList(Task<List<ItemView>> itemViewsTask)
{
    readonly Task<List<ItemView>> itemViewsTask = itemViewsTask;

    public bool IsReady => itemViewsTask.IsCompleted;

    public Task<List<ItemView>> GetSpawnedItemViewsAsync() => itemViewsTask;

    /// <summary>Returns the items, or an empty list if they couldn't be created. Only call this once the list is ready.</summary>
    public List<ItemView> GetSpawnedItemViews()
    {
        if (!IsReady)
            throw new InvalidOperationException("Trying to access ItemViews before they are ready.");
        return itemViewsTask.IsCompletedSuccessfully ? itemViewsTask.Result : [];
    }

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

    public void Initialize(PooledTemplate<HighlightFXParticle> highlightEffect,
        PooledTemplate<ScanFXAnimator> scanEffect, PooledTemplate<HighlightFXParticle> unknownItemEffect) =>
        ForEach(view => view.Initialize(highlightEffect, scanEffect, unknownItemEffect)).Forget();

    public void SetActive(bool active) => ForEach(view => view.Object.SetActive(active)).Forget();

    /// <summary>Does something with each item as soon as all of them are created.</summary>
    async Task ForEach(Action<ItemView> action)
    {
        foreach (var view in await itemViewsTask)
            if (!view.IsDestroyed)
                action(view);
    }
}
