using System.Reflection;

namespace Vantor;

/// <summary>Finds the classes that make themselves known by their kind. The kind stands with who asks, each class in the folder of its feature.</summary>
public static class Kinds
{
    static readonly string[] projects = ["Rules", "Core", "Base", "Game", "Server", "Bench"];

    static readonly Lazy<Type[]> classes = new(static () =>
    [
        .. FindProjects().SelectMany(static project => project.GetTypes()).Where(static type => type.IsClass)
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ]);

    /// <summary>A project that nobody has used yet isn't loaded, but whoever needs it names it.</summary>
    static IEnumerable<Assembly> FindProjects()
    {
        var found = new Dictionary<string, Assembly>();
        foreach (var loaded in AppDomain.CurrentDomain.GetAssemblies())
            Visit(loaded);
        return found.Values;

        void Visit(Assembly assembly)
        {
            if (assembly.GetName().Name is { } name && projects.Contains(name) && !found.TryAdd(name, assembly))
                return;
            foreach (var needed in assembly.GetReferencedAssemblies())
                if (projects.Contains(needed.Name) && !found.ContainsKey(needed.Name!))
                    Visit(Assembly.Load(needed));
        }
    }

    /// <summary>All classes of the system, in the order of their names.</summary>
    public static IReadOnlyList<Type> Classes => classes.Value;

    /// <summary>The classes of a kind that can be made, in the order of their names.</summary>
    public static IEnumerable<Type> Of<T>() => classes.Value.Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(T)));

    /// <summary>One new object of each class of a kind that asks for nothing.</summary>
    public static T[] Make<T>() => [.. Of<T>().Select(static type => (T)Activator.CreateInstance(type)!)];
}
