namespace Vantor;

/// <summary>The pooled objects that one owner has taken, to give them back together or to keep just so many.</summary>
public sealed class ObjectPool<T> where T : Component
{
    readonly List<(T Clone, Template<T> Template)> taken = [];

    /// <summary>The clones in the order in which they were taken.</summary>
    public IEnumerable<T> poolList => taken.Select(static one => one.Clone);

    public int Count => taken.Count;

    public T this[int index] => taken[index].Clone;

    public T Spawn(Template<T> template, SceneObject parent, bool worldPositionStays = false)
    {
        var clone = template.Take(parent, worldPositionStays);
        taken.Add((clone, template));
        return clone;
    }

    /// <summary>Gives a clone back; one that this owner does not hold is left alone.</summary>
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

    /// <summary>Lets go of a clone without giving it back: it belongs to somebody else now.</summary>
    public void Detach(T clone) => taken.RemoveAll(one => one.Clone == clone);

    /// <summary>Takes or gives back at the end until there are exactly so many.</summary>
    public void AjustTheNumberOfCells(Template<T> template, SceneObject parent, int numberCells, bool worldPositionStays = false)
    {
        while (taken.Count < numberCells)
            Spawn(template, parent, worldPositionStays);
        while (taken.Count > numberCells)
            DespawnAt(taken.Count - 1, 0);
    }
}
