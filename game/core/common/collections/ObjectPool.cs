namespace Vantor;

/// <summary>Keeps track of the pooled objects that one owner uses, to return them together or to change their number.</summary>
public sealed class ObjectPool<T> where T : Component
{
    readonly List<(T Clone, PooledTemplate<T> Template)> taken = [];

    /// <summary>The objects in use, in the order in which they were taken.</summary>
    public IEnumerable<T> poolList => taken.Select(static one => one.Clone);

    public int Count => taken.Count;

    public T this[int index] => taken[index].Clone;

    public T Spawn(PooledTemplate<T> template, SceneObject parent, bool worldPositionStays = false)
    {
        var clone = template.Take(parent, worldPositionStays);
        taken.Add((clone, template));
        return clone;
    }

    /// <summary>Returns an object to its pool. Does nothing if this owner doesn't use it.</summary>
    public void Despawn(T clone, float delay = 0)
    {
        var index = taken.FindIndex(one => one.Clone == clone);
        if (index >= 0)
            DespawnAt(index, delay);
    }

    void DespawnAt(int index, float delay)
    {
        var (clone, template) = taken[index];
        taken.RemoveAt(index);
        template.Return(clone, delay);
    }

    public void DespawnAll(float delay = 0)
    {
        foreach (var (clone, template) in taken)
            template.Return(clone, delay);
        taken.Clear();
    }

    /// <summary>Stops tracking an object without returning it to its pool. For objects that another owner has taken over.</summary>
    public void Detach(T clone) => taken.RemoveAll(one => one.Clone == clone);

    /// <summary>Takes or returns objects until exactly this number is in use.</summary>
    public void AjustTheNumberOfCells(PooledTemplate<T> template, SceneObject parent, int numberCells, bool worldPositionStays = false)
    {
        while (taken.Count < numberCells)
            Spawn(template, parent, worldPositionStays);
        while (taken.Count > numberCells)
            DespawnAt(taken.Count - 1, 0);
    }
}
