using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A component that is notified when its object is taken from a pool and when it is returned to the pool.</summary>
public interface IPooled
{
    void OnTakenFromPool();

    void OnReturnedToPool();
}

/// <summary>A pool for objects that are needed often and briefly. It reuses returned objects, and builds a new one only if none is free.</summary>
public sealed class PooledTemplate<T>(string name, Func<SceneObject, T> build) where T : Component
{
    /// <summary>Takes a free object, or builds one, and makes it the last child of a parent.</summary>
    /// <param name="keepWorldPlacement">True if a reused object keeps its position, rotation and scale in the world; false if it keeps those relative to its
    /// parent.</param>
    public T Take(SceneObject parent, bool keepWorldPlacement = false)
    {
        var unusedClones = GetUnusedClones();
        while (unusedClones.TryPop(out var clone))
        {
            // an unused object is destroyed together with the parent that it had last
            if (clone.IsDestroyed)
                continue;

            clone.Object.SetParent(parent, keepWorldPlacement);
            clone.Object.SetAsLastSibling();
            clone.Object.SetActive(true);
            (clone as IPooled)?.OnTakenFromPool();
            return clone;
        }

        return BuildClone(parent);
    }

    /// <summary>Builds a new object for a caller that takes it from the pool.</summary>
    T BuildClone(SceneObject parent)
    {
        // OnCreated of all components is called at the end of this method, so that each component can use the others
        using var _ = World.Current.DelayComponentCreation();
        var clone = build(parent);
        clone.Object.Name = name;
        PooledTemplateExtensions.SetReturnAction(clone.Object, () => Return(clone));
        (clone as IPooled)?.OnTakenFromPool();
        return clone;
    }

    /// <summary>Returns an object to the pool, immediately or after some seconds.</summary>
    public void Return(T clone, float delaySeconds = 0)
    {
        if (clone.IsDestroyed)
            return;

        if (delaySeconds > 0)
        {
            ReturnLater(clone, delaySeconds).Forget();
            return;
        }

        (clone as IPooled)?.OnReturnedToPool();
        clone.Object.SetActive(false);

        // an object may be returned twice, for example at once and after a delay
        var unusedClones = GetUnusedClones();
        if (!unusedClones.Contains(clone))
            unusedClones.Push(clone);
    }

    async Task ReturnLater(T clone, float delaySeconds)
    {
        await Wait.Seconds(delaySeconds);
        Return(clone);
    }

    /// <summary>Returns the free objects of this template in the current world.</summary>
    Stack<T> GetUnusedClones()
    {
        var clonesByTemplate = World.Current.GetSingleton<UnusedCloneStore>().ClonesByTemplate;
        if (!clonesByTemplate.TryGetValue(this, out var unusedClones))
        {
            unusedClones = new Stack<T>();
            clonesByTemplate[this] = unusedClones;
        }

        return unusedClones;
    }

    /// <summary>The free objects of all templates for one type of component. Each world has its own, because several worlds may use a static
    /// template.</summary>
    sealed class UnusedCloneStore
    {
        public readonly Dictionary<object, Stack<T>> ClonesByTemplate = [];
    }
}

/// <summary>Extension methods for objects that were taken from a pool.</summary>
public static class PooledTemplateExtensions
{
    static readonly ConditionalWeakTable<SceneObject, Action> returnActions = [];

    internal static void SetReturnAction(SceneObject clone, Action returnToPool) => returnActions.Add(clone, returnToPool);

    /// <summary>Returns an object to its pool. An object without a pool is only switched off.</summary>
    public static void ReturnToPool(this SceneObject clone)
    {
        if (returnActions.TryGetValue(clone, out var returnToPool))
            returnToPool();
        else
            clone.SetActive(false);
    }
}
