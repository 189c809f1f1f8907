namespace Vantor.UI;

/// <summary>What the cells of the milestones share: which of them are on the screen.</summary>
public class ContextCatalogMilestones : FancyScrollRectContext
{
    /// <summary>In ascending order, each once.</summary>
    public SortedSet<int> inSceneIndexes = [];
    public Action? onAddIndexAction;

    public void AddIndex(int index) => inSceneIndexes.Add(index);

    public void RemoveIndex(int index) => inSceneIndexes.Remove(index);

    /// <summary>The first and the last on the screen; -1 for both when there is none.</summary>
    public (int Min, int Max) GetMinAndMaxContext() => inSceneIndexes.Count == 0 ? (-1, -1) : (inSceneIndexes.Min, inSceneIndexes.Max);

    public bool CheckIfInScene(int currentIndex) => inSceneIndexes.Contains(currentIndex);

    public void SendDoAction() => onAddIndexAction?.Invoke();
}
