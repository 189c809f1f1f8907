using System.Reflection;

namespace Engine;

/// <summary>Calls a certain method, such as OnStep, of all working components that override it, in the order of <see cref="Component.StepOrder"/>.
/// Components may be added and removed during the calls.</summary>
sealed class ComponentCallbackList(string callback, Action<Component> call)
{
    static readonly Dictionary<(Type, string), bool> overrides = [];

    readonly List<Component?> members = [];
    readonly List<Component> newcomers = [];
    bool hasGaps;

    public void Add(Component component)
    {
        if (Has(component.GetType()))
            newcomers.Add(component);
    }

    public void Remove(Component component)
    {
        if (!Has(component.GetType()) || newcomers.Remove(component))
            return;
        var index = members.IndexOf(component);
        if (index < 0)
            return;
        members[index] = null;
        hasGaps = true;
    }

    public void Run(World world)
    {
        Tidy();
        for (var index = 0; index < members.Count; index++)
            if (members[index] is { } component)
                world.CallSafely(component, call);
    }

    void Tidy()
    {
        if (hasGaps)
            members.RemoveAll(static member => member is null);
        hasGaps = false;
        foreach (var component in newcomers)
        {
            var at = members.Count;
            while (at > 0 && members[at - 1]!.StepOrder > component.StepOrder)
                at--;
            members.Insert(at, component);
        }
        newcomers.Clear();
    }

    bool Has(Type type)
    {
        if (overrides.TryGetValue((type, callback), out var has))
            return has;
        var method = type.GetMethod(callback, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        return overrides[(type, callback)] = method!.DeclaringType != typeof(Component);
    }
}
