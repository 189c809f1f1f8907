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
    Stack<T> UnusedClones
    {
        get
        {
            var free = World.Current.GetSingleton<UnusedCloneStore>().ClonesByTemplate;
            return free.TryGetValue(this, out var clones) ? clones : free[this] = new Stack<T>();
        }
    }

    /// <summary>Takes a free object, or builds one, and makes it the last child of a parent.</summary>
    public T Take(SceneObject parent, bool keepWorldPlacement = false)
    {
        var free = UnusedClones;
        while (free.TryPop(out var clone))
        {
            if (clone.IsDestroyed)
                continue;
            clone.Object.SetParent(parent, keepWorldPlacement);
            clone.Object.SetAsLastSibling();
            clone.Object.SetActive(true);
            (clone as IPooled)?.OnTakenFromPool();
            return clone;
        }

        using var _ = World.Current.DelayComponentCreation();
        var built = build(parent);
        built.Object.Name = name;
        PooledTemplateExtensions.SetReturnAction(built.Object, () => Return(built));
        (built as IPooled)?.OnTakenFromPool();
        return built;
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
        if (!UnusedClones.Contains(clone))
            UnusedClones.Push(clone);
    }

    async Task ReturnLater(T clone, float delaySeconds)
    {
        await Wait.Seconds(delaySeconds);
        Return(clone);
    }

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
