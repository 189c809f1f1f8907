using System.Reflection;

namespace Vantor;

/// <summary>Creates the objects that describe goals.</summary>
/// <typeparam name="T">The base class of one kind of goals, for example <c>MissionBase</c>.</typeparam>
public static class GoalFactory<T> where T : class
{
    static readonly Lazy<Dictionary<Enum, Type>> typesByGoal = new(static () => ImplementationFinder.FindImplementations<T>()
        .Where(static type => type.IsDefined(typeof(GoalTypeAttribute)))
        .ToDictionary(static type => type.GetCustomAttribute<GoalTypeAttribute>()!.GoalType));

    /// <summary>Returns a new object for a type of goal, or null if no class describes this type.</summary>
    public static T? CreateGoal(Enum goalType)
    {
        var isKnown = typesByGoal.Value.TryGetValue(goalType, out var type);
        return isKnown ? (T)Activator.CreateInstance(type!)! : null;
    }
}
