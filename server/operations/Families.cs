namespace Vantor.Server;

/// <summary>Everything that the server can be asked for. Every family is found by itself.</summary>
public static class Families
{
    public static Family[] Create(Settings settings, bool hasStaff = false) =>
    [
        .. Kinds.Of<Family>().Where(type => hasStaff || type != typeof(StaffFamily))
            .Select(type => (Family)(type.GetConstructor([typeof(Settings)]) is { } make ? make.Invoke([settings]) : Activator.CreateInstance(type)!)),
    ];
}
