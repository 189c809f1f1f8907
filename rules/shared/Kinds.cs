namespace Vantor;

/// <summary>Finds the classes that make themselves known by their kind. The kind stands with who asks, each class in the folder of its feature.</summary>
public static class Kinds
{
    static readonly string[] projects = ["Rules", "Core", "Base", "Game", "Server", "Bench"];

    /// <summary>A project that nobody has used yet isn't loaded, so it is asked for by its name, if it belongs to this program.</summary>
    static IEnumerable<string> Present => projects.Intersect(
        ((string?)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES") ?? "").Split(Path.PathSeparator).Select(Path.GetFileNameWithoutExtension))!;

    static readonly Lazy<Type[]> classes = new(static () =>
    [
        .. Present.SelectMany(static name => System.Reflection.Assembly.Load(name).GetTypes())
            .Where(static type => type.IsClass)
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ]);

    /// <summary>All classes of the system, in the order of their names.</summary>
    public static IReadOnlyList<Type> Classes => classes.Value;

    /// <summary>The classes of a kind that can be made, in the order of their names.</summary>
    public static IEnumerable<Type> Of<T>() => classes.Value.Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(T)));

    /// <summary>One new object of each class of a kind that asks for nothing.</summary>
    public static T[] Make<T>() => [.. Of<T>().Select(static type => (T)Activator.CreateInstance(type)!)];
}
