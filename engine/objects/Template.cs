using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Hears when a pooled object is taken and given back.</summary>
public interface IPooled
{
    void OnTaken();

    void OnReturned();
}

/// <summary>A kind of object that comes and goes often: it is built when none is free, and reused.</summary>
public sealed class Template<T>(string name, Func<SceneObject, T> build) where T : Component
{
    sealed class Free
    {
        public readonly Dictionary<object, Stack<T>> Clones = [];
    }

    Stack<T> FreeClones
    {
        get
        {
            var free = World.Current.Slot<Free>().Clones;
            return free.TryGetValue(this, out var clones) ? clones : free[this] = new Stack<T>();
        }
    }

    /// <summary>Takes a free clone, or builds one, as the last child of a parent.</summary>
    public T Take(SceneObject parent, bool keepWorld = false)
    {
        var free = FreeClones;
        while (free.TryPop(out var clone))
        {
            if (clone.IsDestroyed)
                continue;
            clone.Object.SetParent(parent, keepWorld);
            clone.Object.SetAsLastSibling();
            clone.Object.SetActive(true);
            (clone as IPooled)?.OnTaken();
            return clone;
        }
        using var _ = World.Current.Build();
        var built = build(parent);
        built.Object.Name = name;
        Pooling.Remember(built.Object, () => Return(built));
        (built as IPooled)?.OnTaken();
        return built;
    }

    /// <summary>Gives a clone back, at once or after some seconds.</summary>
    public void Return(T clone, float delay = 0)
    {
        if (clone.IsDestroyed)
            return;
        if (delay > 0)
        {
            ReturnLater(clone, delay).Forget();
            return;
        }
        (clone as IPooled)?.OnReturned();
        clone.Object.SetActive(false);
        if (!FreeClones.Contains(clone))
            FreeClones.Push(clone);
    }

    async Task ReturnLater(T clone, float delay)
    {
        await Wait.Seconds(delay);
        Return(clone);
    }
}

/// <summary>For pooled objects that know best when they are done.</summary>
public static class Pooling
{
    static readonly ConditionalWeakTable<SceneObject, Action> ways = [];

    internal static void Remember(SceneObject clone, Action giveBack) => ways.Add(clone, giveBack);

    /// <summary>Gives an object back to its template; one that came from none is switched off.</summary>
    public static void ReturnToPool(this SceneObject clone)
    {
        if (ways.TryGetValue(clone, out var giveBack))
            giveBack();
        else
            clone.SetActive(false);
    }
}
