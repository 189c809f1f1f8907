using System.Reflection;

namespace Engine;

/// <summary>Calls a certain method, such as OnStep, of all enabled components that override it, in the order of <see cref="Component.StepOrder"/>. Components
/// may be added and removed during the calls.</summary>
sealed class ComponentCallbackInvoker(string callbackName, Action<Component> call)
{
    static readonly Dictionary<(Type, string), bool> overrides = [];

    readonly List<Component?> components = [];
    readonly List<Component> addedComponents = [];
    bool hasGaps;

    public void Add(Component component)
    {
        if (Overrides(component.GetType()))
            addedComponents.Add(component);
    }

    public void Remove(Component component)
    {
        if (!Overrides(component.GetType()) || addedComponents.Remove(component))
            return;

        var index = components.IndexOf(component);
        if (index < 0)
            return;

        components[index] = null;
        hasGaps = true;
    }

    public void InvokeOnAllComponents(World world)
    {
        UpdateOrder();
        for (var index = 0; index < components.Count; index++)
            if (components[index] is { } component)
                world.CallSafely(component, call);
    }

    void UpdateOrder()
    {
        if (hasGaps)
            components.RemoveAll(static member => member is null);
        hasGaps = false;
        foreach (var component in addedComponents)
        {
            var at = components.Count;
            while (at > 0 && components[at - 1]!.StepOrder > component.StepOrder)
                at--;
            components.Insert(at, component);
        }

        addedComponents.Clear();
    }

    bool Overrides(Type type)
    {
        if (overrides.TryGetValue((type, callbackName), out var has))
            return has;
        var method = type.GetMethod(callbackName, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        return overrides[(type, callbackName)] = method!.DeclaringType != typeof(Component);
    }
}
