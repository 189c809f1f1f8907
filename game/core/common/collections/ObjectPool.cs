namespace Vantor;

/// <summary>Keeps track of the pooled objects that one owner uses, to return them together or to change their number.</summary>
public sealed class ObjectPool<T> where T : Component
{
    readonly List<(T Clone, PooledTemplate<T> Template)> takenObjects = [];

    /// <summary>The tracked objects, in the order in which they were taken from their pools.</summary>
    public IEnumerable<T> poolList => takenObjects.Select(static one => one.Clone);

    public int Count => takenObjects.Count;

    public T this[int index] => takenObjects[index].Clone;

    /// <summary>Takes an object from the template's pool, and tracks it.</summary>
    public T Spawn(PooledTemplate<T> template, SceneObject parent, bool worldPositionStays = false)
    {
        var clone = template.Take(parent, worldPositionStays);
        takenObjects.Add((clone, template));
        return clone;
    }

    /// <summary>Returns an object to its pool. Does nothing if the object isn't tracked here.</summary>
    /// <param name="delay">Seconds until the object is returned. It isn't tracked any more during this time.</param>
    public void Despawn(T clone, float delay = 0)
    {
        var index = takenObjects.FindIndex(one => one.Clone == clone);
        if (index >= 0)
            DespawnAt(index, delay);
    }

    void DespawnAt(int index, float delay)
    {
        var (clone, template) = takenObjects[index];
        takenObjects.RemoveAt(index);
        template.Return(clone, delay);
    }

    /// <summary>Returns all tracked objects to their pools.</summary>
    public void DespawnAll(float delay = 0)
    {
        foreach (var (clone, template) in takenObjects)
            template.Return(clone, delay);
        takenObjects.Clear();
    }

    /// <summary>Stops tracking an object without returning it to its pool. For objects that another owner has taken over.</summary>
    public void Detach(T clone) => takenObjects.RemoveAll(one => one.Clone == clone);

    /// <summary>Changes the number of objects that the owner uses to numberCells.
    /// Takes missing objects from the template's pool, and returns surplus ones to their pools.</summary>
    public void AjustTheNumberOfCells(PooledTemplate<T> template, SceneObject parent, int numberCells, bool worldPositionStays = false)
    {
        while (takenObjects.Count < numberCells)
            Spawn(template, parent, worldPositionStays);
        while (takenObjects.Count > numberCells)
            DespawnAt(takenObjects.Count - 1, delay: 0);
    }
}
