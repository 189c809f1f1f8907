using System.Reflection;

namespace Vantor;

/// <summary>Finds the classes that make themselves known by their kind. The kind stands with who asks, each class in the folder of its feature.</summary>
public static class Kinds
{
    static readonly Lazy<Type[]> classes = new(static () =>
    [
        .. FindProjects().SelectMany(static project => project.GetTypes()).Where(static type => type.IsClass)
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ]);

    /// <summary>
    /// Each project bears the names of those it stands on, written by the build: one that nobody has used yet isn't loaded,
    /// and the compiler forgets one that no code names. What tests declare is no part of the system.
    /// </summary>
    static IEnumerable<Assembly> FindProjects()
    {
        var found = new HashSet<Assembly> { typeof(Kinds).Assembly };
        foreach (var loaded in AppDomain.CurrentDomain.GetAssemblies())
            Visit(loaded);
        return found.Where(static project => project.GetName().Name != "Tests");

        void Visit(Assembly project)
        {
            string[] below = [.. project.GetCustomAttributes<AssemblyMetadataAttribute>().Where(static note => note.Key == "StandsOn").Select(static note => note.Value!)];
            if (below.Length > 0 && found.Add(project))
                foreach (var name in below)
                    Visit(Assembly.Load(name));
        }
    }

    /// <summary>All classes of the system, in the order of their names.</summary>
    public static IReadOnlyList<Type> Classes => classes.Value;

    /// <summary>The classes of a kind that can be made, in the order of their names.</summary>
    public static IEnumerable<Type> Of<T>() => classes.Value.Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(T)));

    /// <summary>One new object of each class of a kind that asks for nothing.</summary>
    public static T[] Make<T>() => [.. Of<T>().Select(static type => (T)Activator.CreateInstance(type)!)];
}
