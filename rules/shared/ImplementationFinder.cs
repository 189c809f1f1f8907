using System.Reflection;

namespace Vantor;

/// <summary>Finds all classes with a certain base class or interface. In this way, general code can use classes of features that it doesn't know.
/// The classes are sorted by name, so that their order is the same on every machine. Don't rely on this order, because names change:
/// mark a class that must come after others with <see cref="RunsAfterAttribute"/>.</summary>
public static class ImplementationFinder
{
    static readonly Lazy<Type[]> classes = new(static () =>
    [
        .. FindProjects().SelectMany(static project => project.GetTypes()).Where(static type => type.IsClass)
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ]);

    /// <summary>Returns the assemblies of all projects of the game, except the tests.
    /// An attribute says which projects an assembly uses, because the compiler removes references that no code needs.</summary>
    static IEnumerable<Assembly> FindProjects()
    {
        // this project uses no others, so it has no such attribute and is added here
        var projects = new HashSet<Assembly> { typeof(ImplementationFinder).Assembly };
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            AddWithUsedProjects(assembly, projects);
        return projects.Where(static project => project.GetName().Name != "Tests");
    }

    /// <summary>Adds a project of the game to a set, and all projects that it uses. Assemblies that use none are libraries, and are left out.</summary>
    static void AddWithUsedProjects(Assembly assembly, HashSet<Assembly> projects)
    {
        var usedProjects = GetUsedProjects(assembly);
        var isLibrary = usedProjects.Length == 0;
        if (isLibrary || projects.Contains(assembly))
            return;

        projects.Add(assembly);
        foreach (var name in usedProjects)
            AddWithUsedProjects(Assembly.Load(name), projects);
    }

    static string[] GetUsedProjects(Assembly assembly) =>
        [.. assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Where(static attribute => attribute.Key == "StandsOn").Select(static attribute => attribute.Value!)];

    /// <summary>All classes of the game, sorted by name.</summary>
    public static IReadOnlyList<Type> AllClasses => classes.Value;

    /// <summary>Returns all classes with this base class or interface. Abstract classes are left out.</summary>
    public static IEnumerable<Type> FindImplementations<T>() =>
        SortByRunsAfterAttribute(classes.Value.Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(T))));

    /// <summary>Moves each class behind those that its <see cref="RunsAfterAttribute"/> names. Throws if two classes must each come after the other.</summary>
    public static IReadOnlyList<Type> SortByRunsAfterAttribute(IEnumerable<Type> types)
    {
        Type[] allTypes = [.. types];
        var sortedTypes = new List<Type>(allTypes.Length);
        foreach (var type in allTypes)
            AddAfterEarlierTypes(type, allTypes, sortedTypes, waitingTypes: []);
        return sortedTypes;
    }

    /// <summary>Adds a class to the sorted list. First adds those of <paramref name="allTypes"/> that its <see cref="RunsAfterAttribute"/> names.</summary>
    /// <param name="waitingTypes">The classes that can only be added after this one.</param>
    static void AddAfterEarlierTypes(Type type, Type[] allTypes, List<Type> sortedTypes, Type[] waitingTypes)
    {
        if (sortedTypes.Contains(type))
            return;

        // no order is possible if a class must come after itself
        if (waitingTypes.Contains(type))
            throw new InvalidOperationException(
                $"Each of these classes must come after another one of them: {string.Join(", ", waitingTypes.AsEnumerable())}");

        var earlierTypes = type.GetCustomAttribute<RunsAfterAttribute>(inherit: false)?.Types ?? [];
        foreach (var earlierType in earlierTypes)
            if (allTypes.Contains(earlierType))
                AddAfterEarlierTypes(earlierType, allTypes, sortedTypes, [.. waitingTypes, type]);

        sortedTypes.Add(type);
    }

    /// <summary>Creates an object of each class with this base class or interface. All these classes need a constructor without parameters.</summary>
    public static T[] CreateAll<T>() => [.. FindImplementations<T>().Select(static type => (T)Activator.CreateInstance(type)!)];
}
