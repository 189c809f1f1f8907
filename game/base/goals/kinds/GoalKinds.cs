using System.Reflection;

namespace Vantor;

/// <summary>Finds who presents a kind of goal.</summary>
/// <typeparam name="T">What all classes of one sort of goals derive from.</typeparam>
public static class GoalKinds<T> where T : class
{
    static readonly Lazy<Dictionary<Enum, Type>> all = new(static () => Kinds.Of<T>()
        .Where(static type => type.IsDefined(typeof(PresentsAttribute)))
        .ToDictionary(static type => type.GetCustomAttribute<PresentsAttribute>()!.Kind));

    /// <summary>None for a kind that nobody presents.</summary>
    public static T? Make(Enum kind) => all.Value.TryGetValue(kind, out var type) ? (T)Activator.CreateInstance(type)! : null;
}
