namespace Vantor.UI;

/// <summary>The state that the milestone cells share: the indexes of the visible milestones.</summary>
public class ContextCatalogMilestones : ScrollListSharedData
{
    /// <summary>The indexes of the visible milestones, in ascending order.</summary>
    public SortedSet<int> inSceneIndexes = [];

    /// <summary>Called when the visible milestones have changed.</summary>
    public Action? onAddIndexAction;

    public void AddIndex(int index) => inSceneIndexes.Add(index);

    public void RemoveIndex(int index) => inSceneIndexes.Remove(index);

    /// <summary>Stores that a milestone is visible now.</summary>
    public void AddVisible(CatalogMilestoneData milestone) => AddIndex(milestone.milestoneIndex);

    /// <summary>Stores that a milestone is no longer visible.</summary>
    public void RemoveVisible(CatalogMilestoneData milestone) => RemoveIndex(milestone.milestoneIndex);

    /// <summary>Returns the first and the last visible index, or -1 for both if none is visible.</summary>
    public (int Min, int Max) GetMinAndMaxContext() => inSceneIndexes.Count == 0 ? (-1, -1) : (inSceneIndexes.Min, inSceneIndexes.Max);

    /// <summary>Returns the first and the last visible index, or -1 for both if none is visible.</summary>
    public (int Min, int Max) GetVisibleRange() => GetMinAndMaxContext();

    public bool CheckIfInScene(int currentIndex) => inSceneIndexes.Contains(currentIndex);

    public void SendDoAction() => onAddIndexAction?.Invoke();

    /// <summary>Updates the arrows that lead to reward boxes beyond the edges of the list.</summary>
    public void UpdateArrows() => SendDoAction();
}
