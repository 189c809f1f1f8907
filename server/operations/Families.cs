namespace Vantor.Server;

/// <summary>Everything that the server can be asked for. Every family is found by itself.</summary>
public static class Families
{
    public static Family[] Create(Settings settings, bool hasStaff = false) =>
    [
        .. typeof(Family).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Family)) && !type.IsAbstract && (hasStaff || type != typeof(StaffFamily)))
            .OrderBy(static type => type.FullName, StringComparer.Ordinal)
            .Select(type => (Family)(type.GetConstructor([typeof(Settings)]) is { } make ? make.Invoke([settings]) : Activator.CreateInstance(type)!)),
    ];
}
