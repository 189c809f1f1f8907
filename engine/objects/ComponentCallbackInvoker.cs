using System.Reflection;

namespace Engine;

/// <summary>Calls a certain method, such as OnStep, of all enabled components that override it, in the order of <see cref="Component.StepOrder"/>. Components
/// may be added and removed during the calls.</summary>
sealed class ComponentCallbackInvoker(string callbackName, Action<Component> call)
{
    /// <summary>For component types and names of methods, whether the type overrides the method. Saves repeated searches.</summary>
    static readonly Dictionary<(Type, string), bool> knownOverrides = [];

    /// <summary>The components whose method is called, sorted by <see cref="Component.StepOrder"/>. An entry becomes null if its component is
    /// removed.</summary>
    readonly List<Component?> components = [];

    /// <summary>Components that are sorted into the list before the next calls.</summary>
    readonly List<Component> addedComponents = [];
    bool hasRemovedComponents;

    public void Add(Component component)
    {
        if (OverridesCallback(component))
            addedComponents.Add(component);
    }

    public void Remove(Component component)
    {
        // other components are never added
        if (!OverridesCallback(component))
            return;

        var wasJustAdded = addedComponents.Remove(component);
        if (wasJustAdded)
            return;

        var index = components.IndexOf(component);
        if (index < 0)
            return;

        // sets the entry to null instead of removing it, because InvokeOnAllComponents may be iterating over the list
        components[index] = null;
        hasRemovedComponents = true;
    }

    public void InvokeOnAllComponents(World world)
    {
        UpdateComponentList();
        for (var index = 0; index < components.Count; index++)
            if (components[index] is { } component)
                world.CallSafely(component, call);
    }

    /// <summary>Applies to the list what was added and removed since the last calls.</summary>
    void UpdateComponentList()
    {
        if (hasRemovedComponents)
            components.RemoveAll(static component => component is null);
        hasRemovedComponents = false;

        foreach (var component in addedComponents)
        {
            // inserts the component after all others with the same or a lower order
            var index = components.Count;
            while (index > 0 && components[index - 1]!.StepOrder > component.StepOrder)
                index--;
            components.Insert(index, component);
        }

        addedComponents.Clear();
    }

    /// <summary>Returns true if the component's class has its own version of the method that this object calls.</summary>
    bool OverridesCallback(Component component)
    {
        var type = component.GetType();
        if (knownOverrides.TryGetValue((type, callbackName), out var isKnownToOverride))
            return isKnownToOverride;

        var method = type.GetMethod(callbackName, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)!;
        var isOverridden = method.DeclaringType != typeof(Component);
        knownOverrides[(type, callbackName)] = isOverridden;
        return isOverridden;
    }
}
